import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import {
  daysOf,
  newTemplateShift,
  readAllLevels,
  readTemplateShifts,
  readTemplates,
  TemplateShiftSaving,
  templateShiftEntryOf,
} from './template-shift';

test.each([
  [false, 1],
  [true, 7],
])(
  'New template shifts are saved once after a lost response, with the latest times (on all days: %s)',
  async (applyToAllDays, count) => {
    const { company, conditions, loseNextAnswer } = signIn('admin');
    const account = timeAccount(company);
    const templates = await readTemplates(account);
    const template = templates.find(({ NoOfDays }) => NoOfDays === 7)!;
    const stored = async () => {
      const templateShifts = await readTemplateShifts(account, template);
      return templateShifts.map(({ ShiftID, ShiftStartDate }) => [
        ShiftID,
        ShiftStartDate.slice(11, 16),
      ]);
    };
    const before = await stored();
    const saving = new TemplateShiftSaving();
    const save = (start: string, end: string) =>
      saving.save(account, template, {
        ...newTemplateShift(daysOf(template)),
        start,
        end,
        applyToAllDays,
      });

    loseNextAnswer('ADD_EDIT_TEMPLATE_SHIFT', 504);
    conditions.add({ address: 'GET_SCHEDULE_TEMPLATE_SHIFTS', status: 504, times: 1 });
    await expect(save('01:00', '02:00')).rejects.toThrow();
    await save('03:00', '04:00');
    const known = new Set(before.map(([id]) => id));
    expect((await stored()).filter(([id]) => !known.has(id)).map(([, start]) => start)).toEqual(
      Array(count).fill('03:00'),
    );
  },
);

test('Saving a template shift without changes doesn’t look like a change to a colleague', async () => {
  const account = timeAccount(signIn('admin').company);
  const [template] = await readTemplates(account);
  const read = () => readTemplateShifts(account, template!);
  const entries = async () =>
    (await read()).map((shift) => templateShiftEntryOf(daysOf(template!), shift));
  const [first] = await read();
  const before = await entries();
  await new TemplateShiftSaving().save(account, template!, before[0]!, first);
  expect(await read()).not.toContainEqual(first);
  expect(await entries()).toEqual(before);
});

test.each<[what: string, of: (value: unknown) => unknown]>([
  ['records with lists', (value) => ({ value })],
  ['lists', (value) => value],
])('Departments can be read from %s', async (_what, answer) => {
  const { company, conditions } = signIn('admin');
  const shop = { LLDetailID: 1, DetailName: 'Shop' };
  const bakery = { LLDetailID: 2, DetailName: 'Bakery', parent: { LLDetailID: 1 } };
  conditions.add({ address: 'GET_ALL_LABORLEVELHIERARCHY', body: answer([shop, bakery]) });
  conditions.add({
    address: 'GET_ALL_LABORLEVEL_DETAIL',
    body: answer([{ DetailID: 2, DetailName: 'Bakery', OrdinalPosition: 2 }]),
  });
  const levels = await readAllLevels(timeAccount(company));
  expect(levels.units.map(({ DetailName }) => DetailName)).toEqual(['Shop', 'Bakery']);
  expect(levels.detail(2)?.DetailName).toBe('Bakery');
});

test('A template without an id is left out, but the others are listed', async () => {
  const { company, conditions } = signIn('admin');
  const template = { ScheduleTempName: 'Early', NoOfDays: 7, ReferenceDate: '2026-03-04T00:00:00' };
  conditions.add({
    address: 'GET_ALL_SCHEDULE_TEMPLATES',
    body: [template, { ...template, ScheduleTempID: 2 }],
  });
  const templates = await readTemplates(timeAccount(company));
  expect(templates.map(({ ScheduleTempID }) => ScheduleTempID)).toEqual([2]);
});

test('A template with unreadable shifts fails to load instead of looking empty', async () => {
  const { company, conditions } = signIn('admin');
  const account = timeAccount(company);
  const [template] = await readTemplates(account);
  const read = (...Shifts: object[]) => {
    conditions.clear();
    conditions.add({ address: 'GET_SCHEDULE_TEMPLATE_SHIFTS', body: { Shifts } });
    return readTemplateShifts(account, template!);
  };
  await expect(
    read({ ShiftID: 1, DayIndexIn: 1, Starts: '2026-03-04T08:00:00' }),
  ).rejects.toThrow();
  expect(await read()).toEqual([]);
});

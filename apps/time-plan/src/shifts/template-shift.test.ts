import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import type { TemplateShift } from '@vandrel/time/schedule';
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
  { applyToAllDays: false, count: 1 },
  { applyToAllDays: true, count: 7 },
])(
  'New template shifts are saved once after a lost response, with the latest times (on all days: $applyToAllDays)',
  async ({ applyToAllDays, count }) => {
    const { company, conditions, loseNextAnswer } = signIn('admin');
    const account = timeAccount(company);
    const templates = await readTemplates(account);
    const template = templates.find(({ NoOfDays }) => NoOfDays === 7)!;
    const shiftsBefore = await readTemplateShifts(account, template);
    const idsBefore = shiftsBefore.map(({ ShiftID }) => ShiftID);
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
    const shifts = await readTemplateShifts(account, template);
    const added = shifts.filter(({ ShiftID }) => !idsBefore.includes(ShiftID));
    const starts = added.map(({ ShiftStartDate }) => ShiftStartDate.slice(11, 16));
    expect(starts).toEqual(Array(count).fill('03:00'));
  },
);

test('Saving a template shift without changes doesn’t look like a change to a colleague', async () => {
  const account = timeAccount(signIn('admin').company);
  const [template] = await readTemplates(account);
  const entryOf = (shift: TemplateShift) => templateShiftEntryOf(daysOf(template!), shift);
  const shiftsBefore = await readTemplateShifts(account, template!);
  const entriesBefore = shiftsBefore.map(entryOf);
  await new TemplateShiftSaving().save(account, template!, entriesBefore[0]!, shiftsBefore[0]);
  const shifts = await readTemplateShifts(account, template!);
  expect(shifts).not.toContainEqual(shiftsBefore[0]);
  expect(shifts.map(entryOf)).toEqual(entriesBefore);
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

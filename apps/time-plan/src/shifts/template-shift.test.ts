import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { daysOf, newTemplateShift, readTemplateShifts, readTemplates, TemplateShiftSaving } from './template-shift';

test.each([
  [false, 1],
  [true, 7],
])(
  'new shifts are there once, as they were typed last, although nobody could tell of the first one (on all days: %s)',
  async (applyToAllDays, count) => {
    const { company, conditions } = signIn('admin');
    const account = timeAccount(company);
    const template = (await readTemplates(account)).find(({ NoOfDays }) => NoOfDays === 7)!;
    const stored = async () =>
      (await readTemplateShifts(account, template.ScheduleTempID)).map(({ ShiftID, ShiftStartDate }) => [
        ShiftID,
        ShiftStartDate.slice(11, 16),
      ]);
    const before = await stored();
    const saving = new TemplateShiftSaving();
    const save = (start: string, end: string) =>
      saving.save(account, template, { ...newTemplateShift(daysOf(template)), start, end, applyToAllDays });

    conditions.add({ address: 'ADD_EDIT_TEMPLATE_SHIFT', status: 504, isDone: true, times: 1 });
    conditions.add({ address: 'GET_SCHEDULE_TEMPLATE_SHIFTS', status: 504, times: 1 });
    await expect(save('01:00', '02:00')).rejects.toThrow();
    await save('03:00', '04:00');
    const known = new Set(before.map(([id]) => id));
    expect((await stored()).filter(([id]) => !known.has(id)).map(([, start]) => start)).toEqual(Array(count).fill('03:00'));
  },
);

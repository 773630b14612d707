import { timeAccount } from '@vandrel/time/account';
import { midnightWallClock } from '@vandrel/time/clock';
import { payTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { loadLaborLevels, unitIdOf } from '@vandrel/time/labor-levels';
import { timeCardRangeOf } from '@vandrel/time/time-cards';
import { expect, test } from 'vitest';
import { loadAutofill } from './autofill';
import { timesheetRefusalOf } from './refusal';
import { Sheet } from './sheet';

const monday = '2026-03-09';
const tuesday = '2026-03-10';
const friday = '2026-03-13';
const bakery = 111;
const shop = 113;

/** Opens the bookkeeper's timesheet on a Friday afternoon, without any entries. */
async function openTimesheet() {
  const { world, company } = signIn('bookkeeper');
  world.setClock(`${friday}T18:00:00-04:00`);
  const account = timeAccount(company);
  const [preference, user, { EntryFormatType = 0, ActionSection = '', ...rest }, payTypes, levels] =
    await Promise.all([
      account.preference(),
      account.user(),
      account.record('EMPLOYEE.TIMESHEET.GET_TIMESHEET_PREFERENCES', {}),
      account.rows('EMPLOYEE.TIMESHEET.GET_TIMESHEET_PAY_TYPES', {}),
      loadLaborLevels(account, friday),
    ]);
  const timesheet = { ...rest, EntryFormatType, ActionSection };
  const read = async () => {
    const dates = {
      StartDate: midnightWallClock(friday),
      EndDate: midnightWallClock(friday),
      DateNavigation: 0,
      DefaultPeriodType: 0,
    } as const;
    const rules = {
      PayrollPolicyID: 1,
      PayPeriodType: 2,
      WorkWeekStartDay: 1,
      PayrollPolicyStartDate: '',
      PayrollPolicyEndDate: '',
    };
    const range = timeCardRangeOf(
      await account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', { ...rules, ...dates }),
    );
    return new Sheet({
      account,
      view: 'week',
      range,
      preference,
      user,
      policy: undefined,
      timesheet,
      payTypes,
      levels,
    });
  };
  const submit = ({ detailsToSend, source: { range } }: Sheet) =>
    account.call('EMPLOYEE.TIMESHEET.SUBMIT_TIMESHEET_ENTRIES', {
      StartDate: midnightWallClock(range.start),
      EndDate: midnightWallClock(range.end),
      SectionType: timesheet.ActionSection,
      TimeSheetDetails: detailsToSend,
    });
  return { sheet: await read(), read, submit };
}
const dayOf = ({ days }: Sheet, day: string) => days.find((one) => one.day === day)!;

test('A submitted timesheet is stored with its corrections, and deleted entries are removed', async () => {
  const { sheet, read, submit } = await openTimesheet();
  expect(sheet.isDirty).toBe(false);
  sheet.fill(await loadAutofill(sheet, 'schedule'));
  expect(sheet.seconds / 3600).toBe(40);
  dayOf(sheet, monday).entries[1]!.change({ end: '18:00', note: 'Inventory' });
  await submit(sheet);

  const storedSheet = await read();
  expect(storedSheet.isDirty).toBe(false);
  expect(storedSheet.seconds / 3600).toBe(40.5);
  const [, lateEntry] = dayOf(storedSheet, monday).entries;
  expect(lateEntry!.id).toBeGreaterThan(0);
  expect(lateEntry!.fields.end).toBe('18:00');
  expect(lateEntry!.fields.note).toBe('Inventory');
  storedSheet.remove(lateEntry!);
  await submit(storedSheet);
  expect(dayOf(await read(), monday).seconds / 3600).toBe(4);
});

test('A night shift that counts for the next day starts the evening before and can be followed by another', async () => {
  const { sheet } = await openTimesheet();
  const { autofillShifts, ...found } = await loadAutofill(sheet, 'schedule');
  const night = {
    ActualDateTimeIn: `${monday}T22:00:00`,
    ActualDateTimeOut: `${tuesday}T06:00:00`,
    TimeDurationSeconds: 28_800,
  };
  sheet.fill({
    ...found,
    autofillShifts: [{ ...autofillShifts[0]!, ...night, ApplyToDate: tuesday }],
  });
  expect(sheet.detailsToSend).toMatchObject([
    { ...night, ApplyToDate: expect.stringMatching(tuesday) },
  ]);
  const evening = sheet.create(dayOf(sheet, tuesday));
  sheet.add(evening);
  evening.change({ start: '21:00', end: '23:00' });
  expect(sheet.firstFaulty).toBeUndefined();
  evening.change({ start: '05:00' });
  expect(evening.faults).toEqual({ start: 'overlap' });
});

test('An entry can’t start before the night shift of the previous day has ended', async () => {
  const { sheet } = await openTimesheet();
  const [night, morning] = [monday, tuesday].map((day) => dayOf(sheet, day).entries[0]!);
  night!.change({ start: '22:00', end: '06:00' });
  morning!.change({ start: '05:00', end: '13:00' });
  expect(night!.faults).toEqual({ start: 'overlap' });
  expect(morning!.faults).toEqual({ start: 'overlap' });
  morning!.change({ start: '06:00' });
  expect(sheet.firstFaulty).toBeUndefined();
  morning!.change({ start: '00:00', payType: payTypes.VACATION });
  expect(morning!.isWork).toBe(false);
  expect(morning!.faults).toEqual({});
  expect(night!.faults).toEqual({});
});

test('Moving an entry to a higher organization level removes its department below', async () => {
  const { sheet } = await openTimesheet();
  const [entry] = dayOf(sheet, monday).entries;
  const bookedUnits = () =>
    sheet.detailsToSend.map(({ LLDetailID2, LLDetailID3 }) => [LLDetailID2, LLDetailID3]);
  entry!.change({ start: '09:00', end: '10:00', LaborLevelDetailID: bakery });
  expect(bookedUnits()).toEqual([[110, bakery]]);
  entry!.change({ LaborLevelDetailID: 120 });
  expect(bookedUnits()).toEqual([[120, 0]]);
  entry!.change({ LaborLevelDetailID: -1 });
  expect(bookedUnits()).toEqual([[0, 0]]);
  expect(unitIdOf(sheet.detailsToSend[0]!)).toBe(0);
});

test('Deleting the only entry of a day leaves an empty line that isn’t sent', async () => {
  const { sheet } = await openTimesheet();
  const day = dayOf(sheet, tuesday);
  const entry = sheet.create(day);
  sheet.add(entry);
  entry.change({ start: '08:00', end: '09:00', LaborLevelDetailID: shop });
  expect(day.entries).toHaveLength(1);
  expect(sheet.isDirty).toBe(true);
  sheet.remove(entry);
  expect(day.entries.map((one) => one.fields.start)).toEqual(['09:00']);
  expect(sheet.isDirty).toBe(false);
  expect(sheet.detailsToSend).toEqual([]);
});

test('Overlapping entries both show an error, and after a refusal the other entries stay', async () => {
  const { sheet, read, submit } = await openTimesheet();
  sheet.fill(await loadAutofill(sheet, 'schedule'));
  const [firstEntry, secondEntry] = dayOf(sheet, tuesday).entries;
  secondEntry!.change({ start: '12:00' });
  expect(firstEntry!.faults).toEqual({ start: 'overlap' });
  expect(secondEntry!.faults).toEqual({ start: 'overlap' });
  secondEntry!.change({ start: '13:30', payType: payTypes.VACATION });
  const refusal = timesheetRefusalOf(await submit(sheet).catch((error) => error));
  expect(refusal).toMatchObject({ payTypes: [payTypes.VACATION], mustReload: false });
  const unchanged = await read();
  expect(unchanged.seconds).toBe(0);
  secondEntry!.change({ payType: payTypes.SICK });
  await submit(sheet);
  const submitted = await read();
  expect(submitted.seconds / 3600).toBe(40);

  const exceedingSheet = await read();
  for (const { entries } of exceedingSheet.days)
    for (const entry of entries) if (!entry.isBlank) entry.change({ payType: payTypes.SICK });
  expect(timesheetRefusalOf(await submit(exceedingSheet).catch((error) => error))).toMatchObject({
    mustReload: true,
  });
});

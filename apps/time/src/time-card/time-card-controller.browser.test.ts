import { timeAccount } from '@vandrel/time/account';
import { dateNavigation, entryFormats } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { TimeCardController } from './time-card-controller';

const otherOperations = [
  'GET_PAYROLL_POLICY',
  'GET_PAY_ADJUSTMENT_TYPES',
  'GET_COMP_TIME_POLICY',
  'GET_TIMESHEET_PREFERENCES',
  'GET_EMPLOYEE_STATUS',
];

/** Opens the time card on a Friday after work. */
async function openTimeCard(conditions: readonly object[]) {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-13T15:00:00-04:00') });
  const page = signIn('employee');
  for (const condition of conditions) page.conditions.add(condition);
  const card = new TimeCardController(timeAccount(page.company));
  const ends = card.connect();
  onTestFinished(() => {
    for (const end of ends) end();
  });
  await expect.poll(() => card.shownCard).toBeDefined();
  return { ...page, card };
}

test('The time card is shown even if the service provides only the hours', async () => {
  const { card } = await openTimeCard(otherOperations.map((address) => ({ address, status: 404 })));
  const { range, approval, activeTypes, compTime, timesheet } = card.shownCard!;
  expect(range.days.length).toBeGreaterThan(6);
  expect(approval).toBeDefined();
  expect(activeTypes).toEqual([]);
  expect(compTime).toBeUndefined();
  expect(timesheet).toBeUndefined();
});

test.each([undefined, 9])(
  'A timesheet with the entry format %s is filled in with start and stop times',
  async (EntryFormatType) => {
    const { card, alter } = await openTimeCard([]);
    alter('GET_TIMESHEET_PREFERENCES', (preferences) =>
      Object.assign(preferences, { EntryFormatType, WorkTimeSheetSubmitEnabled: true }),
    );
    await card.reload();
    expect(card.shownCard!.timesheet?.EntryFormatType).toBe(entryFormats.STARTSTOP);
  },
);

test('A time card without entries isn’t shown as approved', async () => {
  const { card } = await openTimeCard([]);
  await card.move(dateNavigation.NEXT);
  const { range, approval } = card.shownCard!;
  expect(range.shifts).toEqual([]);
  expect(approval).toBeUndefined();
});

test('An approval with a lost response is confirmed, even after the employee moves to another period', async () => {
  const { card, bodiesSentTo, loseNextAnswer } = await openTimeCard([]);
  loseNextAnswer('APPROVE_SHIFTS', 504);
  const day = card.shownCard!.range.days.find((one) => one.state === 'unapproved')!;
  const approving = card.approveShifts(day.shifts, { isApproved: true });
  await card.move(dateNavigation.PREVIOUS);
  await approving;
  await card.move(dateNavigation.NEXT);
  expect(card.shownCard!.range.days.find((one) => one.day === day.day)!.state).toBe('approved');
  expect(bodiesSentTo('APPROVE_SHIFTS')).toHaveLength(1);
});

test('A missing punch appears on the time card as soon as it is saved', async () => {
  const { card } = await openTimeCard([]);
  const stateOf = () => card.shownCard!.range.days.find(({ day }) => day === '2026-03-03')!.state;
  expect(stateOf()).toBe('error');
  await card.addMissingPunch([
    { TransactionLocalDateTime: '2026-03-03T12:30:00', TransactionType: '3', EmployeeNote: '' },
  ]);
  expect(stateOf()).toBe('unapproved');
});

test('A missing punch that a manager has already added isn’t added again', async () => {
  const { card, alter, bodiesSentTo } = await openTimeCard([]);
  alter('GET_TIMECARDS', ({ TimeCardShifts }) => {
    for (const shift of TimeCardShifts)
      Object.assign(shift, { MissingPunchTypeIn: 0, MissingPunchTypeOut: 0 });
  });
  const adding = card.addMissingPunch([
    { TransactionLocalDateTime: '2026-03-03T12:30:00', TransactionType: '3', EmployeeNote: '' },
  ]);
  await expect(adding).rejects.toThrow();
  expect(bodiesSentTo('ADD_MISSING_PUNCH')).toEqual([]);
});

import { expect, test } from 'vitest';
import { payTypes, punchTypes } from '../codes/codes';
import { wholeTimeCard } from './admin-time-card';

const { CLOCK_IN, END_MEAL, START_NON_WORK, END_NON_WORK } = punchTypes;

test('Missing entry types and durations are derived from the punches, pay type and times', () => {
  const entry = (
    PunchTypeIn: number,
    PunchTypeOut: number,
    PayTypeId: number | undefined,
    end = '16:30',
  ) => ({
    PunchTypeIn,
    PunchTypeOut,
    PayTypeId,
    RoundedDateTimeIn: '2026-03-10T08:00:00',
    RoundedDateTimeOut: end && `2026-03-10T${end}:00`,
  });
  const entries = [
    entry(CLOCK_IN, 0, payTypes.WORK),
    entry(0, END_MEAL, payTypes.WORK),
    entry(START_NON_WORK, END_NON_WORK, payTypes.VACATION),
    entry(0, 0, -1, ''),
  ];
  const day = { ApplyToDate: '2026-03-10T00:00:00', TimeCardShiftDetails: entries };
  const card = wholeTimeCard({ Days: [day] } as never, { from: '2026-03-10', to: '2026-03-10' });
  const wholeEntries = card.Days[0]!.TimeCardShiftDetails;
  expect(wholeEntries.map((one) => one.IsWorkType)).toEqual([true, true, false, true]);
  const durations = wholeEntries.map((one) => one.DurationSecs / 3600);
  expect(durations).toEqual([8.5, 8.5, 8.5, Number.NaN]);
});

test.each([
  ['numbers', 1, 2],
  ['other names', 'Approved', 'Partial'],
])(
  'If the service sends %s for the approvals of a day, they follow from its entries',
  (_what, ManagerApprovalStatus, EmployeeApprovalStatus) => {
    const approvalsWith = (...entries: { byManager: boolean; byEmployee: boolean }[]) => {
      const TimeCardShiftDetails = entries.map(({ byManager, byEmployee }) => ({
        IsApproved: byManager,
        EmployeeApprovalStatus: byEmployee,
        EmployeeApprovalOutStatus: byEmployee,
      }));
      const day = {
        ApplyToDate: '2026-03-10T00:00:00',
        ManagerApprovalStatus,
        EmployeeApprovalStatus,
        TimeCardShiftDetails,
      };
      const [whole] = wholeTimeCard({ Days: [day] } as never, {
        from: '2026-03-10',
        to: '2026-03-10',
      }).Days;
      return { manager: whole!.ManagerApprovalStatus, employee: whole!.EmployeeApprovalStatus };
    };
    const approvedByBoth = { byManager: true, byEmployee: true };
    const approvedByManager = { byManager: true, byEmployee: false };
    const unapproved = { byManager: false, byEmployee: false };
    expect(approvalsWith()).toEqual({ manager: 'NO_STATUS', employee: 'NO_STATUS' });
    expect(approvalsWith(approvedByBoth, approvedByManager)).toEqual({
      manager: 'APPROVED',
      employee: 'PARTLY_APPROVED',
    });
    expect(approvalsWith(approvedByManager, unapproved)).toEqual({
      manager: 'PENDING_REVIEW',
      employee: 'NOT_APPROVED',
    });
  },
);

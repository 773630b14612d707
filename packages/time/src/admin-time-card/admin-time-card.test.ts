import { expect, test } from 'vitest';
import { punchTypes } from '../codes/codes';
import { wholeTimeCard } from './admin-time-card';

const { CLOCK_IN, END_MEAL, START_NON_WORK, END_NON_WORK } = punchTypes;

test('Missing entry types and durations are derived from the punches, pay type and times', () => {
  const entry = (
    PunchTypeIn: number,
    PunchTypeOut: number,
    PayTypeId: number | undefined,
    until = '16:30',
  ) => ({
    PunchTypeIn,
    PunchTypeOut,
    PayTypeId,
    RoundedDateTimeIn: '2026-03-10T08:00:00',
    RoundedDateTimeOut: until && `2026-03-10T${until}:00`,
  });
  const entries = [
    entry(CLOCK_IN, 0, 1),
    entry(0, END_MEAL, 1),
    entry(START_NON_WORK, END_NON_WORK, 20),
    entry(0, 0, -1, ''),
  ];
  const day = { ApplyToDate: '2026-03-10T00:00:00', TimeCardShiftDetails: entries };
  const card = wholeTimeCard({ Days: [day] } as never, { from: '2026-03-10', to: '2026-03-10' });
  expect(
    card.Days[0]!.TimeCardShiftDetails.map((one) => [one.IsWorkType, one.DurationSecs / 3600]),
  ).toEqual([
    [true, 8.5],
    [true, 8.5],
    [false, 8.5],
    [true, Number.NaN],
  ]);
});

test.each([
  ['counts', 1, 2],
  ['has other names for', 'Approved', 'Partial'],
])(
  'where the service %s how far the approval of a day has come, its entries tell',
  (_what, ManagerApprovalStatus, EmployeeApprovalStatus) => {
    const statuses = (...entries: [isApproved: boolean, isOwn: boolean][]) => {
      const TimeCardShiftDetails = entries.map(([IsApproved, isOwn]) => ({
        IsApproved,
        EmployeeApprovalStatus: isOwn,
        EmployeeApprovalOutStatus: isOwn,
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
      return [whole!.ManagerApprovalStatus, whole!.EmployeeApprovalStatus];
    };
    expect(statuses()).toEqual(['NO_STATUS', 'NO_STATUS']);
    expect(statuses([true, true], [true, false])).toEqual(['APPROVED', 'PARTLY_APPROVED']);
    expect(statuses([true, false], [false, false])).toEqual(['PENDING_REVIEW', 'NOT_APPROVED']);
  },
);

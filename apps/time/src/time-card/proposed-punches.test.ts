import type { TimeCardShift } from '@vandrel/time/time-cards';
import { expect, test } from 'vitest';
import { daysFor, faultOf, getProposedPunches, missingPunchesIn } from './proposed-punches';

const shift = {
  ApplyToDate: '2026-03-05T00:00:00',
  MissingPunchTypeIn: 0,
  MissingPunchTypeOut: 0,
  ActualDateTimeOut: '',
};
const nightShift = {
  ...shift,
  TimeSlicePostID: 1,
  ActualDateTimeIn: '2026-03-05T22:00:00',
  MissingPunchTypeOut: 2,
} as TimeCardShift;
const noonShift = {
  ...shift,
  TimeSlicePostID: 2,
  ActualDateTimeIn: '',
  ActualDateTimeOut: '2026-03-05T12:30:00',
  MissingPunchTypeIn: 4,
} as TimeCardShift;

test('Missing punches are sent with their type, day and department, and those without a time are left out', () => {
  const missingPunches = missingPunchesIn([nightShift, noonShift]);
  const changedDetails = {
    '1-out': { LaborLevelDetailID: 114, JobCostingDetailID: 0, LaborDistributionDetailID: -1 },
  };
  expect(
    getProposedPunches(missingPunches, {
      changedDetails,
      'time 1-out': '06:30',
      'time 2-in': '08:30',
      'note 2-in': ' Late ',
    }),
  ).toEqual([
    {
      TransactionLocalDateTime: '2026-03-06T06:30:00',
      TransactionType: '3',
      EmployeeNote: '',
      LaborLevelDetailID: '114',
      LaborDistributionDetailID: '-1',
    },
    { TransactionLocalDateTime: '2026-03-05T08:30:00', TransactionType: '5', EmployeeNote: 'Late' },
  ]);
  expect(getProposedPunches(missingPunches, { changedDetails })).toEqual([]);
});

test('A missing out punch must be later than the in punch and less than a day after it', () => {
  const [outPunch, inPunch] = missingPunchesIn([nightShift, noonShift]);
  const fault = (punch = outPunch!, day = '', time = '') =>
    faultOf(punch, {
      changedDetails: {},
      'day 1-out': day,
      'time 1-out': time,
      'day 2-in': day,
      'time 2-in': time,
    });
  expect(fault()).toBeFalsy();
  expect(fault(outPunch, '2026-03-06', '06:30')).toBeFalsy();
  expect(fault(inPunch, '2026-03-05', '08:30')).toBeFalsy();
  expect(fault(outPunch, '2026-03-05', '06:30')).toBe('app.time.shared.tooFarFromIn');
  expect(fault(outPunch, '2026-03-07', '06:30')).toBe('app.time.shared.tooFarFromIn');
  expect(fault(inPunch, '2026-03-05', '13:00')).toBe('app.time.shared.tooFarFromOut');
});

test('An employee who started in the evening may have clocked out before or after midnight', () => {
  const [outPunch] = missingPunchesIn([{ ...nightShift, ActualDateTimeIn: '2026-03-05T16:30:00' }]);
  const dayAt = (time: string) =>
    daysFor([outPunch!], { changedDetails: {}, 'time 1-out': time })['day 1-out'];
  expect(dayAt('22:30')).toBe('2026-03-05');
  expect(dayAt('00:30')).toBe('2026-03-06');
});

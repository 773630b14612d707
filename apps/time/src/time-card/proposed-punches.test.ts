import type { TimeCardShift } from '@vandrel/time/time-cards';
import { expect, test } from 'vitest';
import { daysFor, faultOf, getProposedPunches, missingPunchesIn } from './proposed-punches';

const shift = {
  ApplyToDate: '2026-03-05T00:00:00',
  MissingPunchTypeIn: 0,
  MissingPunchTypeOut: 0,
  ActualDateTimeOut: '',
};
const [atNight, atNoon] = [
  { ...shift, TimeSlicePostID: 1, ActualDateTimeIn: '2026-03-05T22:00:00', MissingPunchTypeOut: 2 },
  {
    ...shift,
    TimeSlicePostID: 2,
    ActualDateTimeIn: '',
    ActualDateTimeOut: '2026-03-05T12:30:00',
    MissingPunchTypeIn: 4,
  },
] as TimeCardShift[];

test('Missing punches are sent with their type, day and department, and those without a time are left out', () => {
  const gaps = missingPunchesIn([atNight!, atNoon!]);
  const where = {
    '1-out': { LaborLevelDetailID: 114, JobCostingDetailID: 0, LaborDistributionDetailID: -1 },
  };
  expect(
    getProposedPunches(gaps, {
      where,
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
  expect(getProposedPunches(gaps, { where })).toEqual([]);
});

test('A missing out punch must be later than the in punch and less than a day after it', () => {
  const [out, back] = missingPunchesIn([atNight!, atNoon!]);
  const fault = (gap = out!, day = '', time = '') =>
    faultOf(gap, {
      where: {},
      'day 1-out': day,
      'time 1-out': time,
      'day 2-in': day,
      'time 2-in': time,
    });
  expect(
    [fault(), fault(out, '2026-03-06', '06:30'), fault(back, '2026-03-05', '08:30')].some(Boolean),
  ).toBe(false);
  expect([fault(out, '2026-03-05', '06:30'), fault(out, '2026-03-07', '06:30')]).toEqual(
    Array(2).fill('app.time.shared.tooFarFromIn'),
  );
  expect(fault(back, '2026-03-05', '13:00')).toBe('app.time.shared.tooFarFromOut');
});

test('An employee who started in the evening may have clocked out before or after midnight', () => {
  const [gap] = missingPunchesIn([{ ...atNight!, ActualDateTimeIn: '2026-03-05T16:30:00' }]);
  const days = ['22:30', '00:30'].map(
    (time) => daysFor([gap!], { where: {}, 'time 1-out': time })['day 1-out'],
  );
  expect(days).toEqual(['2026-03-05', '2026-03-06']);
});

import type { TimeCardShift } from '@vandrel/time/time-cards';
import { expect, test } from 'vitest';
import { dayOf, gapsIn, getProposedPunches } from './proposed-punches';

const shift = { ApplyToDate: '2026-03-05T00:00:00', MissingPunchTypeIn: 0, MissingPunchTypeOut: 0, ActualDateTimeOut: '' };
const [atNight, atNoon] = [
  { ...shift, TimeSlicePostID: 1, ActualDateTimeIn: '2026-03-05T22:00:00', MissingPunchTypeOut: 2 },
  { ...shift, TimeSlicePostID: 2, ActualDateTimeIn: '', ActualDateTimeOut: '2026-03-05T12:30:00', MissingPunchTypeIn: 4 },
] as TimeCardShift[];

test('what is missing is proposed with its own kind, day and department; what nobody remembers is left out', () => {
  const gaps = gapsIn([atNight!, atNoon!]);
  const where = { '1-out': { LaborLevelDetailID: 114, JobCostingDetailID: 0, LaborDistributionDetailID: -1 } };
  expect(getProposedPunches(gaps, { where, 'time 1-out': '06:30', 'time 2-in': '08:30', 'note 2-in': ' Late ' })).toEqual([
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

test('whoever began in the evening may have left before midnight', () => {
  const [gap] = gapsIn([{ ...atNight!, ActualDateTimeIn: '2026-03-05T16:30:00' }]);
  expect([dayOf(gap!, '22:30'), dayOf(gap!, '00:30')]).toEqual(['2026-03-05', '2026-03-06']);
});

import type { ScheduleEmployee } from '@vandrel/time/schedule';
import { expect, test } from 'vitest';
import { requestOf, type ScheduleFilterValues, searchMatcher } from './schedule-filters';

const person = {
  UserID: 1,
  FirstName: 'Mary Ann',
  LastName: 'Dé l’Isle',
  EmpIdentifier: 'K 204',
} as ScheduleEmployee;

test.each([
  ['', true],
  ['de l', true],
  ['maryann', true],
  ['k2', true],
  ['De Lisle, M', true],
  ['mary, de', true],
  ['delisle mary', true],
  ['mary x', false],
  ['lisle', false],
])('Searching for "%s" matches only the beginnings of names', (typed, isFound) =>
  expect(searchMatcher(typed)(person)).toBe(isFound),
);

test('The status "On leave" includes all kinds of leave, and no status means all employees', () => {
  const values: ScheduleFilterValues = {
    template: [],
    unit: [],
    status: ['onLeave', 'active'],
    data: [],
    custom: [],
  };
  const statuses = (status: ScheduleFilterValues['status']) =>
    requestOf({ ...values, status }, 'WEEK_VIEW', '2026-03-05').SelectedEmploymentStatuses;
  expect(statuses(['onLeave', 'active'])).toEqual([1, 0, 2, 3]);
  expect(statuses([])).toEqual([]);
});

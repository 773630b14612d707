import { expect, test } from 'vitest';
import { firstViews } from '../views';
import { trailStopsTo } from './ways-back';

const first = firstViews.administrators;
const dashboard = { id: first };
const calendar = { id: 'hrEventsCalendarView' };
const withheld = { id: 'hrDeidentifiedClientView' };
const review = { id: 'review', of: '7', name: 'Spring' };
const tasks = { id: 'TASKS' };

test.each([
  ['from nowhere, as by a link', calendar, [], undefined, [dashboard]],
  ['from the dashboard', calendar, [], dashboard, [dashboard]],
  ['one further', review, [dashboard], calendar, [dashboard, calendar]],
  ['back to where somebody has been', calendar, [dashboard, calendar], review, [dashboard]],
  [
    'from one review to another',
    { ...review, of: '8' },
    [dashboard, calendar],
    review,
    [dashboard, calendar],
  ],
  ['to the dashboard', dashboard, [tasks, calendar], review, []],
  ['from another application, and on from there', review, [tasks], calendar, [tasks, calendar]],
  ['back to what another application has opened', calendar, [tasks, calendar], review, [tasks]],
  ['back to where a trail leads on', calendar, [calendar], review, []],
  ['from what nothing leads back to', calendar, [dashboard], withheld, [dashboard]],
])('Finds the pages that the user can go back to: %s', (_, next, former, from, ways) => {
  expect(trailStopsTo(next, first, former, from)).toEqual(ways);
});

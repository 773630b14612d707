import { expect, test } from 'vitest';
import { firstViews } from '../views';
import { type TrailStop, trailStopsTo } from './ways-back';

const first = firstViews.administrators;
const dashboard = { id: first };
const calendar = { id: 'hrEventsCalendarView' };
const deIdentified = { id: 'hrDeidentifiedClientView' };
const review = { id: 'review', of: '7', name: 'Spring' };
const tasks = { id: 'TASKS' };

interface Visit {
  next: TrailStop;
  former: readonly TrailStop[];
  from?: TrailStop;
}

test.each<[string, Visit, stops: readonly TrailStop[]]>([
  ['opened by a link', { next: calendar, former: [] }, [dashboard]],
  ['opened from the dashboard', { next: calendar, former: [], from: dashboard }, [dashboard]],
  [
    'opened from the calendar',
    { next: review, former: [dashboard], from: calendar },
    [dashboard, calendar],
  ],
  ['visited before', { next: calendar, former: [dashboard, calendar], from: review }, [dashboard]],
  [
    'another review',
    { next: { ...review, of: '8' }, former: [dashboard, calendar], from: review },
    [dashboard, calendar],
  ],
  ['the dashboard', { next: dashboard, former: [tasks, calendar], from: review }, []],
  [
    'opened from a view that another application opened',
    { next: review, former: [tasks], from: calendar },
    [tasks, calendar],
  ],
  [
    'visited before, and opened by another application',
    { next: calendar, former: [tasks, calendar], from: review },
    [tasks],
  ],
  [
    'the first view that another application opened',
    { next: calendar, former: [calendar], from: review },
    [],
  ],
  [
    'opened from a view to which no link leads back',
    { next: calendar, former: [dashboard], from: deIdentified },
    [dashboard],
  ],
])('Finds the pages that lead back from a view: %s', (_, { next, former, from }, stops) => {
  expect(trailStopsTo(next, first, former, from)).toEqual(stops);
});

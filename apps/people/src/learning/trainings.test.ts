import type { Training } from '@vandrel/people/records';
import { expect, test } from 'vitest';
import { statusSummary } from './track-tile';
import { employeeView, transcriptView } from './trainings';

const now = Date.parse('2026-03-05T12:00:00Z');
const inDays = (days: number) => new Date(now + days * 86_400_000).toISOString();

const training = (
  title: string,
  due: number | undefined,
  more: Partial<Training> = {},
): Training => ({
  id: title,
  title,
  trainingType: 'Course',
  liveTraining: false,
  dueDate: due === undefined ? null : inDays(due),
  completedDate: null,
  assignedDate: inDays(-20),
  progress: 0,
  state: 'active',
  ...more,
});
const live: Partial<Training> = { trainingType: 'LiveCourse', liveTraining: true };
const done = (days: number): Partial<Training> => ({
  completedDate: inDays(days),
  state: 'complete',
});

const trainings = [
  training('Knives', undefined),
  training('Ended', -30, done(-31)),
  training('Later', 30),
  training('Soon', 3),
  training('Soon, live', 3, live),
  training('Missed session', 0, live),
  training('Late', -1),
  training('Latest', -9),
  training('Long ago', -500, { assignedDate: inDays(-600), ...done(-500) }),
  training('Nobody assigned it', 4, { assignedDate: undefined as never }),
];

test('Trainings are sorted by urgency, with completed ones last', () => {
  expect(transcriptView({ trainings }, now).trainings.map(({ title }) => title)).toEqual([
    'Latest',
    'Late',
    'Missed session',
    'Soon, live',
    'Soon',
    'Later',
    'Knives',
    'Ended',
  ]);
});

test('An employee’s dashboard shows at most four trainings, and no session that has already begun', () => {
  const { trainings: shown, noTrainings } = employeeView({ trainings }, now);
  expect(shown.map(({ title }) => title)).toEqual(['Latest', 'Late', 'Soon, live', 'Soon']);
  expect(noTrainings).toBe(false);
  const allDone = employeeView({ trainings: [training('Ended', -30, done(-31))] }, now);
  expect(allDone).toMatchObject({ trainings: [], noTrainings: true, allTrainingsCompleted: true });
});

test('The training summary counts completed, overdue and upcoming trainings', () => {
  const shown = transcriptView({ trainings }, now);
  expect(statusSummary(shown, now)).toBe('1 Completed, 2 Overdue, 4 Upcoming');
  expect(statusSummary({ trainings: [] })).toBe('None');
});

import { expect, test } from 'vitest';
import { normalStatus } from './setup-tasks';

test.each([
  ['In Progress', 'IN_PROGRESS'],
  ['Completed', 'COMPLETED'],
  ['SUCCESS', 'COMPLETED'],
])('a task that the service calls %s is %s', (told, status) => {
  expect(normalStatus(told)).toBe(status);
});

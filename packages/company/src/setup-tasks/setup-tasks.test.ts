import { expect, test } from 'vitest';
import { normalStatus } from './setup-tasks';

test.each([
  ['In Progress', 'IN_PROGRESS'],
  ['Completed', 'COMPLETED'],
  ['SUCCESS', 'COMPLETED'],
])('Reads the task status %s as %s', (sentStatus, status) => {
  expect(normalStatus(sentStatus)).toBe(status);
});

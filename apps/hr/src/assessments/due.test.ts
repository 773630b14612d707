import { addDays, today } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import { deadlineOf } from './due';

test.each([
  ['overdue', 3, 'overdue'],
  ['notdue', 3, undefined],
  ['Due Tomorrow', 1, 'tomorrow'],
  [undefined, -1, 'overdue'],
  [undefined, 30, undefined],
])('Finds the due status of a review marked “%s” with %j days left', (dueDateStatus, days, due) => {
  expect(deadlineOf({ dueDateStatus, endDate: addDays(today(), days) }).due).toBe(due);
});

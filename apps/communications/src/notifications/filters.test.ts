import { expect, test } from 'vitest';
import { communicationOf } from '../inbox/communication';
import type { CommunicationDto } from '../records';
import { filterRules, overdueFirst, sortCommunications } from './filters';

const todo: CommunicationDto = { id: 'todo', commType: 'TODO' };

test('A to-do with empty read and done dates counts as open', () => {
  const openTodo = (id: string, firstVisibleDate: string) =>
    communicationOf({
      ...todo,
      id,
      commContent: { firstVisibleDate },
      interactionState: { readDate: '', doneDate: '' },
    });
  const rows = [
    openTodo('older', '2026-12-01T08:00:00Z'),
    openTodo('newer', '2026-12-02T08:00:00Z'),
  ];
  expect(rows.every((one) => filterRules.TODO.selects(one))).toBe(true);
  expect(sortCommunications(rows, 'newest').map(({ id }) => id)).toEqual(['newer', 'older']);
});

test('Overdue open to-dos come first among the latest notifications', () => {
  const due = (id: string, dueDate?: string, doneDate?: string) =>
    communicationOf({ ...todo, id, commContent: { dueDate }, interactionState: { doneDate } });
  const rows = [
    due('news'),
    due('today', '2026-12-24T17:00:00Z'),
    due('done', '2026-12-20T17:00:00Z', '2026-12-21T08:00:00Z'),
    due('overdue', '2026-12-23T17:00:00Z'),
  ];
  expect(overdueFirst(rows).map(({ id }) => id)).toEqual(['overdue', 'news', 'today', 'done']);
});

import { expect, test, vi } from 'vitest';
import { assignedTodoService } from '../client';
import type { AssignedTodo } from '../records';
import { loadUnfinishedTodos } from './reads';

test.each([
  ['as many as asked for', 60, true, 2],
  ['fewer at once', 50, true, 3],
  ['all at once', 110, false, 1],
])('All open to-dos are loaded when the service sends %s', async (_, size, isCounted, reads) => {
  const all = Array.from({ length: 110 }, (_, id) => ({ id: `${id}` }) as AssignedTodo);
  const find = vi.spyOn(assignedTodoService, 'find').mockImplementation(async ({ offset }) => ({
    todos: all.slice(Number(offset), Number(offset) + size),
    ...(isCounted && { pagination: { total: all.length } }),
  }));
  expect(await loadUnfinishedTodos({ caid: 'A1', ueid: 'U1' })).toEqual(all);
  expect(find).toHaveBeenCalledTimes(reads);
});

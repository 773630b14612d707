import { expect, test, vi } from 'vitest';
import { assignedTodoService } from '../client';
import type { AssignedTodo } from '../records';
import { loadUnfinishedTodos } from './reads';

test.each([
  { response: 'as many as asked for', pageSize: 60, hasTotal: true, requestCount: 2 },
  { response: 'fewer at once', pageSize: 50, hasTotal: true, requestCount: 3 },
  { response: 'all at once', pageSize: 110, hasTotal: false, requestCount: 1 },
])(
  'All open to-dos are loaded when the service sends $response',
  async ({ pageSize, hasTotal, requestCount }) => {
    const all = Array.from({ length: 110 }, (_, id) => ({ id: `${id}` }) as AssignedTodo);
    const find = vi.spyOn(assignedTodoService, 'find').mockImplementation(async ({ offset }) => ({
      todos: all.slice(Number(offset), Number(offset) + pageSize),
      ...(hasTotal && { pagination: { total: all.length } }),
    }));
    expect(await loadUnfinishedTodos({ caid: 'A1', ueid: 'U1' })).toEqual(all);
    expect(find).toHaveBeenCalledTimes(requestCount);
  },
);

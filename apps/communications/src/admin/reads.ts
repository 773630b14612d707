import { assignedTodoService } from '../client';
import type { AssignedTodo, AssignedTodosAnswer, Recipient, TodoPerson } from '../records';

export const pageSize = 6;
/** The number of to-dos in one request. It fills ten pages. */
const readSize = 60;
/** How long loaded pages stay valid, in milliseconds. */
const freshness = 300_000;

const readTodos = (person: TodoPerson, part: { done: boolean; offset: number }) =>
  assignedTodoService.find({ ...person, ...part, limit: readSize });

export async function loadUnfinishedTodos(person: TodoPerson): Promise<AssignedTodo[]> {
  const found: AssignedTodo[] = [];
  for (;;) {
    const { todos, pagination } = await readTodos(person, { done: false, offset: found.length });
    found.push(...todos);
    // Some services don't return the total. Then only a full response can be followed by another.
    const isFull = todos.length === readSize;
    const total = pagination?.total ?? (isFull ? Number.POSITIVE_INFINITY : 0);
    if (todos.length === 0 || found.length >= total) return found;
  }
}

export interface TodoPage {
  rows: AssignedTodo[];
  total: number;
  recipient: Recipient | undefined;
  isForbidden: boolean;
}
/**
 * Returns a function that loads a page of to-dos. Pages count from 1. Asking for the same page
 * twice in a row loads it again.
 */
export function todoPageLoader(
  person: TodoPerson,
  { done }: { done: boolean },
): (page: number) => Promise<TodoPage> {
  let latest:
    | { offset: number; page: number; readAt: number; answer: Promise<AssignedTodosAnswer> }
    | undefined;
  return async (page) => {
    const firstRow = (page - 1) * pageSize;
    const offset = firstRow - (firstRow % readSize);
    const isFresh =
      latest?.offset === offset && latest.page !== page && Date.now() - latest.readAt < freshness;
    if (!latest || !isFresh) {
      const answer = readTodos(person, { done, offset });
      latest = { offset, page, readAt: Date.now(), answer };
    }
    latest.page = page;
    const { todos, pagination, recipient, hasTileDashBoardAccess } = await latest.answer;
    const firstOnPage = firstRow - offset;
    return {
      rows: todos.slice(firstOnPage, firstOnPage + pageSize),
      total: pagination?.total ?? offset + todos.length,
      recipient,
      isForbidden: hasTileDashBoardAccess === false,
    };
  };
}

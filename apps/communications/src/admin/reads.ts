import { assignedTodoService } from '../client';
import type { AssignedTodo, AssignedTodosAnswer, Recipient, TodoPerson } from '../records';

export const pageSize = 6;
/** The number of to-dos in one request. It fills ten pages. */
const readSize = 60;
/** How long loaded pages stay valid, in milliseconds. */
const freshness = 300_000;

const read = (person: TodoPerson, done: boolean, offset: number) =>
  assignedTodoService.find({ ...person, done, offset, limit: readSize });

export async function unfinishedTodosOf(person: TodoPerson): Promise<AssignedTodo[]> {
  const found: AssignedTodo[] = [];
  for (;;) {
    const { todos, pagination } = await read(person, false, found.length);
    found.push(...todos);
    // The service may return fewer to-dos than requested, or all of them, so the total isn't always
    // known.
    const total = pagination?.total ?? (todos.length === readSize ? Number.POSITIVE_INFINITY : 0);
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
  done: boolean,
): (page: number) => Promise<TodoPage> {
  let held:
    | { offset: number; page: number; at: number; answer: Promise<AssignedTodosAnswer> }
    | undefined;
  return async (page) => {
    const first = (page - 1) * pageSize;
    const offset = first - (first % readSize);
    const isKnown =
      held?.offset === offset && held.page !== page && Date.now() - held.at < freshness;
    if (!held || !isKnown)
      held = { offset, page, at: Date.now(), answer: read(person, done, offset) };
    held.page = page;
    const { todos, pagination, recipient, hasTileDashBoardAccess } = await held.answer;
    const rows = todos.slice(first - offset, first - offset + pageSize);
    return {
      rows,
      total: pagination?.total ?? offset + todos.length,
      recipient,
      isForbidden: hasTileDashBoardAccess === false,
    };
  };
}

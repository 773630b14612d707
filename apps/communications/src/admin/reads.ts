import { assignedTodoService } from '../client';
import type { AssignedTodo, AssignedTodosAnswer, Recipient, TodoPerson } from '../records';

export const pageSize = 6;
/** One read brings ten pages. */
const readSize = 60;
/** After so many milliseconds a page is read anew. */
const freshness = 300_000;

const read = (person: TodoPerson, done: boolean, offset: number) => assignedTodoService.find({ ...person, done, offset, limit: readSize });

export async function unfinishedTodosOf(person: TodoPerson): Promise<AssignedTodo[]> {
  const found: AssignedTodo[] = [];
  for (;;) {
    const { todos, pagination } = await read(person, false, found.length);
    found.push(...todos);
    // A service may send fewer at once than it is asked for, or all.
    const total = pagination?.total ?? (todos.length === readSize ? Number.POSITIVE_INFINITY : 0);
    if (todos.length === 0 || found.length >= total) return found;
  }
}

export interface TodoPage {
  rows: AssignedTodo[];
  total: number;
  recipient: Recipient | undefined;
  /** The user may not look after this person. */
  isForbidden: boolean;
}
/** Hands out pages, which count from 1. Whoever asks for the same one again wants it read anew. */
export function todoPageLoader(person: TodoPerson, done: boolean): (page: number) => Promise<TodoPage> {
  let held: { offset: number; page: number; at: number; answer: Promise<AssignedTodosAnswer> } | undefined;
  return async (page) => {
    const first = (page - 1) * pageSize;
    const offset = first - (first % readSize);
    const isKnown = held?.offset === offset && held.page !== page && Date.now() - held.at < freshness;
    if (!held || !isKnown) held = { offset, page, at: Date.now(), answer: read(person, done, offset) };
    held.page = page;
    const { todos, pagination, recipient, hasTileDashBoardAccess } = await held.answer;
    const rows = todos.slice(first - offset, first - offset + pageSize);
    return { rows, total: pagination?.total ?? offset + todos.length, recipient, isForbidden: hasTileDashBoardAccess === false };
  };
}

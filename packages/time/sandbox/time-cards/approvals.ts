import { type Day, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeUser } from '../../src/records/records';
import type { TimeBook } from '../book';
import { oncePerBook } from '../once-per-book';
import { userIdOf } from '../schedules/usual';
import { dayIn } from '../wall-clock';
import { type CardEntry, entriesOf, hasMissingPunch, isIncompleteStretch, type WorkedDay } from './worked-stretches';

export interface ManagerApproval {
  isApproved: boolean;
  by: string;
  /** One of `approvalRoles`. */
  role: number;
}
interface Approvals {
  /** What people have approved themselves: entries, by their ids. */
  own: Set<number>;
  /** What managers have approved or taken back: entries by their ids, as they were then. */
  managers: Map<number, ManagerApproval & { content: string }>;
  adjustments: Set<number>;
}
const approvals = oncePerBook((): Approvals => ({ own: new Set(), managers: new Map(), adjustments: new Set() }));
const approvalsOf = ({ weid }: Person, book: TimeBook) => approvals(book, weid);

export const ownApprovedEntryIds = (person: Person, book: TimeBook): Set<number> => approvalsOf(person, book).own;

/** What has changed since then has to be approved anew. */
export function forgetApprovals(person: Person, book: TimeBook, ids: readonly number[]): void {
  for (const id of ids) ownApprovedEntryIds(person, book).delete(id);
}

export const approvedAdjustmentIds = (person: Person, book: TimeBook): Set<number> => approvalsOf(person, book).adjustments;

/** All that a day holds. */
export const contentOf = (day: WorkedDay, person: Person, book: TimeBook): string =>
  entriesOf(day, person, book)
    .map((entry) => `${entry.id} ${entry.content()}`)
    .join();

/** Nobody can approve what still lacks a punch. */
export const canBeApproved = ({ worked }: CardEntry): boolean => !worked || !isIncompleteStretch(worked.stretch);
export function saveManagerApproval(person: Person, book: TimeBook, entry: CardEntry, judgement: ManagerApproval): void {
  approvalsOf(person, book).managers.set(entry.id, { ...judgement, content: entry.content() });
}

const isClosed = (day: Day, { TimeCardClosedThru = '' }: TimeUser) => day <= dayIn(TimeCardClosedThru);
/** Closed days are, and so is last week's typed work. Of the last pay period a colleague has looked at some time cards already. */
function wasApproved(person: Person, book: TimeBook, day: WorkedDay, locks: TimeUser): boolean {
  if (isClosed(day.day, locks)) return true;
  if (hasMissingPunch(day)) return false;
  if (book.fillsTimesheet(person)) return day.off.length === 0 && day.day < weekStart(book.today, book.company.weekStartsOn);
  return day.day <= dayIn(locks.TimeCardLockedThru) && userIdOf(person) % 3 === 0 && !book.punchesHere(person);
}

/** Of an entry as it is now. `by` is only known of what somebody has judged here. */
export function managerApprovalOf(
  person: Person,
  book: TimeBook,
  day: WorkedDay,
  entry: CardEntry,
  locks: TimeUser,
): { isApproved: boolean } & Partial<ManagerApproval> {
  const known = approvalsOf(person, book).managers.get(entry.id);
  if (!known) return { isApproved: wasApproved(person, book, day, locks) };
  // What has changed since then has to be approved anew.
  if (known.content !== entry.content()) return { isApproved: isClosed(day.day, locks) };
  return { ...known, isApproved: known.isApproved || isClosed(day.day, locks) };
}
export const isApprovedByManager = (person: Person, book: TimeBook, day: WorkedDay, locks: TimeUser): boolean =>
  entriesOf(day, person, book).every((entry) => managerApprovalOf(person, book, day, entry, locks).isApproved);

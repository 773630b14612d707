import { weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeUser } from '../../src/records/records';
import type { TimeBook } from '../book';
import { userIdOf } from '../schedules/usual';
import { isClosed, isLocked } from '../settings';
import { storedPerBook } from '../stored-per-book';
import {
  type CardEntry,
  entriesOf,
  hasMissingPunch,
  isIncompleteStretch,
  type WorkedDay,
} from './worked-stretches';

export interface ManagerApproval {
  isApproved: boolean;
  by: string;
  role: number;
}
interface Approvals {
  /** The ids of the entries that the employee has approved. */
  own: Set<number>;
  /**
   * What managers have decided about each entry, by its id. `content` is the entry's content at
   * that time.
   */
  managers: Map<number, ManagerApproval & { content: string }>;
  adjustments: Set<number>;
}
const approvals = storedPerBook(
  (): Approvals => ({ own: new Set(), managers: new Map(), adjustments: new Set() }),
);
const approvalsOf = ({ weid }: Person, book: TimeBook) => approvals(book, weid);

export const ownApprovedEntryIds = (person: Person, book: TimeBook): Set<number> =>
  approvalsOf(person, book).own;

export function forgetApprovals(person: Person, book: TimeBook, ids: readonly number[]): void {
  for (const id of ids) ownApprovedEntryIds(person, book).delete(id);
}

export const approvedAdjustmentIds = (person: Person, book: TimeBook): Set<number> =>
  approvalsOf(person, book).adjustments;

/** Returns the content of a day as a string, to notice changes. */
export const contentOf = (day: WorkedDay, person: Person, book: TimeBook): string =>
  entriesOf(day, person, book)
    .map((entry) => `${entry.id} ${entry.content()}`)
    .join();

export const canBeApproved = ({ worked }: CardEntry): boolean =>
  !worked || !isIncompleteStretch(worked.stretch);
export function saveManagerApproval(
  person: Person,
  book: TimeBook,
  entry: CardEntry,
  approval: ManagerApproval,
): void {
  approvalsOf(person, book).managers.set(entry.id, { ...approval, content: entry.content() });
}

/**
 * The default for entries without a decision. Closed days are approved, and so are last week's
 * timesheets. In the last pay period, some time cards are already approved.
 */
function isApprovedByDefault(
  person: Person,
  book: TimeBook,
  day: WorkedDay,
  locks: TimeUser,
): boolean {
  if (isClosed(day.day, locks)) return true;
  if (hasMissingPunch(day)) return false;
  if (book.fillsTimesheet(person))
    return day.off.length === 0 && day.day < weekStart(book.today, book.company.weekStartsOn);
  return isLocked(day.day, locks) && userIdOf(person) % 3 === 0 && !book.canSignIn(person);
}

/**
 * Returns whether an entry is approved. `by` is missing if the approval is a default of the
 * sandbox.
 */
export function managerApprovalOf(
  person: Person,
  book: TimeBook,
  day: WorkedDay,
  entry: CardEntry,
  locks: TimeUser,
): { isApproved: boolean } & Partial<ManagerApproval> {
  const stored = approvalsOf(person, book).managers.get(entry.id);
  if (!stored) return { isApproved: isApprovedByDefault(person, book, day, locks) };
  // The entry has changed since the decision, so it has to be approved again.
  if (stored.content !== entry.content()) return { isApproved: isClosed(day.day, locks) };
  return { ...stored, isApproved: stored.isApproved || isClosed(day.day, locks) };
}
export const isApprovedByManager = (
  person: Person,
  book: TimeBook,
  day: WorkedDay,
  locks: TimeUser,
): boolean =>
  entriesOf(day, person, book).every(
    (entry) => managerApprovalOf(person, book, day, entry, locks).isApproved,
  );

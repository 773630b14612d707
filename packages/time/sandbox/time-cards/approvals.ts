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
  ownEntryIds: Set<number>;
  /**
   * What managers have decided about each entry, by its id. `content` is the entry's content at
   * that time.
   */
  managerApprovals: Map<number, ManagerApproval & { content: string }>;
  adjustmentIds: Set<number>;
}
const approvals = storedPerBook(
  (): Approvals => ({
    ownEntryIds: new Set(),
    managerApprovals: new Map(),
    adjustmentIds: new Set(),
  }),
);
const approvalsOf = ({ weid }: Person, book: TimeBook) => approvals(book, weid);

export const ownApprovedEntryIds = (person: Person, book: TimeBook): Set<number> =>
  approvalsOf(person, book).ownEntryIds;

export function forgetApprovals(person: Person, book: TimeBook, ids: readonly number[]): void {
  for (const id of ids) ownApprovedEntryIds(person, book).delete(id);
}

export const approvedAdjustmentIds = (person: Person, book: TimeBook): Set<number> =>
  approvalsOf(person, book).adjustmentIds;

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
  approvalsOf(person, book).managerApprovals.set(entry.id, {
    ...approval,
    content: entry.content(),
  });
}

/**
 * The default for entries without a decision. Closed days are approved, and so are last week's
 * timesheets. In the last pay period, some time cards are already approved.
 */
function isApprovedByDefault(
  person: Person,
  book: TimeBook,
  day: WorkedDay,
  timeUser: TimeUser,
): boolean {
  if (isClosed(day.day, timeUser)) return true;
  if (hasMissingPunch(day)) return false;
  if (book.fillsTimesheet(person))
    return day.off.length === 0 && day.day < weekStart(book.today, book.company.weekStartsOn);
  return isLocked(day.day, timeUser) && userIdOf(person) % 3 === 0 && !book.canSignIn(person);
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
  timeUser: TimeUser,
): { isApproved: boolean } & Partial<ManagerApproval> {
  const storedApproval = approvalsOf(person, book).managerApprovals.get(entry.id);
  if (!storedApproval) return { isApproved: isApprovedByDefault(person, book, day, timeUser) };
  // The entry has changed since the decision, so it has to be approved again.
  if (storedApproval.content !== entry.content())
    return { isApproved: isClosed(day.day, timeUser) };
  return {
    ...storedApproval,
    isApproved: storedApproval.isApproved || isClosed(day.day, timeUser),
  };
}
export const isApprovedByManager = (
  person: Person,
  book: TimeBook,
  day: WorkedDay,
  timeUser: TimeUser,
): boolean =>
  entriesOf(day, person, book).every(
    (entry) => managerApprovalOf(person, book, day, entry, timeUser).isApproved,
  );

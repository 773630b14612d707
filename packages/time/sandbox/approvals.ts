import { type Day, weekStart } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeUser } from '../src/records/records';
import type { TimeBook } from './book';
import { kept } from './kept';
import { userIdOf } from './schedule';
import { missesPunch, type WorkedDay } from './worked-stretches';

interface Approvals {
  /** What people have approved themselves: entries, by their ids. */
  own: Set<number>;
  /** What their managers have approved, as it was then. */
  managers: Map<Day, string>;
  adjustments: Set<number>;
}
const approvals = kept((): Approvals => ({ own: new Set(), managers: new Map(), adjustments: new Set() }));
const approvalsOf = ({ weid }: Person, book: TimeBook) => approvals(book, weid);

export const approvedBy = (person: Person, book: TimeBook): Set<number> => approvalsOf(person, book).own;

/** What has changed since then has to be approved anew. */
export function forgetApprovals(person: Person, book: TimeBook, ids: readonly number[]): void {
  for (const id of ids) approvedBy(person, book).delete(id);
}

export const approvedAdjustments = (person: Person, book: TimeBook): Set<number> => approvalsOf(person, book).adjustments;

/** All that a day holds. */
export const contentOf = ({ worked, off, isMissed }: WorkedDay): string =>
  [
    ...worked.flatMap(({ stretch: { start, end } }) => [start, end].map((punch) => punch && `${punch.at} ${punch.LaborLevelDetailID}`)),
    ...off.map(({ id, seconds }) => `${id} ${seconds}`),
    isMissed,
  ].join();

export const approveAsManager = (person: Person, book: TimeBook, day: WorkedDay): void =>
  void approvalsOf(person, book).managers.set(day.day, contentOf(day));

/** Closed days are, and so is last week's typed work. Of the last pay period a colleague has looked at some time cards already. */
export function isApprovedByManager(person: Person, book: TimeBook, day: WorkedDay, locks: TimeUser): boolean {
  const { TimeCardLockedThru = '', TimeCardClosedThru = '' } = locks;
  if (day.day <= TimeCardClosedThru.slice(0, 10)) return true;
  if (approvalsOf(person, book).managers.get(day.day) === contentOf(day)) return true;
  if (missesPunch(day)) return false;
  if (book.fillsTimesheet(person)) return day.off.length === 0 && day.day < weekStart(book.today, book.company.weekStartsOn);
  return day.day <= TimeCardLockedThru.slice(0, 10) && userIdOf(person) % 3 === 0 && !book.punchesHere(person);
}

import type { Day } from '@vandrel/core/day';
import { observed } from '@vandrel/framework/observed';
import type { EntryFormat } from '@vandrel/time/codes';
import { type PayTypeOption, shownTimeFieldsOf } from '@vandrel/time/timesheets';
import { sortBy, sumBy } from 'es-toolkit';
import type { SheetEntry } from './sheet-entry';

/** Of a time, for what is typed without seconds. */
const toMinute = 16;

/** One day of a timesheet. */
export class SheetDay {
  entries: readonly SheetEntry[] = [];
  /** Less was filled in here than was asked for. */
  isMarked = false;
  /** The days before and after it: work may last beyond midnight. */
  private beside: readonly SheetDay[] = [];

  constructor(
    readonly day: Day,
    readonly isOpen: boolean,
    /** What can be entered: nothing for a day that is locked. */
    readonly types: readonly PayTypeOption[],
    readonly format: EntryFormat,
  ) {
    observed(this);
  }

  get seconds(): number {
    return sumBy(this.entries, (entry) => entry.seconds ?? 0);
  }
  /** It holds what nobody wants to see overwritten: approved entries, time off, or what cannot go. */
  get isTaken(): boolean {
    return this.entries.some(
      (entry) =>
        !entry.isBlank && (!entry.isWork || entry.closed.delete || entry.original?.EmpApprovedDay || entry.original?.MgrApprovedDay),
    );
  }

  /** Nobody works twice at a time. */
  get overlapping(): ReadonlySet<SheetEntry> {
    const found = new Set<SheetEntry>();
    if (!shownTimeFieldsOf(this.format).start) return found;
    const entries = [this, ...this.beside].flatMap((day) => day.entries);
    const timed = entries.flatMap((entry) => {
      const start = entry.times.ActualDateTimeIn.slice(0, toMinute);
      const end = entry.times.ActualDateTimeOut.slice(0, toMinute);
      return start && end ? [{ entry, start, end }] : [];
    });
    const inOrder = sortBy(timed, ['start']);
    for (const [at, { entry, start }] of inOrder.entries()) {
      // For the service a day off may begin at any hour, such as at midnight: also after a night of work.
      const mayMeet = (other: SheetEntry) => other.day !== entry.day && !(other.isWork && entry.isWork);
      const before = inOrder.slice(0, at).find((one) => one.end > start && !mayMeet(one.entry));
      if (before) found.add(before.entry).add(entry);
    }
    return found;
  }

  putBeside(days: readonly SheetDay[]) {
    this.beside = days;
  }
  set(entries: readonly SheetEntry[]) {
    this.entries = entries;
  }
  mark(isMarked: boolean) {
    this.isMarked = isMarked;
  }
}

import type { Day } from '@vandrel/core/day';
import { observed } from '@vandrel/framework/observed';
import type { EntryFormat } from '@vandrel/time/codes';
import { type PayTypeOption, shownTimeFieldsOf } from '@vandrel/time/timesheets';
import { sortBy, sumBy } from 'es-toolkit';
import type { SheetEntry } from './sheet-entry';

/** The number of characters of a date and time without seconds. */
const toMinute = 16;

export class SheetDay {
  entries: readonly SheetEntry[] = [];
  /** True if autofill couldn't fill in all entries of this day. */
  isMarked = false;
  /** The days before and after this one, because work can last past midnight. */
  private beside: readonly SheetDay[] = [];

  constructor(
    readonly day: Day,
    readonly isOpen: boolean,
    /** The types that can be entered. Empty if the day is locked. */
    readonly types: readonly PayTypeOption[],
    readonly format: EntryFormat,
  ) {
    observed(this);
  }

  get seconds(): number {
    return sumBy(this.entries, (entry) => entry.seconds ?? 0);
  }
  /**
   * True if autofill must not replace the day's entries: approved ones, time off, or entries that
   * can't be deleted.
   */
  get isTaken(): boolean {
    return this.entries.some(
      (entry) =>
        !entry.isBlank &&
        (!entry.isWork ||
          entry.closed.delete ||
          entry.original?.EmpApprovedDay ||
          entry.original?.MgrApprovedDay),
    );
  }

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
      // The service can store time off with any start time, such as midnight. So it can overlap
      // with a night shift of the day before.
      const mayMeet = (other: SheetEntry) =>
        other.day !== entry.day && !(other.isWork && entry.isWork);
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

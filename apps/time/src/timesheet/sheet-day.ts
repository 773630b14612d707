import type { Day } from '@vandrel/core/day';
import { observed } from '@vandrel/framework/observed';
import type { EntryFormat } from '@vandrel/time/codes';
import { type PayTypeOption, shownTimeFieldsOf } from '@vandrel/time/timesheets';
import { sortBy, sumBy } from 'es-toolkit';
import type { SheetEntry } from './sheet-entry';

/** Removes the seconds from a date and time. */
const toMinute = (time: string) => time.slice(0, 16);

const isReplaceable = ({ isWork, closed, original }: SheetEntry): boolean =>
  isWork && !closed.delete && !original?.EmpApprovedDay && !original?.MgrApprovedDay;

/**
 * Returns true if an overlap isn't an error. The service can store time off with any start time,
 * such as midnight. So it can overlap with a night shift of the day before.
 */
const mayOverlap = (one: SheetEntry, other: SheetEntry): boolean =>
  one.day !== other.day && !(one.isWork && other.isWork);

export class SheetDay {
  entries: readonly SheetEntry[] = [];
  /** True if autofill couldn't fill in all entries of this day. */
  isMarked = false;
  /** The days before and after this one, because work can last past midnight. */
  private neighborDays: readonly SheetDay[] = [];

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
    return this.entries.some((entry) => !entry.isBlank && !isReplaceable(entry));
  }

  get overlapping(): ReadonlySet<SheetEntry> {
    const overlappingEntries = new Set<SheetEntry>();
    if (!shownTimeFieldsOf(this.format).start) return overlappingEntries;
    const entries = [this, ...this.neighborDays].flatMap((day) => day.entries);
    const entriesWithTimes = entries.flatMap((entry) => {
      const start = toMinute(entry.times.ActualDateTimeIn);
      const end = toMinute(entry.times.ActualDateTimeOut);
      return start && end ? [{ entry, start, end }] : [];
    });
    const sortedEntries = sortBy(entriesWithTimes, ['start']);
    for (const [index, { entry, start }] of sortedEntries.entries()) {
      const overlappedEntry = sortedEntries
        .slice(0, index)
        .find((earlier) => earlier.end > start && !mayOverlap(earlier.entry, entry));
      if (overlappedEntry) overlappingEntries.add(overlappedEntry.entry).add(entry);
    }
    return overlappingEntries;
  }

  setNeighborDays(days: readonly SheetDay[]) {
    this.neighborDays = days;
  }
  setEntries(entries: readonly SheetEntry[]) {
    this.entries = entries;
  }
  setMarked(isMarked: boolean) {
    this.isMarked = isMarked;
  }
}

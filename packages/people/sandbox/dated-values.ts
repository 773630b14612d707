import type { Day } from '@vandrel/core/day';
import { firstRecordDay } from '../src/codes/codes';

/**
 * Values that change on certain days. Each change contains only the changed members. It doesn't
 * affect members that change again later.
 */
export class DatedValues<T extends object> {
  private readonly changes = new Map<Day, Partial<T>>();

  constructor(first: T) {
    this.changes.set(firstRecordDay, first);
  }

  get days(): Day[] {
    return [...this.changes.keys()].sort();
  }
  valuesOn(day: Day): T {
    const sofar = this.days.filter((from) => from <= day);
    return Object.assign({}, ...sofar.map((from) => this.changes.get(from)));
  }
  change(from: Day, change: Partial<T>): this {
    this.changes.set(from, { ...this.changes.get(from), ...change });
    return this;
  }
}

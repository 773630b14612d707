import { addDays, type Day } from '@vandrel/core/day';
import { sortBy } from 'es-toolkit';
import type { StructureUnit, TimelineEntry } from '../../src/structure/structure';

export interface UnitState {
  number: string;
  name: string;
  /** Null if the unit is directly below the company. */
  above: DatedUnit | null;
}
/** A past or future change of a unit. */
export interface UnitEntry extends Partial<UnitState> {
  id: string;
  type: TimelineEntry['type'];
  /** The day of the change. For the end of a unit, its last day. */
  day: Day;
  enteredBy?: string;
  enteredOn?: string;
}

/** A unit with its changes. Its data on any day is calculated from them. */
export class DatedUnit {
  private sorted: readonly UnitEntry[];

  constructor(
    readonly id: string,
    entries: readonly UnitEntry[],
  ) {
    this.sorted = sortBy(entries, ['day']);
  }

  /** The first entry contains the start date. */
  get entries(): readonly UnitEntry[] {
    return this.sorted;
  }
  set entries(entries) {
    this.sorted = sortBy(entries, ['day']);
  }
  get startDate(): Day {
    return this.sorted[0]!.day;
  }
  get endDate(): Day | undefined {
    return this.sorted.find(({ type }) => type === 'ENDED')?.day;
  }
  /** The days on which something about the unit changes. */
  get changeDays(): Day[] {
    return this.sorted.map(({ type, day }) => (type === 'ENDED' ? addDays(day, 1) : day));
  }

  statusOn(day: Day): NonNullable<StructureUnit['status']> {
    if (day < this.startDate) return 'PENDING';
    return day > (this.endDate ?? day) ? 'ENDED' : 'ACTIVE';
  }
  /**
   * Returns the unit's data on a day. Before the unit starts, this is its data on the first day.
   */
  stateOn(day: Day): UnitState {
    const [{ number = '', name = '', above = null }] = this.sorted as [UnitEntry];
    const state: UnitState = { number, name, above };
    for (const entry of this.sorted.slice(1)) {
      if (entry.day > day && entry.day > this.startDate) break;
      state.number = entry.number ?? state.number;
      state.name = entry.name ?? state.name;
      if (entry.above !== undefined) state.above = entry.above;
    }
    return state;
  }
}

import { addDays, type Day } from '@vandrel/core/day';
import { sortBy } from 'es-toolkit';
import type { StructureUnit, TimelineEntry } from '../../src/structure/structure';

/** How a unit is on some day. */
export interface UnitState {
  number: string;
  name: string;
  /** Null: it stands right below the company. */
  above: DatedUnit | null;
}
/** What has become of it on a day, or will. */
export interface UnitEntry extends Partial<UnitState> {
  id: string;
  type: TimelineEntry['type'];
  /** When it ends, its last one. */
  day: Day;
  enteredBy?: string;
  enteredOn?: string;
}

/** Only what has been entered is kept: how it is on any day follows from that. */
export class DatedUnit {
  private sorted: readonly UnitEntry[];

  constructor(
    readonly id: string,
    entries: readonly UnitEntry[],
  ) {
    this.sorted = sortBy(entries, ['day']);
  }

  /** The first says when it begins. */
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
  /** From which on something is different. */
  get changeDays(): Day[] {
    return this.sorted.map(({ type, day }) => (type === 'ENDED' ? addDays(day, 1) : day));
  }

  statusOn(day: Day): NonNullable<StructureUnit['status']> {
    if (day < this.startDate) return 'PENDING';
    return day > (this.endDate ?? day) ? 'ENDED' : 'ACTIVE';
  }
  /** Before it begins, how it will begin. */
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

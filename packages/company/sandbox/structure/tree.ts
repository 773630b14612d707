import type { Day } from '@vandrel/core/day';
import { groupBy } from 'es-toolkit';
import type { DatedUnit, State } from './unit';

const { compare } = new Intl.Collator('en', { numeric: true });

/** All units as they stand on one day: also those that have ended by then, where they were at last, and those still to come. */
export class Tree {
  private readonly states: ReadonlyMap<DatedUnit, State>;
  private readonly levels: Readonly<Record<string, DatedUnit[]>>;
  /** By their numbers. */
  readonly units: readonly DatedUnit[];

  constructor(
    units: readonly DatedUnit[],
    readonly day: Day,
  ) {
    this.states = new Map(units.map((unit) => [unit, unit.on(day)]));
    this.units = units.toSorted((one, other) => compare(this.state(one).number, this.state(other).number));
    this.levels = groupBy(this.units, (unit) => this.state(unit).above?.id ?? '');
  }

  state = (unit: DatedUnit): State => this.states.get(unit)!;
  /** Null: right below the company. */
  below = (unit: DatedUnit | null): readonly DatedUnit[] => this.levels[unit?.id ?? ''] ?? [];
  /** The nearest first. */
  ancestorsOf(unit: DatedUnit): DatedUnit[] {
    const { above } = this.state(unit);
    return above ? [above, ...this.ancestorsOf(above)] : [];
  }
  /** Each after the one that it stands under. */
  allBelow = (unit: DatedUnit | null): DatedUnit[] => this.below(unit).flatMap((one) => [one, ...this.allBelow(one)]);
}

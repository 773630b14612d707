import type { Day } from '@vandrel/core/day';
import { groupBy } from 'es-toolkit';
import type { DatedUnit, UnitState } from './unit';

const { compare } = new Intl.Collator('en', { numeric: true });

/** All units as they stand on one day: also those that have ended by then, where they were at last, and those still to come. */
export class StructureTree {
  private readonly states: ReadonlyMap<DatedUnit, UnitState>;
  private readonly levels: Readonly<Record<string, DatedUnit[]>>;
  /** By their numbers. */
  readonly units: readonly DatedUnit[];

  constructor(
    units: readonly DatedUnit[],
    readonly day: Day,
  ) {
    this.states = new Map(units.map((unit) => [unit, unit.stateOn(day)]));
    this.units = units.toSorted((one, other) => compare(this.stateOf(one).number, this.stateOf(other).number));
    this.levels = groupBy(this.units, (unit) => this.stateOf(unit).above?.id ?? '');
  }

  stateOf = (unit: DatedUnit): UnitState => this.states.get(unit)!;
  /** Null: right below the company. */
  childrenOf = (unit: DatedUnit | null): readonly DatedUnit[] => this.levels[unit?.id ?? ''] ?? [];
  /** The nearest first. */
  ancestorsOf(unit: DatedUnit): DatedUnit[] {
    const { above } = this.stateOf(unit);
    return above ? [above, ...this.ancestorsOf(above)] : [];
  }
  /** Each after the one that it stands under. */
  descendantsOf = (unit: DatedUnit | null): DatedUnit[] => this.childrenOf(unit).flatMap((one) => [one, ...this.descendantsOf(one)]);
}

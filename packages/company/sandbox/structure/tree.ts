import type { Day } from '@vandrel/core/day';
import { groupBy } from 'es-toolkit';
import type { DatedUnit, UnitState } from './unit';

const { compare } = new Intl.Collator('en', { numeric: true });

/**
 * All units as they are on one day. Units that have ended keep their last position, and future
 * units are included, too.
 */
export class StructureTree {
  private readonly states: ReadonlyMap<DatedUnit, UnitState>;
  private readonly unitsByParent: Readonly<Record<string, DatedUnit[]>>;
  /** Sorted by number. */
  readonly units: readonly DatedUnit[];

  constructor(
    units: readonly DatedUnit[],
    readonly day: Day,
  ) {
    this.states = new Map(units.map((unit) => [unit, unit.stateOn(day)]));
    this.units = units.toSorted((one, other) =>
      compare(this.stateOf(one).number, this.stateOf(other).number),
    );
    this.unitsByParent = groupBy(this.units, (unit) => this.stateOf(unit).above?.id ?? '');
  }

  stateOf = (unit: DatedUnit): UnitState => this.states.get(unit)!;
  /** Null returns the units directly below the company. */
  childrenOf = (unit: DatedUnit | null): readonly DatedUnit[] =>
    this.unitsByParent[unit?.id ?? ''] ?? [];
  /** Returns the units above this one, the nearest first. */
  ancestorsOf(unit: DatedUnit): DatedUnit[] {
    const { above } = this.stateOf(unit);
    return above ? [above, ...this.ancestorsOf(above)] : [];
  }
  /** Returns all units below this one. Each unit comes after its parent. */
  descendantsOf = (unit: DatedUnit | null): DatedUnit[] =>
    this.childrenOf(unit).flatMap((one) => [one, ...this.descendantsOf(one)]);
}

import type { Day } from '@vandrel/core/day';
import { asSearchText } from '@vandrel/core/search-text';
import { uniq } from 'es-toolkit';
import { type UnitRefusal, unitRefusals } from '../../src/structure/structure';
import { StructureTree } from './tree';
import { DatedUnit, type UnitEntry } from './unit';

const maxLevels = 12;

/** A tree of units, which several companies share or one company has for itself. */
export class Structure {
  /** The changes by the ids that the page has sent. */
  readonly changes: { requestId: string; unit: DatedUnit }[] = [];
  private readonly trees = new Map<Day, StructureTree>();
  private all: readonly DatedUnit[] = [];
  private lastEntry = 0;
  private lastUnit = 0;

  /**
   * `key` is the beginning of all ids. `copiedBy` is the id of the request that created the
   * structure as a copy.
   */
  constructor(
    private readonly key = '',
    readonly copiedBy?: string,
  ) {}

  get units(): readonly DatedUnit[] {
    return this.all;
  }
  find = (id: string | undefined): DatedUnit | undefined => this.all.find((unit) => unit.id === id);
  treeOn(day: Day): StructureTree {
    const tree = this.trees.get(day) ?? new StructureTree(this.all, day);
    this.trees.set(day, tree);
    return tree;
  }

  /** Adds a unit without checking it. */
  add(...entries: readonly Omit<UnitEntry, 'id'>[]): DatedUnit {
    this.lastUnit += 1;
    const unit = new DatedUnit(`${this.key}U${this.lastUnit}`, entries.map(this.numbered));
    this.all = [...this.all, unit];
    this.trees.clear();
    return unit;
  }
  write(unit: DatedUnit, entries: readonly (Omit<UnitEntry, 'id'> & Partial<UnitEntry>)[]): void {
    unit.entries = entries.map(this.numbered);
    this.trees.clear();
  }
  private readonly numbered = (entry: Omit<UnitEntry, 'id'> & Partial<UnitEntry>): UnitEntry => {
    if (entry.id) return { ...entry, id: entry.id };
    this.lastEntry += 1;
    return { ...entry, id: `${this.key}T${this.lastEntry}` };
  };

  /** Makes a change, and undoes it if the structure isn't valid on every day from then on. */
  try(from: Day, change: () => DatedUnit): DatedUnit | UnitRefusal[] {
    const before = this.all.map((unit) => [unit, unit.entries] as const);
    const unit = change();
    const refusals = this.refusalsFrom(from, unit);
    if (refusals.length === 0) return unit;
    this.all = before.map(([one]) => one);
    for (const [one, entries] of before) if (one.entries !== entries) one.entries = entries;
    this.trees.clear();
    return refusals;
  }
  /** `changed` is the unit that causes the errors. */
  refusalsFrom(from: Day, changed?: DatedUnit): UnitRefusal[] {
    const changeDays = uniq(this.all.flatMap((unit) => unit.changeDays));
    const days = [from, ...changeDays.filter((day) => day > from)];
    const found = new Set(days.flatMap((day) => this.refusalsOn(day, changed)));
    return found.has(unitRefusals.BELOW_ITSELF) ? [unitRefusals.BELOW_ITSELF] : [...found];
  }
  private refusalsOn(day: Day, changed: DatedUnit | undefined): UnitRefusal[] {
    const activeUnits = this.all.filter((unit) => unit.statusOn(day) === 'ACTIVE');
    const states = new Map(activeUnits.map((unit) => [unit, unit.stateOn(day)]));
    const found: UnitRefusal[] = [];
    const numbers = new Set<string>();
    for (const [unit, { number, above }] of states) {
      if (numbers.has(asSearchText(number))) found.push(unitRefusals.NUMBER_TAKEN);
      numbers.add(asSearchText(number));
      if (above && !states.has(above)) {
        if (above.statusOn(day) === 'PENDING') found.push(unitRefusals.BEFORE_PARENT_START);
        else if (above === changed) found.push(unitRefusals.HAS_CHILDREN);
        else found.push(unitRefusals.AFTER_PARENT_END);
      }
      let level = 1;
      for (let one = above; one && level <= maxLevels; one = states.get(one)?.above ?? null) {
        if (one === unit) found.push(unitRefusals.BELOW_ITSELF);
        level += 1;
      }
      if (level > maxLevels) found.push(unitRefusals.TOO_DEEP);
    }
    return found;
  }
}

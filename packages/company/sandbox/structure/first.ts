import { addDays, type Day } from '@vandrel/core/day';
import { createUnits, type Unit } from '@vandrel/sandbox/units';
import type { Company } from '@vandrel/sandbox/world';
import { Structure } from './structure';
import type { DatedUnit, UnitEntry } from './unit';

const longAgo = '2020-01-01';
/** Branches that haven't opened yet, will close or have closed. The values are days from today. */
const spans: Readonly<Record<string, { from?: number; to?: number }>> = {
  '062': { to: 90 },
  '063': { from: 30 },
  '064': { to: -60 },
};
/** Past and future changes of the first teams in the first branch. `days` counts from today. */
const teamChanges: readonly {
  team: number;
  type: UnitEntry['type'];
  days: number;
  name?: string;
  /** The branch to which the team moves. */
  branch?: string;
}[] = [
  { team: 0, type: 'MOVED', days: -300, branch: '001' },
  { team: 0, type: 'EDITED', days: -120, name: 'Night team' },
  { team: 0, type: 'EDITED', days: 20, name: 'Night and weekend team' },
  { team: 1, type: 'MOVED', days: 30, branch: '002' },
  { team: 2, type: 'ENDED', days: -10 },
  { team: 3, type: 'ENDED', days: 45 },
  { team: 4, type: 'EDITED', days: 10, name: 'Returns' },
  { team: 4, type: 'ENDED', days: 200 },
];
/** The number of branches that go two levels deeper, to the lowest possible level. */
const deepBranches = 40;
/** The lowest level of all other branches. */
const lowestUsualLevel = 11;

/**
 * Creates two thousand units with numbers by branch. They have the same names as the units of the
 * largest company.
 */
export function firstStructure(largest: Company): Structure {
  const { today } = largest;
  const structure = new Structure();
  const datedUnits = new Map<Unit, DatedUnit>();
  const branches = new Map<string, DatedUnit>();
  let branchNumber = '';
  let unitsInBranch = 0;
  /** Without `above`, the unit is a new branch. The next units belong to it. */
  const add = (name: string, above: DatedUnit | null): DatedUnit => {
    if (above) unitsInBranch += 1;
    else {
      unitsInBranch = 0;
      branchNumber = `${branches.size + 1}`.padStart(3, '0');
    }
    const number = above ? `${branchNumber}-${`${unitsInBranch}`.padStart(2, '0')}` : branchNumber;
    const { from, to } = spans[branchNumber] ?? {};
    const start = from ? { day: addDays(today, from), ...entered(today, from) } : { day: longAgo };
    const entries: Omit<UnitEntry, 'id'>[] = [{ type: 'ADDED', ...start, number, name, above }];
    if (to) entries.push({ type: 'ENDED', day: addDays(today, to), ...entered(today, to) });
    const unit = structure.add(...entries);
    if (!above) branches.set(branchNumber, unit);
    return unit;
  };
  for (const one of createUnits(largest).slice(1)) {
    const unit = add(one.name, datedUnits.get(one.above!) ?? null);
    datedUnits.set(one, unit);
    if (one.level === lowestUsualLevel && one.name.endsWith(' 1') && branches.size <= deepBranches)
      add('Label 1', add('Tray 1', unit));
  }
  const teams = structure.units.filter((unit) => unit.stateOn(longAgo).name.startsWith('Team '));
  for (const { team, type, days, name, branch } of teamChanges) {
    const unit = teams[team]!;
    const entry = {
      type,
      day: addDays(today, days),
      ...(name && { name }),
      ...(branch && { above: branches.get(branch)! }),
      ...entered(today, days),
    };
    // A team that was moved here started in the other branch.
    const entries =
      type === 'MOVED' && days < 0
        ? unit.entries.map((first) => ({ ...first, above: branches.get('002')! }))
        : unit.entries;
    structure.write(unit, [...entries, entry]);
  }
  return structure;
}
/**
 * Returns who entered a change and when: at the latest yesterday, and always before the change took
 * effect.
 */
const entered = (today: Day, days: number): Pick<UnitEntry, 'enteredBy' | 'enteredOn'> => ({
  enteredBy: 'Ruth Amsel',
  enteredOn: `${addDays(today, Math.min(days, 0) - 1)}T15:00:00.000Z`,
});

/** Creates the structure of a company that doesn't share one. */
export function ownStructure({ caid, today }: Company): Structure {
  const structure = new Structure(caid);
  const add = (number: string, name: string, above: DatedUnit | null = null) =>
    structure.add({ type: 'ADDED', day: longAgo, number, name, above });
  const shop = add('10', 'Market hall');
  add('11', 'Fish', shop);
  add('12', 'Cheese', shop);
  add('13', 'Flowers', shop);
  structure.add({
    type: 'ADDED',
    day: addDays(today, 14),
    number: '20',
    name: 'Farm shop',
    above: null,
    ...entered(today, 14),
  });
  return structure;
}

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
const ofTeams: readonly [
  at: number,
  type: UnitEntry['type'],
  days: number,
  name?: string,
  branch?: string,
][] = [
  [0, 'MOVED', -300, undefined, '001'],
  [0, 'EDITED', -120, 'Night team'],
  [0, 'EDITED', 20, 'Night and weekend team'],
  [1, 'MOVED', 30, undefined, '002'],
  [2, 'ENDED', -10],
  [3, 'ENDED', 45],
  [4, 'EDITED', 10, 'Returns'],
  [4, 'ENDED', 200],
];
/** The number of branches that go two levels deeper, to the lowest possible level. */
const deepBranches = 40;
/** The lowest level of all other branches. */
const deepest = 11;

/**
 * Creates two thousand units with numbers by branch. They have the same names as the units of the
 * largest company.
 */
export function firstStructure(largest: Company): Structure {
  const { today } = largest;
  const structure = new Structure();
  const added = new Map<Unit, DatedUnit>();
  const branches = new Map<string, DatedUnit>();
  let branch = '';
  let count = 0;
  const add = (name: string, above: DatedUnit | null): DatedUnit => {
    count = above ? count + 1 : 0;
    if (!above) branch = `${branches.size + 1}`.padStart(3, '0');
    const { from, to } = spans[branch] ?? {};
    const number = above ? `${branch}-${`${count}`.padStart(2, '0')}` : branch;
    const start = from ? { day: addDays(today, from), ...entered(today, from) } : { day: longAgo };
    const unit = structure.add(
      { type: 'ADDED', ...start, number, name, above },
      ...(to ? [{ type: 'ENDED' as const, day: addDays(today, to), ...entered(today, to) }] : []),
    );
    if (!above) branches.set(branch, unit);
    return unit;
  };
  for (const one of createUnits(largest).slice(1)) {
    const unit = add(one.name, added.get(one.above!) ?? null);
    added.set(one, unit);
    if (one.level === deepest && one.name.endsWith(' 1') && branches.size <= deepBranches)
      add('Label 1', add('Tray 1', unit));
  }
  const teams = structure.units.filter((unit) => unit.stateOn(longAgo).name.startsWith('Team '));
  for (const [at, type, days, name, to] of ofTeams) {
    const unit = teams[at]!;
    const day = addDays(today, days);
    const entry = {
      type,
      day,
      ...(name && { name }),
      ...(to && { above: branches.get(to)! }),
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
  for (const [at, name] of ['Fish', 'Cheese', 'Flowers'].entries()) add(`${11 + at}`, name, shop);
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

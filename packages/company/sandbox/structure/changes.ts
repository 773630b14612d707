import { type Day, isDay } from '@vandrel/core/day';
import { type UnitChange, type UnitRefusal, unitRefusals } from '../../src/structure/structure';
import { Structure } from './structure';
import type { StructureTree } from './tree';
import type { DatedUnit, UnitEntry } from './unit';

export interface Entering {
  today: Day;
  enteredBy: string;
  enteredOn: string;
}
type Change<Action extends UnitChange['action']> = Extract<UnitChange, { action: Action }>;

const dayIn = (change: UnitChange): Day | undefined =>
  'startDate' in change
    ? change.startDate
    : 'effectiveDate' in change
      ? change.effectiveDate
      : undefined;

/** Returns which required data a change doesn't contain. The message is for developers. */
export function missingPartIn(structure: Structure, change: UnitChange): string | undefined {
  const isWritten = (text: unknown) => typeof text === 'string' && text.trim() !== '';
  const isKnown = (id: string | null) => id === null || structure.find(id) !== undefined;
  const checks: [isWrong: boolean, lack: string][] = [
    [change.action !== 'REMOVE_ACTIVITY' && !isDay(dayIn(change) ?? ''), 'a day'],
    [change.action !== 'ADD' && !structure.find(change.organizationUnitId), 'a unit that is there'],
    ['parentId' in change && !isKnown(change.parentId), 'a unit above it that is there'],
    [
      'unitNumber' in change && !(isWritten(change.unitNumber) && isWritten(change.unitName)),
      'a number and a name',
    ],
  ];
  return checks.find(([isWrong]) => isWrong)?.[1];
}

/** Makes a valid change, or returns why the structure doesn't allow it. */
export function enterUnitChange(
  structure: Structure,
  change: UnitChange,
  { today, ...by }: Entering,
): DatedUnit | UnitRefusal[] {
  switch (change.action) {
    case 'ADD':
      return add(structure, change, by);
    case 'COPY':
      return copy(structure, change, by);
    default: {
      const unit = structure.find(change.organizationUnitId)!;
      return change.action === 'REMOVE_ACTIVITY'
        ? takeBack(structure, unit, change, today)
        : alter(structure, unit, change, today, by);
    }
  }
}

type By = Omit<Entering, 'today'>;
const labelIn = ({ unitNumber, unitName }: { unitNumber: string; unitName: string }) => ({
  number: unitNumber.trim(),
  name: unitName.trim(),
});
const ending = (day: Day | undefined, by: By): Omit<UnitEntry, 'id'>[] =>
  day ? [{ type: 'ENDED', day, ...by }] : [];

function add(structure: Structure, change: Change<'ADD'>, by: By) {
  const { parentId, startDate: day, endDate } = change;
  if (endDate && endDate < day) return [unitRefusals.NOT_THERE];
  const above = structure.find(parentId ?? undefined) ?? null;
  return structure.try(day, () =>
    structure.add({ type: 'ADDED', day, above, ...labelIn(change), ...by }, ...ending(endDate, by)),
  );
}

/** Copies a unit. The numbers of the units below it begin with the new number. */
function copy(structure: Structure, change: Change<'COPY'>, by: By) {
  const { organizationUnitId, parentId, startDate: day, withChildren } = change;
  const unit = structure.find(organizationUnitId)!;
  const tree = structure.treeOn(day);
  const label = labelIn(change);
  return structure.try(day, () => {
    const copied = structure.add({
      type: 'ADDED',
      day,
      above: structure.find(parentId ?? undefined) ?? null,
      ...label,
      ...by,
    });
    const numberAt = (at: number) => `${label.number}-${`${at + 1}`.padStart(2, '0')}`;
    if (withChildren) copyBelow(tree, unit, structure, copied, by, numberAt);
    return copied;
  });
}
function copyBelow(
  tree: StructureTree,
  unit: DatedUnit | null,
  into: Structure,
  copied: DatedUnit | null,
  by: By,
  numberAt?: (at: number) => string,
) {
  const copies = new Map([[unit, copied]]);
  const below = tree.descendantsOf(unit).filter((one) => one.statusOn(tree.day) !== 'ENDED');
  for (const [at, one] of below.entries()) {
    const { name, number, above } = tree.stateOf(one);
    const day = [one.startDate, tree.day].toSorted().at(-1)!;
    const entry = {
      type: 'ADDED' as const,
      day,
      above: copies.get(above)!,
      number: numberAt?.(at) ?? number,
      name,
      ...by,
    };
    copies.set(one, into.add(entry, ...ending(one.endDate, by)));
  }
}
/** Copies the units as they are on a day. Later changes to one structure don't affect the other. */
export function copyOfStructure(
  from: Structure,
  day: Day,
  { today: _today, ...by }: Entering,
  key: string,
  copiedBy: string,
): Structure {
  const structure = new Structure(key, copiedBy);
  copyBelow(from.treeOn(day), null, structure, null, by);
  return structure;
}

function alter(
  structure: Structure,
  unit: DatedUnit,
  change: Change<'EDIT' | 'MOVE' | 'END'>,
  today: Day,
  by: By,
) {
  const { effectiveDate: day } = change;
  const { startDate, endDate, entries } = unit;
  const isEnd = change.action === 'END';
  if (day < startDate || (endDate && endDate < (isEnd ? today : day)))
    return [unitRefusals.NOT_THERE];
  const type = ({ EDIT: 'EDITED', MOVE: 'MOVED', END: 'ENDED' } as const)[change.action];
  const isInTheWay = (entry: UnitEntry) =>
    entry.day > day && (isEnd ? entry.type !== type : entry.type === type);
  if (entries.some(isInTheWay)) return [unitRefusals.LATER_CHANGES];
  return structure.try(day, () => {
    const entry: Omit<UnitEntry, 'id'> = { type, day, ...by };
    if (change.action === 'EDIT') Object.assign(entry, labelIn(change));
    if (change.action === 'MOVE')
      entry.above = structure.find(change.parentId ?? undefined) ?? null;
    // A unit has only one end date, so a new one replaces the former one.
    structure.write(unit, [...entries.filter((one) => !isEnd || one.type !== type), entry]);
    return unit;
  });
}

export const isRemovable = ({ type, day }: Pick<UnitEntry, 'type' | 'day'>, today: Day): boolean =>
  type !== 'ADDED' && day > today;
/** Removes a future change. If somebody else has removed it already, this succeeds as well. */
function takeBack(
  structure: Structure,
  unit: DatedUnit,
  { timelineId }: Change<'REMOVE_ACTIVITY'>,
  today: Day,
) {
  const entry = unit.entries.find(({ id }) => id === timelineId);
  if (!entry) return unit;
  if (!isRemovable(entry, today)) return [unitRefusals.HAS_COME];
  return structure.try(entry.day, () => {
    structure.write(
      unit,
      unit.entries.filter((one) => one !== entry),
    );
    return unit;
  });
}

import { type Day, isDay } from '@vandrel/core/day';
import { type UnitChange, type UnitRefusal, unitRefusals } from '../../src/structure/structure';
import { Structure } from './structure';
import type { StructureTree } from './tree';
import type { DatedUnit, UnitEntry } from './unit';

/** Who makes a change, and when. */
interface Author {
  enteredBy: string;
  enteredOn: string;
}
type Change<Action extends UnitChange['action']> = Extract<UnitChange, { action: Action }>;

function dayOf(change: UnitChange): Day | undefined {
  if ('startDate' in change) return change.startDate;
  return 'effectiveDate' in change ? change.effectiveDate : undefined;
}

/** Returns which required data a change doesn't contain. The message is for developers. */
export function missingPartIn(structure: Structure, change: UnitChange): string | undefined {
  const isWritten = (text: unknown) => typeof text === 'string' && text.trim() !== '';
  const isKnown = (id: string | null) => id === null || structure.find(id) !== undefined;
  const checks: [isWrong: boolean, missingPart: string][] = [
    [change.action !== 'REMOVE_ACTIVITY' && !isDay(dayOf(change) ?? ''), 'a day'],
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
  today: Day,
  author: Author,
): DatedUnit | UnitRefusal[] {
  switch (change.action) {
    case 'ADD':
      return add(structure, change, author);
    case 'COPY':
      return copy(structure, change, author);
    default: {
      const unit = structure.find(change.organizationUnitId)!;
      return change.action === 'REMOVE_ACTIVITY'
        ? removeChange(structure, unit, change, today)
        : alter(structure, unit, change, today, author);
    }
  }
}

const labelIn = ({ unitNumber, unitName }: { unitNumber: string; unitName: string }) => ({
  number: unitNumber.trim(),
  name: unitName.trim(),
});
const endEntries = (day: Day | undefined, author: Author): Omit<UnitEntry, 'id'>[] =>
  day ? [{ type: 'ENDED', day, ...author }] : [];

function add(structure: Structure, change: Change<'ADD'>, author: Author) {
  const { parentId, startDate: day, endDate } = change;
  if (endDate && endDate < day) return [unitRefusals.NOT_THERE];
  const above = structure.find(parentId ?? undefined) ?? null;
  const added = { type: 'ADDED' as const, day, above, ...labelIn(change), ...author };
  return structure.try(day, () => structure.add(added, ...endEntries(endDate, author)));
}

/** Copies a unit. The numbers of the units below it begin with the new number. */
function copy(structure: Structure, change: Change<'COPY'>, author: Author) {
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
      ...author,
    });
    const numberAt = (index: number) => `${label.number}-${`${index + 1}`.padStart(2, '0')}`;
    if (withChildren) copyBelow({ tree, unit, structure, copied, author, numberAt });
    return copied;
  });
}
interface CopyBelow {
  tree: StructureTree;
  /** The unit whose lower units are copied. Null copies all units. */
  unit: DatedUnit | null;
  /** The structure that gets the copies. */
  structure: Structure;
  /** The copy of `unit`. */
  copied: DatedUnit | null;
  author: Author;
  /** By default, the copies keep their numbers. */
  numberAt?: (index: number) => string;
}
function copyBelow({ tree, unit, structure, copied, author, numberAt }: CopyBelow) {
  const copies = new Map([[unit, copied]]);
  const unitsBelow = tree
    .descendantsOf(unit)
    .filter((below) => below.statusOn(tree.day) !== 'ENDED');
  for (const [index, below] of unitsBelow.entries()) {
    const { name, number, above } = tree.stateOf(below);
    const isFuture = below.startDate > tree.day;
    const entry = {
      type: 'ADDED' as const,
      day: isFuture ? below.startDate : tree.day,
      above: copies.get(above)!,
      number: numberAt?.(index) ?? number,
      name,
      ...author,
    };
    copies.set(below, structure.add(entry, ...endEntries(below.endDate, author)));
  }
}
/** Copies the units as they are on a day. Later changes to one structure don't affect the other. */
export function copyOfStructure(
  from: Structure,
  day: Day,
  author: Author,
  { key, requestId }: { key: string; requestId: string },
): Structure {
  const structure = new Structure(key, requestId);
  copyBelow({ tree: from.treeOn(day), unit: null, structure, copied: null, author });
  return structure;
}

function alter(
  structure: Structure,
  unit: DatedUnit,
  change: Change<'EDIT' | 'MOVE' | 'END'>,
  today: Day,
  author: Author,
) {
  const { effectiveDate: day } = change;
  const { startDate, endDate, entries } = unit;
  const isEnd = change.action === 'END';
  // A unit that hasn't ended yet can get a later end date.
  const neededUntil = isEnd ? today : day;
  if (day < startDate || (endDate && endDate < neededUntil)) return [unitRefusals.NOT_THERE];
  const type = ({ EDIT: 'EDITED', MOVE: 'MOVED', END: 'ENDED' } as const)[change.action];
  const isInTheWay = (entry: UnitEntry) =>
    entry.day > day && (isEnd ? entry.type !== type : entry.type === type);
  if (entries.some(isInTheWay)) return [unitRefusals.LATER_CHANGES];
  return structure.try(day, () => {
    const entry: Omit<UnitEntry, 'id'> = { type, day, ...author };
    if (change.action === 'EDIT') Object.assign(entry, labelIn(change));
    if (change.action === 'MOVE')
      entry.above = structure.find(change.parentId ?? undefined) ?? null;
    // A unit has only one end date, so a new one replaces the former one.
    const formerEntries = isEnd ? entries.filter((former) => former.type !== 'ENDED') : entries;
    structure.write(unit, [...formerEntries, entry]);
    return unit;
  });
}

export const isRemovable = ({ type, day }: Pick<UnitEntry, 'type' | 'day'>, today: Day): boolean =>
  type !== 'ADDED' && day > today;
/** Removes a future change. If somebody else has removed it already, this succeeds as well. */
function removeChange(
  structure: Structure,
  unit: DatedUnit,
  { timelineId }: Change<'REMOVE_ACTIVITY'>,
  today: Day,
) {
  const entry = unit.entries.find(({ id }) => id === timelineId);
  if (!entry) return unit;
  if (!isRemovable(entry, today)) return [unitRefusals.HAS_COME];
  return structure.try(entry.day, () => {
    const others = unit.entries.filter((other) => other !== entry);
    structure.write(unit, others);
    return unit;
  });
}

import { type StructureUnit, structureService, type UnitSearch } from '@vandrel/company/structure';
import { type Day, today } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { Option } from '@vandrel/framework/kit/selector';
import type { OrgKey } from './texts/en';

/** The number of levels that the structure can have. */
export const maxLevel = 12;
/** The maximum number of units in one request. */
const maxUnitsPerRequest = 1000;
/** A tree with at most this many units is expanded at first, unless it has too many levels. */
const fewUnits = 50;
const fewLevels = 5;

export const statuses = {
  ACTIVE: { text: 'entOrg.active', statusType: 'SUCCESS' },
  PENDING: { text: 'entOrg.pending', statusType: 'INFORMATION' },
  ENDED: { text: 'entOrg.ended', statusType: 'ENDED' },
} as const satisfies Record<
  NonNullable<StructureUnit['status']>,
  { text: OrgKey; statusType: string }
>;

/** Returns a text such as "10 - Retail". */
export const labelOf = ({ unitNumber, unitName }: Partial<StructureUnit>): string =>
  [unitNumber, unitName].filter(Boolean).join(' - ') || '–';
export const parentOf = ({ parent, ancestors }: StructureUnit): StructureUnit | undefined =>
  parent ?? ancestors?.[0];
/** Returns the name of the unit above. For units on the first level, this is the company's name. */
export const parentNameOf = (unit: StructureUnit, { displayName }: ClientSelectionItem): string => {
  const parent = parentOf(unit);
  return parent ? labelOf(parent) : displayName;
};
/** The first level below the company is 1. */
export const levelOf = ({ level, ancestors = [] }: StructureUnit): number =>
  level ?? 1 + ancestors.length;

export interface FoundUnits {
  units: StructureUnit[];
  /** The number of units on all pages. */
  total: number;
  /** True if there are too many units. The service then returns none of them. */
  areTooMany: boolean;
}
export async function findUnits(caid: string, search: UnitSearch): Promise<FoundUnits> {
  const { rows, total = 0, metadata } = await structureService.search({ caid }, search);
  // A unit without an id can't be opened.
  return {
    units: rows.filter(({ id }) => id),
    total,
    areTooMany: metadata['additionalData']?.largeDataset === true,
  };
}

export interface StructureUnitRecord {
  unit: StructureUnit;
  /** Today's date, according to the service. */
  today: Day;
}

/** Returns a unit as it is on the given day, or today if none is given. */
export async function loadStructureUnit(
  caid: string,
  orgUnitId: string,
  effectiveDate: Day = '',
): Promise<StructureUnitRecord> {
  const projections = ['ancestors', 'effectivityTimeline'];
  const query = { caid, orgUnitId, projections, ...(effectiveDate && { effectiveDate }) };
  const { rows, metadata } = await structureService.unit(query);
  const [unit] = rows;
  if (!unit) throw new DataError('The service has answered with nothing.');
  return { unit, today: metadata['additionalData']?.todayDate ?? today() };
}

export interface StructureNode extends Option {
  id: string;
  displayName: string;
  /** The level and the parent are always set, even if the service leaves them out. */
  unit: StructureUnit;
  children?: readonly StructureNode[];
}

export const nodesOf = (units: readonly StructureUnit[], above?: StructureUnit): StructureNode[] =>
  units.map((one) => {
    const unit: StructureUnit = {
      ...one,
      level: one.level ?? (above ? levelOf(above) + 1 : 1),
      parent: one.parent ?? above,
    };
    const children = nodesOf(one.children ?? [], unit);
    return {
      id: one.id,
      displayName: labelOf(one),
      unit,
      ...(children.length > 0 && { children }),
    };
  });

export const withDescendants = (nodes: readonly StructureNode[]): StructureNode[] =>
  nodes.flatMap((node) => [node, ...withDescendants(node.children ?? [])]);

export const areFew = (nodes: readonly StructureNode[]): boolean => {
  const all = withDescendants(nodes);
  return all.length <= fewUnits && all.every(({ unit }) => levelOf(unit) <= fewLevels);
};

/** Returns the units with one of these statuses, and all units above them. */
export const nodesWithStatus = (
  nodes: readonly StructureNode[],
  wantedStatuses: readonly string[],
): readonly StructureNode[] =>
  nodes.flatMap((node) => {
    const children = nodesWithStatus(node.children ?? [], wantedStatuses);
    const { status = 'ACTIVE' } = node.unit;
    const isWanted = wantedStatuses.length === 0 || wantedStatuses.includes(status);
    return isWanted || children.length > 0 ? { ...node, children } : [];
  });

/**
 * Returns the whole structure as it is on the given day. If the day is empty, the structure of
 * today also contains units that have ended or are still to start.
 */
export async function loadStructure(caid: string, day: Day): Promise<readonly StructureNode[]> {
  const loadBelow = async (parentId: string | null): Promise<StructureUnit[]> => {
    const filters: UnitSearch['filters'] = {
      parentId,
      ...(day && { effectiveDate: day, status: ['ACTIVE'] }),
    };
    const units: StructureUnit[] = [];
    for (let page = 0; ; page += 1) {
      const found = await findUnits(caid, {
        filters,
        paging: { page, size: maxUnitsPerRequest },
        projections: ['children'],
      });
      units.push(...found.units);
      if (found.units.length === 0 || units.length >= found.total) break;
    }
    const addChildren = async (unit: StructureUnit) =>
      Object.assign(unit, { children: await loadBelow(unit.id) });
    await Promise.all(withoutChildren(units).map(addChildren));
    return units;
  };
  return nodesOf(await loadBelow(null));
}
/** Returns the units whose children are missing in the service's response. */
const withoutChildren = (units: readonly StructureUnit[]): StructureUnit[] =>
  units.flatMap((unit) => {
    if (unit.children) return withoutChildren(unit.children);
    return unit.hasChildren ? [unit] : [];
  });

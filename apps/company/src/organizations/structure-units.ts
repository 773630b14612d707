import { type StructureUnit, structureService, type UnitSearch } from '@vandrel/company/structure';
import { type Day, today } from '@vandrel/core/day';
import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { Option } from '@vandrel/framework/kit/selector';
import type { OrgKey } from './texts/en';

/** Below this level there are no further ones. */
export const deepest = 12;
/** Most units that are asked for at once. */
const listSize = 1000;
/** So few stand unfolded at first, unless they go deeper than that. */
const fewUnits = 50;
const fewLevels = 5;

export const statuses = {
  ACTIVE: { text: 'entOrg.active', look: 'SUCCESS' },
  PENDING: { text: 'entOrg.pending', look: 'INFORMATION' },
  ENDED: { text: 'entOrg.ended', look: 'ENDED' },
} as const satisfies Record<NonNullable<StructureUnit['status']>, { text: OrgKey; look: string }>;

/** "10 - Retail". */
export const labelOf = ({ unitNumber, unitName }: Partial<StructureUnit>): string =>
  [unitNumber, unitName].filter(Boolean).join(' - ') || '–';
export const parentOf = ({ parent, ancestors }: StructureUnit): StructureUnit | undefined => parent ?? ancestors?.[0];
/** The company’s own name stands in the place of a unit above the first ones. */
export const parentNameOf = (unit: StructureUnit, { displayName }: ClientSelectionItem): string => {
  const parent = parentOf(unit);
  return parent ? labelOf(parent) : displayName;
};
/** 1 stands right below the company. */
export const levelOf = ({ level, ancestors = [] }: StructureUnit): number => level ?? 1 + ancestors.length;

export interface FoundUnits {
  units: StructureUnit[];
  /** Of all pages. */
  total: number;
  /** Then none of them are listed. */
  areTooMany: boolean;
}
export async function findUnits(caid: string, search: UnitSearch): Promise<FoundUnits> {
  const { rows, total = 0, metadata } = await structureService.search({ caid }, search);
  // Without an id a unit can’t be opened.
  return { units: rows.filter(({ id }) => id), total, areTooMany: metadata['additionalData']?.largeDataset === true };
}

export interface StructureUnitRecord {
  unit: StructureUnit;
  /** As the service has it. */
  today: Day;
}

/** One unit, as it is on a day; without one, today. */
export async function structureUnitOf(caid: string, orgUnitId: string, effectiveDate: Day = ''): Promise<StructureUnitRecord> {
  const projections = ['ancestors', 'effectivityTimeline'];
  const asked = { caid, orgUnitId, projections, ...(effectiveDate && { effectiveDate }) };
  const { rows, metadata } = await structureService.unit(asked);
  const [unit] = rows;
  if (!unit) throw new DataError('The service has answered with nothing.');
  return { unit, today: metadata['additionalData']?.todayDate ?? today() };
}

/** A unit as it is drawn, with those below it. */
export interface StructureNode extends Option {
  id: string;
  displayName: string;
  /** With its level and its parent, whether the service names them or not. */
  unit: StructureUnit;
  children?: readonly StructureNode[];
}

export const nodesOf = (units: readonly StructureUnit[], above?: StructureUnit): StructureNode[] =>
  units.map((one) => {
    const unit: StructureUnit = { ...one, level: one.level ?? (above ? levelOf(above) + 1 : 1), parent: one.parent ?? above };
    const children = nodesOf(one.children ?? [], unit);
    return { id: one.id, displayName: labelOf(one), unit, ...(children.length > 0 && { children }) };
  });

export const withDescendants = (nodes: readonly StructureNode[]): StructureNode[] =>
  nodes.flatMap((node) => [node, ...withDescendants(node.children ?? [])]);

export const areFew = (nodes: readonly StructureNode[]): boolean => {
  const all = withDescendants(nodes);
  return all.length <= fewUnits && all.every(({ unit }) => levelOf(unit) <= fewLevels);
};

/** Those of these statuses, with all that they belong to. */
export const nodesWithStatus = (nodes: readonly StructureNode[], wanted: readonly string[]): readonly StructureNode[] =>
  nodes.flatMap((node) => {
    const children = nodesWithStatus(node.children ?? [], wanted);
    const isWanted = wanted.length === 0 || wanted.includes(node.unit.status ?? 'ACTIVE');
    return isWanted || children.length > 0 ? { ...node, children } : [];
  });

/** The whole structure as it is on a day. Without one, today’s also has what has ended by now, or is still to come. */
export async function structureOf(caid: string, day: Day): Promise<readonly StructureNode[]> {
  const below = async (parentId: string | null): Promise<StructureUnit[]> => {
    const filters: UnitSearch['filters'] = { parentId, ...(day && { effectiveDate: day, status: ['ACTIVE'] }) };
    const units: StructureUnit[] = [];
    for (let page = 0; ; page += 1) {
      const found = await findUnits(caid, { filters, paging: { page, size: listSize }, projections: ['children'] });
      units.push(...found.units);
      if (found.units.length === 0 || units.length >= found.total) break;
    }
    await Promise.all(shortened(units).map(async (unit) => Object.assign(unit, { children: await below(unit.id) })));
    return units;
  };
  return nodesOf(await below(null));
}
/** Whose children the service has left out. */
const shortened = (units: readonly StructureUnit[]): StructureUnit[] =>
  units.flatMap((unit) => (unit.children ? shortened(unit.children) : unit.hasChildren ? [unit] : []));

import { type OrgUnit, structureService, type UnitSearch } from '@vandrel/company/structure';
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
} as const satisfies Record<NonNullable<OrgUnit['status']>, { text: OrgKey; look: string }>;

/** "10 - Retail". */
export const labelOf = ({ unitNumber, unitName }: Partial<OrgUnit>): string => [unitNumber, unitName].filter(Boolean).join(' - ') || '–';
export const parentOf = ({ parent, ancestors }: OrgUnit): OrgUnit | undefined => parent ?? ancestors?.[0];
/** The company’s own name stands in the place of a unit above the first ones. */
export const parentNameOf = (unit: OrgUnit, { displayName }: ClientSelectionItem): string => {
  const parent = parentOf(unit);
  return parent ? labelOf(parent) : displayName;
};
/** 1 stands right below the company. */
export const levelOf = ({ level, ancestors = [] }: OrgUnit): number => level ?? 1 + ancestors.length;

export interface FoundUnits {
  units: OrgUnit[];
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

export interface UnitRecord {
  unit: OrgUnit;
  /** As the service has it. */
  today: Day;
}

/** One unit, as it is on a day; without one, today. */
export async function unitOf(caid: string, orgUnitId: string, effectiveDate: Day = ''): Promise<UnitRecord> {
  const projections = ['ancestors', 'effectivityTimeline'];
  const asked = { caid, orgUnitId, projections, ...(effectiveDate && { effectiveDate }) };
  const { rows, metadata } = await structureService.unit(asked);
  const [unit] = rows;
  if (!unit) throw new DataError('The service has answered with nothing.');
  return { unit, today: metadata['additionalData']?.todayDate ?? today() };
}

/** A unit as it is drawn, with those below it. */
export interface UnitNode extends Option {
  id: string;
  displayName: string;
  /** With its level and its parent, whether the service names them or not. */
  unit: OrgUnit;
  children?: readonly UnitNode[];
}

export const nodesOf = (units: readonly OrgUnit[], above?: OrgUnit): UnitNode[] =>
  units.map((one) => {
    const unit: OrgUnit = { ...one, level: one.level ?? (above ? levelOf(above) + 1 : 1), parent: one.parent ?? above };
    const children = nodesOf(one.children ?? [], unit);
    return { id: one.id, displayName: labelOf(one), unit, ...(children.length > 0 && { children }) };
  });

export const withAll = (nodes: readonly UnitNode[]): UnitNode[] => nodes.flatMap((node) => [node, ...withAll(node.children ?? [])]);

export const areFew = (nodes: readonly UnitNode[]): boolean => {
  const all = withAll(nodes);
  return all.length <= fewUnits && all.every(({ unit }) => levelOf(unit) <= fewLevels);
};

/** Those of these statuses, with all that they belong to. */
export const nodesWith = (nodes: readonly UnitNode[], wanted: readonly string[]): readonly UnitNode[] =>
  nodes.flatMap((node) => {
    const children = nodesWith(node.children ?? [], wanted);
    const isWanted = wanted.length === 0 || wanted.includes(node.unit.status ?? 'ACTIVE');
    return isWanted || children.length > 0 ? { ...node, children } : [];
  });

/** The whole structure as it is on a day. Without one, today’s also has what has ended by now, or is still to come. */
export async function structureOf(caid: string, day: Day): Promise<readonly UnitNode[]> {
  const below = async (parentId: string | null): Promise<OrgUnit[]> => {
    const filters: UnitSearch['filters'] = { parentId, ...(day && { effectiveDate: day, status: ['ACTIVE'] }) };
    const units: OrgUnit[] = [];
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
const shortened = (units: readonly OrgUnit[]): OrgUnit[] =>
  units.flatMap((unit) => (unit.children ? shortened(unit.children) : unit.hasChildren ? [unit] : []));

import { type OrgUnit, structureService, type UnitSearch } from '@vandrel/company/structure';
import type { Day } from '@vandrel/core/day';
import { contentOf, listOf } from '@vandrel/framework/answers';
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

/** Those that an answer brings. Without an id a unit can’t be opened. */
export const unitsIn = (answer: Awaited<ReturnType<typeof structureService.search>>): OrgUnit[] =>
  listOf(contentOf(answer))
    .flatMap(({ organizationUnits = [] }) => organizationUnits)
    .filter(({ id }) => id);

export interface UnitRecord {
  unit: OrgUnit;
  /** As the service has it. */
  today: Day;
}

/** One unit, as it is on a day; without one, today. */
export async function unitOf(caid: string, orgUnitId: string, effectiveDate: Day = ''): Promise<UnitRecord> {
  const projections = ['ancestors', 'effectivityTimeline'];
  const answer = await structureService.unit({ caid, orgUnitId, projections, ...(effectiveDate && { effectiveDate }) });
  return { unit: contentOf(answer), today: answer.metadata?.additionalData?.todayDate ?? '' };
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

/** The whole structure as it is on a day; without one, today. */
export async function structureOf(caid: string, day: Day): Promise<readonly UnitNode[]> {
  const below = async (parentId: string | null): Promise<OrgUnit[]> => {
    const filters: UnitSearch['filters'] = { parentId, ...(day && { effectiveDate: day }) };
    const units: OrgUnit[] = [];
    for (let page = 0; ; page += 1) {
      const answer = await structureService.search({ caid }, { filters, paging: { page, size: listSize }, projections: ['children'] });
      const found = unitsIn(answer);
      units.push(...found);
      if (found.length === 0 || units.length >= (answer.metadata?.pagination?.total ?? 0)) break;
    }
    await Promise.all(shortened(units).map(async (unit) => Object.assign(unit, { children: await below(unit.id) })));
    return units;
  };
  return nodesOf(await below(null));
}
/** Whose children the service has left out. */
const shortened = (units: readonly OrgUnit[]): OrgUnit[] =>
  units.flatMap((unit) => (unit.children ? shortened(unit.children) : unit.hasChildren ? [unit] : []));

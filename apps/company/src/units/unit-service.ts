import {
  type OrganizationDetail,
  type OrganizationSummary,
  type OrganizationUnit,
  organizationService,
} from '@vandrel/company/organizations';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { pick } from 'es-toolkit';
import { nodeOf, type UnitNode, wayTo } from './unit-tree';

export interface Units {
  /** The whole company. */
  root: UnitNode | undefined;
  types: OrganizationSummary['types'];
}

/** A company that has never been divided may have no list of levels. */
const unitsIn = ({ summary, types = [] }: Partial<OrganizationSummary>): Units => ({ root: summary && nodeOf(summary), types });

export const unitsOf = async ({ caid }: ClientSelectionItem): Promise<Units> =>
  unitsIn(await organizationService.summary({ caid, includeWorkerCount: true }));

/** One of them, as it is opened. */
export interface OpenUnit extends Units {
  detail: OrganizationDetail;
  /** From the company down to it. */
  way: readonly UnitNode[];
}

export async function unitOf(company: ClientSelectionItem, organizationId: string): Promise<OpenUnit> {
  const { organizationDetail, ...summary } = await organizationService.detail({ caid: company.caid, organizationId });
  const units = summary.summary ? unitsIn(summary) : await unitsOf(company);
  const way = wayTo(units.root ? [units.root] : [], organizationId);
  return { ...units, way, detail: { ...detailOf(way.at(-1)?.unit), ...organizationDetail } };
}

/** What the tree knows of it, as far as a save carries it. */
export const detailOf = (unit: Partial<OrganizationUnit> = {}): OrganizationDetail => ({
  name: '',
  ...pick(unit, ['primaryId', 'parent', 'type', 'name', 'displayName', 'startDate', 'endDate']),
  number: unit.number || unit.referenceNumber,
});

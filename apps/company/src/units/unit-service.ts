import {
  type LocationAssociation,
  type OrganizationDetail,
  type OrganizationSummary,
  type OrganizationUnit,
  organizationService,
} from '@vandrel/company/organizations';
import { placeService } from '@vandrel/company/places';
import type { CompanyLocation } from '@vandrel/company/records';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { pickWithHidden } from '@vandrel/framework/rights';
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

type Named = Partial<Pick<LocationAssociation, 'locationId'> & CompanyLocation>;
const keyOf = ({ primaryId, locationId }: Named) => (primaryId ?? locationId)?.entityKey;
/** What places are called. Where units name them, the service may tell no more than their keys. */
export async function placeNameLookup(caid: string, places: readonly Named[]): Promise<(place: Named) => string | undefined> {
  const isKnown = places.every(({ locationName }) => locationName);
  // Not everybody may see the places: the units are worth showing without their names, too.
  const all = isKnown ? [] : await placeService.places({ caid }).catch(() => []);
  const names = new Map(all.map((one) => [keyOf(one), one.locationName]));
  return (place) => place.locationName ?? names.get(keyOf(place));
}

/** One of them, as it is opened. */
export interface OpenedUnit extends Units {
  detail: OrganizationDetail;
  /** From the company down to it. */
  way: readonly UnitNode[];
}

export async function unitOf(company: ClientSelectionItem, organizationId: string): Promise<OpenedUnit> {
  const { organizationDetail, ...summary } = await organizationService.detail({ caid: company.caid, organizationId });
  const units = summary.summary ? unitsIn(summary) : await unitsOf(company);
  const way = wayTo(units.root ? [units.root] : [], organizationId);
  return { ...units, way, detail: { ...detailOf(way.at(-1)?.unit), ...organizationDetail } };
}

/** What the tree knows of it, as far as a save carries it. */
export const detailOf = (unit: Partial<OrganizationUnit> = {}): OrganizationDetail => ({
  name: '',
  ...pickWithHidden(unit, [
    'primaryId',
    'parent',
    'type',
    'name',
    'displayName',
    'startDate',
    'endDate',
    'payRateId',
    'customPayRateAmount',
  ]),
  number: unit.number || unit.referenceNumber,
});

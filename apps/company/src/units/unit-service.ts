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
import { nodeOf, pathTo, type UnitNode } from './unit-tree';

export interface Units {
  /** The company itself, with all units below it. */
  root: UnitNode | undefined;
  types: OrganizationSummary['types'];
}

/** If a company has no units, its list of levels may be missing. */
const unitsIn = ({ summary, types = [] }: Partial<OrganizationSummary>): Units => ({
  root: summary && nodeOf(summary),
  types,
});

export const unitsOf = async ({ caid }: ClientSelectionItem): Promise<Units> =>
  unitsIn(await organizationService.summary({ caid, includeWorkerCount: true }));

type Named = Partial<Pick<LocationAssociation, 'locationId'> & CompanyLocation>;
const keyOf = ({ primaryId, locationId }: Named) => (primaryId ?? locationId)?.entityKey;
/**
 * Returns a function that gives the name of a location. For the locations of a unit, the service
 * may return only the keys.
 */
export async function placeNameLookup(
  caid: string,
  places: readonly Named[],
): Promise<(place: Named) => string | undefined> {
  const isKnown = places.every(({ locationName }) => locationName);
  // Some users can't load the locations. The units are still useful without these names.
  const all = isKnown ? [] : await placeService.places({ caid }).catch(() => []);
  const names = new Map(all.map((one) => [keyOf(one), one.locationName]));
  return (place) => place.locationName ?? names.get(keyOf(place));
}

export interface OpenedUnit extends Units {
  detail: OrganizationDetail;
  /** The path from the company down to the unit. */
  path: readonly UnitNode[];
}

export async function unitOf(
  company: ClientSelectionItem,
  organizationId: string,
): Promise<OpenedUnit> {
  const { organizationDetail, ...summary } = await organizationService.detail({
    caid: company.caid,
    organizationId,
  });
  const units = summary.summary ? unitsIn(summary) : await unitsOf(company);
  const path = pathTo(units.root ? [units.root] : [], organizationId);
  const detail = { ...detailOf(path.at(-1)?.unit), ...organizationDetail };
  return { ...units, path, detail };
}

/** Returns the data of a unit in the tree, without the members that can't be saved. */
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

import {
  type AssociationFilter,
  type AssociationItem,
  type EmployeeAssociationItem,
  organizationService,
  type PartyItem,
  workerKeyOf,
} from '@vandrel/company/organizations';
import { lastNameFirst } from '@vandrel/core/person-name';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { placeNameLookup } from './unit-service';

export interface Candidate {
  id: string;
  workerId: EmployeeAssociationItem['workerId'];
  name: string;
  location: string | undefined;
  locationId: string;
}

/** Returns the person's name. If a contractor is a company, this is the company's name. */
export const personName = ({ workerInfo: { demographics } }: PartyItem): string =>
  demographics?.companyName ||
  lastNameFirst(demographics?.partyName?.lastName, demographics?.partyName?.firstName);

const placeOf = ({ workerInfo }: PartyItem) => workerInfo?.employmentDetail?.location;
/**
 * Returns the people in a unit, or those who aren't in it, depending on `filter`. Includes the
 * names of their locations.
 */
export async function peopleOf(
  unit: { caid: string; organizationId: string },
  filter: AssociationFilter,
) {
  const { partyItems, orgHierarchy } = await organizationService.employees({ ...unit, filter });
  const items = partyItems ?? [];
  const places = items.flatMap((item) => placeOf(item) ?? []);
  const nameOf = await placeNameLookup(unit.caid, places);
  const people = items.map((item): PartyItem => {
    const place = placeOf(item);
    if (!place) return item;
    const location = { ...place, locationName: nameOf(place) };
    return { workerInfo: { ...item.workerInfo, employmentDetail: { location } } };
  });
  return { people, units: [orgHierarchy ?? []].flat() };
}

const unitIn = (items: readonly AssociationItem[], id: string): AssociationItem | undefined => {
  for (const item of items) {
    const found = item.orgUnitId?.entityKey === id ? item : unitIn(item.children ?? [], id);
    if (found) return found;
  }
  return undefined;
};

/** Returns the people who work at one of the unit's locations, but aren't in the unit. */
export async function loadCandidates(
  { caid }: ClientSelectionItem,
  organizationId: string,
): Promise<Candidate[]> {
  const { people, units } = await peopleOf({ caid, organizationId }, 'OTHER');
  const unit = unitIn(units, organizationId);
  const unitPlaces = unit?.locationAssociations ?? [];
  const placeIds = new Set(unitPlaces.flatMap(({ primaryId }) => primaryId?.entityKey ?? []));
  return people.flatMap((item) => {
    const id = workerKeyOf(item);
    const location = placeOf(item);
    const locationId = location?.primaryId?.entityKey;
    if (!id || !locationId || !placeIds.has(locationId)) return [];
    return {
      id,
      workerId: item.workerInfo.workerID,
      name: personName(item),
      location: location.locationName,
      locationId,
    };
  });
}

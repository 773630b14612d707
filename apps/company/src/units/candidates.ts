import { type AssociationItem, organizationService, type PartyItem } from '@vandrel/company/organizations';
import { lastNameFirst } from '@vandrel/core/person-name';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';

export interface Candidate {
  id: string;
  name: string;
  location: string | undefined;
  locationId: string;
}

/** Of a contractor that is a company, its name. */
export const personName = ({ workerInfo: { demographics } }: PartyItem): string =>
  demographics?.companyName || lastNameFirst(demographics?.partyName?.lastName, demographics?.partyName?.firstName);

const unitIn = (items: readonly AssociationItem[], id: string): AssociationItem | undefined => {
  for (const item of items) {
    const found = item.orgUnitId?.entityKey === id ? item : unitIn(item.children ?? [], id);
    if (found) return found;
  }
  return undefined;
};

/** Those who work at one of the unit’s places, and aren’t in it. */
export async function candidatesFor({ caid }: ClientSelectionItem, organizationId: string): Promise<Candidate[]> {
  const { partyItems, orgHierarchy } = await organizationService.employees({ caid, organizationId, filter: 'OTHER' });
  const unit = unitIn(orgHierarchy ? [orgHierarchy] : [], organizationId);
  const places = new Set((unit?.locationAssociations ?? []).flatMap(({ primaryId }) => primaryId?.entityKey ?? []));
  return (partyItems ?? []).flatMap((item) => {
    const { workerID, employmentDetail } = item.workerInfo ?? {};
    const location = employmentDetail?.location;
    if (!workerID || !location?.primaryId || !places.has(location.primaryId.entityKey)) return [];
    return {
      id: workerID,
      name: personName(item),
      location: location.locationName,
      locationId: location.primaryId.entityKey,
    };
  });
}

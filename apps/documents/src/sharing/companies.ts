import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { loadRights } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { userInfo } from '@vandrel/framework/user';
import {
  documentAdministrationRight,
  editionConfigurationIds,
  onboardingDocuments,
} from '../data/codes';

/** A company whose documents the user may manage. */
export interface ServedCompany {
  caid: string;
  /** The company's account number, as people write it. */
  clientId: string;
  name: string;
  /** True if the company has documents for new employees. */
  hasOnboarding: boolean;
}

export function servedCompanyOf(client: ClientSelectionItem): ServedCompany {
  const { configurations: sold } = client.getClientPlatformGroup();
  const { caid, displayId: clientId, displayName: name } = client;
  return { caid, clientId, name, hasOnboarding: sold.includes(onboardingDocuments) };
}

/**
 * True if the user has access to all employees of the company. Supervisors may only see some of
 * them.
 */
export const canReachEverybody = (caid: string): boolean =>
  isStaff() ||
  !inject(ClientEntitlementsService).getFormSecurity(caid).getAccessGroupInfo().hasAccessGroups;

/** Returns the companies that the user can add one document to at the same time. */
export async function servedCompanies(): Promise<readonly ServedCompany[]> {
  const { clients } = userInfo();
  const withFullEdition = clients.filter(
    (client) =>
      client.caid &&
      client.getClientPlatformGroup().configurations.includes(editionConfigurationIds.full),
  );
  const mayAdd = async ({ caid }: ClientSelectionItem) => {
    const { documents } = await loadRights(caid, { documents: documentAdministrationRight });
    return documents.isEnabled && canReachEverybody(caid);
  };
  const areAllowed = await Promise.all(withFullEdition.map(mayAdd));
  return withFullEdition.filter((_, index) => areAllowed[index]).map(servedCompanyOf);
}

import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { rightsOf } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { userInfo } from '@vandrel/framework/user';
import { documentAdministrationRight, editionConfigurationIds, onboardingDocuments } from '../data/codes';

/** A company that somebody looks after. */
export interface ServedCompany {
  caid: string;
  /** The number by which people know it. */
  clientId: string;
  name: string;
  /** It has documents for new workers. */
  hasOnboarding: boolean;
}

export function servedCompanyOf(client: ClientSelectionItem): ServedCompany {
  const { configurations: sold } = client.getClientPlatformGroup();
  const { caid, displayId: clientId, displayName: name } = client;
  return { caid, clientId, name, hasOnboarding: sold.includes(onboardingDocuments) };
}

/** Some users deal with a part of the people only. Staff may help everybody. */
export const canReachEverybody = (caid: string): boolean =>
  isStaff() || !inject(ClientEntitlementsService).getFormSecurity(caid).getAccessGroupInfo().hasAccessGroups;

/** Those whose documents the user may add to, all at once. */
export async function servedCompanies(): Promise<readonly ServedCompany[]> {
  const { clients } = userInfo();
  const sold = clients.filter(
    (client) => client.caid && client.getClientPlatformGroup().configurations.includes(editionConfigurationIds.full),
  );
  const mayAdd = async ({ caid }: ClientSelectionItem) =>
    (await rightsOf(caid, { documents: documentAdministrationRight })).documents.isEnabled && canReachEverybody(caid);
  const allowed = await Promise.all(sold.map(mayAdd));
  return sold.filter((_, at) => allowed[at]).map(servedCompanyOf);
}

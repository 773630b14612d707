import { idsAsStrings, rows, textsInUserLanguage } from '@vandrel/framework/answers';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { type GlobalState, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { get, restService } from '@vandrel/framework/rest-service';
import { loadPermissions } from '@vandrel/quon/quon';
import { getQelSSOCaid } from '../company';
import type { IntegratedApplication } from '../records/applications';
import { intAppsSecurityGuid } from '../records/codes';

const companies = '/connectedapps-rem/companies/:caid';
const remote = restService(
  'quon.connectedapps.remote.url',
  {
    /** The applications that the company has connected or has begun to connect. */
    linked: rows(get<IntegratedApplication>()(`${companies}/applications`)),
    /** The applications that the company could connect. */
    promotable: rows(get<IntegratedApplication>()(`${companies}/promotable-applications`)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

export const linkedApplications = (caid: string) => remote.linked({ caid });
export const promotableApplications = (caid: string) => remote.promotable({ caid });

type Permissions = Awaited<ReturnType<typeof loadPermissions>>;

export async function permissionsOf(caid: string): Promise<Permissions> {
  // Entitlements that failed to load before are requested again.
  await inject(ClientEntitlementsService).askForEntitlements();
  return loadPermissions(caid, intAppsSecurityGuid);
}

export interface CompanyAccess {
  caid: string;
  currentDisplayId: string;
  intAppsPermissions: Permissions;
}
export async function loadAccess(state: GlobalState): Promise<CompanyAccess> {
  const caid = getQelSSOCaid(state);
  return {
    caid,
    currentDisplayId: workingCompany(state)!.displayId,
    intAppsPermissions: await permissionsOf(caid),
  };
}

import { GlobalStateService, workingCompany } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';
import type { ChatMetadata } from '../records/chat';

/** Returns the guid of the signed-in user, or an empty text for visitors. */
export const currentUserGuid = (): string => UserInfoHelper.helper?.getUserInfo().guid ?? '';

const state = () => inject(GlobalStateService).getState();

export const currentCaid = (): string | undefined =>
  workingCompany(state())?.getQELSSOClientPlatform()?.caid;

/** Returns what the assistant gets to know about the user and the page they are on. */
export function metadataNow(): ChatMetadata {
  const { app, mode } = state();
  const company = workingCompany(state());
  const { accountType, firstName } = UserInfoHelper.helper?.getUserInfo() ?? {};
  return {
    accountType,
    firstName,
    branch: company?.getClientPlatformGroup().branch,
    clientAccountId: currentCaid(),
    clientId: company?.displayId,
    clientUniqueIdentifier: company?.getUniqueIdentifier(),
    productLocation: app?.name || 'NO_APP_SELECTED',
    userType: mode,
  };
}

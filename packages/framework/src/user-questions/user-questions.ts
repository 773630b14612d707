import { pageVariables } from '../page/page';
import { remoteAddress } from '../service-request/service-request';

// The first script of the page sends these requests before any other code is loaded. This file
// contains only what it needs for them.

/** The user and the device, as the server has described them in its first response. */
export interface RequestingUser {
  guid: string;
  device: string;
  betaFlag?: string;
}

export const requestingUser = (): RequestingUser => ({
  guid: pageVariables.get('smGuid') ?? '',
  device: pageVariables.get('deviceCategoryName') ?? '',
  betaFlag: pageVariables.jspVars.betaEligibleFlag ?? undefined,
});

export const userRecordOperation = {
  baseUrl: '/landing_remote/do/json/',
  destination: 'applicationRemote',
  operation: 'load',
  generateOperationParams: () => ({ ns: 'com.vandrel.landing.application.dto.GetUserInfoRequest' }),
};

export const userRecordHeaders = ({ guid, device, betaFlag }: RequestingUser) => ({
  VNDL_PRL_VL: guid,
  'X-vndl-bizpn': remoteAddress(userRecordOperation),
  'X-vndl-sid': crypto.randomUUID(),
  'X-vndl-txid': crypto.randomUUID(),
  'X-vndl-user-untrusted': guid,
  'X-vndl-cnsmr': 'Vandrel Quon (HTML5)',
  'X-vndl-reqid': crypto.randomUUID(),
  'X-DEVICE-TYPE': device,
  ...(betaFlag !== undefined && { VNDL_BETA_ELIGIBLE_FLAG: betaFlag }),
});

export const preferencesAddress = '/landing_remote/v1/preferences';

import { pageVariables } from '../page/page';
import { remoteAddress } from '../service-request/service-request';

// What the page's first script asks before anything else has come stands alone here.

/** Who asks, as the start-up reply has told the page. */
export interface Asker {
  guid: string;
  device: string;
  betaFlag?: string;
}

export const asker = (): Asker => ({
  guid: pageVariables.get('smGuid') ?? '',
  device: pageVariables.get('deviceCategoryName') ?? '',
  betaFlag: pageVariables.jspVars.betaEligibleFlag ?? undefined,
});

/** The remote operation that gives the user's record. */
export const userRecord = {
  baseUrl: '/landing_remote/do/json/',
  destination: 'applicationRemote',
  operation: 'load',
  generateOperationParams: () => ({ ns: 'com.vandrel.landing.application.dto.GetUserInfoRequest' }),
};

export const userRecordHeaders = ({ guid, device, betaFlag }: Asker) => ({
  VNDL_PRL_VL: guid,
  'X-vndl-bizpn': remoteAddress(userRecord),
  'X-vndl-sid': crypto.randomUUID(),
  'X-vndl-txid': crypto.randomUUID(),
  'X-vndl-user-untrusted': guid,
  'X-vndl-cnsmr': 'Vandrel Quon (HTML5)',
  'X-vndl-reqid': crypto.randomUUID(),
  'X-DEVICE-TYPE': device,
  ...(betaFlag !== undefined && { VNDL_BETA_ELIGIBLE_FLAG: betaFlag }),
});

export const preferencesAddress = '/landing_remote/v1/preferences';

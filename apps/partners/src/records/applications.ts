import type { ConnectionStatus, OneOf, PartnerType, SubStatus } from './codes';

/**
 * GET /connectedapps-rem/companies/:caid/applications answers those that are connected to a company's account, or were about to be.
 * GET /connectedapps-rem/companies/:caid/promotable-applications answers those that could be.
 *
 * They are connected on the partners' own pages: whoever comes back from one has to ask again.
 */
export interface IntegratedApplication {
  id: string;
  name?: string;
  /** The address of its picture. */
  photoId?: string;
  description?: string;
  type?: OneOf<typeof PartnerType> | (string & {});
  connectionStatus?: OneOf<typeof ConnectionStatus> | (string & {});
  connectionSubstatus?: OneOf<typeof SubStatus> | (string & {});
  /** Who has connected it. */
  createdByUser?: string;
  /** The partner's page. It comes from the partner, as it is. */
  marketplaceUrl?: string;
  /** It keeps time, which is what the jumpstart is about. Ours. */
  isForTime?: boolean;
}

/** GET /time-rem/sendEmployeeDetails/getStatesNotCovered/:clientId */
export interface StatesNotCovered {
  /** In any letter case, and some of them twice. */
  content: { state?: string }[];
}

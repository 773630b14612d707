import type { OneOf } from '@vandrel/core/one-of';
import type { ConnectionStatus, PartnerType, SubStatus } from './codes';

/** It is connected on the partner's own page: whoever comes back from there has to ask again. */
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

export interface StatesNotCovered {
  /** In any letter case, and some of them twice. */
  content: { state?: string }[];
}

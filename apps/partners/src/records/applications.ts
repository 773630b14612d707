import type { OneOf } from '@vandrel/core/one-of';
import type { ConnectionStatus, PartnerType, SubStatus } from './codes';

/**
 * An application of a partner. It is connected on the partner's own page, so it has to be loaded
 * again when the user returns.
 */
export interface IntegratedApplication {
  id: string;
  name?: string;
  /** The address of the application's picture. */
  photoId?: string;
  description?: string;
  type?: OneOf<typeof PartnerType> | (string & {});
  connectionStatus?: OneOf<typeof ConnectionStatus> | (string & {});
  connectionSubstatus?: OneOf<typeof SubStatus> | (string & {});
  /** The name of the user who connected the application. */
  createdByUser?: string;
  /** The address of the partner's page. The partner enters it, and nobody checks it. */
  marketplaceUrl?: string;
  /**
   * True for applications that track time, which the jumpstart tile suggests. Only the sandbox
   * sends it.
   */
  isForTime?: boolean;
}

export interface StatesNotCovered {
  /** The names can be in upper or lower case, and some come twice. */
  content: { state?: string }[];
}

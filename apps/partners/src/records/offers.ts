import type { OneOf } from '@vandrel/core/one-of';
import type { checkupTaskNames } from './codes';

export interface AnnualCheckupAnswer {
  content?: AnnualCheckup;
}
export interface AnnualCheckup {
  /** Only what is still to be done. */
  assignedTasks?: { categorizedTask?: { task?: { name?: OneOf<typeof checkupTaskNames> | (string & {}) } } }[];
  eligibleForWellnessOfferings?: boolean;
  completedOffersTaskExists?: boolean;
}

export interface Offer {
  partnerResource: OfferPartner;
  isConnected?: boolean;
  /** What its card leads to. Ours: without it, the card only tells of the offer. */
  action?: OfferAction;
}
export interface OfferPartner {
  /** Such as "payactiv": the texts about it go by this. */
  localeKey: string;
  oidcId?: string;
  partnerName?: string;
  partnerPublisher?: string;
  /** The companies by which the partner knows the employee. */
  caids?: string[];
}
export type OfferAction =
  /** The employee lets the partner have their data, or no longer: see `Consent`. */
  | { type: 'DRAWER' }
  /** `target` is the id of a help article. */
  | { type: 'HELPCENTER'; target: string }
  | { type: 'EXTERNAL_LINK'; target: string }
  /** A referral. */
  | { type: 'NETWORK_CALL' };

/** Ours. Whether a partner may have the employee's data: by this an offer is connected. */
export interface Consent {
  applicationLocaleKey: string;
  isGiven: boolean;
}

export interface Referral {
  /** Missing where the partner has none to give. */
  referralUrlWithRedirect?: string;
}

/** Of one company. */
export interface AccessibleBalance {
  data?: { accessibleBalanceAmount?: number | null };
}

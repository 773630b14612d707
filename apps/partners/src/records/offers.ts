import type { OneOf } from '@vandrel/core/one-of';
import type { checkupTaskNames } from './codes';

export interface AnnualCheckupAnswer {
  content?: AnnualCheckup;
}
export interface AnnualCheckup {
  /** Contains only tasks that aren't done yet. */
  assignedTasks?: {
    categorizedTask?: { task?: { name?: OneOf<typeof checkupTaskNames> | (string & {}) } };
  }[];
  eligibleForWellnessOfferings?: boolean;
  completedOffersTaskExists?: boolean;
}

export interface Offer {
  partnerResource: OfferPartner;
  isConnected?: boolean;
  /** What a click on the card does. Only the sandbox sends it. Without it, the card has no link. */
  action?: OfferAction;
}
export interface OfferPartner {
  /** The key of the partner's texts, such as "payactiv". */
  localeKey: string;
  oidcId?: string;
  partnerName?: string;
  partnerPublisher?: string;
  /** The companies under which the partner knows the employee. */
  caids?: string[];
}
export type OfferAction =
  /**
   * Opens the drawer in which the employee allows or stops the transfer of their data, see
   * `Consent`.
   */
  | { type: 'DRAWER' }
  /** `target` is the id of a help article. */
  | { type: 'HELPCENTER'; target: string }
  | { type: 'EXTERNAL_LINK'; target: string }
  /** Loads a referral link to the partner from the service. */
  | { type: 'NETWORK_CALL' };

/**
 * Whether a partner may get the employee's data. An offer counts as connected while the partner
 * may. Only the sandbox has this format.
 */
export interface Consent {
  applicationLocaleKey: string;
  isGiven: boolean;
}

export interface Referral {
  /** Missing if the partner has no referral link for the employee. */
  referralUrlWithRedirect?: string;
}

/** The amount that an employee can get early from one company. */
export interface AccessibleBalance {
  data?: { accessibleBalanceAmount?: number | null };
}

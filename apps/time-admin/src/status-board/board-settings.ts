import { isAppAvailable } from '@vandrel/framework/global-state';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimePreference } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';

/** What a company has of the board, and what its user may see. */
export interface BoardSettings {
  account: TimeAccount;
  preference: TimePreference;
  /** With every filter; other companies have the simple lists. */
  hasAllFilters: boolean;
  /** It tells how far everybody’s week has come. */
  hasWeekProgress: boolean;
  /** Each row leads to its person. */
  canOpenPeople: boolean;
  hasTimeCardViewAccess: boolean;
}

export async function boardSettings(account: TimeAccount): Promise<BoardSettings> {
  const [features, preference, access] = await Promise.all([account.features(), account.preference(), account.access()]);
  const hasWeekProgress = features.has('ADMINUNIFICATIONADVHUBEEDETAILS');
  return {
    account,
    preference,
    hasAllFilters: features.has('ADMINUNIFICATIONADVHUBR2'),
    hasWeekProgress,
    canOpenPeople: hasWeekProgress && isAppAvailable('TAA_ADMIN_HUB_EE_DETAILS'),
    hasTimeCardViewAccess: rightsIn(access).section('TIMECARD').view,
  };
}

import { isAppAvailable } from '@vandrel/framework/global-state';
import type { TimeAccount } from '@vandrel/time/account';
import type { TimePreference } from '@vandrel/time/records';
import { rightsIn } from '@vandrel/time/rights';

export interface BoardSettings {
  account: TimeAccount;
  preference: TimePreference;
  /** True if the company has all filters. Other companies get the simple lists. */
  hasAllFilters: boolean;
  /** True if the board shows how many hours employees have worked this week. */
  hasWeekProgress: boolean;
  canOpenPeople: boolean;
  hasTimeCardViewAccess: boolean;
}

export async function boardSettings(account: TimeAccount): Promise<BoardSettings> {
  const [features, preference, access] = await Promise.all([
    account.features(),
    account.preference(),
    account.access(),
  ]);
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

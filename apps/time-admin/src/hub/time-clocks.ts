import type { TimeAccount } from '@vandrel/time/account';
import { type TerminalStatus, terminalStatuses } from '@vandrel/time/codes';
import type { TimeClockTerminal } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import type { ClockCounts } from './hub-analytics';
import type { Key } from './texts/en';

const { ONLINE, OFFLINE, IDLE } = terminalStatuses;
const drawer = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer';

/** The statuses of a time clock. The service may send others that aren't listed here. */
export const clockStatuses: Partial<Record<TerminalStatus, { text: Key; look: string }>> = {
  [ONLINE]: { text: `${drawer}.details.card.table.data.status.online.label`, look: 'SUCCESS' },
  [OFFLINE]: { text: `${drawer}.details.card.table.data.status.offline.label`, look: 'ERROR' },
  [IDLE]: { text: `${drawer}.details.card.table.data.status.idle.label`, look: 'WAITING' },
};

export interface TimeClockOverview extends ClockCounts {
  account: TimeAccount;
  allClocks: readonly TimeClockTerminal[];
  preference: TimePreference;
  /** True if the company can set after how long a clock counts as offline. */
  hasSettings: boolean;
}

export async function loadClocks(account: TimeAccount): Promise<TimeClockOverview> {
  const [allClocks, preference, features] = await Promise.all([
    account.rows('ADMIN.HUB.GET_TIME_CLOCK_DETAILS', {}),
    account.preference(),
    account.features(),
  ]);
  const count = (status: TerminalStatus) =>
    allClocks.filter(({ statusID }) => statusID === status).length;
  const hasSettings = features.has('ADMINUNIFICATIONADVHUBR2');
  return {
    account,
    allClocks,
    preference,
    hasSettings,
    online: count(ONLINE),
    offline: count(OFFLINE),
  };
}

interface OfflineNotice {
  title: Key;
  text: Key;
  /** True if the user can close the message. It stays if all clocks are offline. */
  isDismissible: boolean;
}

export function offlineNotice({
  allClocks,
  offline,
}: Pick<TimeClockOverview, 'allClocks' | 'offline'>): OfflineNotice | undefined {
  if (offline === 0) return undefined;
  const prefix = `${drawer}.offlineMessage` as const;
  const isOneOffline = offline === 1;
  const text = isOneOffline
    ? (`${prefix}.singularOfflineClock.content` as const)
    : (`${prefix}.multipleOfflineClocks.content` as const);
  if (allClocks.length === 1)
    return { title: `${prefix}.singularClockSingularOffline.title`, text, isDismissible: false };
  if (offline === allClocks.length)
    return { title: `${prefix}.multipleClocksAllOffline.title`, text, isDismissible: false };
  const title = isOneOffline
    ? (`${prefix}.multipleClocksSingularOffline.title` as const)
    : (`${prefix}.multipleClocksMultipleOffline.title` as const);
  return { title, text, isDismissible: true };
}

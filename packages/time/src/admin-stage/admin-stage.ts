import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';

/** Of time administration, in their order. Other applications name them to open one. */
export const tabIds = ['OVERVIEW', 'STATUS_BOARD', 'TIME_CARDS', 'TIME_OFF', 'SCHEDULES', 'REPORTS', 'PAYROLL'] as const;
export type TabId = (typeof tabIds)[number];

/** Time administration, as the firm's staff and everybody else have it. */
export function openTimeAdmin(context?: object): void {
  const app = isStaff() ? 'TAA_ADMIN_INTERNAL' : 'TAA_ADMIN';
  openApp(app, context);
}

export const openTab = (activeTab: TabId): void => openTimeAdmin({ activeTab, useNewExperience: true });

/** The screen that shows one time card: the newer one where a company has it. None where nobody offers it. */
export function timeCardAppOf(hasNewer: boolean): string | undefined {
  const classic = isStaff() ? 'TAA_ADMIN_TIMECARD_DETAILS_INTERNAL' : 'TAA_ADMIN_TIMECARD_DETAILS';
  const app = hasNewer ? 'TAA_ADMIN_TIME_CARD_DETAILS_APP' : classic;
  return isAppAvailable(app) ? app : undefined;
}

/** The name by which whoever leaves the schedule has it asked about those who have not been told. */
export const scheduleGuardId = 'timeAdminSchedule';

import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { isStaff } from '@vandrel/framework/runtime-config';

/**
 * The tabs of time administration, in their order. Other applications use these ids to open one.
 */
export const tabIds = [
  'OVERVIEW',
  'STATUS_BOARD',
  'TIME_CARDS',
  'TIME_OFF',
  'SCHEDULES',
  'REPORTS',
  'PAYROLL',
] as const;
export type TabId = (typeof tabIds)[number];

/** Opens time administration: staff have their own version of it. */
export function openTimeAdmin(context?: object): void {
  const app = isStaff() ? 'TAA_ADMIN_INTERNAL' : 'TAA_ADMIN';
  openApp(app, context);
}

export const openTab = (activeTab: TabId): void =>
  openTimeAdmin({ activeTab, useNewExperience: true });

/**
 * The application that shows one time card, or `undefined` if the user has none. Companies with the
 * newer one use that.
 */
export function timeCardAppOf(hasNewerApp: boolean): string | undefined {
  const olderApp = isStaff() ? 'TAA_ADMIN_TIMECARD_DETAILS_INTERNAL' : 'TAA_ADMIN_TIMECARD_DETAILS';
  const app = hasNewerApp ? 'TAA_ADMIN_TIME_CARD_DETAILS_APP' : olderApp;
  return isAppAvailable(app) ? app : undefined;
}

/** The id of the guard that asks about unpublished shifts when the user leaves the schedule. */
export const scheduleGuardId = 'timeAdminSchedule';

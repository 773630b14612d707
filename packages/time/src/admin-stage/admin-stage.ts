import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';

/** Of time administration, in their order. Other applications name them to open one. */
export const tabIds = ['OVERVIEW', 'STATUS_BOARD', 'TIME_CARDS', 'TIME_OFF', 'SCHEDULES', 'REPORTS', 'PAYROLL'] as const;
export type TabId = (typeof tabIds)[number];

/** Time administration, as the firm's staff and everybody else have it. */
export function openTimeAdmin(context?: object): void {
  const app = inject(RuntimeConfigService).isInternalUser() ? 'TAA_ADMIN_INTERNAL' : 'TAA_ADMIN';
  // Staying with unsaved work is an answer; any other failure is the page's to show.
  inject(GlobalStateService)
    .setState({ app }, context)
    .catch(() => undefined);
}

export const openTab = (activeTab: TabId): void => openTimeAdmin({ activeTab, useNewExperience: true });

/** The name by which whoever leaves the schedule has it asked about those who have not been told. */
export const scheduleGuard = 'timeAdminSchedule';

import type { Day } from '@vandrel/core/day';
import type { ApprovalRole } from '@vandrel/time/operations';
import type { TimePreference, UserId } from '@vandrel/time/records';
import type { DrawerTab } from './summary-analytics';

interface GivenRights {
  hasTimeCardViewAccess: boolean;
  hasTimeCardApprovalAccess: boolean;
  hasPayAdjAccess?: boolean;
  hasPayAdjEdit?: boolean;
}

/** The context with which any time card list opens the drawer for one employee's days. */
export interface DateRangeDrawerContext extends GivenRights {
  caid: string;
  ssoCAID: string;
  employeeUserID: UserId;
  /** In the form "Khalil, Omar". */
  employeeName: string;
  /** The employment status, for inactive employees only. */
  inactiveStatus?: string;
  activeTab: DrawerTab;
  fromDate: Day;
  toDate: Day;
  managerApprovalRoleData?: Partial<ApprovalRole>;
  preferenceData?: TimePreference;
  /**
   * Called after a change. Without it, the host has to listen to `DATE_RANGE_CHANGED` on the page's
   * event bus.
   */
  refreshSummary?(): unknown;
  /** Set when the user returns from the drawer for missing punches. */
  fixedMissingPunch?: boolean;
}
export const DATE_RANGE_CHANGED = 'TAA_DATE_RANGE_DETAILS_REFRESH';

export interface ApprovalRoleDrawerContext extends GivenRights {
  managerApprovalRole: number;
  /** The number of managers who approve in turn. */
  generalConfigTimeCardMgrApprovalLevelType: number;
  saveRoleFunction(role: number): Promise<unknown>;
}

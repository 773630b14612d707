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

/** With what any list of time cards opens the days of one person beside itself. */
export interface DateRangeDrawerContext extends GivenRights {
  caid: string;
  ssoCAID: string;
  employeeUserID: UserId;
  /** "Khalil, Omar" */
  employeeName: string;
  /** Of somebody who doesn’t work now. */
  inactiveStatus?: string;
  activeTab: DrawerTab;
  fromDate: Day;
  toDate: Day;
  managerApprovalRoleData?: Partial<ApprovalRole>;
  preferenceData?: TimePreference;
  /** Something has changed. Whoever leaves it out hears `DATE_RANGE_CHANGED` on the page’s bus. */
  refreshSummary?(): unknown;
  /** From the drawer in which punches are added. */
  fixedMissingPunch?: boolean;
}
export const DATE_RANGE_CHANGED = 'TAA_DATE_RANGE_DETAILS_REFRESH';

/** With what somebody chooses as whom they approve. */
export interface ApprovalRoleDrawerContext extends GivenRights {
  managerApprovalRole: number;
  /** How many managers approve, one after the other. */
  generalConfigTimeCardMgrApprovalLevelType: number;
  saveRoleFunction(role: number): Promise<unknown>;
}

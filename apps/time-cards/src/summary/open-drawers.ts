import { lastNameFirst } from '@vandrel/core/person-name';
import type { SummaryEmployee } from '@vandrel/time/operations';
import { rightsIn } from '@vandrel/time/rights';
import { chooseRole, drawerOpenerOf } from './approval-role';
import { managerStatusOf } from './statuses';
import { type DrawerTab, summaryAnalytics } from './summary-analytics';
import type { SummaryController } from './summary-controller';
import { shownSummaryOf } from './summary-usage';

const drawers = 'vandrel.app.time.admin.drawers.AdminTimeCardDrawers';

const drawerRightsOf = ({ host: { access, rights } }: SummaryController) => {
  const { section, setting } = rightsIn(access);
  return {
    hasTimeCardViewAccess: rights.timeCards,
    hasTimeCardApprovalAccess: setting('TIME_CARD_APPROVALS'),
    hasPayAdjAccess: rights.adjustments,
    hasPayAdjEdit: section('PAY_ADJUSTMENTS').edit,
  };
};

/** Opens the drawer with an employee's days and approvals. */
export function openDays(
  person: SummaryEmployee,
  controller: SummaryController,
  activeTab: DrawerTab,
): void {
  const { host, list, period, approver, refresh } = controller;
  summaryAnalytics.openCard(activeTab, managerStatusOf(person, host.rights), shownSummaryOf(list));
  const openDrawer = drawerOpenerOf(host);
  void openDrawer(`${drawers}.DateRangeDetails`, 'appDrawer', {
    caid: host.account.caid,
    ssoCAID: host.account.ssoCaid,
    employeeUserID: person.UserID,
    employeeName: lastNameFirst(person.LastName, person.FirstName),
    inactiveStatus: person.InactiveStatus ?? undefined,
    activeTab,
    fromDate: period!.from,
    toDate: period!.to,
    ...drawerRightsOf(controller),
    managerApprovalRoleData: { ManagerApprovalRole: Math.max(0, approver.roleCode) },
    preferenceData: host.preference,
    refreshSummary: refresh,
  });
}

/**
 * Opens the drawer for choosing the approval role, in companies where several managers approve a
 * time card.
 */
export function openRole({ approver, host, list, refresh }: SummaryController): void {
  void chooseRole(approver, host, refresh).then(() =>
    summaryAnalytics.changeRole(shownSummaryOf(list)),
  );
}

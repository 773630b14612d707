import { isAppAvailable } from '@vandrel/framework/global-state';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { SummaryEmployee } from '@vandrel/time/operations';
import type { TimePerson } from '@vandrel/time/records';
import { pick } from 'es-toolkit';
import { type UserIdsByApproval, userIdsIn } from './approval-lookup';
import { openCard } from './hand-over';
import { type SummaryFilterValues, stageFiltersOf } from './summary-filters';
import type { SummaryList } from './summary-list';

const personApp = 'TAA_ADMIN_HUB_EE_DETAILS';

/**
 * Returns whether the user can open the employee's page in time administration. It shows punches,
 * the week and exceptions.
 */
export const canOpenPerson = () => isAppAvailable(personApp);

export function openPerson(
  { UserID, FirstName, LastName, EmpIdentifier }: SummaryEmployee,
  hasTimeCardViewAccess: boolean,
) {
  const selectedEmployee = {
    userId: UserID,
    firstName: FirstName,
    lastName: LastName,
    employeeId: EmpIdentifier,
  };
  openAppWithTrail(
    'vandrel.app.time.cards.title',
    { app: personApp },
    { selectedEmployee, hasTimeCardViewAccess },
  );
}

/**
 * Opens an employee's time card. From there, the user steps through the same employees in the same
 * order.
 */
export function openCardOf(
  employee: TimePerson,
  app: string,
  { query, rows }: SummaryList,
  approvals: UserIdsByApproval | undefined,
) {
  const { period, ...filters } = query.filters;
  const { own, manager } = filters;
  const { from, to, selection, hasNoPayPeriod = false } = period!;
  const person = pick(employee, ['UserID', 'FirstName', 'LastName', 'EmpIdentifier']);
  const isByApproval = own.length + manager.length > 0;
  // If the approvals are no longer known, only the employees on the current page are passed on.
  const approvalFilteredUserIds = approvals
    ? userIdsIn(approvals, { own, manager })
    : rows.map(({ UserID }) => UserID);
  openCard(app, {
    fromDate: from,
    toDate: to,
    navigationMode: selection,
    outsideCustomDateRange: selection === 'CustomDates' || hasNoPayPeriod,
    comingFromSummary: true,
    comingFromEEList: false,
    serviceOptions: {},
    appliedFilters: stageFiltersOf(filters as SummaryFilterValues),
    approvalFilteredUserIds: isByApproval ? approvalFilteredUserIds : undefined,
    selectedEE: person,
    nameColumnInfo: person,
    employeeSearchString: query.search,
    isDescending: query.sort?.direction === 'desc',
  });
}

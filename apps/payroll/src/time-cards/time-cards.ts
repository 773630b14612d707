import type { Day } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { WorkerRecord } from '@vandrel/payroll/records';
import type { UserId } from '@vandrel/time/records';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayrollClientService } from '../services/payroll-client-service';
import { PayrollState } from '../state/payroll-state';

/** Payroll gets the hours of a worker only once all of them are approved. */
type Approval = 'approved' | 'open';
/**
 * Whether each worker's time card is approved, by employee id. Only workers with hours in the pay
 * period are included.
 */
export type TimeCardApprovals = Readonly<Record<string, Approval>>;

/** The number of time cards in one response. */
const pageSize = 500;

/**
 * Loads which time cards are approved. Undefined if the company uses another system for time, if
 * the payroll is outside the schedule, or if the user may not see time cards.
 */
export async function loadTimeCardApprovals(): Promise<TimeCardApprovals | undefined> {
  const { clientHelper, key, selectedPayPeriod } = inject(PayrollState);
  const { startDate, endDate, frequencyType } = selectedPayPeriod ?? {};
  if (!startDate || !endDate || !frequencyType) return undefined;
  if (!inject(PayrollClientService).hasQuonTime(key.clientId)) return undefined;
  // After a change of company, its payroll may be open before the page has switched to that
  // company.
  const company = clientHelper.userInfoHelper.getClientByDisplayId(key.clientId);
  const approvals = requestApprovals(company, startDate.day, endDate.day);
  return approvals.catch(logAndSwallow('Which time cards are approved is not known.'));
}

async function requestApprovals(
  company: ClientSelectionItem | undefined,
  from: Day,
  to: Day,
): Promise<TimeCardApprovals> {
  const [{ timeAccount }, { dayStartWallClock, dayEndWallClock }] = await Promise.all([
    import('@vandrel/time/account'),
    import('@vandrel/time/clock'),
  ]);
  const account = timeAccount(company);
  const approvals: Record<string, Approval> = {};
  const loadedIds = new Set<UserId>();
  for (let page = 1; ; page += 1) {
    const countBefore = loadedIds.size;
    const { Employees = [], TotalEmployees } = await account.call(
      'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA',
      {
        FromDate: dayStartWallClock(from),
        ToDate: dayEndWallClock(to),
        UserSearchString: '',
        EmployeeFilterTypes: [],
        EmployeeCustomFilterId: 0,
        SelectedOrgFilterIds: [],
        SelectedEmployeeStatusFilterIds: [],
        IncludedEmployeesUserIds: [],
        ItemsPerPage: pageSize,
        PageNumber: page,
        SortAscending: true,
        CustomLayoutID: -1,
      },
    );
    for (const { UserID, EmpIdentifier: id, MissingPunchCount, MgrUnapprovalIn } of Employees) {
      loadedIds.add(UserID);
      if (!id) continue;
      if (MissingPunchCount || MgrUnapprovalIn) approvals[id] = 'open';
      else if (MgrUnapprovalIn === false) approvals[id] = 'approved';
    }
    // The service may send fewer time cards than requested, and may omit the total number.
    const isComplete = loadedIds.size === countBefore || loadedIds.size === TotalEmployees;
    if (isComplete) return approvals;
  }
}

export const isOnLeave = (worker: WorkerRecord | undefined) =>
  worker?.employmentStatusType?.name === 'Inactive';
/**
 * True for former employees, also if they were transferred to another company. They are in a
 * payroll only if they were added, for example for a last check.
 */
export const hasLeft = (worker: WorkerRecord | undefined) =>
  ['Terminated', 'Transferred'].includes(worker?.employmentStatusType?.name ?? '');
/**
 * True if the worker has a pay rate. If the user may not see rates, this isn't known, and the
 * result is true as well.
 */
export const hasRate = (worker: WorkerRecord | undefined) =>
  worker?.allPayRates === null || Object.keys(worker?.allPayRates ?? {}).length > 0;

export type UnpaidReason = 'onLeave' | 'hasLeft' | 'noRate' | 'openTimeCard';
/**
 * Returns whether the payee's time card is approved. Undefined for salaries, because they don't
 * depend on hours.
 */
export const timeCardApprovalOf = (
  payee: PayrollPayee,
  approvals: TimeCardApprovals | undefined,
) => (payee.workerPayType === 'SALARY' ? undefined : approvals?.[payee.getEmploymentId()]);

/**
 * True for workers on leave without approved hours. Workers whose leave began within the pay period
 * still get paid for the hours before.
 */
export const isOnUnpaidLeave = (
  payee: PayrollPayee,
  approvals: TimeCardApprovals | undefined,
): boolean => isOnLeave(payee.worker) && timeCardApprovalOf(payee, approvals) !== 'approved';

/** Returns why a worker gets no automatic pay. Undefined if the reason isn't known. */
export function unpaidReasonOf(
  payee: PayrollPayee,
  approvals?: TimeCardApprovals,
): UnpaidReason | undefined {
  const { worker } = payee;
  const approval = timeCardApprovalOf(payee, approvals);
  if (isOnLeave(worker) && !approval) return 'onLeave';
  if (hasLeft(worker)) return 'hasLeft';
  if (!hasRate(worker)) return 'noRate';
  return approval === 'open' ? 'openTimeCard' : undefined;
}

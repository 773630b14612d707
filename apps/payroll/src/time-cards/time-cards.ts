import type { Day } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { WorkerRecord } from '@vandrel/payroll/records';
import type { UserId } from '@vandrel/time/records';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayrollClientService } from '../services/payroll-client-service';
import { PayrollState } from '../state/payroll-state';

/** Payroll takes hours over once all of them are approved. */
type Approval = 'approved' | 'open';
/** Of those who have worked in the pay period, by their employee IDs. */
export type TimeCardApprovals = Readonly<Record<string, Approval>>;

/** So many time cards in one answer. */
const size = 500;

/**
 * Nothing in a company that keeps its time elsewhere, for a payroll that no time card is paid with, or where nobody tells, such as to a user
 * who may not see time cards.
 */
export async function loadTimeCardApprovals(): Promise<TimeCardApprovals | undefined> {
  const { clientHelper, key, selectedPayPeriod } = inject(PayrollState);
  const { startDate, endDate, frequencyType } = selectedPayPeriod ?? {};
  if (!startDate || !endDate || !frequencyType || !inject(PayrollClientService).hasQuonTime(key.clientId)) return undefined;
  // Whoever comes back from another company has it open before the page works for it.
  const company = clientHelper.userInfoHelper.getClientByDisplayId(key.clientId);
  const cards = read(company, startDate.day, endDate.day);
  return cards.catch(logAndSwallow('Which time cards are approved is not known.'));
}

async function read(company: ClientSelectionItem | undefined, from: Day, to: Day): Promise<TimeCardApprovals> {
  const [{ timeAccount }, { startOf, endOf }] = await Promise.all([import('@vandrel/time/account'), import('@vandrel/time/clock')]);
  const account = timeAccount(company);
  const cards: Record<string, Approval> = {};
  const listed = new Set<UserId>();
  for (let page = 1; ; page += 1) {
    const { size: before } = listed;
    const { Employees = [], TotalEmployees } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
      FromDate: startOf(from),
      ToDate: endOf(to),
      UserSearchString: '',
      EmployeeFilterTypes: [],
      EmployeeCustomFilterId: 0,
      SelectedOrgFilterIds: [],
      SelectedEmployeeStatusFilterIds: [],
      IncludedEmployeesUserIds: [],
      ItemsPerPage: size,
      PageNumber: page,
      SortAscending: true,
      CustomLayoutID: -1,
    });
    for (const { UserID, EmpIdentifier: id, MissingPunchCount, MgrUnapprovalIn } of Employees) {
      listed.add(UserID);
      if (!id) continue;
      if (MissingPunchCount || MgrUnapprovalIn) cards[id] = 'open';
      else if (MgrUnapprovalIn === false) cards[id] = 'approved';
    }
    // A service may give fewer at once than it is asked for, and not tell how many there are.
    if (listed.size === before || listed.size === TotalEmployees) return cards;
  }
}

export const isOnLeave = (worker: WorkerRecord | undefined) => worker?.employmentStatusType?.name === 'Inactive';
/** Also for another company. Whoever is in a payroll all the same has been added to it, such as for a last check. */
export const hasLeft = (worker: WorkerRecord | undefined) =>
  ['Terminated', 'Transferred'].includes(worker?.employmentStatusType?.name ?? '');
/** Where the user may not see rates, nobody knows whether there is one. */
export const hasRate = (worker: WorkerRecord | undefined) =>
  worker?.allPayRates === null || Object.keys(worker?.allPayRates ?? {}).length > 0;

export type UnpaidReason = 'onLeave' | 'hasLeft' | 'noRate' | 'openTimeCard';
/** A salary is what it is. */
export const timeCardApprovalOf = (item: PayrollPayee, cards: TimeCardApprovals | undefined) =>
  item.workerPayType === 'SALARY' ? undefined : cards?.[item.getEmploymentId()];

/** Whoever went on leave within the pay period is still paid for the time that they worked. */
export const isOnUnpaidLeave = (item: PayrollPayee, cards: TimeCardApprovals | undefined): boolean =>
  isOnLeave(item.worker) && timeCardApprovalOf(item, cards) !== 'approved';

/** Why a payroll pays somebody nothing by itself, as far as that is known. */
export function whyUnpaid(item: PayrollPayee, cards?: TimeCardApprovals): UnpaidReason | undefined {
  const { worker } = item;
  const card = timeCardApprovalOf(item, cards);
  if (isOnLeave(worker) && !card) return 'onLeave';
  if (hasLeft(worker)) return 'hasLeft';
  if (!hasRate(worker)) return 'noRate';
  return card === 'open' ? 'openTimeCard' : undefined;
}

import type { Day } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { WorkerRecord } from '@vandrel/payroll/records';
import type { ChecksItem } from '../model/checks-item';
import { PayrollClientService } from '../services/payroll-client-service';
import { PayrollState } from '../state/payroll-state';

/** Payroll takes hours over once all of them are approved. */
type Approval = 'approved' | 'open';
/** Of those who have worked in the pay period, by their employee IDs. */
export type TimeCards = Readonly<Record<string, Approval>>;

/** So many time cards in one answer. */
const size = 500;

/** None in a company that keeps its time elsewhere, and in a payroll that no time card is paid with. */
function paidDays({ selectedPayPeriod, key }: PayrollState): readonly [from: Day, to: Day] | undefined {
  const { startDate, endDate, frequencyType } = selectedPayPeriod ?? {};
  if (!startDate || !endDate || !frequencyType || !inject(PayrollClientService).hasQuonTime(key.clientId)) return undefined;
  return [startDate.day, endDate.day];
}
export const isPaidByTimeCards = (state = inject(PayrollState)) => paidDays(state) !== undefined;

/** Nothing either where nobody tells, such as to a user who may not see time cards. */
export async function openPayrollsTimeCards(state = inject(PayrollState)): Promise<TimeCards | undefined> {
  const days = paidDays(state);
  return days && read(state.clientHelper.selectedClients, ...days).catch(logAndSwallow('Which time cards are approved is not known.'));
}

/** How many requests for days off in the pay period wait for a decision. */
export async function countUndecidedTimeOff(state = inject(PayrollState)): Promise<number> {
  const days = paidDays(state);
  if (!days) return 0;
  const { account, range } = await asking(state.clientHelper.selectedClients, ...days);
  const { PendingRequests = [] } = await account.call('ADMIN.TIMEOFF.GET_PENDING_TIMEOFF_REQUESTS_INSIGHTS', range);
  return PendingRequests.length;
}

async function asking(company: ClientSelectionItem | undefined, from: Day, to: Day) {
  const [{ timeAccount }, { startOf, endOf }] = await Promise.all([import('@vandrel/time/account'), import('@vandrel/time/clock')]);
  return { account: timeAccount(company), range: { FromDate: startOf(from), ToDate: endOf(to) } };
}

async function read(company: ClientSelectionItem | undefined, from: Day, to: Day): Promise<TimeCards> {
  const { account, range } = await asking(company, from, to);
  const cards: Record<string, Approval> = {};
  let count = 0;
  for (let page = 1; ; page += 1) {
    const { Employees = [], TotalEmployees } = await account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
      ...range,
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
    for (const { EmpIdentifier: id, MissingPunchCount, MgrUnapprovalIn } of Employees) {
      if (!id) continue;
      if (MissingPunchCount || MgrUnapprovalIn) cards[id] = 'open';
      else if (MgrUnapprovalIn === false) cards[id] = 'approved';
    }
    count += Employees.length;
    // A service may give fewer at once than it is asked for.
    const isLast = TotalEmployees === undefined ? Employees.length < size : count >= TotalEmployees;
    if (isLast || Employees.length === 0) return cards;
  }
}

export const isOnLeave = (worker: WorkerRecord | undefined) => worker?.employmentStatusType?.name === 'Inactive';
/** Whoever is in a payroll all the same has been added to it, such as for a last check. */
export const hasLeft = (worker: WorkerRecord | undefined) => worker?.employmentStatusType?.name === 'Terminated';
/** Where the user may not see rates, nobody knows whether there is one. */
export const hasRate = (worker: WorkerRecord | undefined) =>
  worker?.allPayRates === null || Object.keys(worker?.allPayRates ?? {}).length > 0;

export type Unpaid = 'onLeave' | 'hasLeft' | 'noRate' | 'openTimeCard';
/** A salary is what it is. */
export const isPaidByTime = ({ workerPayType }: ChecksItem) => workerPayType !== 'SALARY';

const cardOf = (item: ChecksItem, cards: TimeCards | undefined) => (isPaidByTime(item) ? cards?.[item.getEmploymentId()] : undefined);

/** Whoever went on leave within the pay period is still paid for the time that they worked. */
export const isAway = (item: ChecksItem, cards: TimeCards | undefined): boolean =>
  isOnLeave(item.worker) && cardOf(item, cards) !== 'approved';

/** Why a payroll pays somebody nothing by itself, as far as that is known. */
export function whyUnpaid(item: ChecksItem, cards: TimeCards | undefined): Unpaid | undefined {
  const { worker } = item;
  const card = cardOf(item, cards);
  if (isOnLeave(worker) && !card) return 'onLeave';
  if (hasLeft(worker)) return 'hasLeft';
  if (!hasRate(worker)) return 'noRate';
  return card === 'open' ? 'openTimeCard' : undefined;
}

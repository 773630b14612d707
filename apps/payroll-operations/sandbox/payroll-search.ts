import { orderBy } from 'es-toolkit';
import { PayPeriodStatus, type StaffPerson } from '../src/status-manager/records';
import type { WatchedPayroll } from './watched-payrolls';

type Values = readonly (string | number)[];

/** The filters of a search. An empty list means that this filter is not set. */
interface Search {
  clientFilter?: string;
  isOnHold?: boolean;
  payPeriodStatusIDs?: Values;
  holdTypeIDs?: Values;
  serviceModelTypes?: Values;
  primarySpecialists?: Values;
  payrollAssignedTo?: Values;
  holdSetBy?: Values;
  payrollSubmittedBy?: Values;
  workGroupLeaders?: Values;
  serviceLocations?: readonly { value: string; type: string }[];
  sortBy?: string;
  sortDirection?: 'asc' | 'desc';
  [bound: `${string}Range${'Start' | 'End'}`]: string | undefined;
}

const matches = (wanted: Values | undefined, value: string | number | undefined) =>
  !wanted?.length || wanted.some((one) => `${one}` === `${value}`);
const name = (person: StaffPerson | undefined) =>
  `${person?.lastName ?? ''} ${person?.firstName ?? ''}`;

const sortKeys: Readonly<Record<string, (payroll: WatchedPayroll) => string | number>> = {
  COMPANY_INFO: ({ client }) => client.name,
  CLUSTER_BRANCH: ({ serviceLocation: place }) =>
    place ? `${place.cluster}${place.branchName}` : '',
  PRIMARY_SPECIALIST: ({ primarySpecialist }) => name(primarySpecialist),
  CHECK_DATE: ({ payPeriodCheckDate }) => payPeriodCheckDate,
  PAYROLL_STATUS: ({ payPeriodStatus }) => payPeriodStatus.id,
  HOLD_REASON: ({ hold }) => hold?.type.id ?? 0,
  HOLD_SET_BY: ({ hold }) => name(hold?.setBy),
  HOLD_SET_DATE: ({ hold }) => hold?.setDate ?? '',
  PAYROLL_SUBMITTED_BY: ({ payrollLastSubmittedBy }) => name(payrollLastSubmittedBy),
  WORK_GROUP_LEADER: ({ workGroupLeader }) => name(workGroupLeader),
};

/**
 * Returns the payrolls that match all filters. They are sorted by check date, unless the search
 * names another order.
 */
export function filterPayrolls(
  all: readonly WatchedPayroll[],
  search: Search,
): readonly WatchedPayroll[] {
  const isWithin = (range: string, day: string | undefined) => {
    const start = search[`${range}RangeStart`];
    const end = search[`${range}RangeEnd`];
    if (!start && !end) return true;
    return day !== undefined && (!start || day >= start) && (!end || day <= end);
  };
  const text = search.clientFilter?.toLowerCase().trim() ?? '';
  const digits = /^[\d\s]+$/.test(text) ? text.replace(/\s/g, '') : '';
  const isFound = (payroll: WatchedPayroll) => {
    const { client, hold, payPeriodStatus, serviceLocation: place } = payroll;
    const isCompleted = payPeriodStatus.id === PayPeriodStatus.COMPLETED;
    const isClient = digits
      ? client.accountNumber.includes(digits)
      : client.name.toLowerCase().includes(text);
    // Completed payrolls are found only if the search asks for their status.
    const hasStatus = search.payPeriodStatusIDs?.length
      ? matches(search.payPeriodStatusIDs, payPeriodStatus.id)
      : !isCompleted;
    const isPlace = ({ value, type }: { value: string; type: string }) =>
      type === 'CLUSTER'
        ? place?.cluster.toUpperCase() === value
        : place?.branchNumber === `${value}`;
    return (
      isClient &&
      hasStatus &&
      (!search.isOnHold || Boolean(hold)) &&
      matches(search.holdTypeIDs, hold?.type.id) &&
      matches(search.serviceModelTypes, payroll.serviceModel) &&
      matches(search.primarySpecialists, payroll.primarySpecialist?.id) &&
      matches(search.payrollAssignedTo, payroll.assignedTo.id) &&
      matches(search.holdSetBy, hold?.setBy?.id) &&
      matches(search.payrollSubmittedBy, payroll.payrollLastSubmittedBy?.id) &&
      matches(search.workGroupLeaders, payroll.workGroupLeader?.id) &&
      (!search.serviceLocations?.length || search.serviceLocations.some(isPlace)) &&
      isWithin('checkDate', payroll.payPeriodCheckDate) &&
      isWithin('holdSetDate', hold?.setDate.slice(0, 10)) &&
      (!isCompleted || isWithin('completedDate', payroll.completedOn))
    );
  };
  const sortKey = sortKeys[search.sortBy ?? ''] ?? sortKeys['CHECK_DATE']!;
  return orderBy(
    all.filter(isFound),
    [sortKey, ({ client }) => client.name],
    [search.sortDirection ?? 'asc', 'asc'],
  );
}

import type { Day } from '@vandrel/core/day';
import type { Sort } from '@vandrel/framework/list';
import { isEqual, omit, sumBy } from 'es-toolkit';
import {
  type ChoiceItem,
  type DateFilterId,
  type DateRange,
  PayPeriodStatus,
  type PayrollSearchBody,
  type SearchCriteria,
} from './records';
import type { Key } from './texts/en';

export const emptyCriteria: SearchCriteria = {
  quickFilter: { criteria: [] },
  savedFilter: { criteria: [] },
  payrollStatus: { criteria: [] },
  checkDate: { criteria: {} },
  holdReason: { criteria: [] },
  holdSetBy: { criteria: [] },
  holdSetDate: { criteria: {} },
  completedDate: { criteria: {} },
  primarySpecialist: { criteria: [] },
  payrollAssignedTo: { criteria: [] },
  payrollSubmittedBy: { criteria: [] },
  workGroupLeader: { criteria: [] },
  clusterOrBranch: { criteria: [] },
  serviceModelType: { criteria: [] },
};

export const isRange = (criteria: readonly ChoiceItem[] | DateRange): criteria is DateRange =>
  !Array.isArray(criteria);
const isFilled = ({ startDate, endDate }: DateRange) => Boolean(startDate && endDate);
const isBegun = ({ startDate, endDate }: DateRange) => Boolean(startDate || endDate);

export const isSameValue = (one: ChoiceItem['value'], other: ChoiceItem['value']) =>
  String(one) === String(other);
export const includesValue = (items: readonly ChoiceItem[], value: ChoiceItem['value']) =>
  items.some((item) => isSameValue(item.value, value));

/**
 * True if both searches look for the same payrolls. It doesn't matter which quick or saved filter
 * they come from.
 */
export const isSameSearch = (one: SearchCriteria, other: SearchCriteria) =>
  isEqual(omit(one, ['quickFilter', 'savedFilter']), omit(other, ['quickFilter', 'savedFilter']));

export const selectsCompleted = ({ payrollStatus }: SearchCriteria) =>
  includesValue(payrollStatus.criteria, PayPeriodStatus.COMPLETED);

export function chosenCountOf({ criteria }: SearchCriteria[keyof SearchCriteria]): number {
  return isRange(criteria) ? Number(isBegun(criteria)) : criteria.length;
}

/**
 * Returns how many choices the user has made in all cards. Quick and saved filters don't count, as
 * they only fill in the other cards.
 */
export const totalChosenCountOf = ({
  quickFilter: _quick,
  savedFilter: _saved,
  ...criteria
}: SearchCriteria): number => sumBy(Object.values(criteria), chosenCountOf);

const dayAndMonth = new Intl.DateTimeFormat('en-US', {
  month: 'short',
  day: 'numeric',
  timeZone: 'UTC',
});

/**
 * Returns for example "Jan 5 - 12" or "Jan 28 - Feb 3". The firm uses this format in all languages.
 */
export function labelOfRange({ startDate, endDate }: DateRange): string | undefined {
  if (!startDate || !endDate || startDate > endDate) return undefined;
  const textOf = (day: Day) => dayAndMonth.format(new Date(`${day}T00:00:00Z`));
  const isOneMonth = startDate.slice(0, 7) === endDate.slice(0, 7);
  const end = isOneMonth ? Number(endDate.slice(8)) : textOf(endDate);
  return `${textOf(startDate)} - ${end}`;
}

export function faultOfRange({ startDate, endDate }: DateRange): readonly Key[] {
  return startDate && endDate && startDate > endDate ? ['psm.fault.reversed'] : [];
}

/**
 * Returns the reasons why a search can't be sent. Without them, it would go through years of
 * payrolls, or could find nothing.
 */
export function validateSearchCriteria(criteria: SearchCriteria): readonly string[] {
  const { payrollStatus, checkDate, holdSetDate, completedDate } = criteria;
  const faults = [checkDate, holdSetDate, completedDate].flatMap(
    ({ validations }) => validations ?? [],
  );
  const addFault = (key: Key) => {
    faults.push(key);
  };
  const selectsInitial = includesValue(payrollStatus.criteria, PayPeriodStatus.INITIAL);
  const isBounded = isFilled(checkDate.criteria) || isFilled(holdSetDate.criteria);
  if (selectsInitial && !isBounded) addFault('psm.fault.checkDateHoldSetDate');
  if (selectsCompleted(criteria)) {
    if (!isFilled(completedDate.criteria)) addFault('psm.fault.completedDateMustSelect');
  } else if (isBegun(completedDate.criteria)) {
    addFault('psm.fault.payrollStatusMustSelectCompleted');
  }
  return faults;
}

const valuesOf = ({ criteria }: { criteria: readonly ChoiceItem[] }) =>
  criteria.map(({ value }) => value);
const boundsOf = (name: DateFilterId, { criteria }: SearchCriteria[DateFilterId]) => ({
  ...(criteria.startDate && { [`${name}RangeStart`]: criteria.startDate }),
  ...(criteria.endDate && { [`${name}RangeEnd`]: criteria.endDate }),
});

export function buildPayrollSearchBody(
  clientFilter: string,
  criteria?: SearchCriteria,
  sort?: Sort,
): PayrollSearchBody {
  const searchAndSort = {
    ...(clientFilter && { clientFilter }),
    ...(sort && { sortBy: sort.by, sortDirection: sort.direction }),
  };
  if (!criteria) return searchAndSort;
  return {
    ...searchAndSort,
    isOnHold: includesValue(criteria.holdReason.criteria, anyHoldReasonId),
    payPeriodStatusIDs: valuesOf(criteria.payrollStatus),
    holdTypeIDs: valuesOf(criteria.holdReason).filter(
      (value) => !isSameValue(value, anyHoldReasonId),
    ),
    serviceModelTypes: valuesOf(criteria.serviceModelType),
    primarySpecialists: valuesOf(criteria.primarySpecialist),
    payrollAssignedTo: valuesOf(criteria.payrollAssignedTo),
    holdSetBy: valuesOf(criteria.holdSetBy),
    payrollSubmittedBy: valuesOf(criteria.payrollSubmittedBy),
    workGroupLeaders: valuesOf(criteria.workGroupLeader),
    serviceLocations: criteria.clusterOrBranch.criteria.map(({ value, type }) => ({ value, type })),
    ...boundsOf('checkDate', criteria.checkDate),
    ...boundsOf('holdSetDate', criteria.holdSetDate),
    ...boundsOf('completedDate', criteria.completedDate),
  };
}

export const anyHoldReasonId = 1;

/** Returns the number of choices in each filter, for analytics. */
export function chosenCountsByFilter(criteria: SearchCriteria): Record<string, number> {
  const counts = Object.entries(criteria).map(([id, { criteria: chosen }]) => {
    const count = isRange(chosen) ? Number(isFilled(chosen)) : chosen.length;
    return [`${id}Count`, count] as const;
  });
  return Object.fromEntries(counts.filter(([, count]) => count > 0));
}

import type { DayRange } from '@vandrel/core/day';
import {
  type Choice,
  dayRangeFilter,
  loadedOptionsFilter,
  optionsFilter,
} from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { timeAccount } from '../account/account';
import {
  type EmploymentStatus,
  employmentStatuses,
  jobCostingLevel,
  laborDistributionLevel,
} from '../codes/codes';
import type { TimeCardEmployee } from '../operations/operations';
import type { Key } from '../texts/en';
import type { TimeOffStatus } from '../time-off/time-off';
import {
  customFilters,
  detailsOf,
  employees,
  payrollPolicies,
  timeOffTypes,
  units,
  unitTree,
} from './sources';

export { customFilters };

const idPrefix = 'vandrel.app.time.shared.filter';
const employment = 'vandrel.app.time.admin.employeeStatus';
const punch = 'vandrel.app.time.shared.punch';

/** The status codes behind each choice of `EMPLOYEE_STATUS`. All kinds of leave are one choice. */
export const employmentStatusesByChoice = {
  active: [employmentStatuses.ACTIVE],
  onLeave: [
    employmentStatuses.LEAVE_OF_ABSENCE,
    employmentStatuses.FMLA,
    employmentStatuses.INACTIVE,
  ],
  terminated: [employmentStatuses.TERMINATED],
} as const satisfies Record<string, readonly EmploymentStatus[]>;

/** A filter with fixed options. */
const fixedFilter = <Id extends string>(
  texts: Readonly<Record<Id, Key>>,
  text: Key,
  initial: readonly NoInfer<Id>[] = [],
) => optionsFilter(texts, initial, text);
/** A filter whose options are loaded, as each company has its own. */
const companyFilter = (load: (company: ClientSelectionItem) => Promise<Choice[]>, text: Key) =>
  loadedOptionsFilter(load, [], text);

/** True for companies that edit time cards here. */
async function hasTimeCardEditing(company: ClientSelectionItem): Promise<boolean> {
  const features = await timeAccount(company).features();
  return features.has('ADMINUNIFICATIONTIMECARDDETAILEDIT');
}

export const employmentFilter = fixedFilter(
  {
    active: `${employment}.active`,
    onLeave: `${employment}.onLeave`,
    terminated: `${employment}.terminated`,
  },
  `${idPrefix}.status`,
  ['active'],
);

/**
 * The filters for lists in time. Each screen picks the ones it needs, and shows them with
 * `QelFilterDialog`.
 */
export const timeFilters = {
  EMPLOYEE_STATUS: { ...employmentFilter, isFor: hasTimeCardEditing },
  TIMECARD_DATA: {
    ...fixedFilter(
      {
        missingPunches: `${idPrefix}.data.missingPunches`,
        exceptions: `${idPrefix}.data.exceptions`,
        withData: `${idPrefix}.data.withData`,
        withoutData: `${idPrefix}.data.withoutData`,
      },
      `${idPrefix}.data`,
    ),
    isFor: hasTimeCardEditing,
  },
  SCHEDULE_DATA: {
    ...fixedFilter(
      {
        unscheduled: `${idPrefix}.schedule.unscheduled`,
        scheduled: `${idPrefix}.schedule.scheduled`,
        timeOff: `${idPrefix}.schedule.timeOff`,
      },
      `${idPrefix}.schedule`,
    ),
    opposites: ['unscheduled', 'scheduled'],
  },
  TIMEOFF_REQUEST_STATUS: fixedFilter<Exclude<TimeOffStatus, 'CancellationPartiallyApproved'>>(
    {
      Approved: `${idPrefix}.requestStatus.approved`,
      Requested: `${idPrefix}.requestStatus.pending`,
      PartiallyApproved: `${idPrefix}.requestStatus.partiallyApproved`,
      Denied: `${idPrefix}.requestStatus.denied`,
      CancellationRequested: `${idPrefix}.requestStatus.cancellationRequested`,
      CancellationApproved: `${idPrefix}.requestStatus.cancellationApproved`,
      CancellationDenied: `${idPrefix}.requestStatus.cancellationDenied`,
    },
    `${idPrefix}.requestStatus`,
  ),
  TIMEOFF_TYPE: { ...companyFilter(timeOffTypes, `${idPrefix}.timeOffType`), areFew: true },
  CUSTOMFILTER: {
    ...companyFilter(customFilters, `${idPrefix}.custom`),
    isSingle: true,
    hasAll: true,
  },
  ORG: { ...companyFilter(units, `${idPrefix}.organization`), isPath: true },
  NESTED_ORG: companyFilter(unitTree, `${idPrefix}.organization`),
  JOB_COSTING: companyFilter(detailsOf(jobCostingLevel), `${idPrefix}.jobCosting`),
  LABOR_DISTRIBUTION: companyFilter(
    detailsOf(laborDistributionLevel),
    `${idPrefix}.laborDistribution`,
  ),
  PUNCH_TYPE: fixedFilter(
    {
      clockIn: `${punch}.clockIn`,
      clockOut: `${punch}.clockOut`,
      beginMeal: `${punch}.beginMeal`,
      endMeal: `${punch}.endMeal`,
      beginBreak: `${punch}.beginBreak`,
      endBreak: `${punch}.endBreak`,
      transfer: `${punch}.transfer`,
    },
    `${idPrefix}.punchType`,
  ),
  PAYROLLPOLICY: companyFilter(payrollPolicies, `${idPrefix}.payrollPolicy`),
};

interface PeopleFilters {
  status: readonly (keyof typeof employmentStatusesByChoice)[];
  unit: readonly Choice[];
  employee: readonly Choice[];
}
/** Returns a function that checks whether a person matches all filters. Empty filters are ignored. */
export function personMatcher({ status, unit, employee }: PeopleFilters) {
  const idsOf = (choices: readonly Choice[]) => new Set(choices.map(({ id }) => Number(id)));
  const statuses = status.flatMap((id): readonly number[] => employmentStatusesByChoice[id]);
  const unitIds = idsOf(unit);
  const employeeIds = idsOf(employee);
  return ({
    UserID,
    Status,
    LLDetailIDs = [],
  }: Pick<TimeCardEmployee, 'UserID' | 'Status' | 'LLDetailIDs'>): boolean =>
    (unitIds.size === 0 || LLDetailIDs.some((id) => unitIds.has(id))) &&
    (statuses.length === 0 || (Status !== undefined && statuses.includes(Status))) &&
    (employeeIds.size === 0 || employeeIds.has(UserID));
}

/**
 * Offers the people who have time cards on the shown days. They are loaded when the filter opens.
 */
export const employeeFilter = (shown: () => DayRange) =>
  companyFilter(employees(shown), `${idPrefix}.employee`);

/** In days. */
const longestRange = 32;
export const dateRangeFilter = (initial: DayRange) =>
  dayRangeFilter(initial, `${idPrefix}.days` satisfies Key, longestRange);

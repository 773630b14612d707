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

const textPrefix = 'vandrel.app.time.shared.filter';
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
  `${textPrefix}.status`,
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
        missingPunches: `${textPrefix}.data.missingPunches`,
        exceptions: `${textPrefix}.data.exceptions`,
        withData: `${textPrefix}.data.withData`,
        withoutData: `${textPrefix}.data.withoutData`,
      },
      `${textPrefix}.data`,
    ),
    isFor: hasTimeCardEditing,
  },
  SCHEDULE_DATA: {
    ...fixedFilter(
      {
        unscheduled: `${textPrefix}.schedule.unscheduled`,
        scheduled: `${textPrefix}.schedule.scheduled`,
        timeOff: `${textPrefix}.schedule.timeOff`,
      },
      `${textPrefix}.schedule`,
    ),
    opposites: ['unscheduled', 'scheduled'],
  },
  TIMEOFF_REQUEST_STATUS: fixedFilter<Exclude<TimeOffStatus, 'CancellationPartiallyApproved'>>(
    {
      Approved: `${textPrefix}.requestStatus.approved`,
      Requested: `${textPrefix}.requestStatus.pending`,
      PartiallyApproved: `${textPrefix}.requestStatus.partiallyApproved`,
      Denied: `${textPrefix}.requestStatus.denied`,
      CancellationRequested: `${textPrefix}.requestStatus.cancellationRequested`,
      CancellationApproved: `${textPrefix}.requestStatus.cancellationApproved`,
      CancellationDenied: `${textPrefix}.requestStatus.cancellationDenied`,
    },
    `${textPrefix}.requestStatus`,
  ),
  TIMEOFF_TYPE: { ...companyFilter(timeOffTypes, `${textPrefix}.timeOffType`), areFew: true },
  CUSTOMFILTER: {
    ...companyFilter(customFilters, `${textPrefix}.custom`),
    isSingle: true,
    hasAll: true,
  },
  ORG: { ...companyFilter(units, `${textPrefix}.organization`), isPath: true },
  NESTED_ORG: companyFilter(unitTree, `${textPrefix}.organization`),
  JOB_COSTING: companyFilter(detailsOf(jobCostingLevel), `${textPrefix}.jobCosting`),
  LABOR_DISTRIBUTION: companyFilter(
    detailsOf(laborDistributionLevel),
    `${textPrefix}.laborDistribution`,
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
    `${textPrefix}.punchType`,
  ),
  PAYROLLPOLICY: companyFilter(payrollPolicies, `${textPrefix}.payrollPolicy`),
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
  companyFilter(employees(shown), `${textPrefix}.employee`);

/** In days. */
const longestRange = 32;
export const dateRangeFilter = (initial: DayRange) =>
  dayRangeFilter(initial, `${textPrefix}.days` satisfies Key, longestRange);

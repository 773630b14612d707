import type { DayRange } from '@vandrel/core/day';
import { type Choice, dayRangeFilter, loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { timeAccount } from '../account/account';
import { type EmploymentStatus, employmentStatuses, jobCostingLevel, laborDistributionLevel } from '../codes/codes';
import type { TimeCardEmployee } from '../operations/operations';
import type { Key } from '../texts/en';
import type { TimeOffStatus } from '../time-off/time-off';
import { customFilters, detailsOf, employees, payrollPolicies, timeOffTypes, units, unitTree } from './sources';

export { customFilters };

const own = 'vandrel.app.time.shared.filter';
const employment = 'vandrel.app.time.admin.employeeStatus';
const punch = 'vandrel.app.time.shared.punch';

/** The status codes behind each choice of `EMPLOYEE_STATUS`. All kinds of leave are one choice. */
export const employmentStatusesByChoice = {
  active: [employmentStatuses.ACTIVE],
  onLeave: [employmentStatuses.LEAVE_OF_ABSENCE, employmentStatuses.FMLA, employmentStatuses.INACTIVE],
  terminated: [employmentStatuses.TERMINATED],
} as const satisfies Record<string, readonly EmploymentStatus[]>;

const few = <Id extends string>(texts: Readonly<Record<Id, Key>>, text: Key, first: readonly NoInfer<Id>[] = []) =>
  optionsFilter(texts, first, text);
const many = (load: (company: ClientSelectionItem) => Promise<Choice[]>, text: Key) => loadedOptionsFilter(load, [], text);

/** Only for companies that edit time cards here. */
const isFor = async (company: ClientSelectionItem) => (await timeAccount(company).features()).has('ADMINUNIFICATIONTIMECARDDETAILEDIT');

export const employmentFilter = few(
  { active: `${employment}.active`, onLeave: `${employment}.onLeave`, terminated: `${employment}.terminated` },
  `${own}.status`,
  ['active'],
);

/** The filters for lists in time. Each screen picks the ones it needs, and shows them with `QelFilterDialog`. */
export const timeFilters = {
  EMPLOYEE_STATUS: { ...employmentFilter, isFor },
  TIMECARD_DATA: {
    ...few(
      {
        missingPunches: `${own}.data.missingPunches`,
        exceptions: `${own}.data.exceptions`,
        withData: `${own}.data.withData`,
        withoutData: `${own}.data.withoutData`,
      },
      `${own}.data`,
    ),
    isFor,
  },
  SCHEDULE_DATA: {
    ...few(
      { unscheduled: `${own}.schedule.unscheduled`, scheduled: `${own}.schedule.scheduled`, timeOff: `${own}.schedule.timeOff` },
      `${own}.schedule`,
    ),
    opposites: ['unscheduled', 'scheduled'],
  },
  TIMEOFF_REQUEST_STATUS: few<Exclude<TimeOffStatus, 'CancellationPartiallyApproved'>>(
    {
      Approved: `${own}.requestStatus.approved`,
      Requested: `${own}.requestStatus.pending`,
      PartiallyApproved: `${own}.requestStatus.partiallyApproved`,
      Denied: `${own}.requestStatus.denied`,
      CancellationRequested: `${own}.requestStatus.cancellationRequested`,
      CancellationApproved: `${own}.requestStatus.cancellationApproved`,
      CancellationDenied: `${own}.requestStatus.cancellationDenied`,
    },
    `${own}.requestStatus`,
  ),
  TIMEOFF_TYPE: { ...many(timeOffTypes, `${own}.timeOffType`), areFew: true },
  CUSTOMFILTER: { ...many(customFilters, `${own}.custom`), isSingle: true, hasAll: true },
  ORG: { ...many(units, `${own}.organization`), isPath: true },
  NESTED_ORG: many(unitTree, `${own}.organization`),
  JOB_COSTING: many(detailsOf(jobCostingLevel), `${own}.jobCosting`),
  LABOR_DISTRIBUTION: many(detailsOf(laborDistributionLevel), `${own}.laborDistribution`),
  PUNCH_TYPE: few(
    {
      clockIn: `${punch}.clockIn`,
      clockOut: `${punch}.clockOut`,
      beginMeal: `${punch}.beginMeal`,
      endMeal: `${punch}.endMeal`,
      beginBreak: `${punch}.beginBreak`,
      endBreak: `${punch}.endBreak`,
      transfer: `${punch}.transfer`,
    },
    `${own}.punchType`,
  ),
  PAYROLLPOLICY: many(payrollPolicies, `${own}.payrollPolicy`),
};

interface PeopleFilters {
  status: readonly (keyof typeof employmentStatusesByChoice)[];
  unit: readonly Choice[];
  employee: readonly Choice[];
}
export function personMatcher({ status, unit, employee }: PeopleFilters) {
  const statuses = status.flatMap((id): readonly number[] => employmentStatusesByChoice[id]);
  const [units, chosenPeople] = [unit, employee].map((choices) => new Set(choices.map(({ id }) => Number(id)))) as [
    Set<number>,
    Set<number>,
  ];
  return ({ UserID, Status, LLDetailIDs = [] }: Pick<TimeCardEmployee, 'UserID' | 'Status' | 'LLDetailIDs'>): boolean =>
    (units.size === 0 || LLDetailIDs.some((id) => units.has(id))) &&
    (statuses.length === 0 || (Status !== undefined && statuses.includes(Status))) &&
    (chosenPeople.size === 0 || chosenPeople.has(UserID));
}

/** Offers the people who have time cards on the shown days. They are loaded when the filter opens. */
export const employeeFilter = (shown: () => DayRange) => many(employees(shown), `${own}.employee`);

export const dateRangeFilter = (first: DayRange) => dayRangeFilter(first, `${own}.days` satisfies Key, 32);

import { type Choice, chosen, type Filter, given, options } from '@vandrel/framework/filters';
import { employmentStatuses, jobCostingLevel, laborDistributionLevel } from '@vandrel/time/codes';
import { customFilters } from '@vandrel/time/custom-filters';
import type { TimeOffStatus } from '@vandrel/time/time-off';
import { type Days, detailsOf, employees, payrollPolicies, timeOffTypes, units, unitTree } from './sources';
import type { Key } from './texts/en';

/** How the dialog offers a filter, beyond its kind. */
interface Offered {
  /** Left out: boxes for a few fixed options, a field that finds them for others. */
  as?: 'boxes' | 'tree' | 'days';
  /** No more than one at a time. */
  isSingle?: true;
  /** Each name is the way down to what it means: "Main Street / Shop". */
  isPath?: true;
  /** What somebody gives up by choosing something else. */
  excludes?: Readonly<Record<string, string>>;
  /** Of one that has no pill. */
  text?: string;
  /** For companies that have this feature. */
  feature?: string;
}
export type TimeFilter<Value = any> = Filter<Value> & Offered;

const own = 'vandrel.app.time.cards.filter';
const { ACTIVE, LEAVE_OF_ABSENCE, TERMINATED } = employmentStatuses;
const editsTimeCards = 'ADMINUNIFICATIONTIMECARDDETAILEDIT';

/** Options are known by their codes, as texts. */
const coded = <Code extends number>(
  texts: readonly (readonly [Code, Key])[],
  first: readonly Code[],
  text: Key,
): Filter<readonly `${Code}`[]> =>
  options(
    Object.fromEntries(texts) as Record<`${Code}`, string>,
    first.map((code) => `${code}` as const),
    text,
  );

const timeCardData = { MISSINGPUNCHES: 1, EXCEPTIONS: 2, TIMECARDSDATA: 3, TIMECARDSNODATA: 4 } as const;
const scheduleData = { UNSCHEDULED: 1, SCHEDULED: 2, TIME_OFF: 3 } as const;
const { UNSCHEDULED, SCHEDULED, TIME_OFF } = scheduleData;

const requestStatuses = {
  Approved: `${own}.requestStatus.approved`,
  Requested: `${own}.requestStatus.pending`,
  PartiallyApproved: `${own}.requestStatus.partiallyApproved`,
  Denied: `${own}.requestStatus.denied`,
  CancellationRequested: `${own}.requestStatus.cancellationRequested`,
  CancellationApproved: `${own}.requestStatus.cancellationApproved`,
  CancellationDenied: `${own}.requestStatus.cancellationDenied`,
} as const satisfies Partial<Record<TimeOffStatus, Key>>;

/** All by which time's lists are narrowed: each screen takes those that it needs. */
export const timeFilters = {
  EMPLOYEE_STATUS: {
    ...coded(
      [
        [ACTIVE, `${own}.status.active`],
        [LEAVE_OF_ABSENCE, `${own}.status.onLeave`],
        [TERMINATED, `${own}.status.terminated`],
      ],
      [ACTIVE],
      `${own}.status`,
    ),
    feature: editsTimeCards,
  },
  TIMECARD_DATA: {
    ...coded(
      [
        [timeCardData.MISSINGPUNCHES, `${own}.data.missingPunches`],
        [timeCardData.EXCEPTIONS, `${own}.data.exceptions`],
        [timeCardData.TIMECARDSDATA, `${own}.data.withData`],
        [timeCardData.TIMECARDSNODATA, `${own}.data.withoutData`],
      ],
      [],
      `${own}.data`,
    ),
    feature: editsTimeCards,
  },
  SCHEDULE_DATA: {
    ...coded(
      [
        [UNSCHEDULED, `${own}.schedule.unscheduled`],
        [SCHEDULED, `${own}.schedule.scheduled`],
        [TIME_OFF, `${own}.schedule.timeOff`],
      ],
      [],
      `${own}.schedule`,
    ),
    excludes: { [UNSCHEDULED]: `${SCHEDULED}`, [SCHEDULED]: `${UNSCHEDULED}` },
  },
  TIMEOFF_REQUEST_STATUS: options(requestStatuses, [], `${own}.requestStatus`),
  TIMEOFF_TYPE: { ...chosen(timeOffTypes, [], `${own}.timeOffType`), as: 'boxes' },
  CUSTOMFILTER: { ...chosen(customFilters, [], `${own}.custom`), isSingle: true },
  ORG: { ...chosen(units, [], `${own}.organization`), isPath: true },
  NESTED_ORG: { ...chosen(unitTree, [], `${own}.organization`), as: 'tree' },
  JOB_COSTING: chosen(detailsOf(jobCostingLevel), [], `${own}.jobCosting`),
  LABOR_DISTRIBUTION: chosen(detailsOf(laborDistributionLevel), [], `${own}.laborDistribution`),
  PAYROLLPOLICY: chosen(payrollPolicies, [], `${own}.payrollPolicy`),
} as const satisfies Record<string, TimeFilter>;

/** Of the people who have time cards on these days, as they are when somebody opens the choice. */
export const employeeFilter = (days: () => Days): TimeFilter<readonly Choice[]> =>
  chosen((company) => employees(company, days()), [], `${own}.employee` satisfies Key);

/** It begins with these days, and a reset leads back to them. */
export const daysFilter = (first: Days): TimeFilter<Days> => ({
  ...given(first),
  as: 'days',
  text: `${own}.days` satisfies Key,
});

import { type Day, today, yearOf } from '@vandrel/core/day';
import { rels, simplePlans } from '../shared/codes';
import {
  type Compliance,
  type ComplianceParams,
  testStatuses,
} from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { ask, can } from '../shared/remote';

/** Sent when the status of the tests has changed. Pages that show it load it again. */
export const COMPLIANCE_CHANGED = 'vandrel.app.retirement.compliance.changed';

/** The page that the user came from. */
export interface CompliancePageContext {
  caller?: 'employeeData' | 'dashboard';
}

/** The two yearly tests, with the names of their values in a `ComplianceParams` record. */
export const complianceTests = {
  adpAcp: {
    status: 'adpAcpStatus',
    isEstimated: 'isAdpAcpEstimated',
    report: rels.adpAcpReport,
    correct: rels.correctAdpAcp,
  },
  topHeavy: {
    status: 'topHeavyStatus',
    isEstimated: 'isTopHeavyEstimated',
    report: rels.topHeavyReport,
    correct: rels.correctTopHeavy,
  },
} as const;
export type ComplianceTestName = keyof typeof complianceTests;

/** The service's response. The year and the company may be missing. */
type Answered = { [Year in keyof Compliance]: Partial<ComplianceParams> };

export function asCompleteCompliance(
  answered: Answered,
  { companyId }: Pick<PlanCompany, 'companyId'>,
  now: Day,
): Compliance {
  const thisYear = yearOf(now);
  const named = (
    year: Partial<ComplianceParams> | undefined,
    planYear: number,
  ): ComplianceParams | undefined =>
    year && {
      isCurrentYear: planYear === thisYear,
      isAdpAcpEstimated: planYear === thisYear,
      ...year,
      clientInfo: { clientId: companyId, planYear, ...year.clientInfo },
    };
  return {
    previousYearComplianceParams: named(answered.previousYearComplianceParams, thisYear - 1),
    currentYearComplianceParams: named(answered.currentYearComplianceParams, thisYear),
  };
}

/** Returns the years by name. Some services send them as a list. */
export function yearsByName(
  answered: readonly (Answered | Partial<ComplianceParams>)[],
  now: Day,
): Answered {
  const yearOfTests = (planYear: number) =>
    answered.find(
      (one): one is Partial<ComplianceParams> =>
        'clientInfo' in one && one.clientInfo?.planYear === planYear,
    );
  const thisYear = yearOf(now);
  return {
    previousYearComplianceParams: yearOfTests(thisYear - 1),
    currentYearComplianceParams: yearOfTests(thisYear),
    ...answered[0],
  };
}

export async function complianceOf(company: PlanCompany): Promise<Compliance> {
  if (!can(company, rels.compliance)) return {};
  const found = await ask.rows<Answered>(company, rels.compliance);
  // `ask.rows` also returns an empty list for an empty record. `ask.record` only fails if there is
  // no record at all.
  const answered =
    found.length > 0 ? found : [await ask.record<Answered>(company, rels.compliance)];
  return asCompleteCompliance(yearsByName(answered, today()), company, today());
}

const { NO_TEST_REQUIRED, FAILED, QNEC_TO_BE_FUNDED, CORRECTION_IN_PROGRESS } = testStatuses;

export const isRequired = (year: ComplianceParams, test: ComplianceTestName): boolean =>
  (year[complianceTests[test].status] ?? NO_TEST_REQUIRED) !== NO_TEST_REQUIRED;
/** True if the plan needs neither test. */
export const hasNoRequiredTest = (year: ComplianceParams) =>
  !isRequired(year, 'adpAcp') && !isRequired(year, 'topHeavy');

const yearsIn = ({
  previousYearComplianceParams: previous,
  currentYearComplianceParams: current,
}: Compliance) => [previous, current].filter((year) => year !== undefined);

export const areRunning = (compliance: Compliance): boolean =>
  yearsIn(compliance).some(({ testsRunning }) => testsRunning);
/** True if there is a test to show. */
export const hasResults = (compliance: Compliance): boolean =>
  areRunning(compliance) || yearsIn(compliance).some((year) => !hasNoRequiredTest(year));
/** True if the status will change without an action by the user. */
export const isOnItsWay = (compliance: Compliance): boolean =>
  areRunning(compliance) ||
  yearsIn(compliance).some((year) =>
    [year.adpAcpStatus, year.topHeavyStatus].some((status) => status === CORRECTION_IN_PROGRESS),
  );

/** Returns last year's tests, if there is anything to show. */
export const priorYearIn = ({
  previousYearComplianceParams: year,
}: Compliance): ComplianceParams | undefined =>
  year && !hasNoRequiredTest(year) && !simplePlans.includes(year.clientInfo.planType)
    ? year
    : undefined;

/** Returns the last day for corrections, in the year of `today`. */
export function deadlineOf({ dateParams }: ComplianceParams, today: Day): Day | undefined {
  const { month, day } = dateParams?.qnecOptionDateTo ?? {};
  return month && day
    ? [yearOf(today), ...[month, day].map((part) => `${part}`.padStart(2, '0'))].join('-')
    : undefined;
}

/**
 * True if the tests of a year can't be corrected any more. The deadline has passed, or the year is
 * before last year.
 */
export function isTooLate(year: ComplianceParams, today: Day): boolean {
  const deadline = deadlineOf(year, today);
  const isPast = !year.isCurrentYear && deadline !== undefined && today > deadline;
  return isPast || year.clientInfo.planYear <= yearOf(today) - 2;
}

export const isFailed = (year: ComplianceParams, test: ComplianceTestName): boolean => {
  const { status: name, correct } = complianceTests[test];
  const status = year[name];
  // A service may use an unknown status for a failed test. Then it has a link for the correction.
  return (
    status === FAILED ||
    status === QNEC_TO_BE_FUNDED ||
    (!Object.hasOwn(testStatuses, status ?? NO_TEST_REQUIRED) && can(year, correct))
  );
};
/**
 * True if the test failed, its result is final, and the deadline hasn't passed. Whether the user
 * may correct it depends on the links.
 */
export const canBeCorrected = (
  year: ComplianceParams,
  test: ComplianceTestName,
  today: Day,
): boolean =>
  isFailed(year, test) &&
  !year.testsRunning &&
  !year[complianceTests[test].isEstimated] &&
  !isTooLate(year, today);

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

/** The two yearly tests, with the names of their values and links in `ComplianceParams`. */
export const complianceTests = {
  adpAcp: {
    statusName: 'adpAcpStatus',
    isEstimatedName: 'isAdpAcpEstimated',
    reportRel: rels.adpAcpReport,
    correctionRel: rels.correctAdpAcp,
  },
  topHeavy: {
    statusName: 'topHeavyStatus',
    isEstimatedName: 'isTopHeavyEstimated',
    reportRel: rels.topHeavyReport,
    correctionRel: rels.correctTopHeavy,
  },
} as const;
export type ComplianceTestName = keyof typeof complianceTests;

/** The service's response. The year and the company may be missing. */
type ComplianceAnswer = { [Year in keyof Compliance]: Partial<ComplianceParams> };

/** Adds the year and the company if they are missing. */
export function asCompleteCompliance(
  answer: ComplianceAnswer,
  { companyId }: Pick<PlanCompany, 'companyId'>,
  today: Day,
): Compliance {
  const thisYear = yearOf(today);
  const asCompleteYear = (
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
    previousYearComplianceParams: asCompleteYear(answer.previousYearComplianceParams, thisYear - 1),
    currentYearComplianceParams: asCompleteYear(answer.currentYearComplianceParams, thisYear),
  };
}

/** Returns the years by name. Some services send them as a list. */
export function yearsByName(
  answers: readonly (ComplianceAnswer | Partial<ComplianceParams>)[],
  today: Day,
): ComplianceAnswer {
  const testsOfYear = (planYear: number) =>
    answers.find(
      (answer): answer is Partial<ComplianceParams> =>
        'clientInfo' in answer && answer.clientInfo?.planYear === planYear,
    );
  const thisYear = yearOf(today);
  return {
    previousYearComplianceParams: testsOfYear(thisYear - 1),
    currentYearComplianceParams: testsOfYear(thisYear),
    ...answers[0],
  };
}

export async function loadCompliance(company: PlanCompany): Promise<Compliance> {
  if (!can(company, rels.compliance)) return {};
  let answers = await ask.rows<ComplianceAnswer>(company, rels.compliance);
  // `ask.rows` also returns an empty list for an empty record. `ask.record` only fails if there is
  // no record at all.
  if (answers.length === 0)
    answers = [await ask.record<ComplianceAnswer>(company, rels.compliance)];
  return asCompleteCompliance(yearsByName(answers, today()), company, today());
}

const { NO_TEST_REQUIRED, FAILED, QNEC_TO_BE_FUNDED, CORRECTION_IN_PROGRESS } = testStatuses;

export const isRequired = (year: ComplianceParams, test: ComplianceTestName): boolean =>
  (year[complianceTests[test].statusName] ?? NO_TEST_REQUIRED) !== NO_TEST_REQUIRED;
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
export const willChange = (compliance: Compliance): boolean =>
  areRunning(compliance) ||
  yearsIn(compliance).some(
    ({ adpAcpStatus, topHeavyStatus }) =>
      adpAcpStatus === CORRECTION_IN_PROGRESS || topHeavyStatus === CORRECTION_IN_PROGRESS,
  );

/** Returns last year's tests, if there is anything to show. */
export function priorYearIn({
  previousYearComplianceParams: year,
}: Compliance): ComplianceParams | undefined {
  if (!year || hasNoRequiredTest(year)) return undefined;
  return simplePlans.includes(year.clientInfo.planType) ? undefined : year;
}

/** Returns the last day for corrections, in the year of `today`. */
export function deadlineOf({ dateParams }: ComplianceParams, today: Day): Day | undefined {
  const { month, day } = dateParams?.qnecOptionDateTo ?? {};
  if (!month || !day) return undefined;
  const twoDigits = (part: number) => `${part}`.padStart(2, '0');
  return `${yearOf(today)}-${twoDigits(month)}-${twoDigits(day)}`;
}

/**
 * True if the tests of a year can't be corrected any more. The deadline has passed, or the year is
 * before last year.
 */
export function isTooLate(year: ComplianceParams, today: Day): boolean {
  const deadline = deadlineOf(year, today);
  const hasMissedDeadline = !year.isCurrentYear && deadline !== undefined && today > deadline;
  return hasMissedDeadline || year.clientInfo.planYear <= yearOf(today) - 2;
}

export function isFailed(year: ComplianceParams, test: ComplianceTestName): boolean {
  const { statusName, correctionRel } = complianceTests[test];
  const status = year[statusName] ?? NO_TEST_REQUIRED;
  if (status === FAILED || status === QNEC_TO_BE_FUNDED) return true;
  // A service may use an unknown status for a failed test. Then it has a link for the correction.
  const isUnknownStatus = !Object.hasOwn(testStatuses, status);
  return isUnknownStatus && can(year, correctionRel);
}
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
  !year[complianceTests[test].isEstimatedName] &&
  !isTooLate(year, today);

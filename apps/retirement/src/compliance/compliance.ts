import { type Day, today, yearOf } from '@vandrel/core/day';
import { rels, simplePlans } from '../shared/codes';
import { type Compliance, type ComplianceParams, testStatuses } from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { ask, can } from '../shared/remote';

/** Whoever shows how a plan's tests stand follows this. */
export const COMPLIANCE_CHANGED = 'vandrel.app.retirement.compliance.changed';

/** Who has opened the page. */
export interface CompliancePageContext {
  caller?: 'employeeData' | 'dashboard';
}

/** The tests of a year: under which names their record tells of them. */
export const complianceTests = {
  adpAcp: { status: 'adpAcpStatus', isEstimated: 'isAdpAcpEstimated', report: rels.adpAcpReport, correct: rels.correctAdpAcp },
  topHeavy: { status: 'topHeavyStatus', isEstimated: 'isTopHeavyEstimated', report: rels.topHeavyReport, correct: rels.correctTopHeavy },
} as const;
export type ComplianceTestName = keyof typeof complianceTests;

/** As the service answers: it may leave out which year it speaks of, and whose. */
type Answered = { [Year in keyof Compliance]: Partial<ComplianceParams> };

export function asCompleteCompliance(answered: Answered, { companyId }: Pick<PlanCompany, 'companyId'>, now: Day): Compliance {
  const thisYear = yearOf(now);
  const named = (year: Partial<ComplianceParams> | undefined, planYear: number): ComplianceParams | undefined =>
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

/** Some services answer with a list of the years. */
export function yearsByName(answered: readonly (Answered | Partial<ComplianceParams>)[], now: Day): Answered {
  const yearOfTests = (planYear: number) =>
    answered.find((one): one is Partial<ComplianceParams> => 'clientInfo' in one && one.clientInfo?.planYear === planYear);
  const thisYear = yearOf(now);
  return { previousYearComplianceParams: yearOfTests(thisYear - 1), currentYearComplianceParams: yearOfTests(thisYear), ...answered[0] };
}

export async function complianceOf(company: PlanCompany): Promise<Compliance> {
  if (!can(company, rels.compliance)) return {};
  const found = await ask.rows<Answered>(company, rels.compliance);
  // A record without anything in it is there, and fails only where there is none.
  const answered = found.length > 0 ? found : [await ask.record<Answered>(company, rels.compliance)];
  return asCompleteCompliance(yearsByName(answered, today()), company, today());
}

const { NO_TEST_REQUIRED, FAILED, QNEC_TO_BE_FUNDED, CORRECTION_IN_PROGRESS } = testStatuses;

export const isRequired = (year: ComplianceParams, test: ComplianceTestName): boolean =>
  (year[complianceTests[test].status] ?? NO_TEST_REQUIRED) !== NO_TEST_REQUIRED;
/** Neither test is due. */
export const hasNoRequiredTest = (year: ComplianceParams) => !isRequired(year, 'adpAcp') && !isRequired(year, 'topHeavy');

const yearsIn = ({ previousYearComplianceParams: previous, currentYearComplianceParams: current }: Compliance) =>
  [previous, current].filter((year) => year !== undefined);

export const areRunning = (compliance: Compliance): boolean => yearsIn(compliance).some(({ testsRunning }) => testsRunning);
/** There is a test to speak of. */
export const hasResults = (compliance: Compliance): boolean =>
  areRunning(compliance) || yearsIn(compliance).some((year) => !hasNoRequiredTest(year));
/** Something of it changes by itself. */
export const isOnItsWay = (compliance: Compliance): boolean =>
  areRunning(compliance) ||
  yearsIn(compliance).some((year) => [year.adpAcpStatus, year.topHeavyStatus].some((status) => status === CORRECTION_IN_PROGRESS));

/** What is said of last year. */
export const priorYearIn = ({ previousYearComplianceParams: year }: Compliance): ComplianceParams | undefined =>
  year && !hasNoRequiredTest(year) && !simplePlans.includes(year.clientInfo.planType) ? year : undefined;

/** Until when a year's tests are corrected, in the calendar year of this day. */
export function deadlineOf({ dateParams }: ComplianceParams, today: Day): Day | undefined {
  const { month, day } = dateParams?.qnecOptionDateTo ?? {};
  return month && day ? [yearOf(today), ...[month, day].map((part) => `${part}`.padStart(2, '0'))].join('-') : undefined;
}

/** Nobody corrects a year any more: its day has passed, or it was before last year. */
export function isTooLate(year: ComplianceParams, today: Day): boolean {
  const deadline = deadlineOf(year, today);
  const isPast = !year.isCurrentYear && deadline !== undefined && today > deadline;
  return isPast || year.clientInfo.planYear <= yearOf(today) - 2;
}

export const isFailed = (year: ComplianceParams, test: ComplianceTestName): boolean => {
  const { status: name, correct } = complianceTests[test];
  const status = year[name];
  // A service may call it otherwise: then it says how to correct it.
  return (
    status === FAILED || status === QNEC_TO_BE_FUNDED || (!Object.hasOwn(testStatuses, status ?? NO_TEST_REQUIRED) && can(year, correct))
  );
};
/** Its result is final, and there is still time. Whether somebody may, their links say. */
export const canBeCorrected = (year: ComplianceParams, test: ComplianceTestName, today: Day): boolean =>
  isFailed(year, test) && !year.testsRunning && !year[complianceTests[test].isEstimated] && !isTooLate(year, today);

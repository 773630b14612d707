import { yearOf } from '@vandrel/core/day';
import { partition, sum, sumBy } from 'es-toolkit';
import {
  type ComplianceParams,
  contributionTypes,
  testStatuses,
} from '../../src/shared/contribution-records';
import { balanceOn } from '../accounts/activity';
import type { Deposit } from '../accounts/deposits';
import type { Census } from '../census';
import type { Employer } from '../plans';
import { allot } from './allot';
import type { EmployerContributions } from './employer-contributions';
import type { Payrolls } from './payrolls';
import { percentOf, type SharedAmount, sharedAmountOf, shareOutOrder } from './shares';
import {
  type EligibleMembers,
  eligibleMembersIn,
  type MemberYear,
  memberYearOf,
  periodOfYear,
} from './year';

export type ComplianceTestName = 'adpAcp' | 'topHeavy';
type Method = 'qnec' | 'refund' | 'minimum' | 'profit_share';
export interface CorrectionOption {
  method: Method;
  /** The employer's additional contributions: one for the ADP test, and one for the ACP test. */
  shares: SharedAmount[];
  /** The amounts that employees get back, in cents, by employee number. */
  refunds?: Map<number, number>;
}
interface Correction {
  test: ComplianceTestName;
  year: number;
  confirmationNumber: string;
  hasArrived: boolean;
}

/** The top-heavy test fails if key employees own more than this percentage of the plan. */
const maxKeyPercent = 60;
/**
 * The minimum contribution for all other employees if the plan is top-heavy, as a percentage of
 * pay.
 */
const minimumPercent = 3;
/**
 * How long the tests run after a change, and how long a correction takes to reach the accounts. In
 * milliseconds.
 */
const timeToTest = 8000;
export const arrivalDelayMs = 20_000;

const mean = (all: readonly number[]) =>
  all.length > 0 ? Math.round((sum(all) / all.length) * 100) / 100 : 0;
/**
 * Returns the highest average percentage that highly compensated employees may contribute. `others`
 * is the average of all other employees.
 */
export const maxHighlyPaidPercentFor = (others: number) =>
  Math.max(others * 1.25, Math.min(others * 2, others + 2));
/**
 * Returns the average that the other employees need so that the average of the highly compensated
 * ones is allowed.
 */
export const minOthersPercentFor = (highlyPaid: number) =>
  Math.min(highlyPaid / 1.25, Math.max(highlyPaid / 2, highlyPaid - 2));

interface Comparison {
  /** In percent. */
  highlyPaid: number;
  others: number;
  allowed: number;
  hasPassed: boolean;
}

/** The yearly tests of a company. They are calculated from its payrolls and accounts. */
export class ComplianceBook {
  private readonly corrections: Correction[] = [];
  /** The data that the tests of each year last ran with, and since when. */
  private readonly testedDataByYear = new Map<number, { data: string; since: number }>();

  constructor(
    private readonly census: Census,
    private readonly payrolls: Payrolls,
    private readonly employerContributions: EmployerContributions,
    private readonly employer: Pick<Employer, 'planId' | 'companyId' | 'isParent'>,
  ) {}

  /** True for a safe harbor plan, which doesn't need the ADP and ACP tests. */
  private get isSafeHarborPlan(): boolean {
    return this.census.accounts.terms.summary.contributionAndVesting?.isSafeHarborAllowed === true;
  }

  /** True while the tests run. They start with the first request after the data changed. */
  private areRunning(year: number, now: number): boolean {
    const people = this.census.members.map((member) => {
      const { dateOfBirth, hireDate, terminationDate, excludeType } = member.standing.details;
      const { hceType, keyType } = member.classesIn(year);
      return [
        member.employeeNumber,
        dateOfBirth,
        hireDate,
        terminationDate,
        excludeType,
        hceType,
        keyType,
      ].join();
    });
    const data = [...people, this.payrolls.versionOf(year)].join(';');
    const lastTested = this.testedDataByYear.get(year);
    if (lastTested?.data !== data)
      this.testedDataByYear.set(year, { data, since: lastTested ? now : Number.NEGATIVE_INFINITY });
    return now - this.testedDataByYear.get(year)!.since < timeToTest;
  }

  paramsOf(year: number, now: number): Omit<ComplianceParams, 'links'> {
    const isCurrentYear = year === yearOf(this.census.today());
    const clientInfo = {
      caseNumber: this.employer.planId,
      clientId: this.employer.companyId,
      planYear: year,
      planType: '401K',
    };
    const dateParams = { qnecOptionDateTo: { month: 3, day: 15 } };
    const { NO_TEST_REQUIRED } = testStatuses;
    const tested = this.isSafeHarborPlan ? [] : this.testedIn(year);
    if (tested.length === 0)
      return {
        adpAcpStatus: NO_TEST_REQUIRED,
        topHeavyStatus: NO_TEST_REQUIRED,
        testsRunning: false,
        clientInfo,
        dateParams,
        isCurrentYear,
      };
    const employeeTest = this.compare(tested, 'employeeContributions');
    const matchTest = this.compare(tested, 'employerMatch');
    const shownTest = employeeTest.hasPassed && !matchTest.hasPassed ? matchTest : employeeTest;
    const keyPercent = this.keyPercentIn(year);
    const isTopHeavy = keyPercent > maxKeyPercent;
    const { people } = eligibleMembersIn(this.census, this.payrolls, periodOfYear(year));
    const isMinimumMet = !isTopHeavy || sum(this.missingAmountsIn(people)) === 0;
    return {
      adpAcpStatus: this.statusOf('adpAcp', year, employeeTest.hasPassed && matchTest.hasPassed),
      topHeavyStatus: this.statusOf('topHeavy', year, isMinimumMet),
      testsRunning: this.areRunning(year, now),
      clientInfo,
      dateParams,
      isCurrentYear,
      adpAcpDetails: {
        hcePercent: shownTest.highlyPaid,
        nonHcePercent: shownTest.others,
        allowedPercent: shownTest.allowed,
      },
      topHeavyDetails: {
        keyEmployeesPercent: keyPercent,
        nonKeyEmployeesPercent: Math.round((100 - keyPercent) * 100) / 100,
      },
      isTopHeavyEstimated: isCurrentYear,
    };
  }
  private statusOf(test: ComplianceTestName, year: number, hasPassed: boolean): string {
    const testCorrections = this.corrections.filter(
      (one) => one.test === test && one.year === year,
    );
    if (testCorrections.some(({ hasArrived }) => !hasArrived))
      return testStatuses.CORRECTION_IN_PROGRESS;
    if (hasPassed) return testCorrections.length > 0 ? testStatuses.CORRECTED : testStatuses.PASSED;
    // The parent company has decided to pay an additional contribution instead of refunds.
    const isChosen =
      test === 'adpAcp' && this.employer.isParent && year !== yearOf(this.census.today());
    return isChosen ? testStatuses.QNEC_TO_BE_FUNDED : testStatuses.FAILED;
  }

  private testedIn(year: number): MemberYear[] {
    const [, last] = periodOfYear(year);
    return this.census.members
      .filter(({ standing: { eligibleFrom } }) => eligibleFrom && eligibleFrom <= last)
      .map((member) => memberYearOf(member, this.census, this.payrolls, year))
      .filter(({ wages }) => wages > 0);
  }
  private ratioOf(one: MemberYear, part: 'employeeContributions' | 'employerMatch'): number {
    return percentOf(one[part] + (part === 'employeeContributions' ? one.qualified : 0), one.wages);
  }
  private compare(
    tested: readonly MemberYear[],
    part: 'employeeContributions' | 'employerMatch',
  ): Comparison {
    const [highlyPaidMembers, otherMembers] = partition(tested, (one) => one.isHighlyPaid);
    const highlyPaid = mean(highlyPaidMembers.map((one) => this.ratioOf(one, part)));
    const others = mean(otherMembers.map((one) => this.ratioOf(one, part)));
    const allowed = Math.round(maxHighlyPaidPercentFor(others) * 100) / 100;
    return { highlyPaid, others, allowed, hasPassed: highlyPaid <= allowed };
  }
  /**
   * Returns the percentage of the plan that key employees own, on the last day of the year or
   * today.
   */
  private keyPercentIn(year: number): number {
    const last = [periodOfYear(year)[1], this.census.today()].sort()[0]!;
    const balances = this.census.members.map((member) => {
      const cents = balanceOn(last, this.census.accounts.accountOf(member).entries);
      return { cents, isKey: (member.classesIn(year).keyType ?? 1) !== 1 };
    });
    return percentOf(
      sumBy(balances, ({ cents, isKey }) => (isKey ? cents : 0)),
      sumBy(balances, ({ cents }) => cents),
    );
  }
  /**
   * Returns the minimum contribution in percent. It is lower if the key employees themselves got
   * less.
   */
  minimumFor(year: number): number {
    const { people } = eligibleMembersIn(this.census, this.payrolls, periodOfYear(year));
    return this.minimumIn(people);
  }
  private minimumIn(people: readonly MemberYear[]): number {
    const percentsOfKeyPeople = people
      .filter(({ isKey }) => isKey)
      .map((one) => percentOf(one.employerMatch + one.profitSharing, one.wages));
    return Math.min(minimumPercent, Math.max(0, ...percentsOfKeyPeople));
  }
  private missingAmountsIn(people: readonly MemberYear[]): number[] {
    const percent = this.minimumIn(people);
    return people.map(({ isKey, wages, employerMatch, profitSharing }) =>
      isKey ? 0 : Math.max(0, Math.ceil((wages * percent) / 100) - employerMatch - profitSharing),
    );
  }

  optionsFor(
    test: ComplianceTestName,
    year: number,
    profitSharingPercent?: number,
  ): CorrectionOption[] {
    const period = periodOfYear(year);
    const sharers = eligibleMembersIn(this.census, this.payrolls, period);
    const frame = {
      period,
      frequency: 'annual',
      clientId: this.employer.companyId,
      forfeitures: this.employerContributions.forfeitures,
    } as const;
    if (test === 'adpAcp') {
      const tested = this.testedIn(year);
      const employeeContribution = this.qualifiedContributionFor(
        'employeeContributions',
        tested,
        sharers,
        frame,
      );
      const matchContribution = this.qualifiedContributionFor('employerMatch', tested, sharers, {
        ...frame,
        forfeitures: frame.forfeitures - employeeContribution.forfeited,
      });
      const qnec: CorrectionOption = {
        method: 'qnec',
        shares: [employeeContribution, matchContribution],
      };
      return this.employer.isParent
        ? [qnec]
        : [qnec, { method: 'refund', shares: [], refunds: this.refundsIn(tested) }];
    }
    const missingAmounts = this.missingAmountsIn(sharers.people);
    const parts = allot(
      sum(missingAmounts),
      sharers.people.map(({ room }, index) => ({ weight: missingAmounts[index]!, limit: room })),
    );
    const percent = profitSharingPercent ?? this.minimumIn(sharers.people);
    const order = {
      type: 'top_heavy',
      inputType: 'Percentage',
      inputAmount: percent,
      inputPeriod: `${year}`,
      allocationFrequency: 'annual',
    } as const;
    const type = contributionTypes.top_heavy;
    return [
      { method: 'minimum', shares: [sharedAmountOf(parts, sharers, { ...frame, type })] },
      { method: 'profit_share', shares: [shareOutOrder(order, sharers, { ...frame, type })] },
    ];
  }
  /**
   * Calculates an additional contribution that raises the average enough. All employees who aren't
   * highly compensated get the same percentage of their pay.
   */
  private qualifiedContributionFor(
    part: 'employeeContributions' | 'employerMatch',
    tested: readonly MemberYear[],
    { people, missing }: EligibleMembers,
    frame: Omit<Parameters<typeof sharedAmountOf>[2], 'type'>,
  ): SharedAmount {
    const { highlyPaid, others, hasPassed } = this.compare(tested, part);
    const otherCount = tested.filter(({ isHighlyPaid }) => !isHighlyPaid).length;
    const receivers = people.filter(({ isHighlyPaid }) => !isHighlyPaid);
    const eligibleReceivers = { people: receivers, missing };
    const type = contributionTypes.qnec;
    if (hasPassed || receivers.length === 0)
      return sharedAmountOf(
        receivers.map(() => 0),
        eligibleReceivers,
        { ...frame, type },
      );
    // Each percentage is rounded, so 0.01 is added to be sure that the test passes.
    const missingPercent = minOthersPercentFor(highlyPaid) - others + 0.01;
    const percentPerPerson = (missingPercent * otherCount) / receivers.length;
    const percent = Math.ceil(percentPerPerson * 100) / 100 + 0.01;
    const wages = sumBy(receivers, (one) => one.wages);
    const parts = allot(
      Math.ceil((wages * percent) / 100),
      receivers.map((one) => ({ weight: one.wages, limit: one.room })),
    );
    return sharedAmountOf(parts, eligibleReceivers, { ...frame, type });
  }
  /**
   * Calculates the refunds. The highest percentages are reduced first, until the average is
   * allowed.
   */
  private refundsIn(tested: readonly MemberYear[]): Map<number, number> {
    const { allowed } = this.compare(tested, 'employeeContributions');
    const highlyPaid = tested.filter((one) => one.isHighlyPaid);
    const ratios = highlyPaid.map((one) => this.ratioOf(one, 'employeeContributions'));
    let maxPercent = Math.max(0, ...ratios);
    while (maxPercent > 0 && mean(ratios.map((ratio) => Math.min(ratio, maxPercent))) > allowed)
      maxPercent -= 0.01;
    const refunds = highlyPaid.map((one, index): [number, number] => [
      one.account.employeeNumber,
      Math.max(0, Math.ceil(((ratios[index]! - maxPercent) * one.wages) / 100)),
    ]);
    return new Map(refunds.filter(([, cents]) => cents > 0));
  }

  correctionOf(test: ComplianceTestName, year: number): Correction | undefined {
    return this.corrections.findLast((one) => one.test === test && one.year === year);
  }
  /** True if the test failed and the year is over. */
  needsCorrection(
    test: ComplianceTestName,
    { adpAcpStatus, topHeavyStatus, isCurrentYear }: Omit<ComplianceParams, 'links'>,
  ): boolean {
    const status = test === 'adpAcp' ? adpAcpStatus : topHeavyStatus;
    return (
      !isCurrentYear &&
      (status === testStatuses.FAILED || status === testStatuses.QNEC_TO_BE_FUNDED)
    );
  }
  /** Sends a correction. The money reaches the accounts when `arrive` is called. */
  correct(
    test: ComplianceTestName,
    year: number,
    { shares, refunds = new Map() }: CorrectionOption,
  ): { confirmationNumber: string; arrive(): void } {
    const sentContributions = shares.flatMap((shared, index) =>
      shared.total > 0
        ? [
            // The second contribution is for the test of the employer match.
            this.employerContributions.sendAtOnce(shared, { isMatch: index > 0 || undefined }),
          ]
        : [],
    );
    const correction: Correction = {
      test,
      year,
      hasArrived: false,
      confirmationNumber: `T${this.employer.companyId}-${this.corrections.length + 1}`,
    };
    this.corrections.push(correction);
    const arrive = () => {
      for (const one of sentContributions) one.arrive();
      const { accounts, today } = this.census;
      const { confirmationNumber } = correction;
      const refundOf = (cents: number): Deposit => ({
        day: today(),
        activity: 'WITHDRAWALS',
        kind: 'refund',
        planYear: year,
        confirmationNumber,
        source: 'preTax',
        cents: -cents,
      });
      if (refunds.size > 0)
        accounts.deposits.set(confirmationNumber, {
          deposits: new Map([...refunds].map(([who, cents]) => [who, [refundOf(cents)]])),
        });
      correction.hasArrived = true;
    };
    return { confirmationNumber: correction.confirmationNumber, arrive };
  }
}

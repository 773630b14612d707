import { addDays, type Day, yearOf } from '@vandrel/core/day';
import { differenceInYears } from 'date-fns';
import { compact, range, sortBy } from 'es-toolkit';
import type { Standing } from '../member';
import { bankingDayOnOrBefore } from './banking-days';
import type { Deposit, Deposits } from './deposits';
import { fundFor, fundWith, stableFund } from './funds';
import { KeptLoan } from './kept-loan';
import {
  type Election,
  Ledger,
  type LedgerEntry,
  type Movement,
  type MovementKind,
  type Source,
} from './ledger';
import type { Paydays } from './paydays';
import { type DistributionStory, type Story, storyOf } from './stories';
import type { PlanTerms } from './terms';

/** What all accounts of a company's plan have in common. */
export interface PlanEnvironment {
  terms: PlanTerms;
  paydays: Paydays;
  /** The day on which the sandbox started. The days in a `Story` count back from it. */
  worldStart: Day;
  today: Day;
  deposits: Deposits;
}
export interface KeptDistribution extends Omit<DistributionStory, 'daysAgo'> {
  number: number;
  requested: Day;
  paid?: Day;
  cents: number;
}

const ownSources: readonly Source[] = ['preTax', 'roth', 'catchUp', 'rollover'];
const employerSources: readonly Source[] = ['employerMatch', 'profitSharing'];

const yearlyRaise = 1.03;
const feeOfQuarter = 0.0012;
const loanRate = 8.5;
const smallestLoan = 500_00;
const daysToPayOut = 4;

/**
 * The account of one employee, from their first payday in the plan until today. All responses about
 * it are calculated from `entries`.
 */
export class Account {
  private readonly ledger = new Ledger();
  readonly loans: KeptLoan[] = [];
  readonly distributions: KeptDistribution[] = [];
  readonly story: Story;
  readonly election: Election;
  private readonly deposits: readonly Deposit[];
  private matchDue = 0;

  constructor(
    readonly employeeNumber: number,
    readonly standing: Standing,
    readonly environment: PlanEnvironment,
  ) {
    this.story = storyOf(standing.weid);
    this.election = this.chooseFunds();
    this.deposits = sortBy(environment.deposits.depositsOf(employeeNumber), ['day']);
    const [firstDeposit] = this.deposits;
    const depositDay = firstDeposit && bankingDayOnOrBefore(firstDeposit.day);
    const [firstMovementDay] = compact([this.firstDay, depositDay]).sort();
    if (firstMovementDay && firstMovementDay <= environment.today) this.replay(firstMovementDay);
  }

  get entries(): readonly LedgerEntry[] {
    return this.ledger.entries;
  }
  get isOpen(): boolean {
    return this.entries.length > 0;
  }

  /** The first day of the account: the plan has to exist, and the employee has to be eligible. */
  private get firstDay(): Day | undefined {
    const { eligibleFrom, rate, status } = this.standing;
    const { terms, worldStart } = this.environment;
    if (!eligibleFrom || rate === 0 || status === 'NOT_ELIGIBLE') return undefined;
    const planBegan = `${yearOf(worldStart) - terms.yearsOld}-01-01`;
    const firstDay = eligibleFrom > planBegan ? eligibleFrom : planBegan;
    return firstDay <= this.lastDay ? firstDay : undefined;
  }
  get lastEmployedDay(): Day | undefined {
    const { terminationDate } = this.standing.details;
    return terminationDate && terminationDate <= this.environment.today
      ? terminationDate
      : undefined;
  }
  private get lastDay(): Day {
    return this.lastEmployedDay ?? this.environment.today;
  }

  /** Returns the pay for each payday of that year, in cents. */
  payPerPaydayIn(year: number): number {
    const { pay } = this.standing;
    const { paydays, worldStart } = this.environment;
    const hours = paydays.isWeekly ? 40 : 80;
    const rate = Number(pay?.rate ?? 0);
    const currentPay = pay?.type === 'hourly' ? rate * hours : rate;
    const yearsAgo = yearOf(worldStart) - year;
    return Math.round((currentPay * 100) / yearlyRaise ** yearsAgo);
  }
  /** True if the employee raises their contribution by one percent each year. */
  get growsYearly(): boolean {
    return this.standing.status === 'ENROLLED' && this.employeeNumber % 3 !== 1;
  }
  /**
   * The percentages of pay that the employee contributes. Some employees split them between pre-tax
   * and Roth.
   */
  get ownRates(): { source: Source; percent: number }[] {
    const { rate } = this.standing;
    const { isRothAllowed } = this.environment.terms.summary.contributionAndVesting ?? {};
    if (!isRothAllowed || this.employeeNumber % 4 !== 0 || rate < 2)
      return [{ source: 'preTax', percent: rate }];
    const roth = Math.floor(rate / 3);
    return [
      { source: 'preTax', percent: rate - roth },
      { source: 'roth', percent: roth },
    ];
  }

  /** Returns how the account is invested. Most employees keep the fund for their age. */
  private chooseFunds(): Election {
    const fund = fundFor(Number(this.standing.details.dateOfBirth?.slice(0, 4) ?? 0) || 1985);
    const largeCompanies = fundWith('LC500');
    if (this.employeeNumber % 40 === 0)
      return [
        { fund, percent: 40 },
        { fund: largeCompanies, percent: 30 },
        { fund: fundWith('BDAGG'), percent: 20 },
        { fund: fundWith('INTEQ'), percent: 10 },
      ];
    if (this.employeeNumber % 40 === 15)
      return [
        { fund: largeCompanies, percent: 75 },
        { fund: stableFund, percent: 25 },
      ];
    return [{ fund, percent: 100 }];
  }

  /** Adds all movements from the first day until today, sorted by day. */
  private replay(firstMovementDay: Day): void {
    const { environment, story, lastEmployedDay, firstDay } = this;
    const { terms, paydays, today, worldStart } = environment;
    const events: { day: Day; apply(day: Day): void }[] = [];
    const schedule = (plannedDay: Day, apply: (day: Day) => void) => {
      const day = bankingDayOnOrBefore(plannedDay);
      if (day >= firstMovementDay && day <= today) events.push({ day, apply });
    };
    const daysAgo = (days: number) => addDays(worldStart, -days);

    if (firstDay && firstDay <= today) {
      for (const day of paydays.between(firstDay, this.lastDay))
        events.push({ day, apply: this.processPayday });
      for (const year of range(yearOf(firstDay), yearOf(this.lastDay)))
        schedule(`${year + 1}-03-15`, (day) =>
          this.addEmployerContribution(day, 'profitSharing', year, terms.profitSharing),
        );
      for (const { kind, yearsAgo, on: date, percent } of terms.earlierContributions ?? []) {
        const year = yearOf(worldStart) - yearsAgo;
        if (year >= yearOf(firstDay))
          schedule(`${year + 1}-${date}`, (day) =>
            this.addEmployerContribution(day, kind, year, percent),
          );
      }
    }
    for (const day of quarterEndsBetween(firstMovementDay, today)) schedule(day, this.closeQuarter);
    for (const deposit of this.deposits)
      schedule(deposit.day, (day) => this.addDeposit({ ...deposit, day }));
    const { rolloverIn, transfer, exchange, loans = [], distributions = [] } = story;
    if (transfer)
      schedule(daysAgo(transfer.daysAgo), (day) =>
        this.ledger.deposit(
          { day, activity: 'ROLLOVERS', kind: 'transfer' },
          'preTax',
          transfer.cents,
          this.election,
        ),
      );
    if (rolloverIn)
      schedule(daysAgo(rolloverIn.daysAgo), (day) => this.addRollover(day, rolloverIn));
    if (terms.maxLoans > 0)
      for (const loan of loans) schedule(daysAgo(loan.daysAgo), (day) => this.addLoan(day, loan));
    for (const distribution of distributions) {
      const requested = daysAgo(distribution.daysAgo);
      const day = distribution.status === 'paid' ? addDays(requested, daysToPayOut) : requested;
      schedule(day, (bankingDay) => this.addDistribution(bankingDay, distribution));
    }
    if (exchange)
      schedule(daysAgo(exchange.daysAgo), (day) =>
        this.ledger.exchange(day, fundWith(exchange.from), fundWith(exchange.to), exchange.part),
      );
    // Half of the employees who leave the company take their whole balance out.
    if (lastEmployedDay && distributions.length === 0 && this.employeeNumber % 2 === 0)
      schedule(addDays(lastEmployedDay, 30), (day) =>
        this.addDistribution(day, { type: 'withdrawal', status: 'paid', part: 1 }),
      );

    for (const { day, apply } of sortBy(events, ['day'])) apply(day);
  }

  private addDeposit({ source, cents, ...movement }: Deposit): void {
    if (cents > 0) this.ledger.deposit(movement, source, cents, this.election);
    else this.ledger.withdraw(movement, -cents, [source]);
  }
  private processPayday = (day: Day): void => {
    if (!this.environment.deposits.replaces(day)) this.contribute(day);
    for (const loan of this.loans) {
      const amount = loan.paidOn(day);
      const repaid: Movement = {
        day,
        activity: 'LOAN_REPAYMENTS',
        kind: 'repayment',
        number: loan.terms.order,
      };
      if (amount) this.ledger.deposit(repaid, 'preTax', amount, this.election);
    }
  };
  private contribute(day: Day): void {
    const { terms, paydays } = this.environment;
    const pay = this.payPerPaydayIn(yearOf(day));
    const movement: Movement = { day, activity: 'CONTRIBUTIONS', kind: 'contribution' };
    for (const { source, percent } of this.ownRates)
      this.ledger.deposit(movement, source, percentOf(pay, percent), this.election);
    if (this.story.catchUp)
      this.ledger.deposit(movement, 'catchUp', this.story.catchUp, this.election);

    this.matchDue += percentOf(pay, terms.matchPercentFor(this.standing.rate));
    const [nextPayday] = paydays.after(day, 1);
    const isLastPayday = this.lastEmployedDay !== undefined && nextPayday! > this.lastEmployedDay;
    if (!terms.isMatchedByQuarter || paydays.isLastOfQuarter(day) || isLastPayday) {
      this.ledger.deposit(
        { day, activity: 'CONTRIBUTIONS', kind: 'match' },
        'employerMatch',
        this.matchDue,
        this.election,
      );
      this.matchDue = 0;
    }
  }
  private closeQuarter = (day: Day): void => {
    this.ledger.addInterest({ day, activity: 'GAINS_LOSSES_2', kind: 'interest' }, 1 / 4);
    const fee = Math.round(this.ledger.valueOn(day) * feeOfQuarter);
    this.ledger.withdraw({ day, activity: 'FEES', kind: 'fee' }, fee);
  };
  /** Adds an employer contribution, which is a percentage of the year's pay. */
  private addEmployerContribution(
    day: Day,
    kind: MovementKind,
    planYear: number,
    percent: number,
  ): void {
    const { paydays, deposits } = this.environment;
    if (deposits.hasEmployerContribution(kind, planYear)) return;
    const paydaysInPlan = paydays
      .between(`${planYear}-01-01`, `${planYear}-12-31`)
      .filter((payday) => payday >= this.firstDay!);
    const payOfYear = paydaysInPlan.length * this.payPerPaydayIn(planYear);
    const contribution = percentOf(payOfYear, percent);
    const source = kind === 'yearEndMatch' ? 'employerMatch' : 'profitSharing';
    this.ledger.deposit(
      { day, activity: 'CONTRIBUTIONS', kind, planYear },
      source,
      contribution,
      this.election,
    );
  }

  private addRollover(day: Day, { cents, institution }: NonNullable<Story['rolloverIn']>): void {
    this.ledger.deposit(
      { day, activity: 'ROLLOVERS', kind: 'rolloverIn' },
      'rollover',
      cents,
      this.election,
    );
    this.recordDistribution(
      { type: 'rolloverIn', status: 'paid', part: 1, institution },
      day,
      cents,
    );
  }
  private addLoan(
    day: Day,
    {
      part,
      paydays: count,
      stoppedDaysAgo,
      account,
      spreadAfter,
    }: NonNullable<Story['loans']>[number],
  ): void {
    const { paydays, worldStart, today, deposits } = this.environment;
    const borrowed = Math.floor((this.ledger.valueOn(day, ownSources) * part) / 100_00) * 100_00;
    if (borrowed < smallestLoan) return;
    const order = this.loans.length + 1;
    const [stops] = compact([
      stoppedDaysAgo && addDays(worldStart, -stoppedDaysAgo),
      this.lastEmployedDay && addDays(this.lastEmployedDay, 1),
    ]).sort();
    this.ledger.withdraw(
      { day, activity: 'LOANS', kind: 'loan', number: order },
      borrowed,
      ownSources,
    );
    const dueDates = paydays.after(day, count + (spreadAfter ?? 0));
    const terms = {
      order,
      borrowed,
      issued: day,
      rate: loanRate,
      paymentsPerYear: paydays.paydaysPerYear,
      dueDates,
      spreadAfter,
    };
    const paidByHand = this.deposits.filter(
      ({ activity, number }) => activity === 'LOAN_REPAYMENTS' && number === order,
    );
    const isLeftOut = account ? undefined : (payday: Day) => deposits.replaces(payday);
    this.loans.push(new KeptLoan({ ...terms, stops, account, paidByHand, isLeftOut }, today));
  }
  /** Adds a distribution. The money only leaves the account if the distribution is paid. */
  private addDistribution(day: Day, story: Omit<DistributionStory, 'daysAgo'>): void {
    const { type, status, part } = story;
    const isAll = part === 1;
    const forfeited = this.ledger.valueOn(day, employerSources) * (1 - this.vestedOn(day));
    const movement = (activity: Movement['activity'], kind: Movement['kind']): Movement => ({
      day,
      activity,
      kind,
    });
    if (status !== 'paid') {
      const requested = isAll
        ? this.ledger.valueOn(day) - forfeited
        : this.ledger.valueOn(day, ownSources) * part;
      this.recordDistribution(story, day, Math.round(requested));
      return;
    }
    if (isAll && forfeited > 0)
      this.ledger.withdraw(
        movement('FORFEITURES', 'forfeiture'),
        Math.round(forfeited),
        employerSources,
      );
    const payout =
      type === 'rollover'
        ? movement('ROLLOVERS', 'rolloverOut')
        : movement('WITHDRAWALS', type === 'hardship' ? type : 'withdrawal');
    const sources = isAll ? undefined : ownSources;
    const requested = Math.round(this.ledger.valueOn(day, sources) * part);
    const paid = this.ledger.withdraw(payout, requested, sources);
    this.recordDistribution(story, day, paid);
  }
  private recordDistribution(
    story: Omit<DistributionStory, 'daysAgo'>,
    day: Day,
    cents: number,
  ): void {
    if (cents === 0) return;
    const isPaid = story.status === 'paid';
    const requested = isPaid ? addDays(day, -daysToPayOut) : day;
    this.distributions.push({
      ...story,
      number: this.distributions.length + 1,
      requested,
      paid: isPaid ? day : undefined,
      cents,
    });
  }

  /** Returns the vested part of the employer's money, from 0 to 1. */
  vestedOn(day: Day): number {
    const { yearsToVest } = this.environment.terms;
    const { hireDate = day } = this.standing.details;
    const years = differenceInYears(this.lastEmployedDay ?? day, hireDate);
    if (years >= yearsToVest) return 1;
    // Nothing is vested in the first year.
    return Math.max(0, years - 1) / (yearsToVest - 1);
  }
}

const percentOf = (cents: number, percent: number) => Math.round((cents * percent) / 100);

export function quarterEndsBetween(first: Day, last: Day): Day[] {
  const years = range(yearOf(first), yearOf(last) + 1);
  return years
    .flatMap((year) => ['03-31', '06-30', '09-30', '12-31'].map((end) => `${year}-${end}`))
    .filter((day) => day >= first && day <= last);
}

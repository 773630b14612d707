import { addDays, type Day, yearOf } from '@vandrel/core/day';
import { range, sortBy, sum, sumBy } from 'es-toolkit';
import type {
  ImportedEmployee,
  PayrollDetails,
  PayrollSubmission,
  TotalsChange,
  YearTotals,
} from '../../src/shared/contribution-records';
import type { Account } from '../accounts/account';
import { bankingDayOnOrBefore } from '../accounts/banking-days';
import { centsOf, dollarsOf } from '../accounts/cents';
import type { Deposit } from '../accounts/deposits';
import type { LedgerEntry } from '../accounts/ledger';
import type { Census } from '../census';
import { maskTaxId } from '../details';
import {
  type ContributionCode,
  contributionCodes,
  contributionCodesOf,
  contributionKinds,
} from './contribution-kinds';
import { type Period, periodOfYear } from './year';

/** The totals of an employee in a period. Money is in cents, and hours are in hundredths. */
export interface PayTotals {
  salary: number;
  hours: number;
  socSecWages: number;
}
const payParts = ['salary', 'hours', 'socSecWages'] as const satisfies readonly (keyof PayTotals)[];
const payTotalsFrom = (figure: (part: keyof PayTotals) => number) =>
  Object.fromEntries(payParts.map((part) => [part, figure(part)])) as unknown as PayTotals;
const sumOfPay = (all: readonly Partial<PayTotals>[]): PayTotals =>
  payTotalsFrom((part) => sumBy(all, (one) => one[part] ?? 0));

/** A payroll that a user has sent by hand. */
interface SentPayroll {
  confirmationNumber: string;
  checkDate: Day;
  submitDate: Day;
  employees: readonly ImportedEmployee[];
}
const payOf = ({ salary, hours, socSecWages }: ImportedEmployee): PayTotals => ({
  salary: centsOf(salary),
  hours: centsOf(hours),
  socSecWages: centsOf(socSecWages),
});

/** The last day (month and day) on which the totals of the previous year can be corrected. */
const lastCorrection = '03-15';

/**
 * The contributions that a company's payrolls have brought to its plan. On usual paydays, they are
 * added automatically.
 */
export class Payrolls {
  private readonly sentPayrolls: SentPayroll[] = [];
  private readonly corrections = new Map<string, Partial<PayTotals>>();

  constructor(
    private readonly census: Census,
    private readonly companyId: number,
  ) {}

  get firstDay(): Day {
    const { terms, worldStart } = this.census.accounts;
    return `${yearOf(worldStart) - terms.yearsOld}-01-01`;
  }
  /** True if the payroll of this day was sent, or arrived automatically. */
  isSent(checkDate: Day): boolean {
    return (
      this.sentPayrolls.some((one) => one.checkDate === checkDate) ||
      this.history.some((one) => one.checkDate === checkDate)
    );
  }

  private usuallyPaidIn(account: Account, [from, to]: Period): PayTotals {
    const { environment, standing, lastEmployedDay } = account;
    const { hireDate = from } = standing.details;
    const first = hireDate > from ? hireDate : from;
    const [last = to] = [to, environment.today, lastEmployedDay ?? to].sort();
    if (!standing.pay?.rate || first > last) return { salary: 0, hours: 0, socSecWages: 0 };
    const hoursPerPayday = (environment.paydays.isWeekly ? 40 : 80) * 100;
    const paydays = environment.paydays
      .between(first, last)
      .filter((day) => !environment.deposits.replaces(day));
    const salary = sum(paydays.map((day) => account.payPerPaydayIn(yearOf(day))));
    return { salary, hours: hoursPerPayday * paydays.length, socSecWages: salary };
  }
  /** Returns an employee's totals from all payrolls, including later corrections. */
  paidIn(account: Account, [from, to]: Period): PayTotals {
    const paidByHand = this.sentPayrolls
      .filter(({ checkDate }) => checkDate >= from && checkDate <= to)
      .flatMap(({ employees }) => employees)
      .filter(({ employeeNumber }) => employeeNumber === account.employeeNumber)
      .map(payOf);
    // Corrections are for whole years.
    const wholeYears = range(yearOf(from), yearOf(to) + 1).filter(
      (year) => from <= `${year}-01-01` && to >= `${year}-12-31`,
    );
    const corrections = wholeYears.flatMap(
      (year) => this.corrections.get(`${year}-${account.employeeNumber}`) ?? [],
    );
    return sumOfPay([this.usuallyPaidIn(account, [from, to]), ...paidByHand, ...corrections]);
  }

  /** The payrolls, the latest first. */
  get history(): PayrollSubmission[] {
    const sums = new Map<Day, number>();
    for (const account of this.census.accounts.allAccounts)
      for (const entry of account.entries)
        if (isOfPayroll(entry, account))
          sums.set(entry.day, (sums.get(entry.day) ?? 0) + entry.cents);
    const automaticPayrolls = [...sums].map(([day, cents]) => ({
      confirmationNumber: `P${this.companyId}-${day.replaceAll('-', '')}`,
      checkDate: day,
      submitDate: day,
      totalAmount: dollarsOf(cents),
    }));
    const payrollsByHand = this.sentPayrolls.map(({ employees, ...one }) => ({
      ...one,
      totalAmount: dollarsOf(sumBy(employees, amountOf)),
    }));
    return sortBy([...automaticPayrolls, ...payrollsByHand], ['checkDate']).toReversed();
  }
  detailsOf(confirmationNumber: string): PayrollDetails | undefined {
    const payrollByHand = this.sentPayrolls.find(
      (one) => one.confirmationNumber === confirmationNumber,
    );
    if (payrollByHand) {
      const { employees } = payrollByHand;
      const contributions = employees.flatMap((employee) => employee.contributions ?? []);
      const loans = employees.flatMap((employee) => employee.loans ?? []);
      const details = detailsWith({
        pay: sumOfPay(employees.map(payOf)),
        centsFor: (code) =>
          sumBy(contributions, (one) => (one.contributionCode === code ? centsOf(one.amount) : 0)),
        loanCents: sumBy(loans, ({ loanAmount }) => centsOf(loanAmount)),
      });
      return { ...details, employees: [...employees] };
    }
    const automaticPayroll = this.history.find(
      (one) => one.confirmationNumber === confirmationNumber,
    );
    if (!automaticPayroll) return undefined;
    const day = automaticPayroll.checkDate!;
    const { allAccounts } = this.census.accounts;
    const entries = allAccounts.flatMap((account) =>
      account.entries.filter((entry) => entry.day === day && isOfPayroll(entry, account)),
    );
    return detailsWith({
      pay: sumOfPay(allAccounts.map((account) => this.usuallyPaidIn(account, [day, day]))),
      centsFor: (code) =>
        sumBy(entries, ({ source, activity, cents }) =>
          activity === 'CONTRIBUTIONS' && source === contributionKinds[code].source ? cents : 0,
        ),
      loanCents: sumBy(entries, ({ activity, cents }) =>
        activity === 'LOAN_REPAYMENTS' ? cents : 0,
      ),
    });
  }

  /**
   * Sends a payroll and returns its confirmation number. The money reaches the accounts on the
   * payday, or immediately if that has passed.
   */
  send(checkDate: Day, employees: readonly ImportedEmployee[]): string {
    const { accounts, today } = this.census;
    const submitDate = today();
    const confirmationNumber = `H${this.companyId}-${this.sentPayrolls.length + 1}`;
    const isAhead = checkDate > submitDate;
    const isPayday = accounts.paydays().between(checkDate, checkDate).length > 0;
    const movement = {
      day: isAhead ? checkDate : submitDate,
      planYear: yearOf(checkDate),
      confirmationNumber,
    };
    const depositsOf = ({ contributions = [], loans = [] }: ImportedEmployee): Deposit[] => [
      ...contributions.map(({ contributionCode, amount }): Deposit => {
        const { source } = contributionKinds[contributionCode as ContributionCode];
        const kind = source === 'employerMatch' ? 'match' : 'contribution';
        return { ...movement, activity: 'CONTRIBUTIONS', kind, source, cents: centsOf(amount) };
      }),
      ...loans.map(
        ({ loanNumber, loanAmount }): Deposit => ({
          ...movement,
          activity: 'LOAN_REPAYMENTS',
          kind: 'repayment',
          number: loanNumber,
          source: 'preTax',
          cents: centsOf(loanAmount),
        }),
      ),
    ];
    accounts.deposits.set(confirmationNumber, {
      deposits: new Map(
        employees.map((one) => [
          one.employeeNumber,
          depositsOf(one).filter(({ cents }) => cents > 0),
        ]),
      ),
      payday: isAhead && isPayday ? checkDate : undefined,
    });
    this.sentPayrolls.push({ confirmationNumber, checkDate, submitDate, employees });
    return confirmationNumber;
  }

  totalsIn(planYear: number): YearTotals[] {
    const year = periodOfYear(planYear);
    return this.census.accounts.allAccounts.flatMap((account) => {
      const { employeeNumber, standing } = account;
      const { firstName, lastName, taxPayerId, hireDate = year[0] } = standing.details;
      if (hireDate > year[1] || (account.lastEmployedDay ?? year[0]) < year[0]) return [];
      const { salary, hours, socSecWages } = this.paidIn(account, year);
      return [
        {
          employeeNumber,
          firstName,
          lastName,
          maskedSsn: maskTaxId(taxPayerId),
          planYear,
          salary: dollarsOf(salary),
          hours: dollarsOf(hours),
          socSecWages: dollarsOf(socSecWages),
        },
      ];
    });
  }
  /** Corrects the totals of a year. Returns an error code if that isn't possible. */
  correct(account: Account, change: Partial<TotalsChange>): string | undefined {
    const { planYear = 0 } = change;
    const today = this.census.today();
    const isOpen =
      planYear === yearOf(today) ||
      (planYear === yearOf(today) - 1 && today.slice(5) <= lastCorrection);
    if (!isOpen) return 'planYear.Closed';
    const invalidPart = payParts.find(
      (part) => change[part] !== undefined && !isAmount(change[part]),
    );
    if (invalidPart) return `${invalidPart}.Invalid`;
    const currentTotals = this.paidIn(account, periodOfYear(planYear));
    const key = `${planYear}-${account.employeeNumber}`;
    const earlierCorrection = this.corrections.get(key) ?? {};
    const correctionOf = (part: keyof PayTotals) => {
      const difference =
        change[part] === undefined ? 0 : centsOf(change[part]) - currentTotals[part];
      return (earlierCorrection[part] ?? 0) + difference;
    };
    this.corrections.set(key, payTotalsFrom(correctionOf));
    return undefined;
  }
  /** Returns a text that changes with each payroll or correction in that year. */
  versionOf(planYear: number): string {
    const corrected = [...this.corrections].filter(([key]) => key.startsWith(`${planYear}-`));
    const sent = this.sentPayrolls.filter(({ checkDate }) => yearOf(checkDate) === planYear);
    return JSON.stringify([corrected, sent.length]);
  }

  /** Returns the usual pay and contributions of an employee for a payday. */
  usuallyFor(account: Account, checkDate: Day): ImportedEmployee {
    const { employeeNumber, standing, story, environment, ownRates } = account;
    const { firstName, lastName, displayId } = standing.details;
    const isPaid = Boolean(standing.pay?.rate);
    const pay = account.payPerPaydayIn(yearOf(checkDate));
    const rateOf: Partial<Record<string, number>> = Object.fromEntries(
      ownRates.map(({ source, percent }) => [source, percent]),
    );
    rateOf['employerMatch'] = environment.terms.matchPercentFor(standing.rate);
    const isGiving = standing.status === 'ENROLLED';
    const amountFor = (source: string) =>
      source === 'catchUp' ? (story.catchUp ?? 0) : Math.round((pay * (rateOf[source] ?? 0)) / 100);
    return {
      employeeNumber,
      payrollNumber: displayId,
      firstName,
      lastName,
      ...(isPaid && {
        salary: dollarsOf(pay),
        hours: environment.paydays.isWeekly ? 40 : 80,
        socSecWages: dollarsOf(pay),
      }),
      contributions: contributionCodesOf(environment.terms).map((contributionCode) => ({
        contributionCode,
        amount: isGiving ? dollarsOf(amountFor(contributionKinds[contributionCode].source)) : 0,
      })),
    };
  }
  /** The latest check date that a payroll by hand can have. */
  get latestAllowedCheckDate(): Day {
    return bankingDayOnOrBefore(addDays(this.census.today(), 60));
  }
}

export const isAmount = (value: unknown): value is number =>
  typeof value === 'number' && Number.isFinite(value) && value >= 0;

/** True for money that came with a payroll. Loan payments from a bank account don't. */
const isOfPayroll = ({ kind, confirmationNumber, number }: LedgerEntry, { loans }: Account) =>
  !confirmationNumber &&
  (kind === 'contribution' ||
    kind === 'match' ||
    (kind === 'repayment' && !loans.find(({ terms }) => terms.order === number)?.terms.account));

const amountOf = ({ contributions = [], loans = [] }: ImportedEmployee): number =>
  sumBy(contributions, ({ amount }) => centsOf(amount)) +
  sumBy(loans, ({ loanAmount }) => centsOf(loanAmount));

interface PayrollSums {
  pay: PayTotals;
  centsFor(code: ContributionCode): number;
  loanCents: number;
}
function detailsWith({ pay, centsFor, loanCents }: PayrollSums): PayrollDetails {
  const totals = contributionCodes.map((code) => [
    contributionKinds[code].total,
    dollarsOf(centsFor(code)),
  ]);
  return {
    totalWithdrawal: dollarsOf(sumBy(contributionCodes, centsFor) + loanCents),
    salaryTotal: dollarsOf(pay.salary),
    hoursTotal: dollarsOf(pay.hours),
    socSecWagesTotal: dollarsOf(pay.socSecWages),
    ...Object.fromEntries(totals),
    loansTotal: dollarsOf(loanCents),
  };
}

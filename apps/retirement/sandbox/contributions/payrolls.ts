import { addDays, type Day, yearOf } from '@vandrel/core/day';
import { range, sortBy, sum, sumBy } from 'es-toolkit';
import type { ImportedEmployee, PayrollDetails, PayrollSubmission, TotalsChange, YearTotals } from '../../src/shared/contribution-records';
import type { Account } from '../accounts/account';
import { bankingDayUntil } from '../accounts/banking-days';
import { centsOf, money } from '../accounts/cents';
import type { Deposit } from '../accounts/deposits';
import type { Entry } from '../accounts/ledger';
import type { Census } from '../census';
import { masked } from '../details';
import { type KindCode, kindCodes, kinds, kindsIn } from './kinds';
import { type Period, yearFrom } from './year';

/** Of somebody, in a time: in cents, and hundredths of an hour. */
export interface Paid {
  salary: number;
  hours: number;
  socSecWages: number;
}
const parts = ['salary', 'hours', 'socSecWages'] as const satisfies readonly (keyof Paid)[];
const paidWith = (figure: (part: keyof Paid) => number) => Object.fromEntries(parts.map((part) => [part, figure(part)])) as unknown as Paid;
const added = (all: readonly Partial<Paid>[]): Paid => paidWith((part) => sumBy(all, (one) => one[part] ?? 0));

/** That somebody has sent by hand. */
interface SentPayroll {
  confirmationNumber: string;
  checkDate: Day;
  submitDate: Day;
  employees: readonly ImportedEmployee[];
}
const paidBy = ({ salary, hours, socSecWages }: ImportedEmployee): Paid => ({
  salary: centsOf(salary),
  hours: centsOf(hours),
  socSecWages: centsOf(socSecWages),
});

/** Until then, the totals of the year before can be corrected. */
const lastCorrection = '03-15';

/** What the payrolls of a company have brought to its plan. Those of its usual paydays come by themselves. */
export class Payrolls {
  private readonly sent: SentPayroll[] = [];
  private readonly corrections = new Map<string, Partial<Paid>>();

  constructor(
    private readonly census: Census,
    private readonly companyId: number,
  ) {}

  get first(): Day {
    const { terms, first } = this.census.accounts;
    return `${yearOf(first) - terms.yearsOld}-01-01`;
  }
  /** Whether a payroll of this day has come, or is on its way. */
  isSent(checkDate: Day): boolean {
    return this.sent.some((one) => one.checkDate === checkDate) || this.history.some((one) => one.checkDate === checkDate);
  }

  private usuallyPaidIn(account: Account, [from, to]: Period): Paid {
    const { around, standing, left } = account;
    const { hireDate = from } = standing.details;
    const first = [from, hireDate].sort()[1]!;
    const last = [to, around.today, left ?? to].sort()[0]!;
    const none = { salary: 0, hours: 0, socSecWages: 0 };
    if (!standing.pay?.rate || first > last) return none;
    const hours = (around.paydays.isWeekly ? 40 : 80) * 100;
    const paydays = around.paydays.between(first, last).filter((day) => !around.deposits.replaces(day));
    const salary = sum(paydays.map((day) => account.payIn(yearOf(day))));
    return { salary, hours: hours * paydays.length, socSecWages: salary };
  }
  /** By all payrolls, and as they have been corrected. */
  paidIn(account: Account, [from, to]: Period): Paid {
    const byHand = this.sent
      .filter(({ checkDate }) => checkDate >= from && checkDate <= to)
      .flatMap(({ employees }) => employees.filter(({ employeeNumber }) => employeeNumber === account.employeeNumber).map(paidBy));
    const years = range(yearOf(from), yearOf(to) + 1).filter((year) => from <= `${year}-01-01` && to >= `${year}-12-31`);
    const corrected = years.flatMap((year) => this.corrections.get(`${year}-${account.employeeNumber}`) ?? []);
    return added([this.usuallyPaidIn(account, [from, to]), ...byHand, ...corrected]);
  }

  /** The latest first. */
  get history(): PayrollSubmission[] {
    const sums = new Map<Day, number>();
    for (const account of this.census.accounts.all)
      for (const entry of account.entries) if (isOfPayroll(entry, account)) sums.set(entry.day, (sums.get(entry.day) ?? 0) + entry.cents);
    const usual = [...sums].map(([day, cents]) => ({
      confirmationNumber: `P${this.companyId}-${day.replaceAll('-', '')}`,
      checkDate: day,
      submitDate: day,
      totalAmount: money(cents),
    }));
    const byHand = this.sent.map(({ employees, ...one }) => ({ ...one, totalAmount: money(sumBy(employees, amountOf)) }));
    return sortBy([...usual, ...byHand], ['checkDate']).toReversed();
  }
  detailsOf(confirmationNumber: string): PayrollDetails | undefined {
    const byHand = this.sent.find((one) => one.confirmationNumber === confirmationNumber);
    if (byHand) {
      const { employees } = byHand;
      const given = employees.flatMap(({ contributions = [] }) => contributions);
      const loans = sumBy(employees, ({ loans: own = [] }) => sumBy(own, ({ loanAmount }) => centsOf(loanAmount)));
      const of = (code: KindCode) => sumBy(given, (one) => (one.contributionCode === code ? centsOf(one.amount) : 0));
      return { ...detailsWith(added(employees.map(paidBy)), of, loans), employees: [...employees] };
    }
    const usual = this.history.find((one) => one.confirmationNumber === confirmationNumber);
    if (!usual) return undefined;
    const day = usual.checkDate!;
    const { all } = this.census.accounts;
    const entries = all.flatMap((account) => account.entries.filter((entry) => entry.day === day && isOfPayroll(entry, account)));
    const paid = added(all.map((account) => this.usuallyPaidIn(account, [day, day])));
    const of = (code: KindCode) =>
      sumBy(entries, ({ source, activity, cents }) => (activity === 'CONTRIBUTIONS' && source === kinds[code].source ? cents : 0));
    return detailsWith(
      paid,
      of,
      sumBy(entries, ({ activity, cents }) => (activity === 'LOAN_REPAYMENTS' ? cents : 0)),
    );
  }

  /** What has been sent goes to the accounts, on its payday or at once. */
  send(checkDate: Day, employees: readonly ImportedEmployee[]): string {
    const { accounts, today } = this.census;
    const submitDate = today();
    const confirmationNumber = `H${this.companyId}-${this.sent.length + 1}`;
    const isAhead = checkDate > submitDate;
    const isPayday = accounts.paydays().between(checkDate, checkDate).length > 0;
    const movement = { day: isAhead ? checkDate : submitDate, planYear: yearOf(checkDate), sentAs: confirmationNumber };
    const depositsOf = ({ contributions = [], loans = [] }: ImportedEmployee): Deposit[] => [
      ...contributions.map(({ contributionCode, amount }): Deposit => {
        const { source } = kinds[contributionCode as KindCode];
        const note = source === 'employerMatch' ? 'match' : 'contribution';
        return { ...movement, activity: 'CONTRIBUTIONS', note, source, cents: centsOf(amount) };
      }),
      ...loans.map(
        ({ loanNumber, loanAmount }): Deposit => ({
          ...movement,
          activity: 'LOAN_REPAYMENTS',
          note: 'repayment',
          number: loanNumber,
          source: 'preTax',
          cents: centsOf(loanAmount),
        }),
      ),
    ];
    accounts.deposits.set(confirmationNumber, {
      deposits: new Map(employees.map((one) => [one.employeeNumber, depositsOf(one).filter(({ cents }) => cents > 0)])),
      payday: isAhead && isPayday ? checkDate : undefined,
    });
    this.sent.push({ confirmationNumber, checkDate, submitDate, employees });
    return confirmationNumber;
  }

  totalsIn(planYear: number): YearTotals[] {
    const year = yearFrom(planYear);
    return this.census.accounts.all.flatMap((account) => {
      const { employeeNumber, standing } = account;
      const { firstName, lastName, taxPayerId, hireDate = year[0] } = standing.details;
      if (hireDate > year[1] || (account.left ?? year[0]) < year[0]) return [];
      const { salary, hours, socSecWages } = this.paidIn(account, year);
      return [
        {
          employeeNumber,
          firstName,
          lastName,
          maskedSsn: masked(taxPayerId),
          planYear,
          salary: money(salary),
          hours: money(hours),
          socSecWages: money(socSecWages),
        },
      ];
    });
  }
  /** What keeps the totals from being changed. */
  correct(account: Account, change: Partial<TotalsChange>): string | undefined {
    const { planYear = 0 } = change;
    const today = this.census.today();
    const isOpen = planYear === yearOf(today) || (planYear === yearOf(today) - 1 && today.slice(5) <= lastCorrection);
    if (!isOpen) return 'planYear.Closed';
    const wrong = parts.find((part) => change[part] !== undefined && !isAmount(change[part]));
    if (wrong) return `${wrong}.Invalid`;
    const present = this.paidIn(account, yearFrom(planYear));
    const key = `${planYear}-${account.employeeNumber}`;
    const known = this.corrections.get(key) ?? {};
    this.corrections.set(
      key,
      paidWith((part) => (known[part] ?? 0) + (change[part] === undefined ? 0 : centsOf(change[part]) - present[part])),
    );
    return undefined;
  }
  /** Another text whenever somebody has sent or corrected something. */
  changesIn(planYear: number): string {
    const corrected = [...this.corrections].filter(([key]) => key.startsWith(`${planYear}-`));
    const sent = this.sent.filter(({ checkDate }) => yearOf(checkDate) === planYear);
    return JSON.stringify([corrected, sent.length]);
  }

  /** What somebody would be paid on a payday, and what would come in. */
  usuallyFor(account: Account, checkDate: Day): ImportedEmployee {
    const { employeeNumber, standing, story, around, ownRates } = account;
    const { firstName, lastName, displayId } = standing.details;
    const isPaid = Boolean(standing.pay?.rate);
    const pay = account.payIn(yearOf(checkDate));
    const rateOf: Partial<Record<string, number>> = Object.fromEntries(ownRates.map(({ source, percent }) => [source, percent]));
    rateOf['employerMatch'] = around.terms.matchOf(standing.rate);
    const isGiving = standing.status === 'ENROLLED';
    const amountFor = (source: string) => (source === 'catchUp' ? (story.catchUp ?? 0) : Math.round((pay * (rateOf[source] ?? 0)) / 100));
    return {
      employeeNumber,
      payrollNumber: displayId,
      firstName,
      lastName,
      ...(isPaid && { salary: money(pay), hours: around.paydays.isWeekly ? 40 : 80, socSecWages: money(pay) }),
      contributions: kindsIn(around.terms).map((contributionCode) => ({
        contributionCode,
        amount: isGiving ? money(amountFor(kinds[contributionCode].source)) : 0,
      })),
    };
  }
  /** No payroll is sent from further ahead. */
  get last(): Day {
    return bankingDayUntil(addDays(this.census.today(), 60));
  }
}

export const isAmount = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value) && value >= 0;

/** Whoever pays a loan back by their bank account does so beside it. */
const isOfPayroll = ({ note, sentAs, number }: Entry, { loans }: Account) =>
  !sentAs &&
  (note === 'contribution' ||
    note === 'match' ||
    (note === 'repayment' && !loans.find(({ terms }) => terms.order === number)?.terms.account));

const amountOf = ({ contributions = [], loans = [] }: ImportedEmployee): number =>
  sumBy(contributions, ({ amount }) => centsOf(amount)) + sumBy(loans, ({ loanAmount }) => centsOf(loanAmount));

function detailsWith({ salary, hours, socSecWages }: Paid, of: (code: KindCode) => number, loans: number): PayrollDetails {
  const totals = kindCodes.map((code) => [kinds[code].total, money(of(code))]);
  return {
    totalWithdrawal: money(sumBy(kindCodes, of) + loans),
    salaryTotal: money(salary),
    hoursTotal: money(hours),
    socSecWagesTotal: money(socSecWages),
    ...Object.fromEntries(totals),
    loansTotal: money(loans),
  };
}

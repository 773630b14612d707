import type { Day } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { once, sortBy } from 'es-toolkit';
import type { Member } from '../member';
import { Account, quarterEndsBetween } from './account';
import { bankingDayOnOrBefore } from './banking-days';
import { Deposits } from './deposits';
import { stableFund } from './funds';
import { Ledger } from './ledger';
import { Paydays } from './paydays';
import type { PlanTerms } from './terms';

interface CalculatedAccount {
  /**
   * Identifies the data that the account was calculated from. If it changes, the account is
   * calculated again.
   */
  key: string;
  account: Account;
}

/** The accounts of all participants in a company's plan. */
export class Accounts {
  readonly paydays: () => Paydays;
  readonly worldStart: Day;
  /** Deposits that users have sent, in addition to the automatic ones. */
  readonly deposits = new Deposits();
  private readonly calculatedAccounts = new Map<number, CalculatedAccount>();
  /** The pay at the first calculation. A later raise must not change past contributions. */
  private readonly pays = new Map<number, Person['pay'] | undefined>();

  constructor(
    readonly terms: PlanTerms,
    private readonly today: () => Day,
    private readonly members: () => readonly Member[],
    company: Company | undefined,
    world: World,
  ) {
    this.paydays = once(() => new Paydays(company, world));
    this.worldStart = today();
  }

  readonly accountOf = (member: Member): Account => {
    const { standing, employeeNumber } = member;
    const { hireDate, dateOfBirth, terminationDate } = standing.details;
    const today = this.today();
    const key = [
      today,
      this.deposits.version,
      standing.status,
      hireDate,
      dateOfBirth,
      terminationDate,
    ].join();
    const calculated = this.calculatedAccounts.get(employeeNumber);
    if (calculated?.key === key) return calculated.account;
    const pay = this.pays.get(employeeNumber) ?? (standing.pay && { ...standing.pay });
    this.pays.set(employeeNumber, pay);
    const environment = {
      terms: this.terms,
      paydays: this.paydays(),
      worldStart: this.worldStart,
      today,
      deposits: this.deposits,
    };
    const account = new Account(employeeNumber, { ...standing, pay }, environment);
    this.calculatedAccounts.set(employeeNumber, { key, account });
    return account;
  };
  get allAccounts(): Account[] {
    return this.members().map(this.accountOf);
  }

  /**
   * The money that employees forfeited when they left before it was vested. It belongs to the plan,
   * and can pay for employer contributions.
   */
  get forfeitures(): Ledger {
    const ledger = new Ledger();
    const today = this.today();
    const received = this.allAccounts
      .flatMap(({ entries }) => entries)
      .filter(({ activity }) => activity === 'FORFEITURES');
    const used = this.deposits.forfeited.filter(({ day }) => day <= today);
    const [first] = sortBy(received, ['day']);
    const quarterEnds = first ? quarterEndsBetween(first.day, today) : [];
    const events = [
      // In the employees' accounts, these amounts are negative.
      ...received.map(({ day, cents }) => ({
        day,
        apply: () =>
          ledger.deposit(
            { day, activity: 'FORFEITURES', kind: 'forfeiture' },
            'employerMatch',
            -cents,
            [{ fund: stableFund, percent: 100 }],
          ),
      })),
      ...quarterEnds.map(bankingDayOnOrBefore).map((day) => ({
        day,
        apply: () =>
          ledger.addInterest({ day, activity: 'GAINS_LOSSES_2', kind: 'interest' }, 1 / 4),
      })),
      ...used.map(({ day, cents }) => ({
        day,
        apply: () =>
          ledger.withdraw({ day, activity: 'FORFEITURES', kind: 'forfeitureUsed' }, cents),
      })),
    ];
    for (const { apply } of sortBy(events, ['day'])) apply();
    return ledger;
  }
}

import type { Day } from '@vandrel/core/day';
import type { Movement, MovementKind, Source } from './ledger';

/** Money that has been sent to one account, or is taken out of it again, which is below zero. */
export interface Deposit extends Movement {
  source: Source;
  cents: number;
}
/** What was sent together. */
export interface SentDeposits {
  /** By the numbers of the people in the plan. */
  deposits: ReadonlyMap<number, readonly Deposit[]>;
  /** A payday whose payroll it is: what usually comes on it doesn’t. */
  payday?: Day;
  /** Given by the employer, for a year: what is usually given for it isn’t. */
  employerContribution?: { kind: MovementKind; planYear: number };
  /** What of it comes out of forfeited money, in cents. */
  forfeited?: { day: Day; cents: number };
}

/** What somebody sends to the accounts of a company’s people, beside what comes by itself. */
export class Deposits {
  private readonly sent = new Map<string, SentDeposits>();
  /** Another one after each change. */
  version = 0;

  /** In place of what was there by that name. */
  set(name: string, sent: SentDeposits | undefined): void {
    if (sent) this.sent.set(name, sent);
    else this.sent.delete(name);
    this.version += 1;
  }
  depositsOf(employeeNumber: number): Deposit[] {
    return [...this.sent.values()].flatMap(({ deposits }) => deposits.get(employeeNumber) ?? []);
  }
  replaces(payday: Day): boolean {
    return [...this.sent.values()].some((one) => one.payday === payday);
  }
  hasEmployerContribution(kind: MovementKind, planYear: number): boolean {
    return [...this.sent.values()].some(
      ({ employerContribution }) => employerContribution?.kind === kind && employerContribution.planYear === planYear,
    );
  }
  get forfeited(): NonNullable<SentDeposits['forfeited']>[] {
    return [...this.sent.values()].flatMap(({ forfeited }) => (forfeited?.cents ? [forfeited] : []));
  }
}

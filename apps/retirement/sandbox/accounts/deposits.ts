import type { Day } from '@vandrel/core/day';
import type { Movement, MovementKind, Source } from './ledger';

/** Money that was sent to one account. It is negative if it is taken out again. */
export interface Deposit extends Movement {
  source: Source;
  cents: number;
}
/** Deposits that were sent together, such as those of one payroll. */
export interface SentDeposits {
  /** By employee number. */
  deposits: ReadonlyMap<number, readonly Deposit[]>;
  /** The payday, if this is a payroll. It replaces the automatic contributions of that day. */
  payday?: Day;
  /** Set for a yearly contribution by the employer. It replaces the automatic one for that year. */
  employerContribution?: { kind: MovementKind; planYear: number };
  /** The part that is paid from forfeitures, in cents. */
  forfeited?: { day: Day; cents: number };
}

/** The deposits that users have sent to a company's accounts, in addition to the automatic ones. */
export class Deposits {
  private readonly sentDeposits = new Map<string, SentDeposits>();
  /** Increases with each change, so that accounts are calculated again. */
  version = 0;

  /** Replaces the deposits of that name. Without `sent`, they are removed. */
  set(name: string, sent: SentDeposits | undefined): void {
    if (sent) this.sentDeposits.set(name, sent);
    else this.sentDeposits.delete(name);
    this.version += 1;
  }
  depositsOf(employeeNumber: number): Deposit[] {
    return [...this.sentDeposits.values()].flatMap(
      ({ deposits }) => deposits.get(employeeNumber) ?? [],
    );
  }
  replaces(payday: Day): boolean {
    return [...this.sentDeposits.values()].some((one) => one.payday === payday);
  }
  hasEmployerContribution(kind: MovementKind, planYear: number): boolean {
    return [...this.sentDeposits.values()].some(
      ({ employerContribution }) =>
        employerContribution?.kind === kind && employerContribution.planYear === planYear,
    );
  }
  get forfeited(): NonNullable<SentDeposits['forfeited']>[] {
    return [...this.sentDeposits.values()].flatMap(({ forfeited }) =>
      forfeited?.cents ? [forfeited] : [],
    );
  }
}

import type { Day } from '@vandrel/core/day';
import type { Movement, Note, Source } from './ledger';

/** Money that has been sent to one account, or is taken out of it again, which is below zero. */
export interface Deposit extends Movement {
  source: Source;
  cents: number;
}
/** What was sent together. */
export interface Sent {
  /** By the numbers of the people in the plan. */
  deposits: ReadonlyMap<number, readonly Deposit[]>;
  /** A payday whose payroll it is: what usually comes on it doesn’t. */
  payday?: Day;
  /** Given by the employer, for a year: what is usually given for it isn’t. */
  gift?: { note: Note; planYear: number };
  /** What of it comes out of forfeited money, in cents. */
  forfeited?: { day: Day; cents: number };
}

/** What somebody sends to the accounts of a company’s people, beside what comes by itself. */
export class Deposits {
  private readonly sent = new Map<string, Sent>();
  /** Another one after each change. */
  version = 0;

  /** In place of what was there by that name. */
  set(name: string, sent: Sent | undefined): void {
    if (sent) this.sent.set(name, sent);
    else this.sent.delete(name);
    this.version += 1;
  }
  of(employeeNumber: number): Deposit[] {
    return [...this.sent.values()].flatMap(({ deposits }) => deposits.get(employeeNumber) ?? []);
  }
  replaces(payday: Day): boolean {
    return [...this.sent.values()].some((one) => one.payday === payday);
  }
  hasGift(note: Note, planYear: number): boolean {
    return [...this.sent.values()].some(({ gift }) => gift?.note === note && gift.planYear === planYear);
  }
  get forfeited(): NonNullable<Sent['forfeited']>[] {
    return [...this.sent.values()].flatMap(({ forfeited }) => (forfeited?.cents ? [forfeited] : []));
  }
}

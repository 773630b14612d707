import type { Day } from '@vandrel/core/day';
import { sum } from 'es-toolkit';
import type { activities, fundSources } from '../../src/shared/codes';
import { type Fund, priceOf } from './funds';

export type Source = (typeof fundSources)[number];
export type ActivityCode = keyof typeof activities;

/** What has moved: `movementTexts` has the words. */
export type MovementKind =
  | 'contribution'
  | 'match'
  | 'profitSharing'
  | 'interest'
  | 'fee'
  | 'loan'
  | 'repayment'
  | 'rolloverIn'
  | 'rolloverOut'
  | 'withdrawal'
  | 'hardship'
  | 'forfeiture'
  | 'forfeitureUsed'
  | 'exchange'
  | 'transfer'
  | 'yearEndMatch'
  | 'forfeitureShare'
  | 'nonElective'
  | 'qnec'
  | 'topHeavy'
  | 'refund';
export interface Movement {
  day: Day;
  /** An exchange has none: as much comes in as goes out. */
  activity?: ActivityCode;
  kind: MovementKind;
  /** Which loan. */
  number?: number;
  /** What it counts for, where that is not the year in which it came. */
  planYear?: number;
  /** The confirmation of whoever has sent it. What came by itself has none. */
  confirmationNumber?: string;
}
/** Money that left, and its shares, are below zero. */
export interface LedgerEntry extends Movement {
  source: Source;
  fund: Fund;
  cents: number;
  shares: number;
}
/** How a whole is invested, in percent. */
export type Election = readonly { fund: Fund; percent: number }[];

/** Shares are counted in ten-thousandths. */
export const unitsPerShare = 10_000;
export const worthOf = (shares: number, price: number) => Math.round((shares * price) / unitsPerShare);

/** In whole cents, which come to the whole. */
export function shareOut(whole: number, weights: readonly number[]): number[] {
  const all = sum(weights);
  let weight = 0;
  let given = 0;
  return weights.map((own) => {
    weight += own;
    const part = (all === 0 ? 0 : Math.round((whole * weight) / all)) - given;
    given += part;
    return part;
  });
}

interface Pot {
  source: Source;
  fund: Fund;
  shares: number;
}

/** What has gone in and out of one account, in the order of the days. */
export class Ledger {
  readonly entries: LedgerEntry[] = [];
  private readonly pots: Pot[] = [];

  /** Buys shares of the elected funds. */
  put(movement: Movement, source: Source, cents: number, election: Election): void {
    const parts = shareOut(
      cents,
      election.map(({ percent }) => percent),
    );
    for (const [at, { fund }] of election.entries()) this.move(movement, this.potOf(source, fund), parts[at]!);
  }
  /** Sells of each fund alike, and no more than there is. */
  take(movement: Movement, cents: number, sources?: readonly Source[]): number {
    const pots = this.pots.filter(({ source, shares }) => shares > 0 && (!sources || sources.includes(source)));
    const values = pots.map(({ fund, shares }) => worthOf(shares, priceOf(fund, movement.day)));
    const whole = sum(values);
    const taken = Math.min(cents, whole);
    for (const [at, part] of shareOut(taken, values).entries()) this.move(movement, pots[at]!, -part, taken === whole);
    return taken;
  }
  /** What the funds themselves pay is invested in them again. */
  earn(movement: Movement, partOfYear: number): void {
    for (const pot of this.pots) {
      const value = worthOf(pot.shares, priceOf(pot.fund, movement.day));
      this.move(movement, pot, Math.round(value * (pot.fund.interest ?? 0) * partOfYear));
    }
  }
  /** Moves a part of one fund into another. */
  exchange(day: Day, from: Fund, to: Fund, part: number): void {
    for (const pot of this.pots.filter(({ fund, shares }) => fund === from && shares > 0)) {
      const cents = Math.round(worthOf(pot.shares, priceOf(from, day)) * part);
      this.move({ day, kind: 'exchange' }, pot, -cents);
      this.move({ day, kind: 'exchange' }, this.potOf(pot.source, to), cents);
    }
  }
  valueOn(day: Day, sources?: readonly Source[]): number {
    const pots = this.pots.filter(({ source }) => !sources || sources.includes(source));
    return sum(pots.map(({ fund, shares }) => worthOf(shares, priceOf(fund, day))));
  }

  private potOf(source: Source, fund: Fund): Pot {
    const known = this.pots.find((pot) => pot.source === source && pot.fund === fund);
    if (known) return known;
    const pot = { source, fund, shares: 0 };
    this.pots.push(pot);
    return pot;
  }
  private move({ day, activity, kind, number, planYear, confirmationNumber }: Movement, pot: Pot, cents: number, isAll = false): void {
    if (cents === 0 && !isAll) return;
    const { source, fund } = pot;
    const moved = Math.round((cents * unitsPerShare) / priceOf(fund, day));
    const shares = isAll ? -pot.shares : Math.max(-pot.shares, moved);
    pot.shares += shares;
    this.entries.push({ day, activity, kind, number, planYear, confirmationNumber, source, fund, cents, shares });
  }
}

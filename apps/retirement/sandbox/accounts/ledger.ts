import type { Day } from '@vandrel/core/day';
import { sum } from 'es-toolkit';
import type { activities, fundSources } from '../../src/shared/codes';
import { type Fund, priceOf } from './funds';

export type Source = (typeof fundSources)[number];
export type ActivityCode = keyof typeof activities;

/** The reason for a movement. `movementTexts` has the text for each. */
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
  /** Missing for an exchange between funds, as the balance stays the same. */
  activity?: ActivityCode;
  kind: MovementKind;
  /** The number of the loan. */
  number?: number;
  /** The year that a contribution is for, if it isn't the year in which it arrived. */
  planYear?: number;
  /** The confirmation number that the user got for it. Missing for automatic movements. */
  confirmationNumber?: string;
}
/** `cents` and `shares` are negative for money that left the fund. */
export interface LedgerEntry extends Movement {
  source: Source;
  fund: Fund;
  cents: number;
  shares: number;
}
/** How new money is invested. The percentages add up to 100. */
export type Election = readonly { fund: Fund; percent: number }[];

/** Shares are stored in ten-thousandths. */
export const unitsPerShare = 10_000;
export const worthOf = (shares: number, price: number) =>
  Math.round((shares * price) / unitsPerShare);

/** Splits an amount by weight into whole cents. The parts always add up to `whole`. */
export function shareOut(whole: number, weights: readonly number[]): number[] {
  const totalWeight = sum(weights);
  if (totalWeight === 0) return weights.map(() => 0);
  let weightSoFar = 0;
  let sharedSoFar = 0;
  return weights.map((weight) => {
    weightSoFar += weight;
    const part = Math.round((whole * weightSoFar) / totalWeight) - sharedSoFar;
    sharedSoFar += part;
    return part;
  });
}

interface Holding {
  source: Source;
  fund: Fund;
  shares: number;
}

/** All movements of one account, sorted by day. */
export class Ledger {
  readonly entries: LedgerEntry[] = [];
  private readonly holdings: Holding[] = [];

  /** Buys shares of the chosen funds. */
  deposit(movement: Movement, source: Source, cents: number, election: Election): void {
    const parts = shareOut(
      cents,
      election.map(({ percent }) => percent),
    );
    for (const [index, { fund }] of election.entries())
      this.move(movement, this.holdingOf(source, fund), parts[index]!);
  }
  /** Sells the same part of each fund, but no more than there is. Returns the amount in cents. */
  withdraw(movement: Movement, cents: number, sources?: readonly Source[]): number {
    const holdings = this.holdings.filter(
      ({ source, shares }) => shares > 0 && (!sources || sources.includes(source)),
    );
    const values = holdings.map(({ fund, shares }) => worthOf(shares, priceOf(fund, movement.day)));
    const available = sum(values);
    const taken = Math.min(cents, available);
    const isAll = taken === available;
    for (const [index, part] of shareOut(taken, values).entries())
      this.move(movement, holdings[index]!, -part, { isAll });
    return taken;
  }
  /** Adds the interest that funds pay, and invests it in the same funds. */
  addInterest(movement: Movement, partOfYear: number): void {
    for (const holding of this.holdings) {
      const value = worthOf(holding.shares, priceOf(holding.fund, movement.day));
      this.move(movement, holding, Math.round(value * (holding.fund.interest ?? 0) * partOfYear));
    }
  }
  /** Moves a part of one fund to another. `part` is from 0 to 1. */
  exchange(day: Day, from: Fund, to: Fund, part: number): void {
    for (const holding of this.holdings.filter(({ fund, shares }) => fund === from && shares > 0)) {
      const cents = Math.round(worthOf(holding.shares, priceOf(from, day)) * part);
      this.move({ day, kind: 'exchange' }, holding, -cents);
      this.move({ day, kind: 'exchange' }, this.holdingOf(holding.source, to), cents);
    }
  }
  valueOn(day: Day, sources?: readonly Source[]): number {
    const holdings = this.holdings.filter(({ source }) => !sources || sources.includes(source));
    return sum(holdings.map(({ fund, shares }) => worthOf(shares, priceOf(fund, day))));
  }

  private holdingOf(source: Source, fund: Fund): Holding {
    const existingHolding = this.holdings.find(
      (holding) => holding.source === source && holding.fund === fund,
    );
    if (existingHolding) return existingHolding;
    const holding = { source, fund, shares: 0 };
    this.holdings.push(holding);
    return holding;
  }
  private move(
    { day, activity, kind, number, planYear, confirmationNumber }: Movement,
    holding: Holding,
    cents: number,
    { isAll = false } = {},
  ): void {
    if (cents === 0 && !isAll) return;
    const { source, fund } = holding;
    const moved = Math.round((cents * unitsPerShare) / priceOf(fund, day));
    const shares = isAll ? -holding.shares : Math.max(-holding.shares, moved);
    holding.shares += shares;
    this.entries.push({
      day,
      activity,
      kind,
      number,
      planYear,
      confirmationNumber,
      source,
      fund,
      cents,
      shares,
    });
  }
}

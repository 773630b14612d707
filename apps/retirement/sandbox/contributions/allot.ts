import { partition, sum, sumBy } from 'es-toolkit';
import { shareOut } from '../accounts/ledger';

/** `weight` decides how large the employee's share is. `most` is its limit in cents. */
export interface Claim {
  weight: number;
  most: number;
}

/**
 * Splits an amount into whole cents. If an employee reaches their limit, the rest goes to the
 * others. The parts add up to `amount` unless all reach their limits.
 */
export function allot(amount: number, claims: readonly Claim[]): number[] {
  const parts = claims.map(() => 0);
  let open = claims
    .map((claim, index) => ({ ...claim, index }))
    .filter(({ weight, most }) => weight > 0 && most > 0);
  let rest = amount;
  while (open.length > 0) {
    const weights = open.map(({ weight }) => weight);
    const shares = shareOut(rest, weights);
    for (const [position, { index, most }] of open.entries())
      parts[index] = Math.min(shares[position]!, most);
    const [full, others] = partition(open, ({ most }, position) => shares[position]! > most);
    if (full.length === 0) break;
    rest -= sumBy(full, ({ most }) => most);
    open = others;
  }
  return parts;
}

/** Pay above `base` counts twice. In cents. */
export interface Integration {
  base: number;
  /** The limit for the first step, as a percentage of the pay plus the pay above `base`. */
  mostPercent: number;
}
export interface Integrated {
  /** All pay, plus the pay above the base. */
  wagesAndExcess: number;
  most: number;
  first: number;
  rest: number;
}

/**
 * Splits an amount that is integrated with Social Security. The first step counts pay above the
 * base twice. The rest is split by pay alone.
 */
export function allotIntegrated(
  amount: number,
  claims: readonly Claim[],
  { base, mostPercent }: Integration,
): { parts: number[]; figures: Integrated } {
  const weights = claims.map(({ weight }) => weight + Math.max(0, weight - base));
  const wagesAndExcess = sum(weights);
  const most = Math.round((wagesAndExcess * mostPercent) / 100);
  const firsts = allot(
    Math.min(amount, most),
    claims.map((claim, index) => ({ ...claim, weight: weights[index]! })),
  );
  const first = sum(firsts);
  const others = allot(
    amount - first,
    claims.map(({ weight, most: own }, index) => ({ weight, most: own - firsts[index]! })),
  );
  return {
    parts: firsts.map((part, index) => part + others[index]!),
    figures: { wagesAndExcess, most, first, rest: sum(others) },
  };
}

import { partition, sum, sumBy } from 'es-toolkit';
import { shareOut } from '../accounts/ledger';

/** `weight` decides how large the employee's share is. `limit` is its limit in cents. */
export interface Claim {
  weight: number;
  limit: number;
}

/**
 * Splits an amount into whole cents. If an employee reaches their limit, the rest goes to the
 * others. The parts add up to `amount` unless all reach their limits.
 */
export function allot(amount: number, claims: readonly Claim[]): number[] {
  const parts = claims.map(() => 0);
  let open = claims
    .map((claim, index) => ({ ...claim, index }))
    .filter(({ weight, limit }) => weight > 0 && limit > 0);
  let rest = amount;
  while (open.length > 0) {
    const weights = open.map(({ weight }) => weight);
    const shares = shareOut(rest, weights);
    for (const [position, { index, limit }] of open.entries())
      parts[index] = Math.min(shares[position]!, limit);
    const [full, others] = partition(open, ({ limit }, position) => shares[position]! > limit);
    if (full.length === 0) break;
    rest -= sumBy(full, ({ limit }) => limit);
    open = others;
  }
  return parts;
}

/** Pay above `base` counts twice. In cents. */
export interface Integration {
  base: number;
  /** The limit for the first step, as a percentage of the pay plus the pay above `base`. */
  maxPercent: number;
}
export interface Integrated {
  /** All pay, plus the pay above the base. */
  wagesAndExcess: number;
  maxFirstStep: number;
  firstStep: number;
  secondStep: number;
}

/**
 * Splits an amount that is integrated with Social Security. The first step counts pay above the
 * base twice. The rest is split by pay alone.
 */
export function allotIntegrated(
  amount: number,
  claims: readonly Claim[],
  { base, maxPercent }: Integration,
): { parts: number[]; figures: Integrated } {
  const weights = claims.map(({ weight }) => weight + Math.max(0, weight - base));
  const wagesAndExcess = sum(weights);
  const maxFirstStep = Math.round((wagesAndExcess * maxPercent) / 100);
  const firstParts = allot(
    Math.min(amount, maxFirstStep),
    claims.map((claim, index) => ({ ...claim, weight: weights[index]! })),
  );
  const firstStep = sum(firstParts);
  const others = allot(
    amount - firstStep,
    claims.map(({ weight, limit }, index) => ({ weight, limit: limit - firstParts[index]! })),
  );
  return {
    parts: firstParts.map((part, index) => part + others[index]!),
    figures: { wagesAndExcess, maxFirstStep, firstStep, secondStep: sum(others) },
  };
}

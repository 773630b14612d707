import { sum } from 'es-toolkit';
import { shareOut } from '../accounts/ledger';

/** In what proportion somebody gets a part, and how much they may have at most, in cents. */
export interface Claim {
  weight: number;
  most: number;
}

/** In whole cents, which come to the amount unless all are at their limit. What is too much for one goes to the others. */
export function allot(amount: number, claims: readonly Claim[]): number[] {
  const parts = claims.map(() => 0);
  let open = claims.flatMap(({ weight, most }, at) => (weight > 0 && most > 0 ? [at] : []));
  let rest = amount;
  while (open.length > 0) {
    const shares = shareOut(
      rest,
      open.map((at) => claims[at]!.weight),
    );
    for (const [place, at] of open.entries()) parts[at] = Math.min(shares[place]!, claims[at]!.most);
    const full = open.filter((at, place) => shares[place]! > claims[at]!.most);
    if (full.length === 0) break;
    rest -= sum(full.map((at) => claims[at]!.most));
    open = open.filter((at) => !full.includes(at));
  }
  return parts;
}

/** Of somebody's pay, in cents, what is above the base counts twice. */
export interface Integration {
  base: number;
  /** Of the pay and what is above the base, so much goes out before the rest, in percent. */
  mostPercent: number;
}
export interface Integrated {
  /** All pay, and once more what is above the base. */
  wagesAndExcess: number;
  most: number;
  first: number;
  rest: number;
}

/** Integrated with Social Security: first by the pay and what is above the base, the rest by the pay alone. */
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
    claims.map((claim, at) => ({ ...claim, weight: weights[at]! })),
  );
  const first = sum(firsts);
  const others = allot(
    amount - first,
    claims.map(({ weight, most: own }, at) => ({ weight, most: own - firsts[at]! })),
  );
  return {
    parts: firsts.map((part, at) => part + others[at]!),
    figures: { wagesAndExcess, most, first, rest: sum(others) },
  };
}

import { assetClasses } from '../../shared/codes';

export interface AssetShare {
  assetClass: string;
  amount: number;
  /** In percent. Rounded to whole numbers that add up to 100, but values below 1 aren't rounded. */
  share: number;
}

/** Returns the asset classes in the order of the chart. */
export function sharesOf(assetsByClass: Readonly<Record<string, number>>): AssetShare[] {
  const known: readonly string[] = assetClasses;
  const others = Object.keys(assetsByClass).filter((one) => !known.includes(one));
  const all = [...known, ...others].map((assetClass) => ({
    assetClass,
    amount: Number(assetsByClass[assetClass] ?? 0),
  }));
  const total = all.reduce((sum, { amount }) => sum + amount, 0);
  const exact = all.map((one) => ({ ...one, share: total > 0 ? (one.amount / total) * 100 : 0 }));
  const small = exact.filter(({ share }) => share < 1);
  const large = exact.filter(({ share }) => share >= 1);
  const least = large.reduce((sum, { share }) => sum + Math.floor(share), 0);
  const left = 100 - Math.round(small.reduce((sum, { share }) => sum + share, 0)) - least;
  // The remaining percents go to the values that lost most by rounding down.
  const raised = new Set(
    large.toSorted((one, other) => (other.share % 1) - (one.share % 1)).slice(0, Math.max(0, left)),
  );
  return exact.map((one) =>
    one.share < 1 ? one : { ...one, share: Math.floor(one.share) + Number(raised.has(one)) },
  );
}

export const shareText = (share: number): string =>
  share > 0 && share < 1 ? '<1.0%' : `${share}.0%`;

import { partition, sumBy } from 'es-toolkit';
import { assetClasses } from '../../shared/codes';

export interface AssetShare {
  assetClass: string;
  amount: number;
  /** In percent. Rounded to whole numbers that add up to 100, but values below 1 aren't rounded. */
  share: number;
}

/** Returns the asset classes in the order of the chart. */
export function sharesOf(assetsByClass: Readonly<Record<string, number>>): AssetShare[] {
  const knownClasses: readonly string[] = assetClasses;
  const otherClasses = Object.keys(assetsByClass).filter((name) => !knownClasses.includes(name));
  const assets = [...knownClasses, ...otherClasses].map((assetClass) => ({
    assetClass,
    amount: Number(assetsByClass[assetClass] ?? 0),
  }));
  const total = sumBy(assets, ({ amount }) => amount);
  const exactShares = assets.map((asset) => ({
    ...asset,
    share: total > 0 ? (asset.amount / total) * 100 : 0,
  }));

  const [large, small] = partition(exactShares, ({ share }) => share >= 1);
  const roundedDown = sumBy(large, ({ share }) => Math.floor(share));
  const remaining = 100 - Math.round(sumBy(small, ({ share }) => share)) - roundedDown;
  // The remaining percents go to the values that lost most by rounding down.
  const byLoss = large.toSorted((one, other) => (other.share % 1) - (one.share % 1));
  const roundedUp = new Set(byLoss.slice(0, Math.max(0, remaining)));
  return exactShares.map((asset) => {
    if (asset.share < 1) return asset;
    const share = roundedUp.has(asset) ? Math.floor(asset.share) + 1 : Math.floor(asset.share);
    return { ...asset, share };
  });
}

export const shareText = (share: number): string =>
  share > 0 && share < 1 ? '<1.0%' : `${share}.0%`;

import { type PersonShare, sharesIn } from '../../allocations/rows';
import type { Allocation } from '../../shared/contribution-records';

/** Who gets something of a correction. */
export const toCorrectionRows = (allocation: Allocation): PersonShare[] => sharesIn(allocation).filter(({ total = 0 }) => total > 0);

/** `keyAllocPct`: what key employees get, and whoever has no rate of their own. A minimum also names those whom the match has given enough. */
export const toTopHeavyCorrectionRows = (
  allocation: Allocation,
  keyAllocPct: number | undefined,
  isTopHeavyContrib: boolean,
): PersonShare[] =>
  sharesIn(allocation, keyAllocPct).filter(({ total = 0, matchOverInd }) => total > 0 || (isTopHeavyContrib && matchOverInd));

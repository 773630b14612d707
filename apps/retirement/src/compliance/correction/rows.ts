import { type PersonShare, sharesIn } from '../../allocations/rows';
import type { Allocation } from '../../shared/contribution-records';

/** Returns the employees who get money from the correction. */
export const toCorrectionRows = (allocation: Allocation): PersonShare[] =>
  sharesIn(allocation).filter(({ total = 0 }) => total > 0);

/**
 * `keyAllocPct` is the percentage for key employees, and for all employees without their own. With
 * `isTopHeavyContrib`, employees whose match is already high enough are included, too.
 */
export const toTopHeavyCorrectionRows = (
  allocation: Allocation,
  keyAllocPct: number | undefined,
  isTopHeavyContrib: boolean,
): PersonShare[] =>
  sharesIn(allocation, keyAllocPct).filter(
    ({ total = 0, matchOverInd }) => total > 0 || (isTopHeavyContrib && matchOverInd),
  );

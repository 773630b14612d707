import { type PersonShare, sharesIn } from '../../allocations/rows';
import type { Allocation } from '../../shared/contribution-records';

/** Returns the employees who get money from the correction. */
export const toCorrectionRows = (allocation: Allocation): PersonShare[] =>
  sharesIn(allocation).filter(({ total = 0 }) => total > 0);

interface TopHeavyOptions {
  /** The percentage for key employees, and for all employees without their own. */
  keyAllocPct: number | undefined;
  /** If true, employees whose match is already high enough are included, too. */
  isTopHeavyContrib: boolean;
}
/** Returns the employees who get money from the correction of a top-heavy plan. */
export const toTopHeavyCorrectionRows = (
  allocation: Allocation,
  { keyAllocPct, isTopHeavyContrib }: TopHeavyOptions,
): PersonShare[] =>
  sharesIn(allocation, keyAllocPct).filter(
    ({ total = 0, matchOverInd }) => total > 0 || (isTopHeavyContrib && matchOverInd),
  );

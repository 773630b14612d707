import { BigDecimal } from '@vandrel/framework/big-decimal';
import { sumOf } from '../shared/amounts';
import type { Allocation, AllocationRow } from '../shared/contribution-records';

/**
 * The part of an allocation that one employee gets, with the names that pages use. Values that the
 * service leaves out are missing here, too.
 */
export interface PersonShare
  extends Pick<
    AllocationRow,
    'termInd' | 'defaultFundInd' | 'thMinMetInd' | 'matchOverInd' | 'hceTestedAsNon'
  > {
  /** Unique across companies. */
  key: string;
  firstName?: string;
  lastName?: string;
  payrollNumber?: string;
  wages?: number;
  /** The employee's part of all wages, in percent. */
  wagesPercent?: number;
  deferral?: number;
  deferralPercent?: number;
  matchPercent?: number;
  /** The employer match of this year before this allocation. */
  matchBefore?: number;
  /** The employer match of this year, including this allocation. */
  matchAfter?: number;
  /** The employer match that counts for the tests. */
  testedMatch?: number;
  /** The allocation as a percentage of the employee's wages. */
  rate?: number;
  /** What the employee gets: `forfeited` plus `funded`. */
  total?: number;
  /** The part that comes from forfeitures. */
  forfeited?: number;
  /** The part that the employer pays. */
  funded?: number;
  /** The amount that can still be added this year. */
  room?: number;
  /** The legal limit for a year. */
  limit?: number;
}

/** Uses decimal numbers, so that 0.07 is exactly 7 percent. */
const percentOf = (part: number): number =>
  new BigDecimal(part).times(new BigDecimal(100)).asNumber();

/** Returns what the employee gets. If the service sends no total, its parts are added up. */
function totalIn({
  empTotalAllocAmt,
  empForfAllocAmt,
  empAllocAmt,
}: AllocationRow): number | undefined {
  const addedUp = empAllocAmt === undefined ? undefined : sumOf([empForfAllocAmt, empAllocAmt]);
  return empTotalAllocAmt ?? addedUp;
}

/** Returns a row for each employee. `usualRate` is used if the service sends no percentage. */
export const sharesIn = (
  { employeeData = [] }: Pick<Allocation, 'employeeData'>,
  usualRate?: number,
): PersonShare[] =>
  employeeData.map((row) => ({
    key: `${row.clientId}-${row.empNbr}`,
    firstName: row.empFirstName,
    lastName: row.empLastName,
    payrollNumber: row.empPrNbr,
    wages: row.empWages,
    wagesPercent: row.percentTotalWages,
    deferral: row.empDeferralDollar,
    deferralPercent: row.empDeferralPercent,
    matchPercent: row.employerMatchPercent,
    matchBefore: row.ytdMatch,
    matchAfter: row.finalMatch,
    testedMatch: row.empAhdErMatchAmt,
    rate:
      row.contributionPercentage === undefined ? usualRate : percentOf(row.contributionPercentage),
    total: totalIn(row),
    forfeited: row.empForfAllocAmt,
    funded: row.empAllocAmt,
    room: row.contrLimit415Rem,
    limit: row.controlLimit415,
    termInd: row.termInd,
    defaultFundInd: row.defaultFundInd,
    thMinMetInd: row.thMinMetInd,
    matchOverInd: row.matchOverInd,
    hceTestedAsNon: row.hceTestedAsNon,
  }));

/** Returns the totals of all employees, exact to the cent. */
export const totalsOf = (
  shares: readonly PersonShare[],
): Required<Pick<PersonShare, 'total' | 'forfeited' | 'funded' | 'testedMatch'>> => ({
  total: sumOf(shares.map(({ total }) => total)),
  forfeited: sumOf(shares.map(({ forfeited }) => forfeited)),
  funded: sumOf(shares.map(({ funded }) => funded)),
  testedMatch: sumOf(shares.map(({ testedMatch }) => testedMatch)),
});

/** Returns the totals of an allocation. If the service doesn't send them, the rows are added up. */
export function allocationTotals(
  allocation: Allocation,
): Required<Pick<PersonShare, 'total' | 'forfeited' | 'funded'>> {
  const addedUp = totalsOf(sharesIn(allocation));
  const { totalAmount: total = addedUp.total, forfeitureAmount: forfeited = addedUp.forfeited } =
    allocation;
  return { total, forfeited, funded: sumOf([total, -forfeited]) };
}

/** True if forfeitures cover the whole amount, so the employer's bank account isn't debited. */
export function isPaidByForfeitures(allocation: Allocation): boolean {
  const { total, funded } = allocationTotals(allocation);
  return total > 0 && funded === 0;
}

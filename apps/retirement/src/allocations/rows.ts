import { BigDecimal } from '@vandrel/framework/big-decimal';
import { sumOf } from '../shared/amounts';
import type { Allocation, AllocationRow } from '../shared/contribution-records';

/**
 * The part of an allocation that one employee gets, with the names that pages use. Values that the service leaves out are missing here,
 * too.
 */
export interface PersonShare extends Pick<AllocationRow, 'termInd' | 'defaultFundInd' | 'thMinMetInd' | 'matchOverInd' | 'hceTestedAsNon'> {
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
  /** The match before this allocation, and including it. */
  matchSoFar?: number;
  matchThen?: number;
  /** The employer match that counts for the tests. */
  testedMatch?: number;
  /** The allocation as a percentage of the employee's wages. */
  rate?: number;
  /** The employee's total: the part from forfeitures plus the part that the employer pays. */
  total?: number;
  forfeited?: number;
  funded?: number;
  /** The amount that can still be added this year, and the legal limit. */
  room?: number;
  limit?: number;
}

/** Uses decimal numbers, so that 0.07 is exactly 7 percent. */
const percentOf = (part: number): number => new BigDecimal(part).times(new BigDecimal(100)).asNumber();

/** Returns a row for each employee. `usualRate` is used if the service sends no percentage. */
export const sharesIn = ({ employeeData = [] }: Pick<Allocation, 'employeeData'>, usualRate?: number): PersonShare[] =>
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
    matchSoFar: row.ytdMatch,
    matchThen: row.finalMatch,
    testedMatch: row.empAhdErMatchAmt,
    rate: row.contributionPercentage === undefined ? usualRate : percentOf(row.contributionPercentage),
    total: row.empTotalAllocAmt ?? (row.empAllocAmt === undefined ? undefined : sumOf([row.empForfAllocAmt, row.empAllocAmt])),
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
export function sumsOf(allocation: Allocation): Required<Pick<PersonShare, 'total' | 'forfeited' | 'funded'>> {
  const ofRows = totalsOf(sharesIn(allocation));
  const { totalAmount: total = ofRows.total, forfeitureAmount: forfeited = ofRows.forfeited } = allocation;
  return { total, forfeited, funded: sumOf([total, -forfeited]) };
}

/** True if forfeitures cover the whole amount, so the employer's bank account isn't debited. */
export function isPaidByForfeitures(allocation: Allocation): boolean {
  const { total, funded } = sumsOf(allocation);
  return total > 0 && funded === 0;
}

import { BigDecimal } from '@vandrel/framework/big-decimal';
import { sumOf } from '../shared/amounts';
import type { Allocation, AllocationRow } from '../shared/contribution-records';

/** What somebody gets of an amount that is shared out, under the names that pages show it by. What the service leaves out is missing here, too. */
export interface PersonShare extends Pick<AllocationRow, 'termInd' | 'defaultFundInd' | 'thMinMetInd' | 'matchOverInd' | 'hceTestedAsNon'> {
  /** Names them among those of several companies. */
  key: string;
  firstName?: string;
  lastName?: string;
  payrollNumber?: string;
  wages?: number;
  /** Of everybody’s wages, in percent. */
  wagesPercent?: number;
  deferral?: number;
  deferralPercent?: number;
  matchPercent?: number;
  /** Before this allocation, and with it. */
  matchSoFar?: number;
  matchThen?: number;
  /** What the employer has matched, as tests count it. */
  testedMatch?: number;
  /** Of their wages, in percent. */
  rate?: number;
  /** All that they get: out of forfeitures, and what the employer funds. */
  total?: number;
  forfeited?: number;
  funded?: number;
  /** What may still be added to their account this year, and at most. */
  room?: number;
  limit?: number;
}

/** 0.07 is 7 percent, and not a little more. */
const percentOf = (part: number): number => new BigDecimal(part).times(new BigDecimal(100)).asNumber();

/** `usualRate`: of those for whom the service tells none. */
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

/** What they get together, to the cent. */
export const totalsOf = (
  shares: readonly PersonShare[],
): Required<Pick<PersonShare, 'total' | 'forfeited' | 'funded' | 'testedMatch'>> => ({
  total: sumOf(shares.map(({ total }) => total)),
  forfeited: sumOf(shares.map(({ forfeited }) => forfeited)),
  funded: sumOf(shares.map(({ funded }) => funded)),
  testedMatch: sumOf(shares.map(({ testedMatch }) => testedMatch)),
});

/** What an allocation comes to. The service adds it up itself, and may leave that out. */
export function sumsOf(allocation: Allocation): Required<Pick<PersonShare, 'total' | 'forfeited' | 'funded'>> {
  const ofRows = totalsOf(sharesIn(allocation));
  const { totalAmount: total = ofRows.total, forfeitureAmount: forfeited = ofRows.forfeited } = allocation;
  return { total, forfeited, funded: sumOf([total, -forfeited]) };
}

/** The employer’s bank account is left alone: it all comes out of forfeitures. */
export function isPaidByForfeitures(allocation: Allocation): boolean {
  const { total, funded } = sumsOf(allocation);
  return total > 0 && funded === 0;
}

import type { Participant } from '../shared/records';

/** Which loan a page is about, and whose: a number alone would find somebody else’s, too. */
export interface LoanContext extends Pick<Participant, 'employeeNumber'> {
  order: number;
}
export interface DistributionContext extends Pick<Participant, 'employeeNumber'> {
  distributionId: string;
  /** Names the page before it has come. */
  type?: string;
}

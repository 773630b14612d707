import { LoadedOrGone, type LoadedOrGoneProps } from '../shared/loaded-or-gone';
import type { Participant } from '../shared/records';

/** Which loan a page is about, and whose: a number alone would find somebody else’s, too. */
export interface LoanPageContext extends Pick<Participant, 'employeeNumber'> {
  order: number;
}
export interface DistributionPageContext extends Pick<Participant, 'employeeNumber'> {
  distributionId: string;
  /** Names the page before it has come. */
  type?: string;
}

interface ChosenOneProps<T> extends LoadedOrGoneProps<T> {
  employee: Participant;
  /** Whose it was when somebody chose it. */
  ownerNumber: number | undefined;
}

/** What a page was opened for, as long as it is there and belongs to the person whose page this is. */
export const OwnedRecord = <T,>({ employee, ownerNumber, find, ...props }: ChosenOneProps<T>) => (
  <LoadedOrGone find={async () => (ownerNumber === employee.employeeNumber ? find() : undefined)} {...props} />
);

import { Found, type FoundProps } from '../shared/found';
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

interface ChosenOneProps<T> extends FoundProps<T> {
  employee: Participant;
  /** Whose it was when somebody chose it. */
  owner: number | undefined;
}

/** What a page was opened for, as long as it is there and belongs to the person whose page this is. */
export const ChosenOne = <T,>({ employee, owner, find, ...props }: ChosenOneProps<T>) => (
  <Found find={async () => (owner === employee.employeeNumber ? find() : undefined)} {...props} />
);

import { LoadedOrGone, type LoadedOrGoneProps } from '../shared/loaded-or-gone';
import type { Participant } from '../shared/records';

/**
 * The loan that a page shows. It needs the employee, too, as loans of different employees can have
 * the same number.
 */
export interface LoanPageContext extends Pick<Participant, 'employeeNumber'> {
  order: number;
}
export interface DistributionPageContext extends Pick<Participant, 'employeeNumber'> {
  distributionId: string;
  /** Used for the title while the page loads. */
  type?: string;
}

interface OwnedRecordProps<T> extends LoadedOrGoneProps<T> {
  employee: Participant;
  /** The employee number of the record's owner when the user opened it. */
  ownerNumber: number | undefined;
}

/**
 * Loads the record that a page was opened for. It shows nothing if the user has selected another
 * employee in the meantime.
 */
export const OwnedRecord = <T,>({ employee, ownerNumber, find, ...props }: OwnedRecordProps<T>) => (
  <LoadedOrGone
    find={async () => (ownerNumber === employee.employeeNumber ? find() : undefined)}
    {...props}
  />
);

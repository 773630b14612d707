import type { Participant } from '../shared/records';

/** Returns the name of an employee for use in a sentence. */
export const shortNameOf = ({ firstName, lastName }: Participant): string =>
  firstName || lastName || '--';

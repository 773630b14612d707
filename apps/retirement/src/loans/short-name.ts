import type { Participant } from '../shared/records';

/** What a sentence about somebody calls them. */
export const shortNameOf = ({ firstName, lastName }: Participant): string => firstName || lastName || '--';

import type { Participant } from '../shared/records';

/** What a sentence about somebody calls them. */
export const calledIn = ({ firstName, lastName }: Participant): string => firstName || lastName || '--';

import { candidateService } from '../client';
import type { Subject } from '../opened/subject';
import type { Offer } from '../records';

export const offerKey = ({ caid, applicationId }: Subject) => ({ caid, applicationId });
/** What somebody has been offered, the latest first. */
export const offersOf = async (subject: Subject): Promise<Offer[]> =>
  (await candidateService.offers(offerKey(subject))).toSorted((one, other) => (one.created < other.created ? 1 : -1));

import { today } from '@vandrel/core/day';
import { isMissing, logAndSwallow } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { CANDIDATES_CHANGED, candidateService } from '../client';
import { offerStates } from '../codes';
import type { CandidateSubject } from '../opened/subject';
import type { Offer } from '../records';

export const offerKey = ({ caid, applicationId }: CandidateSubject) => ({ caid, applicationId });
/** The offers to a candidate, the latest first. */
export const loadOffers = async (subject: CandidateSubject): Promise<Offer[]> => {
  const offers = await candidateService.offers(offerKey(subject));
  return offers.toSorted((one, other) => (one.created < other.created ? 1 : -1));
};

/** True if the applicant hasn't answered in time. */
export const isLate = ({ state, answerBy = '' }: Offer): boolean =>
  state === offerStates.sent && answerBy !== '' && answerBy < today();
/** True while the applicant can still accept the offer. */
const isOpen = (offer: Offer) => offer.state === offerStates.sent && !isLate(offer);
/** True if the offer was accepted, or still can be. A candidate can have only one such offer. */
export const isOpenOrAccepted = (offer: Offer) =>
  offer.state === offerStates.accepted || isOpen(offer);
/** Returns no offers if the company's hiring service doesn't have any. */
export async function loadOpenOffers(subject: CandidateSubject): Promise<Offer[]> {
  const offers = await loadOffers(subject).catch((error) => {
    if (isMissing(error)) return [];
    throw error;
  });
  return offers.filter(isOpen);
}

/** Withdraws an offer. If the applicant has accepted it in the meantime, it stays. */
export async function withdrawOffer(subject: CandidateSubject, { id }: Offer): Promise<void> {
  const isInState = async (state: string) => {
    const offers = await loadOffers(subject);
    return offers.some((offer) => offer.id === id && offer.state === state);
  };
  const withdraw = () => candidateService.withdrawOffer({ ...offerKey(subject), offerId: id });
  const isAccepted = await isInState(offerStates.accepted);
  if (isAccepted) tellChange(CANDIDATES_CHANGED);
  else await new IdempotentRequest().send(withdraw, () => isInState(offerStates.withdrawn));
}

/**
 * Returns the accepted offer, or else the one that can still be accepted. Two colleagues may have
 * sent one each. Returns undefined if the request fails, because callers can work without an offer.
 */
export async function loadOpenOrAcceptedOffer(
  subject: CandidateSubject,
): Promise<Offer | undefined> {
  const offers = await loadOffers(subject).catch(logAndSwallow('What was offered can be typed.'));
  const accepted = offers?.find(({ state }) => state === offerStates.accepted);
  return accepted ?? offers?.find(isOpen);
}

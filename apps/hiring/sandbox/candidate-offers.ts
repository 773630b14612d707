import { isDay } from '@vandrel/core/day';
import { type Routes, refuse } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { canSeeAll } from '@vandrel/sandbox/services/landing';
import { isPlainObject, pick } from 'es-toolkit';
import { offerStates } from '../src/candidates/codes';
import type { Offer, OfferDraft } from '../src/candidates/records';
import { payPeriods } from '../src/job-board/codes';
import { offerAddress } from './candidate-offer-page';
import { type AreaRequest, aboutApplication } from './candidate-rights';
import type { CandidateBook, KeptOffer } from './candidates-book';
import { isOneOf, isRightPay } from './jobs-input';
import type { KeptApplication } from './postings-book';
import { faultsOf, refuseWith } from './postings-input';
import { permissionsOf } from './postings-rights';
import { lastStagesOf } from './preferences-actions';

const longest = 30_000;

const record = ({
  id,
  text,
  salary,
  startDate,
  answerBy,
  sentAt,
  state,
  requestId,
}: KeptOffer): Offer => ({
  id,
  created: new Date(sentAt).toISOString(),
  text,
  salary,
  startDate,
  answerBy,
  state,
  requestId,
});

/** An offer contains the future pay, so it needs the same rights as pay. */
function canReadOffers({ world, user, company }: AreaRequest, { hired }: KeptApplication): boolean {
  const { caid = company.caid } = hired ?? {};
  if (permissionsOf(user, company).enableFull && caid === company.caid) return true;
  return canSeeAll(world, user, caid, ['V1_PAYRATE_SALARY_AMOUNTS']);
}
function offersOf(asked: AreaRequest, application: KeptApplication): Offer[] {
  if (!canReadOffers(asked, application)) return refuse(403);
  return asked.book.offers
    .filter((offer) => offer.application === application)
    .toSorted((one, other) => other.sentAt - one.sentAt)
    .map(record);
}

function contentIn(asked: AreaRequest): OfferDraft {
  const { text = '', salary, startDate = '', answerBy }: Partial<OfferDraft> = asked.body ?? {};
  if (salary && (!isPlainObject(salary) || !isOneOf(payPeriods, salary.payPeriod)))
    return refuse(400, { reason: 'See `OfferDraft` in `apps/hiring/src/candidates/records`.' });
  const { today } = asked.company;
  const isToCome = (day: string) => isDay(day) && day >= today;
  const faults = faultsOf([
    [!`${text}`.trim(), 'text', 'HIRE531'],
    [`${text}`.length > longest, 'text', 'HIRE500', longest],
    [salary && !isRightPay(salary), 'salary', 'HIRE108'],
    [!isToCome(startDate), 'startDate', 'HIRE532'],
    [answerBy && !isToCome(answerBy), 'answerBy', 'HIRE533'],
  ]);
  if (faults.length > 0) return refuseWith(faults, asked);
  return {
    text: `${text}`,
    startDate,
    ...(salary && { salary: pick(salary, ['minimumPay', 'maximumPay', 'payPeriod']) }),
    ...(answerBy && { answerBy }),
  };
}

function send(asked: AreaRequest, application: KeptApplication): Offer {
  const { book, body, company, user, world } = asked;
  const known = findByRequestId(asked, body?.requestId, book.offers, ({ requestId }) => requestId);
  if (known) return record(known);
  const content = contentIn(asked);
  const offer: KeptOffer = {
    ...content,
    id: book.postings.newId('O'),
    application,
    sentAt: book.now(),
    state: offerStates.sent,
    sender: user.email,
    token: crypto.randomUUID(),
    requestId: body.requestId,
  };
  book.offers.push(offer);
  const { applicant, posting } = application;
  world.send({
    to: applicant.email,
    subject: `An offer from ${company.name}: ${posting.details.title}`,
    text: `Hello ${applicant.firstName}, read and answer it at ${offerAddress(company.caid, offer)}`,
  });
  return record(offer);
}

function withdraw(asked: AreaRequest, application: KeptApplication): Offer {
  const { book, parameters } = asked;
  const offer =
    book.offers.find(
      (one) => one.id === parameters['offerId'] && one.application === application,
    ) ?? refuse(404);
  offer.state = offerStates.withdrawn;
  return record(offer);
}

/** Withdraws open offers once an applicant is rejected, so that they can't accept them any more. */
export function withdrawOffersIfRejected(book: CandidateBook, application: KeptApplication): void {
  const { stage, posting } = application;
  const isRejected = stage.isFinal && stage !== lastStagesOf(posting.stages).hired;
  if (!isRejected) return;
  const openOffers = book.offers.filter(
    (offer) => offer.application === application && offer.state === offerStates.sent,
  );
  for (const offer of openOffers) offer.state = offerStates.withdrawn;
}

const offers = '/canman-rem/account/:caid/application/:applicationId/offer';
export const offerRoutes: Routes<'candidates'> = {
  [`GET ${offers}`]: aboutApplication(offersOf, 'change'),
  [`POST ${offers}`]: aboutApplication(send, 'hire'),
  [`POST ${offers}/:offerId/withdraw`]: aboutApplication(withdraw, 'hire'),
};

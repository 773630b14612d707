import { addDays, dayOf } from '@vandrel/core/day';
import type { Routes } from '@vandrel/sandbox/area';
import type { User } from '@vandrel/sandbox/world';
import type { FeedbackRequest, FeedbackTask, Rating, RatingDraft } from '../src/candidates/records';
import { refuseWith } from './candidate-messages';
import {
  type AreaRequest,
  aboutApplication,
  otherIndividuals,
  requestingIndividual,
} from './candidate-rights';
import { type CandidateBook, type KeptFeedbackRequest, ueidOf } from './candidates-book';
import type { KeptApplication, KeptRating } from './postings-book';
import { askFeedback } from './preferences-actions';

/** How many days a colleague has to give feedback. */
const daysToAnswer = 7;

const ratingRecord = (
  { user }: AreaRequest,
  { id, author, stars, comment, ratedAt }: KeptRating,
): Rating => ({
  id,
  author,
  created: new Date(ratedAt).toISOString(),
  isOwn: author.ueid === ueidOf(user),
  stars,
  ...(comment && { comment }),
});

function rate(asked: AreaRequest, { ratings }: KeptApplication): Rating {
  const { book, user, body } = asked;
  const { stars, comment = '' }: Partial<RatingDraft> = body ?? {};
  if (!stars || ![1, 2, 3, 4, 5].includes(stars))
    return refuseWith({ id: 'HIRE410', field: 'stars' }, asked);
  if (comment.length > 5000) return refuseWith({ id: 'HIRE407', field: 'comment' }, asked);
  const content = { stars, comment: comment.trim() || undefined };
  const ownRating = ratings.find(({ author }) => author.ueid === ueidOf(user));
  if (ownRating) {
    Object.assign(ownRating, content, { ratedAt: book.now() });
    return ratingRecord(asked, ownRating);
  }
  const rating = {
    ...content,
    id: book.postings.newId('S'),
    author: requestingIndividual(asked),
    ratedAt: book.now(),
  };
  ratings.push(rating);
  return ratingRecord(asked, rating);
}

const isDone = ({ application, individual }: KeptFeedbackRequest) =>
  application.ratings.some(({ author }) => author.ueid === individual.ueid);
const dates = ({ company }: AreaRequest, { requestedAt }: KeptFeedbackRequest) => ({
  requestedOn: new Date(requestedAt).toISOString(),
  dueDate: addDays(dayOf(requestedAt, company.zone), daysToAnswer),
});

const requests = (asked: AreaRequest, application: KeptApplication): FeedbackRequest[] =>
  asked.book.feedbackRequests
    .filter((request) => request.application === application)
    .map((request) => ({
      individual: request.individual,
      ...dates(asked, request),
      isDone: isDone(request),
    }));

function ask(asked: AreaRequest, application: KeptApplication): FeedbackRequest[] {
  const { book, body } = asked;
  const wanted: string[] = Array.isArray(body?.individuals) ? body.individuals : [];
  const eligible = otherIndividuals(asked);
  const chosen = [...new Set(wanted)].map((id) => eligible.find(({ ueid }) => ueid === id));
  if (wanted.length === 0 || chosen.includes(undefined))
    return refuseWith({ id: 'HIRE408', field: 'individuals' }, asked);
  const requestedBy = requestingIndividual(asked).displayText;
  for (const individual of chosen)
    askFeedback(book.postings, application, individual!, requestedBy);
  return requests(asked, application);
}

/**
 * Returns the user's open feedback requests. A request ends when the user has rated, when the
 * decision is made, or when the job is deleted.
 */
export function openFeedbackRequestsFor(user: User, book: CandidateBook): KeptFeedbackRequest[] {
  const applications = new Set(book.postings.applications);
  return book.feedbackRequests.filter((request) => {
    const { individual, application } = request;
    const isOpen = applications.has(application) && !application.stage.isFinal;
    return isOpen && individual.ueid === ueidOf(user) && !isDone(request);
  });
}

function tasks(asked: AreaRequest): FeedbackTask[] {
  return openFeedbackRequestsFor(asked.user, asked.book).map((request) => {
    const { id: applicationId, applicant, posting } = request.application;
    return {
      taskId: request.id,
      applicantId: applicant.id,
      applicationId,
      jobPostId: posting.id,
      candidateName: `${applicant.firstName} ${applicant.lastName}`,
      jobPostTitle: posting.details.title,
      requestedBy: request.requestedBy,
      ...dates(asked, request),
    };
  });
}

const applied = '/canman-rem/account/:caid/jobPosting/:jobPostId/applicant/:applicantId';
export const candidateRatingRoutes: Routes<'candidates'> = {
  [`GET ${applied}/rating`]: aboutApplication((asked, { ratings }) =>
    ratings
      .toSorted((one, other) => other.ratedAt - one.ratedAt)
      .map((rating) => ratingRecord(asked, rating)),
  ),
  [`POST ${applied}/rating`]: aboutApplication(rate, 'rate'),
  [`GET ${applied}/feedbackRequest`]: aboutApplication(requests, 'note'),
  [`POST ${applied}/feedbackRequest`]: aboutApplication(ask, 'note'),
  'GET /canman-rem/account/:caid/feedbackTask': tasks,
};

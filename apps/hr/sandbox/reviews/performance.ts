import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { area, type Routes, refuse, sandboxOnly } from '@vandrel/sandbox/area';
import { findByRequestId } from '@vandrel/sandbox/find-by-request-id';
import { type AnswerReshaper, reshapeByDefault } from '@vandrel/sandbox/other-forms';
import { cloneDeepWith } from 'es-toolkit';
import type { Answer, DeIdentified } from '../../src/data/records';
import { reviewStates, reviewStatuses } from '../../src/data/review-codes';
import type {
  QuestionTopic,
  Review,
  ReviewEmployee,
  RevieweeStatus,
  ReviewPosition,
  ReviewSummary,
  ScoringMethod,
} from '../../src/data/review-records';
import { assessmentRoutes } from '../assessments';
import { importRoutes } from '../imports';
import { namesOf, statusOf } from '../people-events';
import {
  type AreaRequest,
  revieweeStatuses,
  reviewRecord,
  scoringMethodsFor,
  summaryOf,
  unlessEmployee,
} from './answers';
import { questionLibrary } from './library';
import { timeOf } from './periods';
import { type KeptReview, ReviewBook } from './review-book';
import { reasonAgainst, throwRefusal } from './rules';

declare module '@vandrel/sandbox/world' {
  interface Books {
    'performance reviews': ReviewBook;
  }
}

const answer = <Content>(content: Content): Answer<Content> => ({ content });

/** Finds the review of a request. */
const withReview =
  (work: (asked: AreaRequest, review: KeptReview) => unknown) => (asked: AreaRequest) =>
    work(asked, asked.book.find(asked.parameters['reviewId']) ?? refuse(404));

function employees({ world, book, company, user, parameters }: AreaRequest): ReviewEmployee[] {
  const people = parameters['allStatus'] === 'true' ? book.people.everybody : company.people;
  const userIds = new Map(world.users.map(({ weid, guid }) => [weid, guid]));
  const workers = people
    .filter((person) => person.pay.type !== 'contractor' && isInAccessGroup(user, company, person))
    .map((person): ReviewEmployee => {
      const { hireDate } = book.people.factsOf(person);
      return {
        workerId: person.weid,
        userId: userIds.get(person.weid),
        ...namesOf(person),
        employeeId: person.employeeNumber || undefined,
        photoId: person.photoId,
        employmentStatus: statusOf(person),
        hireDate: hireDate && timeOf(hireDate),
      };
    });
  const onlyUsers = world.users.filter(
    ({ weid, kind, caids }) => !weid && kind !== 'staff' && caids.includes(company.caid),
  );
  const otherUsers = parameters['includeNonEmployeeUsers'] === 'true' ? onlyUsers : [];
  return [...workers, ...otherUsers.map((one) => ({ userId: one.guid, ...namesOf(one) }))];
}

const closed: readonly string[] = [
  reviewStatuses.complete,
  reviewStatuses.incomplete,
  reviewStatuses.imported,
];

const routes: Routes<'performance reviews'> = {
  // One sample company is de-identified: the personal data of its employees is hidden.
  'GET /rest_performancemanagement/companies/:caid/de-identified': ({ company }) =>
    answer<DeIdentified>({ isDeIdentified: company.caid === 'A10160' }),
  'GET /rest_performancemanagement/companies/:caid/worker': ({ book, user }) =>
    answer(book.people.find(user.weid)?.weid),

  'GET /rest_performancemanagement/companies/:caid/employees': unlessEmployee((asked) =>
    answer<ReviewEmployee[]>(employees(asked)),
  ),
  'GET /rest_performancemanagement/companies/:caid/positions': unlessEmployee(
    ({ book, company }) => {
      const { positions, positionOf } = book.places;
      return answer<Partial<ReviewPosition>[]>(
        positions.map(({ primaryId, name }) => ({
          positionEntId: primaryId.entityKey,
          title: name,
          ...sandboxOnly({
            workerIds: company.people
              .filter(
                (person) =>
                  person.pay.type !== 'contractor' &&
                  positionOf(person).primaryId.entityKey === primaryId.entityKey,
              )
              .map(({ weid }) => weid),
          }),
        })),
      );
    },
  ),
  'GET /rest_performancemanagement/companies/:caid/questions': unlessEmployee(({ language }) =>
    answer<QuestionTopic[]>(questionLibrary(language)),
  ),
  'GET /rest_performancemanagement/companies/:caid/reviews/:reviewId/scoring-methods':
    unlessEmployee((asked) =>
      answer<ScoringMethod[]>(
        scoringMethodsFor(asked, asked.book.find(asked.parameters['reviewId'])?.record),
      ),
    ),

  'GET /rest_performancemanagement/companies/:caid/reviews': unlessEmployee((asked) => {
    const { numberOfReviewsToReturn, reviewState } = asked.parameters;
    if (![reviewStates.active, reviewStates.closed].some((state) => state === reviewState))
      return refuse(400, { reason: 'Name a "reviewState".' });
    const isClosed = reviewState === reviewStates.closed;
    const found = asked.book.reviews
      .map((review) => summaryOf(asked, review))
      .filter(({ status }) => closed.includes(status!) === isClosed);
    return answer<ReviewSummary[]>(found.slice(0, Number(numberOfReviewsToReturn) || found.length));
  }),
  'POST /rest_performancemanagement/companies/:caid/reviews': unlessEmployee((asked) => {
    const known = findByRequestId(
      asked,
      asked.body.requestId,
      asked.book.reviews,
      ({ record }) => record.requestId,
    );
    if (known) return answer<Review>(reviewRecord(asked, known));
    const reason = reasonAgainst(asked.body);
    return reason
      ? throwRefusal(reason, asked)
      : answer<Review>(reviewRecord(asked, asked.book.add(asked.body)));
  }),
  'GET /rest_performancemanagement/companies/:caid/reviews/:reviewId': unlessEmployee(
    withReview((asked, review) => answer<Review>(reviewRecord(asked, review))),
  ),
  'PUT /rest_performancemanagement/companies/:caid/reviews/:reviewId': unlessEmployee(
    withReview((asked, review) => {
      const { book, body } = asked;
      const reason = reasonAgainst(body);
      if (reason) return throwRefusal(reason, asked);
      book.change(review, { ...body, requestId: review.record.requestId });
      return answer<Review>(reviewRecord(asked, review));
    }),
  ),
  'DELETE /rest_performancemanagement/companies/:caid/reviews/:reviewId': unlessEmployee(
    withReview(({ book, parameters }, review) =>
      book.remove(review, { withSeries: parameters['allReviewsInSeries'] === 'true' }),
    ),
  ),
  'GET /rest_performancemanagement/companies/:caid/reviews/:reviewId/assessment-statuses':
    unlessEmployee(
      withReview((asked, review) => answer<RevieweeStatus[]>(revieweeStatuses(asked, review))),
    ),
};

const millisecondsIn = (duration: string) => {
  const [days = 0, hours = 0, minutes = 0, seconds = 0] = duration.split(/[.:]/).map(Number);
  return (((days * 24 + hours) * 60 + minutes) * 60 + seconds) * 1000;
};
/**
 * Another form in which the service may answer: durations in milliseconds. A save may have no
 * response body.
 */
const inMilliseconds: AnswerReshaper = (given, address) => {
  if (/^(POST|PUT) .*\/(reviews|assessments)(\/\d+)?$/.test(address)) return undefined;
  const said = cloneDeepWith(given, (value, name) =>
    name === 'duration' && typeof value === 'string' ? millisecondsIn(value) : undefined,
  );
  return reshapeByDefault(said, address);
};

export const performance = area('performance reviews', {
  companyOf: ({ parameters }) => parameters['caid'] ?? parameters['caId'],
  canAsk: (_, { products }) => products.includes('HR'),
  book: (company, world) => new ReviewBook(company, world),
  routes: { ...routes, ...assessmentRoutes, ...importRoutes },
  reshapeAnswer: inMilliseconds,
  switches: ['HRC_SHOW_FINALIZED_REVIEWS_TOGGLE', 'HRC_HRO_REVIEW_HISTORY_TOGGLE'],
});

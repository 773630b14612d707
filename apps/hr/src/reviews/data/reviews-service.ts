import { asSearchText } from '@vandrel/core/search-text';
import {
  done,
  ensureDeleted,
  record,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { broadcast } from '@vandrel/framework/eventing';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { sortBy } from 'es-toolkit';
import { reviewStates } from '../../data/review-codes';
import type {
  QuestionTopic,
  Review,
  ReviewEmployee,
  RevieweeStatus,
  ReviewPosition,
  ReviewState,
  ReviewSummary,
  ScoringMethod,
} from '../../data/review-records';
import type { ReviewSetupData } from '../model/draft';
import { withReviewDefaults, withScoringMethodDefaults, withSummaryDefaults } from './defaults';

const base = '/rest_performancemanagement/companies/:caid';
const remote = restService(
  'quon.humanresources.remote.url',
  {
    list: rows(
      get<ReviewSummary>()(`${base}/reviews?numberOfReviewsToReturn=:limit?&reviewState=:state`),
    ),
    read: record(get<Review>()(`${base}/reviews/:reviewId`)),
    create: storedRecord(
      post<unknown, Review>()(`${base}/reviews?userSupervisorToggle=:userSupervisorToggle`),
    ),
    update: done(
      put<unknown, Review>()(
        `${base}/reviews/:reviewId?userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    remove: done(del()(`${base}/reviews/:reviewId?allReviewsInSeries=:allReviewsInSeries`)),
    statuses: rows(
      get<RevieweeStatus>()(
        `${base}/reviews/:reviewId/assessment-statuses?userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    methods: rows(get<ScoringMethod>()(`${base}/reviews/:reviewId/scoring-methods`)),
    employees: rows(
      get<ReviewEmployee>()(
        `${base}/employees?allStatus=:allStatus&includeNonEmployeeUsers=:includeNonEmployeeUsers&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    positions: rows(
      get<ReviewPosition>()(`${base}/positions?activePositionsOnly=:activePositionsOnly`),
    ),
    library: rows(get<QuestionTopic>()(`${base}/questions`)),
  },
  textsInUserLanguage,
);

/**
 * Tells the services whether supervisors count as users. The switch is read again for each request.
 */
const supervisorSwitch = () => ({
  userSupervisorToggle: isSwitchedOn('PERF_MGMT_USER_SUPERVISOR_TOGGLE'),
});

/** The event that a company's reviews have changed. It contains the company's ID. */
export const REVIEWS_CHANGED = 'vandrel.app.humanresources.reviews.changed';

async function allReviewsOf(caid: string): Promise<ReviewSummary[]> {
  const lists = await Promise.all(
    Object.values(reviewStates).map((state) => reviews.list(caid, state)),
  );
  return lists.flat();
}

export const reviews = {
  /** Active reviews include upcoming ones. */
  list: async (caid: string, state: ReviewState, limit?: number): Promise<ReviewSummary[]> => {
    const summaries = await remote.list({ caid, state, limit });
    return summaries.map(withSummaryDefaults);
  },
  read: async (caid: string, reviewId: number | string): Promise<Review> =>
    withReviewDefaults(await remote.read({ caid, reviewId }), caid),
  statuses: async (caid: string, reviewId: number | string): Promise<RevieweeStatus[]> => {
    const statuses = await remote.statuses({ caid, reviewId, ...supervisorSwitch() });
    return statuses.map((one) => ({
      ...one,
      assessments: one.assessments ?? [],
    }));
  },

  /**
   * Returns all employees, also those who have left. Users who aren't employees can be added.
   */
  employees: (
    caid: string,
    { includeNonEmployeeUsers = false }: { includeNonEmployeeUsers?: boolean } = {},
  ): Promise<ReviewEmployee[]> =>
    remote.employees({ caid, allStatus: true, includeNonEmployeeUsers, ...supervisorSwitch() }),

  /** Loads what the wizard needs. `reviewId` adds the scoring methods of a saved review. */
  async setupData(caid: string, reviewId = 0): Promise<ReviewSetupData> {
    const [employees, positions, library, methods] = await Promise.all([
      reviews.employees(caid),
      remote.positions({ caid, activePositionsOnly: true }),
      remote.library({ caid }),
      remote.methods({ caid, reviewId }),
    ]);
    const positionsWithDefaults = positions.map((position) => ({
      ...position,
      title: position.title ?? position.positionEntId,
      workerIds: position.workerIds ?? [],
    }));
    return {
      employees,
      positions: sortBy(positionsWithDefaults, [({ title }) => asSearchText(title)]),
      library: library.map((topic) => ({ ...topic, questions: topic.questions ?? [] })),
      methods: methods.map(withScoringMethodDefaults),
    };
  },
  async knownIds(caid: string): Promise<ReadonlySet<number>> {
    const allReviews = await reviews.list(caid, reviewStates.active);
    return new Set(allReviews.map(({ reviewId }) => reviewId));
  },

  create: (review: Review) => remote.create({ caid: review.caId, ...supervisorSwitch() }, review),
  update: (review: Review) =>
    remote.update({ caid: review.caId, reviewId: review.reviewId!, ...supervisorSwitch() }, review),
  async remove(
    caid: string,
    reviewId: number,
    { allReviewsInSeries = false }: { allReviewsInSeries?: boolean } = {},
  ): Promise<void> {
    const isStillThere = async () => {
      const remainingReviews = await allReviewsOf(caid);
      return remainingReviews.some((one) => one.reviewId === reviewId);
    };
    await ensureDeleted(remote.remove({ caid, reviewId, allReviewsInSeries }), isStillThere);
    reviews.tellChange(caid);
  },
  tellChange: (caid: string): void => broadcast(REVIEWS_CHANGED, caid),
};

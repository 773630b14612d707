import { asSearchText } from '@vandrel/core/search-text';
import {
  done,
  ensureDeleted,
  inLanguage,
  record,
  rows,
  storedRecord,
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
      get<ReviewSummary>()(`${base}/reviews?numberOfReviewsToReturn=:most?&reviewState=:state`),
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
  inLanguage,
);

/**
 * Tells the services whether supervisors count as users. The switch is read again for each request.
 */
const toggle = () => ({ userSupervisorToggle: isSwitchedOn('PERF_MGMT_USER_SUPERVISOR_TOGGLE') });

/** The event that a company's reviews have changed. It contains the company's ID. */
export const REVIEWS_CHANGED = 'vandrel.app.humanresources.reviews.changed';

const allOf = async (caid: string): Promise<ReviewSummary[]> =>
  (await Promise.all(Object.values(reviewStates).map((state) => reviews.list(caid, state)))).flat();

export const reviews = {
  /** Active reviews include upcoming ones. */
  list: async (caid: string, state: ReviewState, most?: number): Promise<ReviewSummary[]> => {
    const summaries = await remote.list({ caid, state, most });
    return summaries.map(withSummaryDefaults);
  },
  read: async (caid: string, reviewId: number | string): Promise<Review> =>
    withReviewDefaults(await remote.read({ caid, reviewId }), caid),
  statuses: async (caid: string, reviewId: number | string): Promise<RevieweeStatus[]> => {
    const statuses = await remote.statuses({ caid, reviewId, ...toggle() });
    return statuses.map((one) => ({
      ...one,
      assessments: one.assessments ?? [],
    }));
  },

  /**
   * Returns all employees, also those who have left. `withUsers` adds users who aren't employees.
   */
  employees: (caid: string, withUsers = false): Promise<ReviewEmployee[]> =>
    remote.employees({ caid, allStatus: true, includeNonEmployeeUsers: withUsers, ...toggle() }),

  /** Loads what the wizard needs. `reviewId` adds the scoring methods of a saved review. */
  async setupData(caid: string, reviewId = 0): Promise<ReviewSetupData> {
    const [employees, positions, library, methods] = await Promise.all([
      reviews.employees(caid),
      remote.positions({ caid, activePositionsOnly: true }),
      remote.library({ caid }),
      remote.methods({ caid, reviewId }),
    ]);
    const held = positions.map((one) => ({
      ...one,
      title: one.title ?? one.positionEntId,
      workerIds: one.workerIds ?? [],
    }));
    return {
      employees,
      positions: sortBy(held, [({ title }) => asSearchText(title)]),
      library: library.map((topic) => ({ ...topic, questions: topic.questions ?? [] })),
      methods: methods.map(withScoringMethodDefaults),
    };
  },
  async knownIds(caid: string): Promise<ReadonlySet<number>> {
    const allReviews = await reviews.list(caid, reviewStates.active);
    return new Set(allReviews.map(({ reviewId }) => reviewId));
  },

  create: (review: Review) => remote.create({ caid: review.caId, ...toggle() }, review),
  update: (review: Review) =>
    remote.update({ caid: review.caId, reviewId: review.reviewId!, ...toggle() }, review),
  async remove(caid: string, reviewId: number, allReviewsInSeries: boolean): Promise<void> {
    const look = async () => {
      const reviews = await allOf(caid);
      return reviews.some((one) => one.reviewId === reviewId);
    };
    await ensureDeleted(remote.remove({ caid, reviewId, allReviewsInSeries }), look);
    reviews.tellChange(caid);
  },
  tellChange: (caid: string): void => broadcast(REVIEWS_CHANGED, caid),
};

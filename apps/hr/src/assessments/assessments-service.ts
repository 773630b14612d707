import { standardFormatName } from '@vandrel/core/person-name';
import { done, inLanguage, optionalRecord, record, rows } from '@vandrel/framework/answers';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { serviceBase } from '@vandrel/framework/page';
import { get, openFile, put, restService } from '@vandrel/framework/rest-service';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { userInfo } from '@vandrel/framework/user';
import { countBy, orderBy, pick, uniq, uniqBy } from 'es-toolkit';
import type {
  AnsweredSection,
  AssessmentQuestions,
  AssessmentToAcknowledge,
  AssignedAssessment,
  CompletedAssessment,
  NewReviewer,
  PeerAssignment,
  PeersOfReviewee,
  RevieweeAssessment,
  RevieweeFilter,
  RevieweeReview,
  ReviewPerson,
} from '../data/assessments';
import { isDone } from '../data/review-codes';
import type { ReviewEmployee, ScoringMethod } from '../data/review-records';
import {
  withReviewDefaults,
  withScoringMethodDefaults,
  withSectionDefaults,
  withSummaryDefaults,
} from '../reviews/data/defaults';
import { reviews } from '../reviews/data/reviews-service';
import { dayIn } from '../reviews/model/local-time';

const entry = 'quon.humanresources.remote.url';
const base = '/rest_performancemanagement/companies/:caid';
const one = `${base}/assessments/:assessmentId` as const;

const remote = restService(
  entry,
  {
    toReview: rows(
      get<AssignedAssessment>()(
        `${base}/reviewer/assessments?dateFilter=:dateFilter&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    questions: record(get<AssessmentQuestions>()(`${one}/questions`)),
    method: optionalRecord(get<ScoringMethod>()(`${one}/scoring-method`)),
    /**
     * Needs all sections in their order. `isFinal` submits the assessment, which then needs every
     * score.
     */
    save: done(
      put<unknown, AnsweredSection[]>()(
        `${one}?isFinal=:isFinal&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    read: record(
      get<CompletedAssessment>()(
        `${one}?isHroReview=:isHroReview&revieweeWeid=:revieweeWeid&isPeer=:isPeer`,
      ),
    ),
    toAcknowledge: rows(
      get<AssessmentToAcknowledge>()(
        `${base}/reviewee/assessments?guid=:guid&needsAcknowledgmentOnly=:needsAcknowledgmentOnly&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    acknowledge: done(
      put<unknown, { finalComment: string }>()(
        `${one}/acknowledgment?userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    toChoose: rows(
      get<PeerAssignment>()(
        `${base}/peer-assignments?isUserSupervisorActive=:isUserSupervisorActive`,
      ),
    ),
    /** Needs one entry for each reviewee who has peers. */
    choose: done(
      put<unknown, PeersOfReviewee[]>()(
        `${base}/reviews/:reviewId/peers?isUserSupervisorActive=:isUserSupervisorActive`,
      ),
    ),
    of: rows(
      get<RevieweeAssessment>()(
        `${base}/reviewees/:revieweeId/assessments?reviewId=:reviewId&isHroReview=:isHroReview&isHroPeerReview=:isHroPeerReview&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    reviewsOf: rows(
      get<RevieweeReview>()(
        `${base}/reviewees/reviews?revieweeWeid=:revieweeWeid&dateFilter=:dateFilter&getHroReviews=:getHroReviews&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    handTo: done(
      put<unknown, NewReviewer>()(`${one}/reviewer?userSupervisorToggle=:userSupervisorToggle`),
    ),
    /** Lets the reviewers edit their submitted assessments again. */
    reopen: done(
      put<unknown, number[]>()(
        `${base}/reviews/:reviewId/reopen?revieweeID=:revieweeID&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
  },
  inLanguage,
);

const printPage =
  '/rest_performancemanagement/reviews/:reviewId/print?caId=:caid&aId=:assessmentId&isHroReview=:isHroReview&revieweeWeid=:revieweeWeid&isPeer=:isPeer';
const pages = restService(entry, { print: openFile(printPage) });
const printed = ({
  caid,
  reviewId,
  assessmentId,
  revieweeWeid = '',
  isHroReview = false,
  isPeer = false,
}: AssessmentKey) => ({
  caid,
  reviewId,
  assessmentId,
  revieweeWeid,
  isHroReview,
  isPeer,
});

const supervisors = () => isSwitchedOn('PERF_MGMT_USER_SUPERVISOR_TOGGLE');
const toggle = () => ({ userSupervisorToggle: supervisors() });
/** True if the company can see reviews from its former application. */
const hasHistory = () => isSwitchedOn('HRC_HRO_REVIEW_HISTORY_TOGGLE');
/** True if reviewees can acknowledge their reviews in this portal. */
export const isAcknowledged = (): boolean => isSwitchedOn('HRC_SHOW_FINALIZED_REVIEWS_TOGGLE');

/** Identifies an assessment. One from the former application is found by its reviewee. */
export interface AssessmentKey {
  caid: string;
  reviewId: number;
  assessmentId: number;
  revieweeWeid?: string;
  isHroReview?: boolean;
  isPeer?: boolean;
}

const nameOf = ({ firstName, lastName }: ReviewPerson) => standardFormatName(firstName, lastName);

/** Loads and saves assessments. Every change also reports that the reviews changed. */
export const assessments = {
  /**
   * Returns the assessments that the user has to fill in. Reviewees with the same name get their
   * employee number behind it.
   */
  async assignedAssessments(caid: string): Promise<AssignedAssessment[]> {
    const found = await remote.toReview({ caid, dateFilter: 'Active', ...toggle() });
    const all = found.map((one) => ({ ...one, reviewee: one.reviewee ?? {} }));
    const others = uniqBy(
      all.filter(({ reviewType }) => reviewType !== 'self').map(({ reviewee }) => reviewee),
      ({ weId }) => weId,
    );
    if (uniq(others.map(nameOf).filter(Boolean)).length === others.length) return all;
    const people =
      (await reviews
        .employees(caid)
        .catch(logAndSwallow('Whom to review is not known by name.'))) ?? [];
    const byId = new Map(people.map((one) => [one.workerId, one]));
    const named = (one: ReviewPerson) => ({
      ...pick(byId.get(one.weId) ?? {}, ['firstName', 'lastName', 'photoId']),
      ...one,
    });
    const shared = countBy(others.map(named), nameOf);
    return all.map((one) => {
      const reviewee = named(one.reviewee);
      const { employeeId } = byId.get(reviewee.weId) ?? {};
      if (!employeeId || (shared[nameOf(reviewee)] ?? 0) < 2) return { ...one, reviewee };
      return {
        ...one,
        reviewee: {
          ...reviewee,
          lastName: standardFormatName(reviewee.lastName, `(${employeeId})`),
        },
      };
    });
  },
  assessmentsToAcknowledge: async (caid: string): Promise<AssessmentToAcknowledge[]> => {
    const reviews = await remote.toAcknowledge({
      caid,
      guid: userInfo().guid,
      needsAcknowledgmentOnly: true,
      ...toggle(),
    });
    // An assessment without an ID can't be opened.
    return reviews.filter((one) => one.assessment?.assessmentId);
  },
  /** Returns the reviews for which the user chooses peers. */
  async peerAssignments(caid: string): Promise<PeerAssignment[]> {
    const assignments = await remote.toChoose({ caid, isUserSupervisorActive: supervisors() });
    const found = assignments.filter(({ review }) => review);
    return Promise.all(
      found.map(async (one) => {
        const review = withReviewDefaults(one.review, caid);
        const { reviewees } = review;
        if (
          reviewees.isAllEmployees ||
          (reviewees.WEIds.length > 0 && reviewees.positionEntIds.length === 0)
        )
          return { ...one, review };
        // The review is for whole positions, or the service didn't send its reviewees.
        const people =
          (await reviews
            .statuses(caid, review.reviewId!)
            .catch(logAndSwallow('Nobody knows who is reviewed.'))) ?? [];
        const WEIds = uniq([...reviewees.WEIds, ...people.map(({ weId }) => weId)]);
        return { ...one, review: { ...review, reviewees: { ...reviewees, WEIds } } };
      }),
    );
  },

  async questions(caid: string, assessmentId: number): Promise<AssessmentQuestions> {
    const found = await remote.questions({ caid, assessmentId });
    return { ...found, sections: withSectionDefaults(found.sections) };
  },
  /** Returns undefined if no question needs a score. */
  async scoringMethod(caid: string, assessmentId: number): Promise<ScoringMethod | undefined> {
    const found = await remote.method({ caid, assessmentId });
    return found && withScoringMethodDefaults(found);
  },
  async save(
    caid: string,
    assessmentId: number,
    sections: AnsweredSection[],
    isFinal: boolean,
  ): Promise<void> {
    await remote.save({ caid, assessmentId, isFinal, ...toggle() }, sections);
    reviews.tellChange(caid);
  },

  async read({
    caid,
    assessmentId,
    revieweeWeid = '',
    isHroReview = false,
    isPeer = false,
  }: AssessmentKey): Promise<CompletedAssessment> {
    const found = await remote.read({
      caid,
      assessmentId,
      revieweeWeid,
      isHroReview: isHroReview && hasHistory(),
      isPeer,
    });
    const { sections, scoringMethod, reviewee } = found;
    return {
      ...found,
      sections: withSectionDefaults(sections),
      scoringMethod: scoringMethod && withScoringMethodDefaults(scoringMethod),
      reviewee: { weId: revieweeWeid || undefined, ...reviewee },
    };
  },
  acknowledge: ({ caid, assessmentId }: AssessmentKey, finalComment: string) =>
    remote.acknowledge({ caid, assessmentId, ...toggle() }, { finalComment }),
  /**
   * If the response was lost, this checks whether the assessment was reopened, so that nobody
   * reopens it twice. Pass the same `entry` for each retry.
   */
  async reopen(
    { caid, reviewId, assessmentId }: AssessmentKey,
    revieweeID: string,
    entry: IdempotentRequest,
  ): Promise<void> {
    await entry.send(
      () => remote.reopen({ caid, reviewId, revieweeID, ...toggle() }, [assessmentId]),
      async () => {
        const allAssessments = await assessments.assessmentsOf(caid, revieweeID, reviewId);
        return allAssessments.some((one) => one.assessmentId === assessmentId && !isDone(one));
      },
    );
    reviews.tellChange(caid);
  },
  // The lists reload after each of the next two requests, even if it fails, because only the
  // response may have been lost.
  async reassign(
    caid: string,
    assessmentId: number,
    { workerId, userId }: ReviewEmployee,
  ): Promise<void> {
    await remote
      .handTo({ caid, assessmentId, ...toggle() }, { weid: workerId, userId })
      .finally(() => reviews.tellChange(caid));
  },
  async choosePeers(caid: string, reviewId: number, peers: PeersOfReviewee[]): Promise<void> {
    await remote
      .choose({ caid, reviewId, isUserSupervisorActive: supervisors() }, peers)
      .finally(() => reviews.tellChange(caid));
  },

  /** Returns all assessments of one reviewee in one review. */
  assessmentsOf: async (
    caid: string,
    revieweeId: string,
    reviewId: number,
    isHroReview = false,
    isHroPeerReview = false,
  ) => {
    const assessments = await remote.of({
      caid,
      revieweeId,
      reviewId,
      isHroReview: isHroReview && hasHistory(),
      isHroPeerReview,
      ...toggle(),
    });
    return assessments.map((one) => ({
      ...one,
      reviewee: { weId: revieweeId, ...one.reviewee },
    }));
  },
  /**
   * Returns the reviews of one employee, the latest first. `withFormer` adds those of the former
   * application.
   */
  async reviewsOf(
    caid: string,
    revieweeWeid: string,
    dateFilter: RevieweeFilter,
    withFormer = false,
  ): Promise<RevieweeReview[]> {
    const found = await remote.reviewsOf({
      caid,
      revieweeWeid,
      dateFilter,
      getHroReviews: withFormer && hasHistory(),
      ...toggle(),
    });
    return orderBy(
      found.map(withSummaryDefaults),
      [({ period }) => dayIn(period.startDate) ?? ''],
      ['desc'],
    );
  },

  print: (key: AssessmentKey) => pages.print(printed(key)),
  /** The address of the page to print, for an assessment that must be saved first. */
  printAddress: (key: AssessmentKey): string =>
    UrlMapper.buildUrl(`${serviceBase(entry)}${printPage}`, printed(key)),
};

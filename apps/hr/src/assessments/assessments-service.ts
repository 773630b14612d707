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
import { withReviewDefaults, withScoringMethodDefaults, withSectionDefaults, withSummaryDefaults } from '../reviews/data/defaults';
import { reviews } from '../reviews/data/reviews-service';
import { dayIn } from '../reviews/model/local-time';

const entry = 'quon.humanresources.remote.url';
const base = '/rest_performancemanagement/companies/:caid';
const one = `${base}/assessments/:assessmentId` as const;

const remote = restService(
  entry,
  {
    toReview: rows(
      get<AssignedAssessment>()(`${base}/reviewer/assessments?dateFilter=:dateFilter&userSupervisorToggle=:userSupervisorToggle`),
    ),
    questions: record(get<AssessmentQuestions>()(`${one}/questions`)),
    method: optionalRecord(get<ScoringMethod>()(`${one}/scoring-method`)),
    /** All sections in their order. With `isFinal` it is submitted, and no score may be missing. */
    save: done(put<unknown, AnsweredSection[]>()(`${one}?isFinal=:isFinal&userSupervisorToggle=:userSupervisorToggle`)),
    read: record(get<CompletedAssessment>()(`${one}?isHroReview=:isHroReview&revieweeWeid=:revieweeWeid&isPeer=:isPeer`)),
    toAcknowledge: rows(
      get<AssessmentToAcknowledge>()(
        `${base}/reviewee/assessments?guid=:guid&needsAcknowledgmentOnly=:needsAcknowledgmentOnly&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    acknowledge: done(put<unknown, { finalComment: string }>()(`${one}/acknowledgment?userSupervisorToggle=:userSupervisorToggle`)),
    toChoose: rows(get<PeerAssignment>()(`${base}/peer-assignments?isUserSupervisorActive=:isUserSupervisorActive`)),
    /** One for each who has any. */
    choose: done(put<unknown, PeersOfReviewee[]>()(`${base}/reviews/:reviewId/peers?isUserSupervisorActive=:isUserSupervisorActive`)),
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
    handTo: done(put<unknown, NewReviewer>()(`${one}/reviewer?userSupervisorToggle=:userSupervisorToggle`)),
    /** Their reviewers go on with them. */
    reopen: done(
      put<unknown, number[]>()(`${base}/reviews/:reviewId/reopen?revieweeID=:revieweeID&userSupervisorToggle=:userSupervisorToggle`),
    ),
  },
  inLanguage,
);

const printPage =
  '/rest_performancemanagement/reviews/:reviewId/print?caId=:caid&aId=:assessmentId&isHroReview=:isHroReview&revieweeWeid=:revieweeWeid&isPeer=:isPeer';
const pages = restService(entry, { print: openFile(printPage) });
const printed = ({ caid, reviewId, assessmentId, revieweeWeid = '', isHroReview = false, isPeer = false }: AssessmentKey) => ({
  caid,
  reviewId,
  assessmentId,
  revieweeWeid,
  isHroReview,
  isPeer,
});

const supervisors = () => isSwitchedOn('PERF_MGMT_USER_SUPERVISOR_TOGGLE');
const toggle = () => ({ userSupervisorToggle: supervisors() });
/** The company looks back on what its former application has kept. */
const hasHistory = () => isSwitchedOn('HRC_HRO_REVIEW_HISTORY_TOGGLE');
/** People say that they have read what was said of them. */
export const isAcknowledged = (): boolean => isSwitchedOn('HRC_SHOW_FINALIZED_REVIEWS_TOGGLE');

/** Which assessment. What the former application has kept is known by whom it is about. */
export interface AssessmentKey {
  caid: string;
  reviewId: number;
  assessmentId: number;
  revieweeWeid?: string;
  isHroReview?: boolean;
  isPeer?: boolean;
}

const nameOf = ({ firstName, lastName }: ReviewPerson) => standardFormatName(firstName, lastName);

/** What people say in a review. Whatever changes is told as a change of the reviews. */
export const assessments = {
  /** What the user has to fill in. Namesakes have their number behind their name. */
  async assignedAssessments(caid: string): Promise<AssignedAssessment[]> {
    const found = await remote.toReview({ caid, dateFilter: 'Active', ...toggle() });
    const all = found.map((one) => ({ ...one, reviewee: one.reviewee ?? {} }));
    const others = uniqBy(
      all.filter(({ reviewType }) => reviewType !== 'self').map(({ reviewee }) => reviewee),
      ({ weId }) => weId,
    );
    if (uniq(others.map(nameOf).filter(Boolean)).length === others.length) return all;
    const people = (await reviews.employees(caid).catch(logAndSwallow('Whom to review is not known by name.'))) ?? [];
    const byId = new Map(people.map((one) => [one.workerId, one]));
    const named = (one: ReviewPerson) => ({ ...pick(byId.get(one.weId) ?? {}, ['firstName', 'lastName', 'photoId']), ...one });
    const shared = countBy(others.map(named), nameOf);
    return all.map((one) => {
      const reviewee = named(one.reviewee);
      const { employeeId } = byId.get(reviewee.weId) ?? {};
      if (!employeeId || (shared[nameOf(reviewee)] ?? 0) < 2) return { ...one, reviewee };
      return { ...one, reviewee: { ...reviewee, lastName: standardFormatName(reviewee.lastName, `(${employeeId})`) } };
    });
  },
  /** What has been said of the user, and waits for them to say that they have read it. */
  assessmentsToAcknowledge: async (caid: string): Promise<AssessmentToAcknowledge[]> =>
    // Without its ids there is nothing to read.
    (await remote.toAcknowledge({ caid, guid: userInfo().guid, needsAcknowledgmentOnly: true, ...toggle() })).filter(
      (one) => one.assessment?.assessmentId,
    ),
  /** The reviews for which the user chooses peers. */
  async peerAssignments(caid: string): Promise<PeerAssignment[]> {
    const found = (await remote.toChoose({ caid, isUserSupervisorActive: supervisors() })).filter(({ review }) => review);
    return Promise.all(
      found.map(async (one) => {
        const review = withReviewDefaults(one.review, caid);
        const { reviewees } = review;
        if (reviewees.isAllEmployees || (reviewees.WEIds.length > 0 && reviewees.positionEntIds.length === 0)) return { ...one, review };
        // It is about whole positions, or the service doesn’t repeat about whom.
        const people = (await reviews.statuses(caid, review.reviewId!).catch(logAndSwallow('Nobody knows who is reviewed.'))) ?? [];
        const WEIds = uniq([...reviewees.WEIds, ...people.map(({ weId }) => weId)]);
        return { ...one, review: { ...review, reviewees: { ...reviewees, WEIds } } };
      }),
    );
  },

  async questions(caid: string, assessmentId: number): Promise<AssessmentQuestions> {
    const found = await remote.questions({ caid, assessmentId });
    return { ...found, sections: withSectionDefaults(found.sections) };
  },
  /** Where no question asks for a score, there is none. */
  async scoringMethod(caid: string, assessmentId: number): Promise<ScoringMethod | undefined> {
    const found = await remote.method({ caid, assessmentId });
    return found && withScoringMethodDefaults(found);
  },
  async save(caid: string, assessmentId: number, sections: AnsweredSection[], isFinal: boolean): Promise<void> {
    await remote.save({ caid, assessmentId, isFinal, ...toggle() }, sections);
    reviews.tellChange(caid);
  },

  async read({ caid, assessmentId, revieweeWeid = '', isHroReview = false, isPeer = false }: AssessmentKey): Promise<CompletedAssessment> {
    const found = await remote.read({ caid, assessmentId, revieweeWeid, isHroReview: isHroReview && hasHistory(), isPeer });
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
  /** Also where only the answer is lost: nobody may reopen it a second time. `entry` is kept for the next press. */
  async reopen({ caid, reviewId, assessmentId }: AssessmentKey, revieweeID: string, entry: IdempotentRequest): Promise<void> {
    await entry.send(
      () => remote.reopen({ caid, reviewId, revieweeID, ...toggle() }, [assessmentId]),
      async () =>
        (await assessments.assessmentsOf(caid, revieweeID, reviewId)).some((one) => one.assessmentId === assessmentId && !isDone(one)),
    );
    reviews.tellChange(caid);
  },
  // Of these two, lists ask also after a failure: only the answer may have been lost.
  /** Somebody else fills it in. */
  async reassign(caid: string, assessmentId: number, { workerId, userId }: ReviewEmployee): Promise<void> {
    await remote.handTo({ caid, assessmentId, ...toggle() }, { weid: workerId, userId }).finally(() => reviews.tellChange(caid));
  },
  async choosePeers(caid: string, reviewId: number, peers: PeersOfReviewee[]): Promise<void> {
    await remote.choose({ caid, reviewId, isUserSupervisorActive: supervisors() }, peers).finally(() => reviews.tellChange(caid));
  },

  /** All that belongs to one review of somebody. */
  assessmentsOf: async (caid: string, revieweeId: string, reviewId: number, isHroReview = false, isHroPeerReview = false) =>
    (await remote.of({ caid, revieweeId, reviewId, isHroReview: isHroReview && hasHistory(), isHroPeerReview, ...toggle() })).map(
      (one) => ({
        ...one,
        reviewee: { weId: revieweeId, ...one.reviewee },
      }),
    ),
  /** The reviews of one person, the latest first. `withFormer`: also those of the former application. */
  async reviewsOf(caid: string, revieweeWeid: string, dateFilter: RevieweeFilter, withFormer = false): Promise<RevieweeReview[]> {
    const found = await remote.reviewsOf({ caid, revieweeWeid, dateFilter, getHroReviews: withFormer && hasHistory(), ...toggle() });
    return orderBy(found.map(withSummaryDefaults), [({ period }) => dayIn(period.startDate) ?? ''], ['desc']);
  },

  print: (key: AssessmentKey) => pages.print(printed(key)),
  /** For what has to be stored before it is printed. */
  printAddress: (key: AssessmentKey): string => UrlMapper.buildUrl(`${serviceBase(entry)}${printPage}`, printed(key)),
};

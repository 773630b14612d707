import { standardFormatName } from '@vandrel/core/person-name';
import {
  done,
  optionalRecord,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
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
import type { Review, ReviewEmployee, ScoringMethod } from '../data/review-records';
import {
  withReviewDefaults,
  withScoringMethodDefaults,
  withSectionDefaults,
  withSummaryDefaults,
} from '../reviews/data/defaults';
import { reviews } from '../reviews/data/reviews-service';
import { dayIn } from '../reviews/model/local-time';

const serviceEntry = 'quon.humanresources.remote.url';
const base = '/rest_performancemanagement/companies/:caid';
const assessmentPath = `${base}/assessments/:assessmentId` as const;

const remote = restService(
  serviceEntry,
  {
    assignedAssessments: rows(
      get<AssignedAssessment>()(
        `${base}/reviewer/assessments?dateFilter=:dateFilter&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    questions: record(get<AssessmentQuestions>()(`${assessmentPath}/questions`)),
    scoringMethod: optionalRecord(get<ScoringMethod>()(`${assessmentPath}/scoring-method`)),
    /**
     * Needs all sections in their order. `isFinal` submits the assessment, which then needs every
     * score.
     */
    save: done(
      put<unknown, AnsweredSection[]>()(
        `${assessmentPath}?isFinal=:isFinal&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    read: record(
      get<CompletedAssessment>()(
        `${assessmentPath}?isHroReview=:isHroReview&revieweeWeid=:revieweeWeid&isPeer=:isPeer`,
      ),
    ),
    assessmentsToAcknowledge: rows(
      get<AssessmentToAcknowledge>()(
        `${base}/reviewee/assessments?guid=:guid&needsAcknowledgmentOnly=:needsAcknowledgmentOnly&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    acknowledge: done(
      put<unknown, { finalComment: string }>()(
        `${assessmentPath}/acknowledgment?userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    peerAssignments: rows(
      get<PeerAssignment>()(
        `${base}/peer-assignments?isUserSupervisorActive=:isUserSupervisorActive`,
      ),
    ),
    /** Needs one entry for each reviewee who has peers. */
    choosePeers: done(
      put<unknown, PeersOfReviewee[]>()(
        `${base}/reviews/:reviewId/peers?isUserSupervisorActive=:isUserSupervisorActive`,
      ),
    ),
    assessmentsOf: rows(
      get<RevieweeAssessment>()(
        `${base}/reviewees/:revieweeId/assessments?reviewId=:reviewId&isHroReview=:isHroReview&isHroPeerReview=:isHroPeerReview&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    reviewsOf: rows(
      get<RevieweeReview>()(
        `${base}/reviewees/reviews?revieweeWeid=:revieweeWeid&dateFilter=:dateFilter&getHroReviews=:getHroReviews&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    reassign: done(
      put<unknown, NewReviewer>()(
        `${assessmentPath}/reviewer?userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
    /** Lets the reviewers edit their submitted assessments again. */
    reopen: done(
      put<unknown, number[]>()(
        `${base}/reviews/:reviewId/reopen?revieweeID=:revieweeID&userSupervisorToggle=:userSupervisorToggle`,
      ),
    ),
  },
  textsInUserLanguage,
);

const printPage =
  '/rest_performancemanagement/reviews/:reviewId/print?caId=:caid&aId=:assessmentId&isHroReview=:isHroReview&revieweeWeid=:revieweeWeid&isPeer=:isPeer';
const pages = restService(serviceEntry, { print: openFile(printPage) });
const printParametersOf = ({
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

const isUserSupervisorActive = () => isSwitchedOn('PERF_MGMT_USER_SUPERVISOR_TOGGLE');
const supervisorSwitch = () => ({ userSupervisorToggle: isUserSupervisorActive() });
/** True if the company can see reviews from its former application. */
const hasHistory = () => isSwitchedOn('HRC_HRO_REVIEW_HISTORY_TOGGLE');
/** True if reviewees can acknowledge their reviews in this portal. */
export const canAcknowledgeReviews = (): boolean =>
  isSwitchedOn('HRC_SHOW_FINALIZED_REVIEWS_TOGGLE');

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

/** True if each reviewee has a name, and no two have the same. */
function areNamesClear(reviewees: readonly ReviewPerson[]): boolean {
  const names = uniq(reviewees.map(nameOf).filter(Boolean));
  return names.length === reviewees.length;
}

/**
 * Adds missing names of reviewees. Those with the same name get their employee number behind it.
 */
function withClearNames(
  assignedAssessments: readonly AssignedAssessment[],
  reviewees: readonly ReviewPerson[],
  employees: readonly ReviewEmployee[],
): AssignedAssessment[] {
  const employeesById = new Map(employees.map((one) => [one.workerId, one]));
  const withName = (reviewee: ReviewPerson): ReviewPerson => ({
    ...pick(employeesById.get(reviewee.weId) ?? {}, ['firstName', 'lastName', 'photoId']),
    ...reviewee,
  });
  const countByName = countBy(reviewees.map(withName), nameOf);
  const withClearName = (reviewee: ReviewPerson): ReviewPerson => {
    const named = withName(reviewee);
    const { employeeId } = employeesById.get(reviewee.weId) ?? {};
    const isShared = (countByName[nameOf(named)] ?? 0) > 1;
    if (!employeeId || !isShared) return named;
    return { ...named, lastName: standardFormatName(named.lastName, `(${employeeId})`) };
  };
  return assignedAssessments.map((one) => ({ ...one, reviewee: withClearName(one.reviewee) }));
}

/** Adds the reviewees if the review is for whole positions, or the service didn't send them. */
async function withReviewees(stored: Review, caid: string): Promise<Review> {
  const review = withReviewDefaults(stored, caid);
  const { isAllEmployees, WEIds, positionEntIds } = review.reviewees;
  const isComplete = isAllEmployees || (WEIds.length > 0 && positionEntIds.length === 0);
  if (isComplete) return review;
  const statuses = await reviews
    .statuses(caid, review.reviewId!)
    .catch(logAndSwallow('Nobody knows who is reviewed.'));
  const foundIds = (statuses ?? []).map(({ weId }) => weId);
  return { ...review, reviewees: { ...review.reviewees, WEIds: uniq([...WEIds, ...foundIds]) } };
}

/** Loads and saves assessments. Every change also reports that the reviews changed. */
export const assessments = {
  /**
   * Returns the assessments that the user has to fill in. Reviewees with the same name get their
   * employee number behind it.
   */
  async assignedAssessments(caid: string): Promise<AssignedAssessment[]> {
    const found = await remote.assignedAssessments({
      caid,
      dateFilter: 'Active',
      ...supervisorSwitch(),
    });
    const all = found.map((one) => ({ ...one, reviewee: one.reviewee ?? {} }));
    const ofOthers = all.filter(({ reviewType }) => reviewType !== 'self');
    const reviewees = uniqBy(
      ofOthers.map(({ reviewee }) => reviewee),
      ({ weId }) => weId,
    );
    if (areNamesClear(reviewees)) return all;
    const employees = await reviews
      .employees(caid)
      .catch(logAndSwallow('Whom to review is not known by name.'));
    return withClearNames(all, reviewees, employees ?? []);
  },
  async assessmentsToAcknowledge(caid: string): Promise<AssessmentToAcknowledge[]> {
    const found = await remote.assessmentsToAcknowledge({
      caid,
      guid: userInfo().guid,
      needsAcknowledgmentOnly: true,
      ...supervisorSwitch(),
    });
    // An assessment without an ID can't be opened.
    return found.filter((one) => one.assessment?.assessmentId);
  },
  /** Returns the reviews for which the user chooses peers. */
  async peerAssignments(caid: string): Promise<PeerAssignment[]> {
    const assignments = await remote.peerAssignments({
      caid,
      isUserSupervisorActive: isUserSupervisorActive(),
    });
    const withReview = assignments.filter(({ review }) => review);
    return Promise.all(
      withReview.map(async (one) => ({ ...one, review: await withReviewees(one.review, caid) })),
    );
  },

  async questions(caid: string, assessmentId: number): Promise<AssessmentQuestions> {
    const found = await remote.questions({ caid, assessmentId });
    return { ...found, sections: withSectionDefaults(found.sections) };
  },
  /** Returns undefined if no question needs a score. */
  async scoringMethod(caid: string, assessmentId: number): Promise<ScoringMethod | undefined> {
    const found = await remote.scoringMethod({ caid, assessmentId });
    return found && withScoringMethodDefaults(found);
  },
  async save(
    caid: string,
    assessmentId: number,
    sections: AnsweredSection[],
    { isFinal }: { isFinal: boolean },
  ): Promise<void> {
    await remote.save({ caid, assessmentId, isFinal, ...supervisorSwitch() }, sections);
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
    remote.acknowledge({ caid, assessmentId, ...supervisorSwitch() }, { finalComment }),
  /**
   * If the response was lost, this checks whether the assessment was reopened, so that nobody
   * reopens it twice. Pass the same `request` for each retry.
   */
  async reopen(
    { caid, reviewId, assessmentId }: AssessmentKey,
    revieweeID: string,
    request: IdempotentRequest,
  ): Promise<void> {
    const send = () =>
      remote.reopen({ caid, reviewId, revieweeID, ...supervisorSwitch() }, [assessmentId]);
    const isReopened = async () => {
      const assessmentsOfReviewee = await assessments.assessmentsOf(caid, revieweeID, reviewId);
      return assessmentsOfReviewee.some((one) => one.assessmentId === assessmentId && !isDone(one));
    };
    await request.send(send, isReopened);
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
      .reassign({ caid, assessmentId, ...supervisorSwitch() }, { weid: workerId, userId })
      .finally(() => reviews.tellChange(caid));
  },
  async choosePeers(caid: string, reviewId: number, peers: PeersOfReviewee[]): Promise<void> {
    await remote
      .choosePeers({ caid, reviewId, isUserSupervisorActive: isUserSupervisorActive() }, peers)
      .finally(() => reviews.tellChange(caid));
  },

  /** Returns all assessments of one reviewee in one review. */
  assessmentsOf: async (
    caid: string,
    revieweeId: string,
    reviewId: number,
    {
      isHroReview = false,
      isHroPeerReview = false,
    }: { isHroReview?: boolean; isHroPeerReview?: boolean } = {},
  ) => {
    const found = await remote.assessmentsOf({
      caid,
      revieweeId,
      reviewId,
      isHroReview: isHroReview && hasHistory(),
      isHroPeerReview,
      ...supervisorSwitch(),
    });
    return found.map((one) => ({
      ...one,
      reviewee: { weId: revieweeId, ...one.reviewee },
    }));
  },
  /**
   * Returns the reviews of one employee, the latest first. Those of the former application can be
   * added.
   */
  async reviewsOf(
    caid: string,
    revieweeWeid: string,
    dateFilter: RevieweeFilter,
    { includeFormer = false }: { includeFormer?: boolean } = {},
  ): Promise<RevieweeReview[]> {
    const found = await remote.reviewsOf({
      caid,
      revieweeWeid,
      dateFilter,
      getHroReviews: includeFormer && hasHistory(),
      ...supervisorSwitch(),
    });
    return orderBy(
      found.map(withSummaryDefaults),
      [({ period }) => dayIn(period.startDate) ?? ''],
      ['desc'],
    );
  },

  print: (key: AssessmentKey) => pages.print(printParametersOf(key)),
  /** The address of the page to print, for an assessment that must be saved first. */
  printAddress: (key: AssessmentKey): string =>
    UrlMapper.buildUrl(`${serviceBase(serviceEntry)}${printPage}`, printParametersOf(key)),
};

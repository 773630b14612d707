import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { userInfo } from '@vandrel/framework/user';
import { sortBy } from 'es-toolkit';
import type { RevieweeAssessment } from '../../data/assessments';
import { ownWeid } from '../../data/performance-service';
import { isDone, reviewerTypes } from '../../data/review-codes';
import type { ReviewEmployee } from '../../data/review-records';
import { REVIEWS_CHANGED, reviews } from '../../reviews/data/reviews-service';
import { isActive } from '../../reviews/model/draft';
import { isInCenter, openView } from '../../stage/open-view';
import type { ReadReviewFacts } from '../analytics';
import { assessments } from '../assessments-service';

export interface ReviewersDrawerContext {
  caid: string;
  selectedReview: ReadReviewFacts & {
    reviewId: number;
    revieweeWeId: string;
    name?: string;
    isHroReview?: boolean;
    isPeer?: boolean;
  };
  launchLocation?: 'hr';
}

const assessmentsIn = ({
  caid,
  selectedReview: { revieweeWeId, reviewId, isHroReview, isPeer },
}: ReviewersDrawerContext) =>
  assessments.assessmentsOf(caid, revieweeWeId, reviewId, {
    isHroReview,
    isHroPeerReview: isPeer,
  });

const leaverStatuses: readonly (string | undefined)[] = ['TERM', 'TERMINATED', 'TRANSFERRED'];
/** True for employees who have left. Employees on leave come back, and can sign in meanwhile. */
const hasLeft = ({ employmentStatus }: ReviewEmployee) => leaverStatuses.includes(employmentStatus);

/** Reviewers who aren't employees are found by their `userId`. */
function isReviewerOf(
  { workerId, userId }: ReviewEmployee,
  { reviewer }: RevieweeAssessment,
): boolean {
  if (!reviewer) return false;
  if (reviewer.weId) return workerId === reviewer.weId;
  return userId !== undefined && userId === reviewer.uuId;
}

/**
 * Controls the drawer with the assessments of one reviewee. Users who manage reviews can also
 * reassign them.
 */
export class ReviewersController {
  readonly messageArea = 'pr-inline-reviewers-drawer-error';
  readonly assessments = new Load(
    async (context: ReviewersDrawerContext) => {
      const [all, weid] = await Promise.all([
        assessmentsIn(context),
        ownWeid(context.caid).catch(Tracker.errors.log),
      ]);
      this.ownWeid = weid ?? undefined;
      return sortBy(all, [
        ({ reviewType }) => (reviewType ? reviewerTypes.indexOf(reviewType) : reviewerTypes.length),
      ]);
    },
    { follows: REVIEWS_CHANGED },
  );
  /**
   * Loads the users to whom an assessment can be reassigned. If this fails, the rest of the drawer
   * still works.
   */
  readonly candidates = new Load(async (caid: string) => {
    const employees = await reviews.employees(caid, { includeNonEmployeeUsers: true });
    const candidates = employees.filter(
      (one) => isActive(one) || (one.userId !== undefined && !hasLeft(one)),
    );
    return sortBy(candidates, [
      ({ lastName = '' }) => lastName.toLowerCase(),
      ({ firstName = '' }) => firstName.toLowerCase(),
    ]);
  });
  readonly drawer = new DrawerBase<ReviewersDrawerContext>();
  readonly reassigning = new Action(async (one: RevieweeAssessment, reviewer: ReviewEmployee) => {
    const context = this.drawer.context!;
    const send = () => assessments.reassign(context.caid, one.assessmentId!, reviewer);
    const isReassigned = async () => {
      const ofReviewee = await assessmentsIn(context);
      const current = ofReviewee.find(({ assessmentId }) => assessmentId === one.assessmentId);
      if (!current) return false;
      if (isReviewerOf(reviewer, current)) return true;
      // An assessment that was submitted meanwhile can't be reassigned.
      return isDone(current) && objection('reviews.changed');
    };
    await new IdempotentRequest({ isShared: true }).send(send, isReassigned);
    void toast(
      'vandrel.app.humanresources.performanceReview.reviewersDrawer.managerReview.reassign.toast.success.text',
    );
  }, this.messageArea);

  private ownWeid: string | undefined = undefined;

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => {
        const context = this.drawer.context!;
        void this.assessments.clearAndLoad(context);
        if (context.launchLocation)
          void this.candidates.clearAndLoad(context.caid).catch(Tracker.errors.log);
      },
    });
    return [this.assessments.end, this.candidates.end];
  }

  /** True if the user is the reviewer and can fill in the assessment now. */
  waitsForUser(assessment: RevieweeAssessment): boolean {
    const { reviewer, assessmentId, assessmentStatusId } = assessment;
    const isOpen = assessmentStatusId !== 'upcoming' && !isDone(assessment);
    if (!reviewer || assessmentId === undefined || !isOpen) return false;
    return reviewer.weId ? reviewer.weId === this.ownWeid : reviewer.uuId === userInfo().guid;
  }
  /** Closes the drawer if the HR Center is below it, because the questions open there. */
  async fillIn({ assessmentId }: RevieweeAssessment): Promise<void> {
    if (isInCenter()) await this.drawer.close();
    await openView('prAssessmentQuestionsView', `${assessmentId}`);
  }

  /** The users to whom the assessment can be reassigned: neither its reviewer nor the reviewee. */
  candidatesFor(assessment: RevieweeAssessment): readonly ReviewEmployee[] {
    return (this.candidates.value ?? []).filter(
      (one) => !isReviewerOf(one, assessment) && one.workerId !== assessment.reviewee.weId,
    );
  }
}

import { daysBetween, today } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { DeviceProfile } from '@vandrel/framework/device';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { dates } from '@vandrel/framework/kit/dates';
import { KnownRecord } from '@vandrel/framework/known-record';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual } from 'es-toolkit';
import type { CompletedAssessment } from '../../data/assessments';
import { ownWeid } from '../../data/performance-service';
import type { LocalTime, ReviewerType } from '../../data/review-records';
import { openOrShowError } from '../../notes/files';
import { explainReviewConflict } from '../../reviews/data/explain-review-conflict';
import { reviews } from '../../reviews/data/reviews-service';
import { dayIn } from '../../reviews/model/local-time';
import { assessmentAnalytics } from '../analytics';
import { type AssessmentKey, assessments, canAcknowledgeReviews } from '../assessments-service';
import { acknowledgmentDeadline, alertColor } from '../due';
import type { Key } from '../texts/en';

export interface AssessmentDrawerContext extends AssessmentKey {
  assessmentType?: ReviewerType;
  /** The title of the review. */
  title: string;
  /** The last day on which the assessment could be filled in. */
  endDate?: LocalTime;
  /** "hr" if the drawer was opened from the company's list of reviews. */
  launchLocation?: 'hr';
}

const answersIn = ({ sections }: CompletedAssessment) =>
  sections.flatMap(({ questions }) =>
    questions.map(({ score, writtenResponse }) => [score?.value, writtenResponse ?? '']),
  );

/** Controls the drawer with a completed assessment, which the reviewee can acknowledge here. */
export class AssessmentController {
  readonly record = new Load(async (context: AssessmentDrawerContext) => {
    const [found, weid] = await Promise.all([
      assessments.read(context),
      ownWeid(context.caid).catch(Tracker.errors.log),
    ]);
    this.ownWeid = weid ?? undefined;
    if (this.mayAcknowledge(found)) {
      const deadline = acknowledgmentDeadline(found);
      assessmentAnalytics.askedToAcknowledge(dates.day(deadline.day), alertColor(deadline));
    }
    return found;
  });
  readonly edit = new EditDrawer<{ finalComment: string }, AssessmentDrawerContext>({
    open: (context) => {
      void this.record.clearAndLoad(context);
      return { finalComment: '' };
    },
    save: ({ finalComment }, context) => this.acknowledge(context, finalComment.trim()),
    toast: 'assessments.acknowledged',
  });
  private readonly request = new IdempotentRequest();
  private readonly sentComment = new KnownRecord('');
  private ownWeid: string | undefined = undefined;

  connect(place: Place) {
    this.edit.connect(place);
    return this.record.end;
  }

  /** False in the phone app, which can't open a window for the page to print. */
  get mayPrint(): boolean {
    return !DeviceProfile.isNative;
  }
  mayAcknowledge(assessment: CompletedAssessment): boolean {
    const { may, needsAcknowledgment, acknowledgmentDate, reviewee } = assessment;
    if (!canAcknowledgeReviews() || acknowledgmentDate !== undefined) return false;
    const isAboutUser = reviewee.weId !== undefined && reviewee.weId === this.ownWeid;
    return may?.acknowledge ?? (needsAcknowledgment === true && isAboutUser);
  }
  /**
   * True if the user may reopen the assessment. If the service doesn't say, this is a guess, and
   * the request can still be refused.
   */
  mayReopen({ may, reviewee }: CompletedAssessment): boolean {
    if (!reviewee.weId) return false;
    const { launchLocation, isHroReview, endDate } = this.edit.context!;
    const isReviewOpen = (dayIn(endDate) ?? '') >= today();
    const isAboutUser = reviewee.weId === this.ownWeid;
    return may?.reopen ?? (launchLocation === 'hr' && !isHroReview && isReviewOpen && !isAboutUser);
  }

  readonly print = (): void => {
    assessmentAnalytics.print(this.record.value!);
    void openOrShowError(() => assessments.print(this.edit.context!));
  };

  /**
   * Lets the reviewer edit the assessment again. The drawer closes, because there is nothing to
   * read until then.
   */
  readonly reopen = (): Promise<void> =>
    this.edit.send(
      async (_, context) => {
        const record = this.record.value!;
        const sending = assessments.reopen(context, record.reviewee.weId!, this.request);
        await trackOutcome(sending, (isDone) => assessmentAnalytics.reopen(record, isDone));
      },
      {
        toast:
          'vandrel.app.humanresources.performanceReview.assessmentDrawer.content.assessmentReopened.toast.success.text' satisfies Key,
      },
    );

  /**
   * Throws if the assessment changed since the user read it, because it may have been reopened and
   * rewritten. Also throws if it was already acknowledged in another window.
   */
  private async mustBeUnchanged(context: AssessmentDrawerContext) {
    const current = await explainReviewConflict(assessments.read(context));
    const isAcknowledged = current.acknowledgmentDate !== undefined && !this.request.isInDoubt;
    const isUnchanged = isEqual(answersIn(current), answersIn(this.record.value!));
    if (!isAcknowledged && isUnchanged) return;
    this.record.value = current;
    throw objection(isAcknowledged ? 'assessments.acknowledgedBefore' : 'assessments.rewritten');
  }

  private async acknowledge(context: AssessmentDrawerContext, comment: string) {
    await this.mustBeUnchanged(context);
    const deadline = acknowledgmentDeadline(this.record.value!);
    const days = deadline.day ? daysBetween(today(), deadline.day) : 0;
    const report = (isDone: boolean) =>
      assessmentAnalytics.acknowledge(
        context.title,
        comment !== '',
        isDone,
        days,
        alertColor(deadline),
      );
    const send = () =>
      this.sentComment.send(comment, () =>
        explainReviewConflict(assessments.acknowledge(context, comment)),
      );
    const hasArrived = async () => {
      const current = await assessments.read(context);
      return current.acknowledgmentDate !== undefined;
    };
    await trackOutcome(this.request.send(send, hasArrived), report);
    reviews.tellChange(context.caid);
    // An earlier try was saved, with the comment of that try.
    if (this.sentComment.newest !== comment) throw objection('assessments.acknowledgedBefore');
  }
}

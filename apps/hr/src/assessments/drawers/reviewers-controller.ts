import { standardFormatName } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { onBroadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { listed } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import type { Place } from '@vandrel/framework/place';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { sortBy } from 'es-toolkit';
import type { RevieweeAssessment } from '../../data/assessments';
import { ownWeid } from '../../data/performance-service';
import { isDone, reviewerTypes } from '../../data/review-codes';
import type { ReviewAssessment, ReviewEmployee } from '../../data/review-records';
import { userGuid } from '../../notes/notes-service';
import { REVIEWS_CHANGED, reviews } from '../../reviews/data/reviews-service';
import { isActive } from '../../reviews/model/draft';
import { nameOf } from '../../reviews/model/name';
import { hasLeft, isReviewer, leaverWith } from '../../reviews/model/reviewer';
import { isInCenter, openView } from '../../stage/open-view';
import { assessments } from '../assessments-service';
import type { ReadReview } from '../reports';
import type { Key } from '../texts/en';

/** Whose part in which review. */
export interface ReviewersContext {
  caid: string;
  selectedReview: ReadReview & { reviewId: number; revieweeWeId: string; name?: string; isHroReview?: boolean; isPeer?: boolean };
  launchLocation?: 'hr';
}

const assessmentsIn = ({ caid, selectedReview: { revieweeWeId, reviewId, isHroReview, isPeer } }: ReviewersContext) =>
  assessments.of(caid, revieweeWeId, reviewId, isHroReview, isPeer);

/** Also where only the answer is lost. */
function handTo(
  { caid, selectedReview }: ReviewersContext,
  { assessmentId, reviewee }: ReviewAssessment,
  to: ReviewEmployee,
): Promise<void> {
  const isTheirs = async () =>
    (await assessments.of(caid, reviewee.weId!, selectedReview.reviewId)).some(
      (now) => now.assessmentId === assessmentId && isReviewer(to, now),
    );
  return new SingleEntry().send(() => assessments.handTo(caid, assessmentId!, to), isTheirs);
}

/** Whoever takes over what somebody has begun reads their answers. */
async function mayBeRead({ reviewer, assessmentStatusId }: RevieweeAssessment, to: ReviewEmployee): Promise<boolean> {
  if (!reviewer || assessmentStatusId !== 'inProgress') return true;
  return agreedTo({
    header: 'assessments.handOn.header' satisfies Key,
    text: 'assessments.handOn.text' satisfies Key,
    args: [standardFormatName(reviewer.firstName, reviewer.lastName), nameOf(to)],
    yes: 'assessments.handOn' satisfies Key,
  });
}

/** Who reviews somebody, how far they are, and, where somebody looks after the reviews, who else could. */
export class ReviewersController {
  readonly messages = 'pr-inline-reviewers-drawer-error';
  readonly found = new Load(async (context: ReviewersContext) => {
    const [all, weid] = await Promise.all([assessmentsIn(context), ownWeid(context.caid).catch(Tracker.errors.log)]);
    this.ownWeid = weid ?? undefined;
    return sortBy(all, [({ reviewType }) => (reviewType ? reviewerTypes.indexOf(reviewType) : reviewerTypes.length)]);
  });
  /** Without them nobody can take over, and the rest is here all the same. Who has left is among them. */
  readonly candidates = new Load(async (caid: string) =>
    sortBy(
      (await reviews.employees(caid, true)).filter((one) => isActive(one) || hasLeft(one) || one.userId !== undefined),
      [({ lastName = '' }) => lastName.toLowerCase(), ({ firstName = '' }) => firstName.toLowerCase()],
    ),
  );
  readonly drawer: DrawerBase<ReviewersContext> = new DrawerBase<ReviewersContext>();
  readonly handing = new Action(async (one: RevieweeAssessment, to: ReviewEmployee) => {
    const context = this.drawer.context!;
    const leaver = this.leaverWith(one);
    if (!(await mayBeRead(one, to))) return;
    await handTo(context, one, to);
    void inject(ToastFactory).showSimpleToast(
      'vandrel.app.humanresources.performanceReview.reviewersDrawer.managerReview.reassign.toast.success.text' satisfies Key,
    );
    if (leaver) await this.handOthers(leaver, to);
  }, this.messages);

  private ownWeid: string | undefined = undefined;

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => {
        const context = this.drawer.context!;
        void this.found.run(context);
        if (context.launchLocation) void this.candidates.run(context.caid).catch(Tracker.errors.log);
      },
    });
    return [this.found.end, this.candidates.end, onBroadcast(REVIEWS_CHANGED, () => void this.found.again())];
  }

  /** The user is the one who fills it in, and it can be begun. */
  waitsForUser({ reviewer, assessmentId, assessmentStatusId: status, ...one }: RevieweeAssessment): boolean {
    if (!reviewer || assessmentId === undefined || status === 'upcoming' || isDone({ ...one, assessmentStatusId: status })) return false;
    return reviewer.weId ? reviewer.weId === this.ownWeid : reviewer.uuId === userGuid();
  }
  /** On a page of the HR Center, which may be open below. */
  async fillIn({ assessmentId }: RevieweeAssessment): Promise<void> {
    if (isInCenter()) await this.drawer.close();
    await openView('prAssessmentQuestionsView', `${assessmentId}`);
  }

  /** Nobody who has left, nor who has it, nor the reviewed themselves. */
  candidatesFor(assessment: RevieweeAssessment): readonly ReviewEmployee[] {
    return (this.candidates.value ?? []).filter(
      (one) => !hasLeft(one) && !isReviewer(one, assessment) && one.workerId !== assessment.reviewee.weId,
    );
  }
  leaverWith = (assessment: ReviewAssessment) => leaverWith(this.candidates.value ?? [], assessment);

  /** Whatever else in this review waits for them, waits in vain, too. */
  private async handOthers(leaver: ReviewEmployee, to: ReviewEmployee): Promise<void> {
    const context = this.drawer.context!;
    const people = await reviews.statuses(context.caid, context.selectedReview.reviewId);
    const waiting = people.flatMap((person) =>
      person.assessments
        .filter((one) => one.reviewType === 'manager' && one.assessmentId !== undefined && !isDone(one) && isReviewer(leaver, one))
        .map((one) => ({ ...one, reviewee: { weId: person.weId }, name: nameOf(person) })),
    );
    const others = waiting.filter(({ reviewee }) => reviewee.weId !== to.workerId);
    if (others.length === 0) return;
    const isMeant = await agreedTo({
      header: 'assessments.handOthers.header' satisfies Key,
      text: 'assessments.handOthers.text' satisfies Key,
      args: [nameOf(leaver), listed(others.map(({ name }) => name)), nameOf(to)],
      yes: 'assessments.handOthers' satisfies Key,
    });
    if (!isMeant) return;
    for (const one of others) await handTo(context, one, to);
    void inject(ToastFactory).showSimpleToast('assessments.handOthers.done' satisfies Key);
  }
}

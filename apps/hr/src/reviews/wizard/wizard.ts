import { today } from '@vandrel/core/day';
import { httpStatusOf, objection, UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { makeObservable, observableRef, reaction } from 'mobx';
import { createContext, useContext } from 'react';
import type { Review, ReviewerType } from '../../data/review-records';
import { recordIdsIn } from '../../stage/entry';
import type { HrStage } from '../../stage/hr-stage';
import { reviewAnalytics, reviewTimings } from '../analytics/review-analytics';
import { reviewWizardAnalytics } from '../analytics/wizard-analytics';
import { kindWord, reviewFactsOf } from '../analytics/words';
import { type NewReviewSave, newReviewSave } from '../data/new-review-save';
import { reviews } from '../data/reviews-service';
import { copyOf, newReview, ReviewDraft } from '../model/draft';
import { dayIn } from '../model/local-time';
import type { Key } from '../texts/en';
import { activationFactsOf } from './activation';
import { type ReviewStepId, reviewSteps } from './steps';

const toasts = 'vandrel.app.humanresources.performance.performanceCreateNewReviewView.toast';

/**
 * Controls the wizard that creates, copies or changes a review. Its address contains "new", or a
 * review's ID as in "7", or "copy-7" for a copy.
 */
export class ReviewWizard {
  readonly views = reviewSteps(this);
  readonly steps = new Steps<ReviewStepId>({
    address: 'review',
    views: this.views,
    prepare: async ({ company }) => {
      if (this.draft?.review.caId !== company!.caid) await this.load(company!.caid);
    },
    isDirty: () => this.draft?.isDirty ?? false,
  });
  draft: ReviewDraft | undefined = undefined;
  /** The reviewer type whose questions are being edited. */
  editedReviewerType: ReviewerType | undefined = undefined;
  /** The running save of a step. Leaving the wizard waits for it. */
  runningSave: Promise<unknown> | undefined = undefined;
  private newReviewSave: NewReviewSave | undefined = undefined;
  private isFromSummary = false;

  constructor(private readonly stage: HrStage) {
    makeObservable(this, { draft: observableRef, editedReviewerType: observableRef });
  }

  connect(place: Place) {
    const tracking = reaction(
      () => this.steps.currentStep?.id,
      (to, from) => {
        if (to && from) this.reportMove(from, to);
      },
    );
    return [tracking, ...this.steps.connect(place)];
  }

  /** True if an existing review is changed. */
  get isStored(): boolean {
    return this.draft !== undefined && !this.draft.review.isNew;
  }

  async openQuestionsFor(type: ReviewerType): Promise<void> {
    const { review, chosenReviewerTypes } = this.draft!;
    this.editedReviewerType = type;
    this.isFromSummary = this.steps.currentStep?.id === 'summary';
    if (!this.isFromSummary)
      reviewWizardAnalytics.openQuestions(reviewFactsOf(review), type, chosenReviewerTypes);
    await this.steps.show('questions');
  }

  /** Saves the review. Rejects if it can't be confirmed that it was saved. */
  async save(button: string): Promise<Review> {
    this.steps.check();
    const draft = this.draft!;
    const review = draft.recordToSend();
    const { facts, counts } = activationFactsOf(draft);
    reviewWizardAnalytics.finish(reviewFactsOf(review), { ...facts, button });
    if (review.isNew) reviewTimings.endNew(review.title, counts);
    const report = (isDone: boolean) => {
      if (review.isNew) reviewTimings.endActivation(isDone, draft.daysUntilActive, counts);
    };
    try {
      await (review.isNew ? this.newReviewSave!.save(review) : this.update(draft));
      draft.markAsSaved();
      report(true);
      reviews.tellChange(review.caId);
      return review;
    } catch (error) {
      report(false);
      const isForbidden = httpStatusOf(error) === 403;
      if (!isForbidden && !this.newReviewSave!.isInDoubt) throw error;
      Tracker.errors.log(error);
      throw objection(isForbidden ? 'reviews.forbidden' : 'reviews.lost');
    }
  }

  private async update(draft: ReviewDraft) {
    const { caId, reviewId } = draft.review;
    await draft.update(() => reviews.read(caId, reviewId!), reviews.update);
  }

  async leave({ isNew, reviewId }: Review): Promise<void> {
    void toast(`${toasts}.${isNew ? 'created' : 'updated'}` satisfies Key);
    // Does nothing if the user has already left, perhaps for another company.
    if (!this.steps.company) return;
    if (isNew) await this.stage.open('prPerformanceView');
    else await this.stage.open('prIndividualReviewView', `${reviewId}`);
  }

  /** Saves an existing review from any step. */
  async saveHere(form: string, button: string): Promise<void> {
    if (!inject(FormManager).checkForm(form))
      throw new UserCancellationError('Something on this page is still missing.');
    const save = this.save(button);
    this.runningSave = save;
    const saved = await save.finally(() => {
      this.runningSave = undefined;
    });
    await this.leave(saved);
  }

  private async load(caid: string) {
    const { storedId, copiedId } = recordIdsIn(this.stage.steps.place.subjectId);
    const sourceId = copiedId ?? storedId;
    const [source, setupData, existingIds] = await Promise.all([
      sourceId === undefined ? undefined : reviews.read(caid, sourceId),
      reviews.setupData(caid, Number(sourceId ?? 0)),
      storedId === undefined ? reviews.knownIds(caid) : new Set<number>(),
    ]);
    let review = source ?? newReview(caid);
    if (source && copiedId) {
      const isOver = (dayIn(source.reviewPeriod.endDate) ?? '') < today();
      reviewAnalytics.copy(source, isOver);
      review = copyOf(source);
    }
    this.newReviewSave = newReviewSave(caid, existingIds);
    this.draft = new ReviewDraft(review, setupData);
  }

  private reportMove(from: ReviewStepId, to: ReviewStepId) {
    const { draft, isFromSummary, views } = this;
    if (!draft || to === 'questions' || from === 'questions') return;
    if (from === 'define' && to === 'summary') return;
    const { way } = this.steps;
    const isForward = way.indexOf(to) > way.indexOf(from);
    const { review } = draft;
    const { isCopy = false, schedules } = review;
    const kind = kindWord(schedules.scheduleType);
    reviewWizardAnalytics.turnTo(reviewFactsOf(review), {
      isCopy,
      isForward,
      kind,
      fromSummary: isFromSummary,
      from: views[from].analyticsName,
      to: views[to].analyticsName,
    });
    this.isFromSummary = false;
  }
}

export const ReviewWizardContext = createContext<ReviewWizard | undefined>(undefined);
export const useReviewWizard = (): ReviewWizard => useContext(ReviewWizardContext)!;
/** The draft always exists inside the steps of the wizard. */
export const useDraft = (): ReviewDraft => useReviewWizard().draft!;

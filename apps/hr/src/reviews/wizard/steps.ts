import type { StepView } from '@vandrel/framework/steps';
import type { Key } from '../texts/en';
import { defineFault, detailsFaults, timelineFault } from './faults';
import type { ReviewWizard } from './wizard';

export interface ReviewStep extends StepView<string> {
  text?: Key;
  /** As the reports of the way through the set-up name it. */
  analyticsName: string;
  /** As that of a review deleted from there does, where it differs. */
  analyticsSource?: string;
}

/** The way through a review’s set-up: another step is one row. */
export const reviewSteps = (wizard: ReviewWizard) =>
  ({
    type: {
      text: 'reviews.step.type',
      analyticsName: 'Type',
      load: () => import('./type-step').then(({ TypeStep }) => TypeStep),
      isPart: () => !wizard.isStored,
    },
    details: {
      text: 'reviews.step.details',
      analyticsName: 'Details',
      load: () => import('./details-step').then(({ DetailsStep }) => DetailsStep),
      faults: () => detailsFaults(wizard.draft!),
    },
    timeline: {
      text: 'reviews.step.timeline',
      analyticsName: 'Timeline',
      load: () => import('./timeline-step').then(({ TimelineStep }) => TimelineStep),
      faults: () => timelineFault(wizard.draft!),
    },
    define: {
      text: 'reviews.step.define',
      analyticsName: 'Define Review Overview',
      analyticsSource: 'Define',
      load: () => import('./define-step').then(({ DefineStep }) => DefineStep),
      faults: () => defineFault(wizard.draft!),
    },
    questions: {
      sideTripOf: 'define',
      analyticsName: 'Define Review',
      analyticsSource: 'Edit Questions: ',
      load: () => import('./questions-step').then(({ QuestionsStep }) => QuestionsStep),
      faults: () => defineFault(wizard.draft!, [wizard.editedReviewerType!]),
      isPart: () => wizard.draft!.chosenReviewerTypes.some((type) => type === wizard.editedReviewerType),
    },
    summary: {
      text: 'reviews.step.summary',
      analyticsName: 'Review',
      load: () => import('./summary-step').then(({ SummaryStep }) => SummaryStep),
    },
  }) as const satisfies Record<string, ReviewStep>;

export type ReviewStepId = keyof ReturnType<typeof reviewSteps>;

import type { StepView } from '@vandrel/framework/steps';
import type { Key } from '../texts/en';
import { defineFault, detailsFaults, timelineFault } from './faults';
import type { ReviewWizard } from './wizard';

export interface ReviewStep extends StepView<string> {
  text?: Key;
  analyticsName: string;
  /**
   * The name of the step when a review is deleted from it. Missing if it is the same as
   * `analyticsName`.
   */
  analyticsSource?: string;
}

/** The steps of the wizard. To add a step, add an entry. */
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
      isPart: () =>
        wizard.draft!.chosenReviewerTypes.some((type) => type === wizard.editedReviewerType),
    },
    summary: {
      text: 'reviews.step.summary',
      analyticsName: 'Review',
      load: () => import('./summary-step').then(({ SummaryStep }) => SummaryStep),
    },
  }) as const satisfies Record<string, ReviewStep>;

export type ReviewStepId = keyof ReturnType<typeof reviewSteps>;

import type { StepView } from '@vandrel/framework/steps';
import type { Key } from '../texts/en';
import { defineFault, detailsFaults, timelineFault } from './faults';
import type { ReviewWizard } from './wizard';

export interface ReviewStep extends StepView<string> {
  text?: Key;
  /** As the reports of the way through the set-up name it. */
  reported: string;
  /** As that of a review deleted from there does, where it differs. */
  source?: string;
}

/** The way through a review’s set-up: another step is one row. */
export const reviewSteps = (wizard: ReviewWizard) =>
  ({
    type: {
      text: 'reviews.step.type',
      reported: 'Type',
      load: () => import('./type-step').then(({ TypeStep }) => TypeStep),
      isPart: () => !wizard.isStored,
    },
    details: {
      text: 'reviews.step.details',
      reported: 'Details',
      load: () => import('./details-step').then(({ DetailsStep }) => DetailsStep),
      faults: () => detailsFaults(wizard.draft!),
    },
    timeline: {
      text: 'reviews.step.timeline',
      reported: 'Timeline',
      load: () => import('./timeline-step').then(({ TimelineStep }) => TimelineStep),
      faults: () => timelineFault(wizard.draft!),
    },
    define: {
      text: 'reviews.step.define',
      reported: 'Define Review Overview',
      source: 'Define',
      load: () => import('./define-step').then(({ DefineStep }) => DefineStep),
      faults: () => defineFault(wizard.draft!),
    },
    questions: {
      of: 'define',
      reported: 'Define Review',
      source: 'Edit Questions: ',
      load: () => import('./questions-step').then(({ QuestionsStep }) => QuestionsStep),
      faults: () => defineFault(wizard.draft!, [wizard.asked!]),
      isPart: () => wizard.draft!.reviewers.some((type) => type === wizard.asked),
    },
    summary: {
      text: 'reviews.step.summary',
      reported: 'Review',
      load: () => import('./summary-step').then(({ SummaryStep }) => SummaryStep),
    },
  }) as const satisfies Record<string, ReviewStep>;

export type StepId = keyof ReturnType<typeof reviewSteps>;

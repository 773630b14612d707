import type { StepView } from '@vandrel/framework/steps';
import type { PostingEditor } from './posting-editor';

export const postingSteps = (editor: PostingEditor) =>
  ({
    details: {
      text: 'posting.details',
      load: () => import('./details-step').then(({ DetailsStep }) => DetailsStep),
      faults: () => !editor.isDescribed,
    },
    workflow: {
      text: 'posting.process',
      load: () => import('./process-step').then(({ ProcessStep }) => ProcessStep),
    },
    boards: {
      text: 'posting.boards',
      load: () => import('./boards-step').then(({ BoardsStep }) => BoardsStep),
    },
    review: {
      text: 'posting.review',
      load: () => import('./review-step').then(({ ReviewStep }) => ReviewStep),
    },
  }) as const satisfies Record<string, StepView<string>>;

export type StepId = keyof ReturnType<typeof postingSteps>;

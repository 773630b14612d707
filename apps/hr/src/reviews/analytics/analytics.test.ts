import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { newReview } from '../model/draft';
import { reviewAnalytics } from './review-analytics';
import { questionAnalytics, reviewWizardAnalytics, scoringAnalytics } from './wizard-analytics';
import { questionSetupFactsOf, reviewFactsOf } from './words';

const review = newReview('A1');
const storedReview = { ...review, isNew: false, status: 'active' } as const;
const newReviewFacts = reviewFactsOf(review);
const storedReviewFacts = reviewFactsOf(storedReview);
const move = {
  isCopy: false,
  isForward: true,
  fromSummary: false,
  from: 'Details',
  to: 'Timeline',
  kind: 'Custom',
};

test.each<[string, () => void, action: string, record: object]>([
  [
    'the user goes to the next step (with two spaces)',
    () => reviewWizardAnalytics.turnTo(newReviewFacts, move),
    'Create New Review Type: Navigation',
    { label: 'Go  to Timeline' },
  ],
  [
    'the user goes back from the summary',
    () =>
      reviewWizardAnalytics.turnTo(storedReviewFacts, {
        ...move,
        isForward: false,
        fromSummary: true,
      }),
    'Edit Review Type: Navigation',
    {
      label: 'Go Back to Timeline',
      dimension147: 'Active',
      dimension170: 'Edit',
      dimension187: 'Instance',
    },
  ],
  [
    'no acknowledgment is requested',
    () => reviewWizardAnalytics.requestAcknowledgment(newReviewFacts, undefined),
    'Create New Review Type: Selections',
    {
      label: 'Do Not Request Employee Acknowledgment',
      dimension127: 'Request Acknowledgment within N/A days of being visible',
    },
  ],
  [
    'a scoring method is chosen for a saved review that doesn’t recur',
    () => scoringAnalytics.apply(questionSetupFactsOf(storedReview, 'self'), 3, 'Usual', false),
    'Edit Review Type: Selections',
    {
      dimension32:
        'Human Resources: Performance: Edit Review: Define Self Review: Scoring Options Drawer',
      dimension187: 'Never',
    },
  ],
  [
    'the score 0 is added (with the former value)',
    () => scoringAnalytics.includeZero(questionSetupFactsOf(review, 'peer'), 3, true),
    'Create New Review Type: Selections',
    { dimension170: 'Turn On', dimension172: 'Include Zero in Scoring: Disabled' },
  ],
  [
    'weights are turned on (without a colon)',
    () => questionAnalytics.weigh(questionSetupFactsOf(review, 'manager'), true),
    'Create New Review Type: Selections',
    { label: 'Enable Score Weighting', dimension172: 'Weighted Scoring Enabled' },
  ],
  [
    'a review is deleted from the list',
    () => reviewAnalytics.remove({ ...storedReviewFacts, scheduleType: 'monthly', source: 'List' }),
    'Delete Review Type: Confirm',
    { label: 'Open Review', dimension163: 'Anniversary Review' },
  ],
])('Analytics record that %s', (_, report, action, record) => {
  const fire = vi.spyOn(Tracker.events, 'fire').mockImplementation(() => undefined);
  report();
  expect(fire).toHaveBeenCalledWith(action, expect.objectContaining(record));
});

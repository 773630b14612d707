import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { newReview } from '../model/draft';
import { reviewAnalytics } from './review-analytics';
import { questionAnalytics, reviewWizardAnalytics, scoringAnalytics } from './wizard-analytics';
import { questionSetupFactsOf, reviewFactsOf } from './words';

const review = newReview('A1');
const stored = { ...review, isNew: false, status: 'active' } as const;
const fresh = reviewFactsOf(review);
const known = reviewFactsOf(stored);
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
    'forward, with two blanks',
    () => reviewWizardAnalytics.turnTo(fresh, move),
    'Create New Review Type: Navigation',
    { label: 'Go  to Timeline' },
  ],
  [
    'back from the summary',
    () => reviewWizardAnalytics.turnTo(known, { ...move, isForward: false, fromSummary: true }),
    'Edit Review Type: Navigation',
    {
      label: 'Go Back to Timeline',
      dimension147: 'Active',
      dimension170: 'Edit',
      dimension187: 'Instance',
    },
  ],
  [
    'no acknowledgment',
    () => reviewWizardAnalytics.requestAcknowledgment(fresh, undefined),
    'Create New Review Type: Selections',
    {
      label: 'Do Not Request Employee Acknowledgment',
      dimension127: 'Request Acknowledgment within N/A days of being visible',
    },
  ],
  [
    'a score chosen for a stored review that does not come back',
    () => scoringAnalytics.apply(questionSetupFactsOf(stored, 'self'), 3, 'Usual', false),
    'Edit Review Type: Selections',
    {
      dimension32:
        'Human Resources: Performance: Edit Review: Define Self Review: Scoring Options Drawer',
      dimension187: 'Never',
    },
  ],
  [
    'zero turned on, as it was before',
    () => scoringAnalytics.includeZero(questionSetupFactsOf(review, 'peer'), 3, true),
    'Create New Review Type: Selections',
    { dimension170: 'Turn On', dimension172: 'Include Zero in Scoring: Disabled' },
  ],
  [
    'weights turned on, without a colon',
    () => questionAnalytics.weigh(questionSetupFactsOf(review, 'manager'), true),
    'Create New Review Type: Selections',
    { label: 'Enable Score Weighting', dimension172: 'Weighted Scoring Enabled' },
  ],
  [
    'deleted from the list',
    () => reviewAnalytics.remove({ ...known, scheduleType: 'monthly', source: 'List' }),
    'Delete Review Type: Confirm',
    { label: 'Open Review', dimension163: 'Anniversary Review' },
  ],
])('Reports to analytics: %s', (_, report, action, record) => {
  const fire = vi.spyOn(Tracker.events, 'fire').mockImplementation(() => undefined);
  report();
  expect(fire).toHaveBeenCalledWith(action, expect.objectContaining(record));
});

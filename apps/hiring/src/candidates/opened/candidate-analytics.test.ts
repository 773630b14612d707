import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { ratingAnalytics } from '../ratings/rating-analytics';
import { candidateAnalytics } from './candidate-analytics';
import type { CandidateSubject } from './subject';

const subject: CandidateSubject = {
  ...{
    caid: 'A1',
    applicantId: '1',
    applicationId: '2',
    jobPostId: '3',
    name: 'Maya Sandwell',
    job: { id: '3' },
    status: 'New',
  },
  ...{ hasResume: true, hasCoverLetter: false, isFromTask: true },
};

test('an edited candidate is reported without the drawer, and a rating from a task without a count', () => {
  const fired = vi.spyOn(Tracker.events, 'fire');
  candidateAnalytics.edit(subject);
  ratingAnalytics.begin(false, subject, 4);
  const [edit, rate] = fired.mock.calls.map(([, record]) => record);
  expect(edit).toMatchObject({ dimension200: 'Edit Personal Details' });
  expect(edit).not.toHaveProperty('dimension107');
  expect(rate).toMatchObject({ dimension31: 'Hiring, Tasks' });
  expect(rate).not.toHaveProperty('dimension93');
});

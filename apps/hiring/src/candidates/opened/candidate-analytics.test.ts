import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { ratingAnalytics } from '../ratings/rating-analytics';
import { candidateAnalytics } from './candidate-analytics';
import type { CandidateSubject } from './subject';

const subject: CandidateSubject = {
  caid: 'A1',
  applicantId: '1',
  applicationId: '2',
  jobPostId: '3',
  name: 'Maya Sandwell',
  job: { id: '3' },
  status: 'New',
  hasResume: true,
  hasCoverLetter: false,
  isFromTask: true,
};

test('Editing a candidate is reported without the name of the drawer', () => {
  const fired = vi.spyOn(Tracker.events, 'fire');
  candidateAnalytics.edit(subject);
  const record = fired.mock.lastCall![1];
  expect(record).toMatchObject({ dimension200: 'Edit Personal Details' });
  expect(record).not.toHaveProperty('dimension107');
});

test('A rating from a task is reported without the number of ratings', () => {
  const fired = vi.spyOn(Tracker.events, 'fire');
  ratingAnalytics.begin(false, subject, 4);
  const record = fired.mock.lastCall![1];
  expect(record).toMatchObject({ dimension31: 'Hiring, Tasks' });
  expect(record).not.toHaveProperty('dimension93');
});

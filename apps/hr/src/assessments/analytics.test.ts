import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import type {
  CompletedAssessment,
  PeerAssignment,
  PeersOfReviewee,
  RevieweeAssessment,
} from '../data/assessments';
import { newReview } from '../reviews/model/draft';
import { assessmentAnalytics, peerAnalytics, performanceTileAnalytics } from './analytics';

const peerReview: PeerAssignment = {
  review: { ...newReview('A1'), title: 'Spring' },
  totalReviewees: 3,
};
const chosenPeers: PeersOfReviewee[] = [
  { revieweeWEId: 'W1', reviewers: { IsAllEmployees: false, WEIds: ['W2', 'W3'] } },
];
const completed: CompletedAssessment = {
  assessmentId: 1,
  reviewId: 2,
  reviewTitle: 'Spring',
  reviewType: 'manager',
  status: 'completed',
  needsAcknowledgment: false,
  reviewee: { weId: 'W1', firstName: '', lastName: '' },
  sections: [
    { name: '', questions: [{ isScoringRequired: true, isWrittenResponseRequired: true }] },
  ],
};
const peerAssessment: RevieweeAssessment = {
  assessmentId: 4,
  reviewType: 'peer',
  assessmentStatusId: 'completed',
  startDate: '2026-01-01',
  endDate: '2026-01-31',
  reviewee: { weId: 'W1' },
};
const ofPerson = {
  title: 'Spring',
  status: 'active',
  scheduleType: 'instance',
  isOfPerson: true,
} as const;
const tileFacts = { weid: 'W1', footer: 'All reviews' };

test.each<[string, () => void, action: string, ...records: object[]]>([
  [
    'chosen peers are saved',
    () => peerAnalytics.save(peerReview, false, chosenPeers, 'Owner'),
    'Assign Peer Reviewers: Save',
    {
      label: '1 of 3 Peers Assigned',
      dimension32: 'Human Resources: Performance: Assigned to Me: Assign Peer Reviewers',
      dimension35: 2,
      dimension38: 'Owner',
    },
  ],
  [
    'peers are applied to a reviewee (with two spaces)',
    () => peerAnalytics.applyPeople(peerReview, true, { chosen: 1 }, 9),
    'Assign Peer Reviewers: Selections',
    {
      dimension32: 'Human Resources: Performance:  Assign Peer Reviewers: Select Peers Flyout',
      dimension122: 'Search / Filter Present: No',
    },
  ],
  [
    'a peer assessment is read from an employee’s record',
    () => assessmentAnalytics.openReview(peerAssessment, [peerAssessment], ofPerson, 'Read'),
    'View Employee Performance Review Details',
    {
      category: 'Human Resources',
      label: 'Peer Review',
      dimension31: 'Human Resources, People',
      dimension167: 4,
    },
  ],
  [
    'reopening an assessment fails',
    () => assessmentAnalytics.reopen(completed, false),
    'Reopen Performance Review',
    {
      label: 'Manager',
      dimension33: 'Fail',
      dimension93: '1 Review Questions Displayed',
      dimension172: 'Weighted Scoring: Disabled',
    },
  ],
  [
    'a review is opened from a dashboard (two records)',
    () => performanceTileAnalytics.openDrawer(tileFacts, false),
    "View Person's Performance Reviews",
    { category: 'People', dimension05: 'PPL:2194:20201228', dimension147: 'Review in Progress' },
    { category: 'Human Resources', dimension05: 'PPL:2195:20201228' },
  ],
])('Analytics record that %s', (_, report, action, ...records) => {
  const fire = vi.spyOn(Tracker.events, 'fire');
  report();
  expect(fire.mock.calls).toEqual(
    records.map((record) => [action, expect.objectContaining(record)]),
  );
});

import { expect, test } from 'vitest';
import type { PeerAssignment } from '../../data/assessments';
import type { ReviewSchedule } from '../../data/review-records';
import { withReviewDefaults } from '../../reviews/data/defaults';
import { peerDays } from './peers-controller';

const weid = 'W1';
function daysOf(peer: ReviewSchedule, now: string, assessmentCreatedDate?: string) {
  const reviewPeriod = { startDate: '2026-01-01T00:00:00', endDate: '2026-12-31T00:00:00' };
  const chosen = [{ revieweeWEId: weid, assessmentCreatedDate, reviewers: { WEIdsStatuses: [] } }];
  const definitions = {
    peer: { sections: [], revieweeToReviewers: assessmentCreatedDate ? chosen : [] },
  };
  const review = withReviewDefaults(
    {
      reviewId: 7,
      reviewPeriod,
      schedules: { scheduleType: 'anniversaryYearly', peer },
      definitions,
    },
    'A',
  );
  const range = peerDays({ review } as PeerAssignment, weid, '2024-02-29', now);
  return `${range?.from} ${range?.to}`;
}

test.each([
  [
    'are after the anniversary',
    { relativeStart: 10, relativeEnd: 30 },
    '2026-01-05',
    undefined,
    '2026-03-11 2026-03-31',
  ],
  [
    'are before the anniversary',
    { relativeStart: -20, relativeEnd: -10 },
    '2026-01-05',
    undefined,
    '2026-02-09 2026-02-19',
  ],
  [
    'start today if the first day is past',
    { relativeStart: 10, relativeEnd: 30 },
    '2026-03-20',
    undefined,
    '2026-03-20 2026-04-09',
  ],
  [
    'start on the day on which the peers were chosen',
    { relativeStart: 10, relativeEnd: 30 },
    '2026-03-20',
    '2026-03-15',
    '2026-03-15 2026-04-04',
  ],
])('The days on which peers review an employee %s', (_, schedule, now, chosenOn, days) => {
  expect(daysOf(schedule, now, chosenOn)).toBe(days);
});

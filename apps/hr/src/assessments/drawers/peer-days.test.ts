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
    'after an anniversary, as a service says it',
    { relativeStart: 10, relativeEnd: 30 },
    '2026-01-05',
    undefined,
    '2026-03-11 2026-03-31',
  ],
  [
    'before it',
    { relativeStart: -20, relativeEnd: -10 },
    '2026-01-05',
    undefined,
    '2026-02-09 2026-02-19',
  ],
  [
    'from now on, once that has begun',
    { relativeStart: 10, relativeEnd: 30 },
    '2026-03-20',
    undefined,
    '2026-03-20 2026-04-09',
  ],
  [
    'from the day on which they were asked',
    { relativeStart: 10, relativeEnd: 30 },
    '2026-03-20',
    '2026-03-15',
    '2026-03-15 2026-04-04',
  ],
])('Calculates the review days of peers %s', (_, schedule, now, made, days) => {
  expect(daysOf(schedule, now, made)).toBe(days);
});

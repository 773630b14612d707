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

test.each<{
  title: string;
  schedule: object;
  today: string;
  chosenOn?: string;
  days: string;
}>([
  {
    title: 'are after the anniversary',
    schedule: { relativeStart: 10, relativeEnd: 30 },
    today: '2026-01-05',
    days: '2026-03-11 2026-03-31',
  },
  {
    title: 'are before the anniversary',
    schedule: { relativeStart: -20, relativeEnd: -10 },
    today: '2026-01-05',
    days: '2026-02-09 2026-02-19',
  },
  {
    title: 'start today if the first day is past',
    schedule: { relativeStart: 10, relativeEnd: 30 },
    today: '2026-03-20',
    days: '2026-03-20 2026-04-09',
  },
  {
    title: 'start on the day on which the peers were chosen',
    schedule: { relativeStart: 10, relativeEnd: 30 },
    today: '2026-03-20',
    chosenOn: '2026-03-15',
    days: '2026-03-15 2026-04-04',
  },
])('The days on which peers review an employee $title', ({ schedule, today, chosenOn, days }) => {
  expect(daysOf(schedule, today, chosenOn)).toBe(days);
});

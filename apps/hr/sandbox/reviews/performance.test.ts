import { addDays } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { countBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import type { Review, RevieweeStatus, ReviewSummary } from '../../src/data/review-records';
import { participation } from './periods';

const sandbox = sandboxPerTest('admin');
const reviews = '/rest_performancemanagement/companies/A10071/reviews';
const ask = (address: string, sent?: object, username = 'admin') =>
  sandbox.ask(username, address, sent);
const read = async (address: string, sent?: object) =>
  (await (await ask(address, sent)).json()).content;
const loadReviews = (state = 'Active'): Promise<ReviewSummary[]> =>
  read(`GET ${reviews}?reviewState=${state}`);
const loadReviewsTitled = async (title: string, state?: string) => {
  const reviews = await loadReviews(state);
  return reviews.filter((one) => one.title === title);
};
const passDays = (days: number) => sandbox.world.advanceClock(days * 86_400_000);

const schedule = { startDate: '2031-01-31T00:00:00', duration: '6.23:59:59' };
const section = {
  name: 'Work',
  questions: [{ questionId: 10, isScoringRequired: true, isWrittenResponseRequired: false }],
};
const review = (more: Partial<Review> = {}): Review => ({
  caId: 'A10071',
  title: 'How it went',
  description: '',
  isNew: true,
  status: 'upcoming',
  reviewPeriod: { startDate: '1/31/2031, 12:00:00 AM', endDate: '2/6/2031, 12:00:00 AM' },
  reviewees: { isAllEmployees: false, WEIds: ['W1000'], positionEntIds: [] },
  schedules: { scheduleType: 'instance', self: schedule, manager: schedule },
  definitions: { self: { sections: [section] }, manager: { sections: [section] } },
  reviewAdditionalReminders: [],
  ...more,
});

test('A new review that is sent twice is saved once if the service knows request IDs', async () => {
  const sent = review({ requestId: 'request-1' });
  const first = await read(`POST ${reviews}`, sent);
  const again = await read(`POST ${reviews}`, sent);
  expect(again.reviewId).toBe(first.reviewId);
  expect(await loadReviewsTitled('How it went')).toHaveLength(1);

  sandbox.conditions.add({ withoutSandboxOnly: true });
  await ask(`POST ${reviews}`, sent);
  expect(await loadReviewsTitled('How it went')).toHaveLength(2);
});

test('A review is saved even if the response is lost', async () => {
  sandbox.conditions.add({ address: '/reviews', status: 504, isDone: true, times: 1 });
  expect((await ask(`POST ${reviews}`, review())).status).toBe(504);
  expect(await loadReviewsTitled('How it went')).toHaveLength(1);
});

test('Assessments can be started from the first day of a review', async () => {
  sandbox.world.setClock('2031-01-30T12:00:00-05:00');
  const { reviewId } = await read(`POST ${reviews}`, review());
  const statuses = async () => {
    const [marisol]: RevieweeStatus[] = await read(
      `GET ${reviews}/${reviewId}/assessment-statuses`,
    );
    return marisol!.assessments.map(({ reviewType, reviewer, assessmentStatusId }) => [
      reviewType,
      reviewer?.weId,
      assessmentStatusId,
    ]);
  };
  expect(await statuses()).toEqual([
    ['self', 'W1000', 'upcoming'],
    ['manager', 'W1004', 'upcoming'],
  ]);
  passDays(1);
  expect(await statuses()).toEqual([
    ['self', 'W1000', 'notStarted'],
    ['manager', 'W1004', 'notStarted'],
  ]);
  passDays(7);
  expect((await loadReviewsTitled('How it went', 'Closed'))[0]?.status).toBe('incomplete');
});

test('A monthly review repeats at the end of each month until its end date', async () => {
  sandbox.world.setClock('2031-01-30T12:00:00-05:00');
  const schedules = {
    scheduleType: 'monthly',
    manager: schedule,
    recurrenceEndDate: '2031-04-01T00:00:00',
  } as const;
  await ask(`POST ${reviews}`, review({ schedules }));
  passDays(120);
  const found = await loadReviewsTitled('How it went', 'Closed');
  expect(found.map(({ schedules }) => schedules.manager!.startDate!.slice(0, 10))).toEqual([
    '2031-03-31',
    '2031-02-28',
    '2031-01-31',
  ]);
  await ask(`DELETE ${reviews}/${found[0]!.reviewId}?allReviewsInSeries=true`);
  expect(await loadReviewsTitled('How it went', 'Closed')).toEqual([]);
});

test.each([
  ['2020-02-29', '2031-01-01', '2031-03-01'],
  ['2020-02-29', '2032-01-01', '2032-02-29'],
  ['2020-02-29', '2031-03-01', '2032-02-29'],
  ['2020-05-05', '2031-06-01', '2032-05-05'],
  ['2031-02-01', '2031-01-01', undefined],
])(
  'An employee hired on %s is reviewed in the year from %s around %s',
  (hireDate, startDate, day) => {
    const around = { startDate, duration: 375, relativeStart: -5, relativeEnd: 10 };
    const yearly = review({
      reviewPeriod: { startDate },
      schedules: { scheduleType: 'anniversaryYearly', self: around },
    });
    expect(participation(yearly, 'self', hireDate)).toEqual(
      day && { from: addDays(day, -5), to: addDays(day, 10) },
    );
  },
);

test('A new-hire review includes only the employees hired during its period', async () => {
  const [{ reviewId }] = (await loadReviewsTitled('First ninety days')) as [ReviewSummary];
  const people: RevieweeStatus[] = await read(`GET ${reviews}/${reviewId}/assessment-statuses`);
  expect(people.map(({ assessments }) => assessments.length)).toEqual(people.map(() => 2));
  expect(people.map(({ weId }) => weId)).not.toContain('W1000');
  expect(people).not.toEqual([]);
});

test('More employees can be added to a review that has already started', async () => {
  const [{ reviewId }] = (await loadReviewsTitled('Craft and care')) as [ReviewSummary];
  const storedReview: Review = await read(`GET ${reviews}/${reviewId}`);
  const save = async (change: Partial<Review>) =>
    (await ask(`PUT ${reviews}/${reviewId}`, { ...storedReview, ...change })).status;
  const { reviewees } = storedReview;
  const schedules = {
    ...storedReview.schedules,
    self: { ...storedReview.schedules.self!, duration: '59.23:59:59' },
  };
  expect(await save({ reviewees: { ...reviewees, WEIds: ['W1007'] }, schedules })).toBe(200);
  const people: RevieweeStatus[] = await read(`GET ${reviews}/${reviewId}/assessment-statuses`);
  expect(people.find(({ weId }) => weId === 'W1007')?.assessments).toHaveLength(2);
  // Assessments that had already started end on the same day as all others.
  const own = people.flatMap(({ assessments }) =>
    assessments.filter(({ reviewType }) => reviewType === 'self'),
  );
  expect(new Set(own.map(({ endDate }) => endDate)).size).toBe(1);
  expect(await ask(`PUT ${reviews}/${reviewId}`, storedReview, 'employee')).toMatchObject({
    status: 403,
  });
});

test('The sample data has a review in every status', async () => {
  const all = [...(await loadReviews()), ...(await loadReviews('Closed'))];
  expect(Object.keys(countBy(all, ({ status }) => `${status}`)).sort()).toEqual([
    'active',
    'complete',
    'imported',
    'incomplete',
    'upcoming',
  ]);
});

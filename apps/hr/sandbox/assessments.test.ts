import { addDays } from '@vandrel/core/day';
import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type {
  AcknowledgmentResult,
  AnsweredSection,
  AssignedAssessment,
  CompletedAssessment,
  PeerAssignment,
  RevieweeReview,
} from '../src/data/assessments';
import type { Review } from '../src/data/review-records';

const sandbox = sandboxPerTest('admin');
const base = '/rest_performancemanagement/companies/A10071';
const ask = (username: string, address: string, sent?: object) =>
  sandbox.ask(username, address.replace(' ', ` ${base}`), sent);
async function read<T>(username: string, address: string, sent?: object): Promise<T> {
  const answer = await ask(username, address, sent);
  expect(`${address}: ${answer.status}`).toBe(`${address}: 200`);
  return (await answer.json()).content;
}
const statusOf = async (username: string, address: string, sent?: object) => {
  const answer = await ask(username, address, sent);
  return answer.status;
};

const marisol = 'W1000';
const today = () => sandbox.world.book('people', 'A10071').today;
function passDays(count: number) {
  sandbox.world.advanceClock(count * 86_400_000);
}

/**
 * Creates a review of Marisol by herself and by Tove. It starts today, and she can read it five
 * days later.
 */
async function createReview(): Promise<number> {
  const sections = [
    {
      name: 'Work',
      questions: [
        { text: 'How is it going?', isScoringRequired: true, isWrittenResponseRequired: false },
        { text: 'And else?', isScoringRequired: false, isWrittenResponseRequired: true },
      ],
    },
  ];
  const schedule = { startDate: today(), duration: '13.23:59:59' };
  const review: Partial<Review> = {
    caId: 'A10071',
    title: 'Talk about a year',
    description: '',
    reviewPeriod: { startDate: today(), endDate: addDays(today(), 14) },
    reviewees: { isAllEmployees: false, WEIds: [marisol], positionEntIds: [] },
    schedules: { scheduleType: 'instance', self: schedule, manager: schedule, peer: schedule },
    definitions: {
      self: { sections, scoringMethodId: 1 },
      manager: {
        sections,
        acknowledgmentPeriodValue: 7,
        effectiveVisibilityDate: addDays(today(), 5),
      },
      peer: { sections, scoringMethodId: 1, revieweeToReviewers: [] },
    },
    reviewAdditionalReminders: [],
  };
  const created = await read<Review>('admin', 'POST /reviews', review);
  return created.reviewId!;
}
async function assignedAssessmentOf(
  username: string,
  reviewId: number,
): Promise<AssignedAssessment | undefined> {
  const address = 'GET /reviewer/assessments?dateFilter=Active';
  const assigned = await read<AssignedAssessment[]>(username, address);
  return assigned.find((one) => one.reviewId === reviewId);
}
const answers = (value: number | undefined): Partial<AnsweredSection>[] => [
  {
    questions: [
      { score: value ? { value } : null },
      { writtenResponse: 'Well.' },
    ] as AnsweredSection['questions'],
  },
];

test('A review can be saved, submitted, read once it is released, acknowledged and reopened', async () => {
  const reviewId = await createReview();
  const { assessmentId } = (await assignedAssessmentOf('supervisor', reviewId))!;
  const address = `/assessments/${assessmentId}`;
  expect(await statusOf('employee', `GET ${address}/questions`)).toBe(403);

  await read('supervisor', `PUT ${address}?isFinal=false`, answers(undefined));
  expect(await statusOf('supervisor', `PUT ${address}?isFinal=true`, answers(undefined))).toBe(422);
  const { sections } = await read<{ sections: AnsweredSection[] }>(
    'supervisor',
    `GET ${address}/questions`,
  );
  expect(sections[0]!.questions[1]!.writtenResponse).toBe('Well.');
  expect(await statusOf('admin', `GET ${address}`)).toBe(403);
  await read('supervisor', `PUT ${address}?isFinal=true`, answers(4));
  expect(await assignedAssessmentOf('supervisor', reviewId)).toBe(undefined);

  const completed = await read<CompletedAssessment>('admin', `GET ${address}`);
  expect(completed.sections[0]!.questions[0]!.score).toMatchObject({ value: 4 });
  expect(await statusOf('colleague', `GET ${address}`)).toBe(403);
  expect(await statusOf('employee', `GET ${address}`)).toBe(403);
  const visibleResults = async () => {
    const ownReviews = `GET /reviewees/reviews?revieweeWeid=${marisol}&dateFilter=Active`;
    const reviews = await read<RevieweeReview[]>('employee', ownReviews);
    return reviews.find((one) => one.reviewId === reviewId)!.results;
  };
  expect(await visibleResults()).toEqual({});
  passDays(5);
  expect(await visibleResults()).toEqual({ manager: 80 });

  /** Returns the comment that is stored. */
  const acknowledge = async (finalComment: string) => {
    const acknowledgment = `PUT ${address}/acknowledgment`;
    const result = await read<AcknowledgmentResult>('employee', acknowledgment, { finalComment });
    return result.finalComment;
  };
  expect(await acknowledge('Thank you')).toBe('Thank you');

  const reopen = (username: string) =>
    statusOf(username, `PUT /reviews/${reviewId}/reopen?revieweeID=${marisol}`, [assessmentId]);
  expect(await reopen('employee')).toBe(403);
  expect(await reopen('admin')).toBe(204);
  await read('supervisor', `PUT ${address}?isFinal=true`, answers(5));
  expect(await acknowledge('')).toBe('Thank you');
  expect(await reopen('admin')).toBe(204);
  expect(await assignedAssessmentOf('supervisor', reviewId)).toMatchObject({
    status: 'inProgress',
  });
  expect(await statusOf('employee', `GET ${address}`)).toBe(403);
});

test('A supervisor chooses peers only for her own employees, who can’t read the peer reviews', async () => {
  const reviewId = await createReview();
  const choose = (username: string, WEIds: string[], revieweeWEId = marisol) =>
    ask(username, `PUT /reviews/${reviewId}/peers`, [
      { revieweeWEId, reviewers: { IsAllEmployees: false, WEIds } },
    ]);
  const assignments = await read<PeerAssignment[]>('supervisor', 'GET /peer-assignments');
  expect(assignments.find(({ review }) => review.reviewId === reviewId)).toMatchObject({
    totalReviewees: 1,
  });

  expect((await choose('cbennett', ['W1007'])).status).toBe(403);
  expect((await choose('supervisor', [marisol])).status).toBe(422);
  expect((await choose('supervisor', ['W1007', 'W1004'])).status).toBe(200);
  const { assessmentId } = (await assignedAssessmentOf('colleague', reviewId))!;
  await read('colleague', `PUT /assessments/${assessmentId}?isFinal=true`, answers(5));
  expect(await statusOf('employee', `GET /assessments/${assessmentId}`)).toBe(403);
});

test('A review can be reassigned to another reviewer, even to a user who isn’t an employee', async () => {
  const reviewId = await createReview();
  const { assessmentId } = (await assignedAssessmentOf('supervisor', reviewId))!;
  const { guid } = sandbox.world.users.find(({ username }) => username === 'admin')!;
  const reassignTo = (sent: object) =>
    statusOf('admin', `PUT /assessments/${assessmentId}/reviewer`, sent);
  expect(await reassignTo({ weid: marisol })).toBe(422);
  expect(await reassignTo({ userId: guid })).toBe(204);
  expect(await assignedAssessmentOf('supervisor', reviewId)).toBeUndefined();
  expect((await assignedAssessmentOf('admin', reviewId))?.assessmentId).toEqual(assessmentId);
});

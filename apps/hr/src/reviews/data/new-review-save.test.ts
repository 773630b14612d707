/*
 * Checks that saving a new review creates it exactly once, even if the answer is lost, the request
 * arrives late or the connection fails. The tests run `newReviewSave` against the sandbox service
 * and then compare the titles that the service lists. A fresh sandbox sign-in and a fresh save
 * object precede each test, and the save object must be kept between attempts, because it
 * remembers a doubtful one.
 */
import { RestOperationError } from '@vandrel/framework/errors';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test, vi } from 'vitest';
import { reviewStates } from '../../data/review-codes';
import type { Review, ScheduleType } from '../../data/review-records';
import { newReview } from '../model/draft';
import { startOfDayTimeOf } from '../model/local-time';
import { type NewReviewSave, newReviewSave } from './new-review-save';
import { reviews } from './reviews-service';

const caid = 'A10071';
const section = {
  sectionId: -1,
  name: '',
  questions: [{ questionId: 10, isScoringRequired: true, isWrittenResponseRequired: false }],
};
const review = (title: string, scheduleType: ScheduleType = 'instance'): Review => ({
  ...newReview(caid),
  title,
  reviewPeriod: {
    startDate: startOfDayTimeOf('2031-01-01'),
    endDate: startOfDayTimeOf('2031-12-31'),
  },
  reviewees: { isAllEmployees: true, WEIds: [], positionEntIds: [] },
  schedules: {
    scheduleType,
    self: {
      startDate: startOfDayTimeOf('2031-02-01'),
      duration: '9.23:59:59',
      relativeStart: 0,
      relativeEnd: 9,
    },
  },
  definitions: { self: { sections: [section] } },
});
/** The titles of the reviews that the test has saved. */
async function savedTitles() {
  const activeReviews = await reviews.list(caid, reviewStates.active);
  // Leaves out reviews that the sandbox may list besides those of the test, so test titles have to
  // start with "Mine".
  return activeReviews.map(({ title }) => title).filter((title) => /^Mine/.test(title));
}
/**
 * Imitates a gateway timeout: the caller gets an error, though the review may still reach the
 * service.
 */
const lostAnswer = () =>
  new RestOperationError('Gone.', {
    causedBy: { status: 504, data: '', headers: {}, xhrStatus: 'complete' },
  });

let visitor: ReturnType<typeof signInToSandbox>;
let save: NewReviewSave;
beforeEach(async () => {
  visitor = signInToSandbox('admin');
  // The known IDs are read before anything is saved, so that a review created later can be told
  // from the earlier ones.
  save = newReviewSave(caid, await reviews.knownIds(caid));
});

test.each<{ scheduleType: ScheduleType; knowsRequestIds: boolean }>([
  { scheduleType: 'instance', knowsRequestIds: true },
  { scheduleType: 'anniversaryYearly', knowsRequestIds: true },
  { scheduleType: 'newHire', knowsRequestIds: false },
  { scheduleType: 'monthly', knowsRequestIds: false },
])(
  'A new review of type $scheduleType is saved once after a lost response (service knows request IDs: $knowsRequestIds)',
  async ({ scheduleType, knowsRequestIds }) => {
    if (!knowsRequestIds) visitor.conditions.add({ withoutSandboxOnly: true });
    // Loses one answer. The single call of `save` below has to recover from that without creating
    // a second review.
    visitor.loseNextAnswer('/reviews', 504);
    await save.save(review('Mine', scheduleType));
    expect(await savedTitles()).toEqual(['Mine']);
  },
);

test('A review that arrives late, after it was changed and sent again, is saved once with the changes', async () => {
  let delayedReview: Review | undefined;
  // Keeps the review instead of sending it, so the test decides when it arrives.
  const create = vi.spyOn(reviews, 'create').mockImplementationOnce(async (sent) => {
    delayedReview = sent;
    throw lostAnswer();
  });
  await expect(save.save(review('Mine'))).rejects.toThrow();
  expect(save.isInDoubt).toBe(true);
  create.mockRestore();
  // Isn't awaited yet: the delayed review has to arrive while the second save is under way. In the
  // end, only the changed title may remain.
  const savingAgain = save.save(review('Mine, changed'));
  await reviews.create(delayedReview!);
  await savingAgain;
  expect(await savedTitles()).toEqual(['Mine, changed']);
});

test('A new review isn’t sent again until it is known whether the first one was saved', async () => {
  const reconnect = visitor.loseConnection('/reviews');
  await expect(save.save(review('Mine'))).rejects.toThrow();
  // Starts to watch after the first attempt, so the expectation concerns the second one alone.
  const create = vi.spyOn(reviews, 'create');
  await expect(save.save(review('Mine'))).rejects.toThrow();
  expect(create).not.toHaveBeenCalled();
  reconnect();
  await save.save(review('Mine'));
  expect(await savedTitles()).toEqual(['Mine']);
});

// The title is blank. A refusal is a definite answer, so the same save object can send the
// corrected review.
test('A refused review can be corrected and saved', async () => {
  await expect(save.save(review(' '))).rejects.toThrow();
  await save.save(review('Mine'));
  expect(await savedTitles()).toEqual(['Mine']);
});

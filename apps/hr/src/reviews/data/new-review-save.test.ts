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
const titles = async () =>
  (await reviews.list(caid, reviewStates.active))
    .map(({ title }) => title)
    .filter((title) => /^Mine/.test(title));
const lost = () =>
  new RestOperationError('Gone.', {
    causedBy: { status: 504, data: '', headers: {}, xhrStatus: 'complete' },
  });

let conditions: ReturnType<typeof signInToSandbox>['conditions'];
let once: NewReviewSave;
beforeEach(async () => {
  ({ conditions } = signInToSandbox('admin'));
  once = newReviewSave(caid, await reviews.knownIds(caid));
});

test.each<[ScheduleType, withoutOurs: boolean]>([
  ['instance', false],
  ['anniversaryYearly', false],
  ['newHire', true],
  ['monthly', true],
])(
  'A new review of type %s is saved once after a lost response (found by its content: %s)',
  async (scheduleType, withoutOurs) => {
    if (withoutOurs) conditions.add({ withoutSandboxOnly: withoutOurs });
    conditions.add({ address: '/reviews', status: 504, isDone: true, times: 1 });
    await once.save(review('Mine', scheduleType));
    expect(await titles()).toEqual(['Mine']);
  },
);

test('A review that arrives late, after it was changed and sent again, is saved once with the changes', async () => {
  let late: Review | undefined;
  const create = vi.spyOn(reviews, 'create').mockImplementationOnce(async (sent) => {
    late = sent;
    throw lost();
  });
  await expect(once.save(review('Mine'))).rejects.toThrow();
  expect(once.isInDoubt).toBe(true);
  create.mockRestore();
  const again = once.save(review('Mine, changed'));
  await reviews.create(late!);
  await again;
  expect(await titles()).toEqual(['Mine, changed']);
});

test('A new review isn’t sent again until it is known whether the first one was saved', async () => {
  conditions.add({ address: '/reviews', status: 504, isDone: true, times: 3 });
  await expect(once.save(review('Mine'))).rejects.toThrow();
  const create = vi.spyOn(reviews, 'create');
  await expect(once.save(review('Mine'))).rejects.toThrow();
  expect(create).not.toHaveBeenCalled();
  await once.save(review('Mine'));
  expect(await titles()).toEqual(['Mine']);
});

test('A refused review can be corrected and saved', async () => {
  await expect(once.save(review(' '))).rejects.toThrow();
  await once.save(review('Mine'));
  expect(await titles()).toEqual(['Mine']);
});

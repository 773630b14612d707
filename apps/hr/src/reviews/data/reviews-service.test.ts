import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { newReview } from '../model/draft';
import { reviews } from './reviews-service';

test('A review gets empty defaults for fields that the service omits', async () => {
  const { conditions } = signInToSandbox('admin');
  const { reviewAdditionalReminders: _, ...stored } = newReview('A10071');
  const answer = {
    ...stored,
    reviewId: 7,
    description: null,
    reviewees: { isAllEmployees: true, WEIds: null },
  };
  conditions.add({ address: '/reviews/7', body: { content: answer } });
  expect(await reviews.read('A10071', 7)).toMatchObject({
    description: '',
    reviewees: { isAllEmployees: true, WEIds: [], positionEntIds: [] },
    reviewAdditionalReminders: [],
  });
});

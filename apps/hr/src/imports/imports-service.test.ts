import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { reviews } from '../reviews/data/reviews-service';
import { imports } from './imports-service';

test('Removing an import file succeeds even if the remaining files can’t be loaded', async () => {
  const { conditions } = signInToSandbox('admin');
  const closedReviews = await reviews.list('A10071', 'Closed');
  const imported = closedReviews.find(({ title }) => title.startsWith('From the former system'))!;
  const review = await imports.read('A10071', imported.reviewId);
  const [removedFile, ...otherFiles] = review.imports!;
  conditions.add({ address: `/imports/${review.reviewId}`, status: 500, times: 1 });
  const updated = await imports.remove(review, removedFile!.id);
  expect(updated).toEqual({ ...review, imports: otherFiles });
});

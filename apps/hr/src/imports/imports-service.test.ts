import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { reviews } from '../reviews/data/reviews-service';
import { imports } from './imports-service';

test('Removing an import file succeeds even if the remaining files can’t be loaded', async () => {
  const { conditions } = signInToSandbox('admin');
  const imported = (await reviews.list('A10071', 'Closed')).find(({ title }) =>
    title.startsWith('From the former system'),
  )!;
  const review = await imports.read('A10071', imported.reviewId);
  const [gone, ...others] = review.imports!;
  conditions.add({ address: `/imports/${review.reviewId}`, status: 500, times: 1 });
  const left = await imports.remove(review, gone!.id);
  expect(left).toEqual({ ...review, imports: others });
});

import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { Note } from './data/notes';
import { reviewStates } from './data/review-codes';
import { goals } from './goals/goals-service';
import { notes } from './notes/notes-service';
import { reviews } from './reviews/data/reviews-service';

const marisol = { ssoCaid: 'A10071', weid: 'W1000' };

test.each([
  ['goal', async () => (await goals.list(marisol)).map((one) => () => goals.remove(one))],
  [
    'note',
    async () => ((await notes.list(marisol)) as Note[]).map((one) => () => notes.remove(one)),
  ],
  [
    'review',
    async () =>
      (await reviews.list('A10071', reviewStates.active)).map(
        ({ reviewId }) =>
          () =>
            reviews.remove('A10071', reviewId, false),
      ),
  ],
])('A %s isn’t reported as deleted if the service can’t delete it', async (_, removalsOf) => {
  const { fetch } = signInToSandbox('supervisor');
  const [remove] = await removalsOf();
  const answer = fetch.getMockImplementation()!;
  // Requests for single records fail, too, so the services can't tell whether one was deleted.
  const isUnknown = (address: unknown, method = 'GET') =>
    method === 'DELETE' || /\/(goals|logs|reviews)\/(?!company)\w+/.test(`${address}`);
  fetch.mockImplementation(async (address, init) =>
    isUnknown(address, init?.method) ? new Response(null, { status: 404 }) : answer(address, init),
  );
  await expect(remove!()).rejects.toMatchObject({ causedBy: { status: 404 } });
});

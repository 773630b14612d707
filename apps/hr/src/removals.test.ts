import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import type { Note } from './data/notes';
import { reviewStates } from './data/review-codes';
import { goals } from './goals/goals-service';
import { notes } from './notes/notes-service';
import { reviews } from './reviews/data/reviews-service';

const marisol = { ssoCaid: 'A10071', weid: 'W1000' };

/** Each entry finds a record, and returns the function that deletes it. */
const removalOf = {
  async goal() {
    const [goal] = await goals.list(marisol);
    return () => goals.remove(goal!);
  },
  async note() {
    const [note] = (await notes.list(marisol)) as Note[];
    return () => notes.remove(note!);
  },
  async review() {
    const [review] = await reviews.list('A10071', reviewStates.active);
    return () => reviews.remove('A10071', review!.reviewId);
  },
};

test.each(['goal', 'note', 'review'] as const)(
  'A %s isn’t reported as deleted if the service can’t delete it',
  async (kind) => {
    const { fetch } = signInToSandbox('supervisor');
    const remove = await removalOf[kind]();
    const respond = fetch.getMockImplementation()!;
    // Requests for single records fail, too, so the services can't tell whether one was deleted.
    const isForOneRecord = (address: unknown) =>
      /\/(goals|logs|reviews)\/(?!company)\w+/.test(`${address}`);
    fetch.mockImplementation(async (address, init) =>
      init?.method === 'DELETE' || isForOneRecord(address)
        ? new Response(null, { status: 404 })
        : respond(address, init),
    );
    await expect(remove()).rejects.toMatchObject({ causedBy: { status: 404 } });
  },
);

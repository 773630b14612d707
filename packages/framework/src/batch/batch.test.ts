import { expect, test, vi } from 'vitest';
import { RestOperationError } from '../errors/errors';
import { Tracker } from '../tracking/tracking';
import { batch } from './batch';

test('what fails stops no other, and is all that another run does', async () => {
  vi.spyOn(Tracker.errors, 'log').mockImplementation(() => undefined);
  const refusal = new RestOperationError('Refused', { cause: { status: 409 } });
  const work = vi
    .fn(async (name: string) => name.length)
    .mockRejectedValueOnce(refusal)
    .mockRejectedValueOnce(new Error('No connection'));
  const done: string[] = [];
  const all = batch(['W-4', 'Rules', 'Menu'], work, (name) => done.push(name));
  const running = all.run();
  expect(all.isOn).toBe(true);
  await running;
  expect(all.entries.map(({ state }) => state)).toEqual(['refused', 'unknown', 'done']);
  expect([all.isOn, done, all.failed[0]!.error]).toEqual([false, ['Menu'], refusal]);
  await all.run();
  expect([all.failed, all.done.map(({ answer }) => answer), done]).toEqual([[], [3, 5, 4], ['Menu', 'W-4', 'Rules']]);
  expect(work).toHaveBeenCalledTimes(5);
  vi.restoreAllMocks();
});

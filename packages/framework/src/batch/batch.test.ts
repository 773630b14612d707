import { expect, test, vi } from 'vitest';
import { RestOperationError } from '../errors/errors';
import { Tracker } from '../tracking/tracking';
import { Batch } from './batch';

test('A failed entry doesn’t stop the others, and the next run retries only failed entries', async () => {
  vi.spyOn(Tracker.errors, 'log').mockImplementation(() => undefined);
  const refusal = new RestOperationError('Refused', { cause: { status: 409 } });
  const work = vi
    .fn(async (name: string) => name.length)
    .mockRejectedValueOnce(refusal)
    .mockRejectedValueOnce(new Error('No connection'));
  const done: string[] = [];
  const all = new Batch(['W-4', 'Rules', 'Menu'], work, (name) => done.push(name));
  const running = all.run();
  expect(all.isRunning).toBe(true);
  await running;
  expect(all.entries.map(({ state }) => state)).toEqual(['refused', 'unknown', 'done']);
  expect(all.isRunning).toBe(false);
  expect(done).toEqual(['Menu']);
  expect(all.failed[0]!.error).toEqual(refusal);
  await all.run();
  expect(all.failed).toEqual([]);
  expect(all.done.map(({ answer }) => answer)).toEqual([3, 5, 4]);
  expect(done).toEqual(['Menu', 'W-4', 'Rules']);
  expect(work).toHaveBeenCalledTimes(5);
});

test('Running or finished entries can’t be removed, and added entries wait for the next run', async () => {
  const work = vi.fn(async (_name: string) => undefined);
  const all = new Batch(['W-4'], work);
  all.add(['Rules', 'Menu', 'Map']);
  const running = all.run(['W-4', 'Rules']);
  all.add(['Plan']);
  for (const name of ['Rules', 'Menu']) all.leaveOut(name);
  await running;
  all.leaveOut('W-4');
  expect(all.entries.map(({ item, state }) => [item, state])).toEqual([
    ['W-4', 'done'],
    ['Rules', 'done'],
    ['Map', 'waiting'],
    ['Plan', 'waiting'],
  ]);
  await all.run();
  expect(work.mock.calls).toEqual([['W-4'], ['Rules'], ['Map'], ['Plan']]);
});

import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { autorun } from 'mobx';
import { expect, test, vi } from 'vitest';
import { ProgressService } from './progress';

test('An activity lasts until all work with its id is done', async () => {
  const { loading } = new ProgressService();
  const activeStates: boolean[] = [];
  const stop = autorun(() => activeStates.push(loading.isActive('pay')));
  const first = promiseWithResolvers();
  const second = promiseWithResolvers();
  expect(loading.registerActivity('pay', first.promise)).toBe(first.promise);
  loading.registerActivity('pay', second.promise);
  first.reject(new Error('No'));
  await expect(first.promise).rejects.toThrow('No');
  expect(loading.isActive('pay')).toBe(true);
  second.resolve();
  await second.promise;
  stop();
  expect(activeStates).toEqual([false, true, false]);
});

test('whenFree waits for every kind of activity', async () => {
  const progress = new ProgressService();
  await progress.whenFree();
  const work = promiseWithResolvers();
  progress.saving.registerActivity('a', work.promise);
  const free = vi.fn();
  const waiting = progress.whenFree().then(free);
  await Promise.resolve();
  expect(free).not.toHaveBeenCalled();
  work.resolve();
  await waiting;
});

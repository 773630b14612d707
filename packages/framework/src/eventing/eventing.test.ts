import { expect, onTestFinished, test, vi } from 'vitest';
import { UserCancellationError } from '../errors/errors';
import { Tracker } from '../tracking/tracking';
import {
  broadcast,
  EventingService,
  onBroadcast,
  onChanges,
  tellChange,
  timesChanged,
} from './eventing';

test('An announcement waits for all subscribers, then rejects with the first error', async () => {
  const eventing = new EventingService();
  const log: unknown[] = [];
  eventing.subscribe('leave', async (event) => {
    log.push(event.payload === event.detail && event.source);
    await Promise.resolve();
    log.push('saved');
  });
  const removeSecond = eventing.subscribe('leave', () => {
    throw new Error('No');
  });
  const announced = eventing.announce('frame', 'leave', { to: 'PAY' });
  expect(log).toEqual(['frame']);
  await expect(announced).rejects.toThrow('No');
  expect(log).toEqual(['frame', 'saved']);

  removeSecond();
  removeSecond.unregister();
  await expect(eventing.announce('frame', 'leave')).resolves.toBeUndefined();
  await expect(eventing.announce('frame', 'nobody')).resolves.toBeUndefined();
});

test('A failed announcement that the caller doesn’t await is tracked, unless the user canceled', async () => {
  const logError = vi.spyOn(Tracker.errors, 'log');
  const eventing = new EventingService();
  eventing.subscribe('leave', () => Promise.reject(new Error('Broken')));
  eventing.subscribe('stay', () => Promise.reject(new UserCancellationError()));
  // An unhandled rejection would fail the test.
  void eventing.announce('frame', 'leave');
  void eventing.announce('frame', 'stay');
  await expect
    .poll(() => logError.mock.calls)
    .toEqual([[expect.objectContaining({ message: 'Broken' })]]);
});

test('A failing listener doesn’t stop a broadcast, and removed listeners don’t receive it', () => {
  const listener = vi.fn();
  const removedListener = vi.fn();
  onBroadcast('pay changed', () => leave());
  const leave = onBroadcast('pay changed', removedListener);
  onBroadcast('pay changed', () => {
    throw new Error('x');
  });
  const remove = onBroadcast('pay changed', listener);
  broadcast('pay changed', 5);
  remove();
  broadcast('pay changed', 6);
  expect(listener).toHaveBeenCalledExactlyOnceWith(5);
  expect(removedListener).not.toHaveBeenCalled();
});

test('A change is announced in this window and in the browser’s other windows', async () => {
  const other = new BroadcastChannel('vandrel.changes');
  onTestFinished(() => other.close());
  const toOthers = vi.fn();
  other.onmessage = ({ data }) => toOthers(data);
  const listener = vi.fn();
  const end = onChanges(['runs changed', 'pay changed'], listener);
  const changeCountBefore = timesChanged(['runs changed', 'pay changed']);
  tellChange('runs changed');
  expect(listener).toHaveBeenCalledOnce();
  await expect.poll(() => toOthers.mock.calls).toEqual([['runs changed']]);
  other.postMessage('pay changed');
  await expect.poll(() => listener).toHaveBeenCalledTimes(2);
  end();
  tellChange('runs changed');
  expect(listener.mock.calls).toHaveLength(2);
  expect(timesChanged(['runs changed', 'pay changed']) - changeCountBefore).toBe(3);
  await expect.poll(() => toOthers).toHaveBeenCalledTimes(2);
});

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
  const second = eventing.subscribe('leave', () => {
    throw new Error('No');
  });
  const announced = eventing.announce('frame', 'leave', { to: 'PAY' });
  expect(log).toEqual(['frame']);
  await expect(announced).rejects.toThrow('No');
  expect(log).toEqual(['frame', 'saved']);

  second();
  second.unregister();
  await expect(eventing.announce('frame', 'leave')).resolves.toBeUndefined();
  await expect(eventing.announce('frame', 'nobody')).resolves.toBeUndefined();
});

test('A failed announcement that the caller doesn’t await is tracked, unless the user canceled', async () => {
  const tracked = vi.spyOn(Tracker.errors, 'log');
  const eventing = new EventingService();
  eventing.subscribe('leave', () => Promise.reject(new Error('Broken')));
  eventing.subscribe('stay', () => Promise.reject(new UserCancellationError()));
  // An unhandled rejection would fail the test.
  void eventing.announce('frame', 'leave');
  void eventing.announce('frame', 'stay');
  await expect
    .poll(() => tracked.mock.calls)
    .toEqual([[expect.objectContaining({ message: 'Broken' })]]);
});

test('A failing listener doesn’t stop a broadcast, and removed listeners don’t receive it', () => {
  const heard = vi.fn();
  const gone = vi.fn();
  onBroadcast('pay changed', () => leave());
  const leave = onBroadcast('pay changed', gone);
  onBroadcast('pay changed', () => {
    throw new Error('x');
  });
  const remove = onBroadcast('pay changed', heard);
  broadcast('pay changed', 5);
  remove();
  broadcast('pay changed', 6);
  expect(heard).toHaveBeenCalledExactlyOnceWith(5);
  expect(gone).not.toHaveBeenCalled();
});

test('A change is announced in this window and in the browser’s other windows', async () => {
  const other = new BroadcastChannel('vandrel.changes');
  onTestFinished(() => other.close());
  const toOthers = vi.fn();
  other.onmessage = ({ data }) => toOthers(data);
  const heard = vi.fn();
  const end = onChanges(['runs changed', 'pay changed'], heard);
  const before = timesChanged(['runs changed', 'pay changed']);
  tellChange('runs changed');
  expect(heard).toHaveBeenCalledOnce();
  await expect.poll(() => toOthers.mock.calls).toEqual([['runs changed']]);
  other.postMessage('pay changed');
  await expect.poll(() => heard).toHaveBeenCalledTimes(2);
  end();
  tellChange('runs changed');
  expect(heard.mock.calls).toHaveLength(2);
  expect(timesChanged(['runs changed', 'pay changed']) - before).toBe(3);
  await expect.poll(() => toOthers).toHaveBeenCalledTimes(2);
});

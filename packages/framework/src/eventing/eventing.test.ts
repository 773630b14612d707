import { expect, test, vi } from 'vitest';
import { broadcast, EventingService, onBroadcast } from './eventing';

test('an announcement is held by its subscribers and rejects with the first refusal, after all have answered', async () => {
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

test('a failing listener keeps a broadcast from nobody, and who has gone meanwhile hears nothing more', () => {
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

import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { quon } from './quon';

test('A failing listener is tracked, and rejects the event only for a caller that waits', async () => {
  const logError = vi.spyOn(Tracker.errors, 'log');
  quon.bus.on('saved', () => {
    throw new Error('Broken');
  });
  // An unhandled rejection would fail the test.
  void quon.bus.fire('saved');
  await expect.poll(() => logError).toHaveBeenCalledOnce();
  await expect(quon.bus.fire('saved')).rejects.toThrow('Broken');
});

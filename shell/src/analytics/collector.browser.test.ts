import { Tracker } from '@vandrel/framework/tracking';
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { Collector } from './collector';

let collector: Collector;
let stop = () => undefined as unknown;
let fetching: MockInstance<typeof fetch>;
let beacon: MockInstance<typeof navigator.sendBeacon>;
const labelsIn = async (body: unknown) =>
  JSON.parse(await (body as Blob).text()).map(({ label }: { label: string }) => label);
const posted = () => Promise.all(fetching.mock.calls.map(([, init]) => labelsIn(init?.body)));

beforeEach(() => {
  Tracker.collectors.enable();
  vi.useFakeTimers();
  fetching = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response());
  beacon = vi.spyOn(navigator, 'sendBeacon').mockReturnValue(true);
  collector = new Collector('/tracked');
  stop = Tracker.collectors.add(collector.collect);
});
afterEach(() => {
  stop();
  Tracker.collectors.disable();
});

test('Analytics events are sent in batches, and failed batches are sent again', async () => {
  fetching
    .mockRejectedValueOnce(new TypeError('Failed to fetch'))
    .mockResolvedValueOnce(new Response(null, { status: 503 }));
  Tracker.events.fire('One');
  Tracker.errors.log(new Error('Two'));
  await vi.advanceTimersByTimeAsync(5000);
  Tracker.events.fire('Three');
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await posted()).toEqual([
    ['One', 'Two'],
    ['One', 'Two', 'Three'],
    ['One', 'Two', 'Three'],
  ]);
});

test('A critical error is sent at once', async () => {
  Tracker.events.fire('Critical error', { severity: 'FATAL' });
  await vi.advanceTimersByTimeAsync(0);
  expect(await posted()).toEqual([['Critical error']]);
});

test('Leaving the page sends the remaining events in batches that browsers accept', async () => {
  Tracker.collectors.disable();
  for (let index = 0; index < 40; index += 1)
    Tracker.events.fire(`Event ${index}`, { note: 'é'.repeat(1000) });
  beacon.mockReturnValueOnce(true).mockReturnValueOnce(false);
  collector.sendBeforeLeaving();
  const sizes = beacon.mock.calls.map(([, body]) => (body as Blob).size);
  expect(Math.max(...sizes)).toBeLessThan(32_000);
  const [first, refused] = await Promise.all(beacon.mock.calls.map(([, body]) => labelsIn(body)));
  // The browser has refused the last batch. If the user stays on the page, the rest is sent later.
  await vi.advanceTimersByTimeAsync(5000);
  const later = (await posted()).flat();
  expect(later.slice(0, refused.length)).toEqual(refused);
  expect([...first, ...later]).toEqual(Array.from({ length: 40 }, (_, index) => `Event ${index}`));
});

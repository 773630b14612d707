/*
 * Checks the frame queue, the custom events and the wait for ancestors in a real browser. The
 * polled expectations retry, since the queue needs an animation frame and the wait needs promises
 * to settle. `emit` is checked directly, because it dispatches during the call.
 */
import { expect, test, vi } from 'vitest';
import '../reset-behavior/reset-behavior';
import { afterAncestors, emit, runInNextFrame } from './runtime';

test('Write tasks run together in the next frame, and a failing task doesn’t stop the others', async () => {
  // Replaces the global reporter, so that the deliberate error is only counted and doesn't surface
  // as an uncaught error of the test run.
  const report = vi.spyOn(window, 'reportError').mockImplementation(() => undefined);
  const finishedTasks: string[] = [];
  runInNextFrame(() => finishedTasks.push('first'));
  runInNextFrame(() => {
    throw new Error('broken');
  });
  runInNextFrame(() => finishedTasks.push('last'));
  expect(finishedTasks).toEqual([]);
  await expect.poll(() => finishedTasks).toEqual(['first', 'last']);
  expect(report).toHaveBeenCalledOnce();
});

test('Events leave shadow roots, and the sender learns if a listener has prevented them', () => {
  const host = document.body.appendChild(document.createElement('div'));
  const inner = host.attachShadow({ mode: 'open' }).appendChild(document.createElement('p'));
  const receivedEvents: Event[] = [];
  const veto = (event: Event) => {
    receivedEvents.push(event);
    event.preventDefault();
  };
  // `once` removes the veto after the first event, so the second `emit` finds nobody who prevents
  // it and returns true.
  document.body.addEventListener('zrtEventReset', veto, { once: true });
  expect(emit(inner, 'zrtEventReset')).toBe(false);
  expect(receivedEvents).toHaveLength(1);
  expect(emit(inner, 'zrtEventReset')).toBe(true);
});

test('A callback that waits for ancestors runs again when one of them is defined later', async () => {
  const late = document.body.appendChild(document.createElement('zrt-test-late'));
  const host = late.appendChild(document.createElement('i'));
  const callback = vi.fn();
  afterAncestors(host, callback);
  // The first run doesn't wait for the definition: an undefined element has no `updateComplete`,
  // and `allSettled` accepts undefined as settled.
  await expect.poll(() => callback).toHaveBeenCalledTimes(1);
  customElements.define('zrt-test-late', class extends HTMLElement {});
  await expect.poll(() => callback).toHaveBeenCalledTimes(2);
});

/*
 * Checks which callers each kind of signal lets through, and in what order. `callers` queues
 * numbered callers at once and returns a function that reports who has passed so far, so a test
 * can change the signal between two reports.
 */
import { delay } from 'es-toolkit';
import { expect, test } from 'vitest';
import { autoReset, countdown, manualReset, semaphore } from './signals';

/**
 * Lets `count` callers wait for the signal, and returns a function that gives those that have
 * passed.
 */
function callers(signal: { ready(): Promise<void> }, count: number) {
  const passed: number[] = [];
  for (let caller = 1; caller <= count; caller += 1) signal.ready().then(() => passed.push(caller));
  return async () => {
    // A timer fires after the pending promise callbacks, so every caller released so far is
    // already in the list.
    await delay(0);
    return passed;
  };
}

test('A manual-reset signal lets all callers continue while it is set', async () => {
  const signal = manualReset(true);
  expect(await callers(signal, 2)()).toEqual([1, 2]);
  signal.reset();
  const late = callers(signal, 2);
  expect(await late()).toEqual([]);
  signal.set();
  expect(await late()).toEqual([1, 2]);
});

test('An auto-reset signal lets one caller continue each time it is set', async () => {
  const signal = autoReset();
  const passed = callers(signal, 2);
  signal.set();
  expect(await passed()).toEqual([1]);
  signal.set();
  // The set before this one released caller 2. Nobody is waiting now, so the signal stays set and
  // lets one later caller pass.
  signal.set();
  expect(await passed()).toEqual([1, 2]);
  expect(await callers(signal, 2)()).toEqual([1]);
});

test('Waiting callers continue only after the call that releases them has returned', async () => {
  const signal = manualReset();
  let passed = false;
  const waiting = signal.ready().then(() => {
    passed = true;
  });
  // Resolving a promise only schedules its callbacks, so `passed` is still false on the next line.
  signal.set();
  expect(passed).toBe(false);
  await waiting;
});

// Amounts are rounded down and count as at least 1, and the count never drops below 0. From 1,
// adding 0 gives 2 and taking -3 gives 1, so callers still wait.
test.each<[number, string, [added: number[], taken: number[]], boolean]>([
  [2, 'one of two is done', [[], [1]], false],
  [2, 'both are done', [[], [1, 1]], true],
  [2, 'more is done than there was', [[], [9]], true],
  [1, 'no amount counts as one', [[0], [-3]], false],
  [0, 'a part of one does not count', [[2.7], [2]], true],
  [-4, 'nothing was outstanding', [[], []], true],
  [0, 'something is outstanding again', [[1], []], false],
])(
  'A countdown from %d lets callers continue only when nothing is left: %s',
  async (initial, _, [added, taken], open) => {
    const signal = countdown(initial);
    for (const amount of added) signal.increment(amount);
    for (const amount of taken) signal.decrement(amount);
    expect(await callers(signal, 1)()).toEqual(open ? [1] : []);
  },
);

test('A semaphore limits how many callers run at once, and queues the others', async () => {
  const signal = semaphore();
  const passed = callers(signal, 7);
  expect(await passed()).toEqual([1, 2, 3, 4, 5]);
  expect(signal).toMatchObject({ queued: 2, running: 5, available: 0 });
  signal.release();
  expect(await passed()).toEqual([1, 2, 3, 4, 5, 6]);
  expect(signal).toMatchObject({ queued: 1, running: 5, available: 0 });
  // Releases no more than the 5 running callers. Of the 6 callers left, the queued one moves up
  // and becomes the only one running.
  signal.release(99);
  expect(signal).toMatchObject({ queued: 0, running: 1, available: 4 });
  signal.release();
  // Nobody is running any more, so this extra release changes nothing and doesn't raise the limit.
  signal.release();
  expect(signal).toMatchObject({ queued: 0, running: 0, available: 5 });
});

test('A semaphore with a limit of zero lets no caller continue', async () => {
  const signal = semaphore(0);
  const passed = callers(signal, 1);
  // The only caller is queued and not running, so there is nothing to release.
  signal.release();
  expect(await passed()).toEqual([]);
});

/*
 * Checks which caller gets an answer when calls overlap, the guard ends or its key changes. The
 * helpers settle only after a timer, so a test can act while a call is still pending.
 */
import { expect, test } from 'vitest';
import { latestCallGuard, OVERTAKEN } from './latest-call-guard';

const later = <T>(value: T) => new Promise<T>((resolve) => setTimeout(resolve, 0, value));
const failing = () => later(0).then(() => Promise.reject(new Error('No answer')));

test('Only the latest call gets its result, even if earlier calls finish later', async () => {
  const guard = latestCallGuard();
  // The third promise settles first, but the counter is already 3 by then, so calls 1 and 2 are
  // overtaken, including the one that fails.
  const outcomes = [
    guard.take(later('old')),
    guard.take(failing()),
    guard.take(Promise.resolve('new')),
  ];
  expect(await Promise.all(outcomes)).toEqual([OVERTAKEN, OVERTAKEN, 'new']);
});

test('The latest call gets its own error', async () => {
  await expect(latestCallGuard().take(failing())).rejects.toThrow('No answer');
});

test('Ending the guard drops pending calls, and later calls work again', async () => {
  const guard = latestCallGuard();
  const dropped = guard.take(failing());
  guard.end();
  expect(await dropped).toBe(OVERTAKEN);
  expect(await guard.take(later('again'))).toBe('again');
});

test('Drops a response if the user has switched to another company in the meantime', async () => {
  let company = 'a';
  const guard = latestCallGuard(() => company);
  const answer = guard.take(later('pay of a'));
  // No newer call was made, so only the changed key drops this answer.
  company = 'b';
  expect(await answer).toBe(OVERTAKEN);
});

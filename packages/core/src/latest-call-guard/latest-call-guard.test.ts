import { expect, test } from 'vitest';
import { latestCallGuard, OVERTAKEN } from './latest-call-guard';

const later = <T>(value: T) => new Promise<T>((resolve) => setTimeout(resolve, 0, value));
const failing = () => later(0).then(() => Promise.reject(new Error('No answer')));

test('the latest call wins, however late the earlier ones settle', async () => {
  const guard = latestCallGuard();
  const outcomes = [guard.take(later('old')), guard.take(failing()), guard.take(Promise.resolve('new'))];
  expect(await Promise.all(outcomes)).toEqual([OVERTAKEN, OVERTAKEN, 'new']);
});

test('the error of the latest call reaches its caller', async () => {
  await expect(latestCallGuard().take(failing())).rejects.toThrow('No answer');
});

test('an end drops what is out, and later calls count again', async () => {
  const guard = latestCallGuard();
  const dropped = guard.take(failing());
  guard.end();
  expect(await dropped).toBe(OVERTAKEN);
  expect(await guard.take(later('again'))).toBe('again');
});

test('an answer for another company is dropped even when nothing newer was asked for', async () => {
  let company = 'a';
  const guard = latestCallGuard(() => company);
  const answer = guard.take(later('pay of a'));
  company = 'b';
  expect(await answer).toBe(OVERTAKEN);
});

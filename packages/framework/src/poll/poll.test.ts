import { IGNORE } from '@vandrel/core/errors';
import { beforeEach, expect, test, vi } from 'vitest';
import { objection } from '../errors/errors';
import { poll } from './poll';

beforeEach(() => void vi.useFakeTimers());

const until = (answer: string) => answer === 'done';

test('the next question leaves after the answer and a pause, which grows; the last answer is the outcome', async () => {
  const asked: number[] = [];
  const start = Date.now();
  const answers = ['running', 'running', 'running', 'done'].values();
  const ask = () => {
    asked.push(Date.now() - start);
    return new Promise<string>((resolve) => setTimeout(resolve, 50, answers.next().value));
  };
  const outcome = poll(ask, { until, delays: [100, 300] });
  await vi.runAllTimersAsync();
  expect(await outcome).toBe('done');
  expect(asked).toEqual([0, 150, 500, 850]);
});

test('it ends quietly with its screen, whether a question is out or the next one is to come, and after too long a time', async () => {
  const ask = vi.fn(async () => 'running');
  const screen = new AbortController();
  const left = expect(poll(ask, { until, signal: screen.signal })).rejects.toMatchObject({ severity: IGNORE });
  await vi.advanceTimersByTimeAsync(100);
  screen.abort();
  await left;
  await vi.runAllTimersAsync();
  expect(ask).toHaveBeenCalledOnce();
  await expect(poll(async () => 'done', { until, signal: screen.signal })).rejects.toMatchObject({ severity: IGNORE });

  const late = expect(poll(ask, { until, longest: 5000 })).rejects.toMatchObject({ name: 'TimeoutError' });
  await vi.runAllTimersAsync();
  await late;
});

test('a line that breaks off for a while doesn’t end it; one that stays away does, and so does a refusal', async () => {
  const lost = new TypeError('Failed to fetch');
  const ask = vi
    .fn(async () => 'done')
    .mockRejectedValueOnce(lost)
    .mockRejectedValueOnce(lost);
  const outcome = poll(ask, { until });
  await vi.runAllTimersAsync();
  expect(await outcome).toBe('done');

  const gone = expect(poll(ask.mockRejectedValue(lost), { until })).rejects.toBe(lost);
  await vi.runAllTimersAsync();
  await gone;
  const refusal = objection('Not now.');
  await expect(poll(ask.mockRejectedValueOnce(refusal), { until })).rejects.toBe(refusal);
});

test('a device that has slept for twenty minutes asks on, also while it finds no network yet', async () => {
  const ask = vi
    .fn(async () => 'done')
    .mockResolvedValueOnce('running')
    .mockRejectedValueOnce(new TypeError('Failed to fetch'));
  const outcome = poll(ask, { until, delays: [1000] });
  await vi.advanceTimersByTimeAsync(500);
  vi.setSystemTime(Date.now() + 20 * 60_000);
  await vi.runAllTimersAsync();
  expect(await outcome).toBe('done');
});

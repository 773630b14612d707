import { IGNORE } from '@vandrel/core/errors';
import { beforeEach, expect, test, vi } from 'vitest';
import { objection } from '../errors/errors';
import { poll } from './poll';

beforeEach(() => void vi.useFakeTimers());

const until = (answer: string) => answer === 'done';

test('Polling waits for each response and a growing delay, and returns the last response', async () => {
  const requestTimes: number[] = [];
  const start = Date.now();
  const answers = ['running', 'running', 'running', 'done'].values();
  const ask = () => {
    requestTimes.push(Date.now() - start);
    return new Promise<string>((resolve) => setTimeout(resolve, 50, answers.next().value));
  };
  const outcome = poll(ask, { until, delays: [100, 300] });
  await vi.runAllTimersAsync();
  expect(await outcome).toBe('done');
  expect(requestTimes).toEqual([0, 150, 500, 850]);
});

test('Polling ends quietly when the user leaves the screen, and times out after its limit', async () => {
  const ask = vi.fn(async () => 'running');
  const screen = new AbortController();
  const left = expect(poll(ask, { until, signal: screen.signal })).rejects.toMatchObject({
    severity: IGNORE,
  });
  await vi.advanceTimersByTimeAsync(100);
  screen.abort();
  await left;
  await vi.runAllTimersAsync();
  expect(ask).toHaveBeenCalledOnce();
  await expect(poll(async () => 'done', { until, signal: screen.signal })).rejects.toMatchObject({
    severity: IGNORE,
  });

  const late = expect(poll(ask, { until, maxDuration: 5000 })).rejects.toMatchObject({
    name: 'TimeoutError',
  });
  await vi.runAllTimersAsync();
  await late;
});

test('Polling survives a short loss of connection, but ends after a long one or a refusal', async () => {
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

test('Polling continues after the device has slept, even if the network isn’t back yet', async () => {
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

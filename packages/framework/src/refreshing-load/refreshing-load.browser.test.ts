import { expect, test, vi } from 'vitest';
import { RestOperationError } from '../errors/errors';
import { RefreshingLoad } from './refreshing-load';

const minute = 60_000;

test('Data refreshes by itself, and a failed refresh shows no error for a while', async () => {
  vi.useFakeTimers();
  let answer: () => string = () => 'nobody';
  const fresh = new RefreshingLoad(async (company: string) => `${company}: ${answer()}`, minute);
  const end = fresh.start('A1');
  await vi.advanceTimersByTimeAsync(0);
  answer = () => 'Marisol';
  expect(fresh.load.value).toBe('A1: nobody');
  await vi.advanceTimersByTimeAsync(minute);
  expect(fresh.load.value).toBe('A1: Marisol');

  const fail = () => {
    throw new Error('Slow lines');
  };
  answer = fail;
  await vi.advanceTimersByTimeAsync(4 * minute);
  expect(fresh.load.value).toBe('A1: Marisol');
  await fresh.load.reload();
  expect(fresh.load.state).toBe('failed');

  // Earlier data of one company must never be shown for another.
  answer = () => 'Marisol';
  await fresh.load.reload();
  answer = fail;
  end();
  fresh.start('B2');
  await vi.advanceTimersByTimeAsync(0);
  expect(fresh.load.state).toBe('failed');
  expect(fresh.load.value).toBeUndefined();

  // A screen without a user, such as one on a wall, has to retry by itself.
  answer = () => 'Marisol';
  await vi.advanceTimersByTimeAsync(minute);
  expect(fresh.load.value).toBe('B2: Marisol');
});

test('Data disappears at the next refresh if the user has lost access to it', async () => {
  vi.useFakeTimers();
  let status = 200;
  const ask = async () => {
    if (status !== 200) throw new RestOperationError('Refused', { causedBy: { status } } as never);
    return 'Marisol is off';
  };
  const fresh = new RefreshingLoad(ask, minute);
  const end = fresh.start();
  await vi.advanceTimersByTimeAsync(0);
  status = 503;
  await vi.advanceTimersByTimeAsync(minute);
  expect(fresh.load.value).toBe('Marisol is off');
  status = 403;
  await vi.advanceTimersByTimeAsync(minute);
  expect(fresh.load.state).toBe('failed');
  expect(fresh.load.value).toBeUndefined();
  end();
});

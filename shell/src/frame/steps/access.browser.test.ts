import { provide } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';
import { afterEach, expect, test, vi } from 'vitest';
import { AppAvailabilityService } from '../../data/app-availability';
import { setUnavailableApps } from './access';

afterEach(() => {
  UserInfoHelper.setUnavailableApps([]);
});

test('what is down is asked every five minutes; a failure changes nothing, and no answer keeps nobody out', async () => {
  vi.useFakeTimers();
  const getUnavailableApps = vi.fn<() => Promise<unknown[]>>(() => new Promise(() => undefined));
  provide(AppAvailabilityService, { getUnavailableApps } as never);
  const helper = new UserInfoHelper({} as never);
  UserInfoHelper.helper = helper;
  const isPayrollDown = () => helper.isUnavailable({ id: 'PAY' } as never);
  const started = vi.fn();
  void Promise.resolve(setUnavailableApps.execute({} as never, { results: {} })).then(started);
  await vi.advanceTimersByTimeAsync(4999);
  expect(started).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(started).toHaveBeenCalledOnce();

  const seen: boolean[] = [];
  for (const answer of [async () => ['PAY'], () => Promise.reject(new Error('503')), async () => []]) {
    getUnavailableApps.mockImplementation(answer);
    await vi.advanceTimersByTimeAsync(300_000);
    seen.push(isPayrollDown());
  }
  expect(seen).toEqual([true, true, false]);
});

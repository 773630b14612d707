import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject, provide } from '@vandrel/framework/injector';
import { rightCodes } from '@vandrel/framework/rights';
import { UserInfoHelper } from '@vandrel/framework/user';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { afterEach, expect, test, vi } from 'vitest';
import { AppAvailabilityService } from '../../data/app-availability';
import { loadEntitlements, setUnavailableApps } from './access';

afterEach(() => {
  UserInfoHelper.setUnavailableApps([]);
});

test('Unavailable applications are checked every five minutes, and a failed check doesn’t block the portal', async () => {
  vi.useFakeTimers();
  const getUnavailableApps = vi.fn<() => Promise<unknown[]>>(() => new Promise(() => undefined));
  provide(AppAvailabilityService, { getUnavailableApps });
  const helper = new UserInfoHelper({} as never);
  UserInfoHelper.helper = helper;
  const isPayrollDown = () => helper.isUnavailable({ id: 'PAY' } as never);
  const started = vi.fn();
  void Promise.resolve(setUnavailableApps.execute({} as never, { results: {} })).then(started);
  await vi.advanceTimersByTimeAsync(4999);
  expect(started).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(started).toHaveBeenCalledOnce();

  const nextCheckReturns = async (answer: () => Promise<unknown[]>) => {
    getUnavailableApps.mockImplementation(answer);
    await vi.advanceTimersByTimeAsync(300_000);
  };
  await nextCheckReturns(async () => ['PAY']);
  expect(isPayrollDown()).toBe(true);
  await nextCheckReturns(() => Promise.reject(new Error('503')));
  expect(isPayrollDown()).toBe(true);
  await nextCheckReturns(async () => []);
  expect(isPayrollDown()).toBe(false);
});

test('Permissions are updated while the user works, and a failed update changes nothing', async () => {
  vi.useFakeTimers();
  const { world, conditions } = signInToSandbox('admin');
  const seesPay = () =>
    !inject(ClientEntitlementsService).getFormSecurity('A10088').getCompPerms(rightCodes.pay)
      .masked;
  await loadEntitlements.execute({} as never, { results: {} });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(seesPay()).toBe(true);

  world.users.find(({ username }) => username === 'admin')!.kind = 'advisor';
  conditions.add({ address: '/getEntitlements', status: 500 });
  await vi.advanceTimersByTimeAsync(300_000);
  expect(seesPay()).toBe(true);
  conditions.clear();
  await vi.advanceTimersByTimeAsync(300_000);
  expect(seesPay()).toBe(false);
});

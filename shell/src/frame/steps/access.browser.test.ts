import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { FormManager } from '@vandrel/framework/forms';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { INotificationService } from '@vandrel/framework/notifications';
import { rightCodes } from '@vandrel/framework/rights';
import { UserInfoHelper } from '@vandrel/framework/user';
import { signIn } from '@vandrel/sandbox/for-tests';
import { afterEach, expect, test, vi } from 'vitest';
import { InternalClientService } from '../../client-access/internal-client';
import { AppAvailabilityService } from '../../data/app-availability';
import { LogoutListenersService } from '../../session/logout-listeners';
import { tellRightsLost, watchRights } from '../../session/lost-rights';
import { loadEntitlements, setUnavailableApps } from './access';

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

test('what somebody may see is asked anew while they work; a failure changes nothing, and unsaved work stays', async () => {
  vi.useFakeTimers();
  const { world, conditions } = signIn('admin');
  const caid = 'A10088';
  const [reload, forms] = [vi.fn(), { hasUnsavedWork: true }];
  provide(FormManager, forms as never);
  provide(LogoutListenersService, { setNavigationPromptMuting() {} } as never);
  const selectedClients = [
    { caid, displayId: '0088 1200' },
    { caid: 'A10071', displayId: '0071 4482' },
  ];
  const state = { app: { id: 'PAY' }, clients: [], selectedInternalClient: { selectedClients } };
  provide(GlobalStateService, { getState: () => state } as never);
  const end = watchRights(reload);
  const seesPay = () => !inject(ClientEntitlementsService).getFormSecurity(caid).getCompPerms(rightCodes.pay).masked;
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

  // What they may not see any more goes from the page, but not what they have typed.
  expect(reload).not.toHaveBeenCalled();
  forms.hasUnsavedWork = false;
  // Nor a text that no form knows of.
  const note = document.body.appendChild(document.createElement('textarea'));
  note.value = 'Covered for Luca';
  note.focus();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(reload).not.toHaveBeenCalled();
  // Nor goes the page before they know what has become of what they have sent.
  conditions.add({ address: '/preferences', delay: 60_000 });
  const save = dataOperationFactory({ callType: 'rest', method: 'PUT', url: '/landing_remote/v1/preferences/home' });
  const saving = save({}, { value: 'PAY' });
  note.remove();
  await vi.advanceTimersByTimeAsync(50_000);
  expect(reload).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(20_000);
  await saving;
  expect(reload).toHaveBeenCalledOnce();
  end();

  // What they had checked is as at first, and nothing in the address of staff names their client.
  const [displaySingleMessage, openClients] = [vi.fn(), vi.fn(async () => undefined)];
  provide(INotificationService, { displaySingleMessage } as never);
  provide(InternalClientService, { openClients } as never);
  for (const _ of ['loaded anew', 'reloaded by themselves']) await tellRightsLost.execute({} as never, { results: {} });
  expect(displaySingleMessage).toHaveBeenCalledOnce();
  expect(openClients.mock.calls).toEqual([[['0088 1200', '0071 4482'], 'PAY']]);
});

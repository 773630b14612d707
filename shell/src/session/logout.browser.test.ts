import { AuthService } from '@vandrel/framework/auth';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { UserCancellationError } from '@vandrel/framework/errors';
import { EventingService } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { inject, provide } from '@vandrel/framework/injector';
import { PluginManager } from '@vandrel/framework/plugins';
import { queryClient } from '@vandrel/quon/query-client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ClientAccessService } from '../client-access/client-access';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { LogoutService } from './logout';
import { OtherTabs } from './other-tabs';
import { watchSession } from './session-guard';

const log: string[] = [];
/** What becomes of each step that somebody else takes. */
let outcome: () => Promise<unknown>;
let unload: () => Promise<void>;
const step = (name: string) => {
  log.push(name);
  return outcome();
};

beforeEach(() => {
  log.length = 0;
  outcome = async () => new Response();
  unload = async () => undefined;
  vi.useFakeTimers();
  vi.spyOn(window, 'fetch').mockImplementation((address, init) => {
    const { Authorization } = (init?.headers ?? {}) as Record<string, string>;
    return step(`${address}${Authorization ? ` ${Authorization}` : ''}`) as Promise<Response>;
  });
  provide(PluginManager, { firePluginEvent: step } as never);
  provide(StageApplicationManagerService, {
    exitQuickly: () => log.push('applications end'),
    unloadAppBeforeNavigating: () => unload(),
  } as never);
  provide(ClientAccessService, { closeAllClients: () => step('clients close') } as never);
  provide(AuthService, { getUserAccessToken: () => step('token').then(() => 'T') } as never);
  provide(OtherTabs, { tell: (message: string) => log.push(`tabs: ${message}`) } as never);
  inject(EventingService).subscribe('VANDREL_GLOBAL_LOGOUT_REQUESTED', () => step('announced'));
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const steps = (authorization: string) => [
  'applications end',
  'orientation.unlock',
  'nativePluginOnLogout',
  'splashscreen.show',
  'announced',
  'clients close',
  'token',
  '/landing_remote/invalidateSession.do',
  `/landing_remote/oidc/logout${authorization}`,
  'tabs: signedOut',
];

test.each<[string, () => Promise<unknown>, string]>([
  ['each succeeds', async () => new Response(), ' Bearer T'],
  ['each fails', () => Promise.reject(new Error('Offline')), ''],
  ['none ever answers', () => new Promise(() => undefined), ''],
])('signing out takes its steps in their order, and nothing of the user stays: %s', async (_when, result, authorization) => {
  outcome = result;
  const ends = watchSession();
  document.body.append('Pay: 2,884.62');
  sessionStorage.setItem('draft', 'x');
  queryClient.setQueryData(['pay'], 1);
  const done = inject(LogoutService).proceedWithLogout(false);
  await vi.runAllTimersAsync();
  await done;
  expect(log).toEqual(steps(authorization));
  expect([document.body.textContent, sessionStorage.length, queryClient.getQueryData(['pay'])]).toEqual(['', 0, undefined]);
  const read = dataOperationFactory({ callType: 'rest', method: 'GET', url: '/pay' });
  await expect(read()).rejects.toMatchObject({ severity: 'NONE' });
  expect(log).toHaveLength(steps('').length);
  for (const end of ends) end();
});

test.each([
  ['while the application ends', () => new Promise<void>(() => undefined), steps('').slice(4)],
  ['while the services are told', async () => undefined, steps('')],
])('whoever wants to sign out and closes the page has signed out: %s', async (_when, unloading, expected) => {
  unload = unloading;
  outcome = () => new Promise(() => undefined);
  sessionStorage.setItem('draft', 'x');
  void inject(LogoutService).requestLogout();
  await vi.advanceTimersByTimeAsync(0);
  window.dispatchEvent(new Event('pagehide'));
  expect([log, sessionStorage.length]).toEqual([expected, 0]);
});

test.each<[string, () => void]>([
  [
    'the running application',
    () => {
      unload = () => Promise.reject(new UserCancellationError());
    },
  ],
  [
    'a form',
    () => void inject(FormManager).registerGuard('pay', { isDirty: () => true, prompt: () => Promise.reject(new UserCancellationError()) }),
  ],
])('%s may keep the user signed in', async (_who, refuse) => {
  refuse();
  await expect(inject(LogoutService).requestLogout()).rejects.toThrow();
  expect(log).toEqual([]);
});

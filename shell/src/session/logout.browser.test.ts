import { AuthService } from '@vandrel/framework/auth';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { UserCancellationError } from '@vandrel/framework/errors';
import { onEvent } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { DirtyPromptMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { PluginManager } from '@vandrel/framework/plugins';
import { queryClient } from '@vandrel/quon/query-client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ClientAccessService } from '../client-access/client-access';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { LoginConstants } from './login-constants';
import { justLogout, LogoutService } from './logout';
import { OtherTabs } from './other-tabs';
import { watchSession } from './session-guard';

const log: string[] = [];
/** The result of the steps that other services run. */
let outcome: () => Promise<unknown>;
let unload: () => Promise<void>;
let isUnsavedElsewhere = false;
let signInElsewhere: () => void = () => undefined;
const step = (name: string) => {
  log.push(name);
  return outcome();
};

beforeEach(() => {
  log.length = 0;
  outcome = async () => new Response();
  isUnsavedElsewhere = false;
  unload = async () => undefined;
  vi.useFakeTimers();
  vi.spyOn(window, 'fetch').mockImplementation((address, init) => {
    const authorization = new Headers(init?.headers).get('authorization');
    return step(`${address}${authorization ? ` ${authorization}` : ''}`) as Promise<Response>;
  });
  provide(PluginManager, { firePluginEvent: step } as never);
  provide(StageApplicationManagerService, {
    exitQuickly: () => log.push('applications end'),
    unloadAppBeforeNavigating: () => unload(),
  });
  provide(ClientAccessService, { closeAllClients: () => step('clients close') } as never);
  provide(AuthService, { getUserAccessToken: () => step('token').then(() => 'T') });
  provide(OtherTabs, {
    send: (message: string) => log.push(`tabs: ${message}`),
    askForUnsavedWork: async () => isUnsavedElsewhere,
    listen: (_message: string, callback: () => void) => {
      signInElsewhere = callback;
      return () => undefined;
    },
  } as never);
  onEvent('VANDREL_GLOBAL_LOGOUT_REQUESTED', () => step('announced'));
});
afterEach(() => {
  // Ends the retries of the previous test. Otherwise they would continue in the next one.
  signInElsewhere();
});

const invalidate = '/landing_remote/invalidateSession.do';
const steps = (authorization: string, tries = [invalidate]) => [
  'applications end',
  'orientation.unlock',
  'nativePluginOnLogout',
  'splashscreen.show',
  'announced',
  'clients close',
  'token',
  ...tries,
  `/landing_remote/oidc/logout${authorization}`,
  'tabs: signedOut',
];

test.each<[string, () => Promise<unknown>, string[]]>([
  ['each succeeds', async () => new Response(), steps(' Bearer T')],
  [
    'each fails',
    () => Promise.reject(new Error('Offline')),
    steps('', [invalidate, invalidate, '/landing_remote/session']),
  ],
  ['none ever answers', () => new Promise(() => undefined), steps('')],
])(
  'Signing out runs its steps in order and removes all user data: %s',
  async (_when, result, expected) => {
    outcome = result;
    const ends = watchSession();
    document.body.append('Pay: 2,884.62');
    sessionStorage.setItem('draft', 'x');
    queryClient.setQueryData(['pay'], 1);
    void inject(LogoutService).proceedWithLogout(false);
    while (!log.includes('tabs: signedOut')) await vi.advanceTimersByTimeAsync(1000);
    expect(log).toEqual(expected);
    expect(document.body.textContent).not.toContain('Pay');
    expect(sessionStorage).toHaveLength(0);
    expect(queryClient.getQueryData(['pay'])).toBeUndefined();
    const read = dataOperationFactory({ callType: 'rest', method: 'GET', url: '/pay' });
    await expect(read()).rejects.toMatchObject({ severity: 'NONE' });
    expect(log).toEqual(expected);
    for (const end of ends) end();
  },
);

test('The phone’s splash screen is hidden if the page stays open after signing out', async () => {
  const hide = vi.fn();
  vi.stubGlobal('nativeBridge', { splashscreen: { hide } });
  void inject(LogoutService).proceedWithLogout(false);
  await vi.advanceTimersByTimeAsync(1000);
  expect(hide).toHaveBeenCalledOnce();
});

test.each<[string, () => unknown]>([
  ['a later try has ended it', () => vi.advanceTimersByTimeAsync(10_000)],
  ['the user has pressed for one', () => document.querySelector('button')!.click()],
  ['the page is left', () => window.dispatchEvent(new Event('pagehide'))],
  ['another user has signed in, whose session stays', () => signInElsewhere()],
])('If the session can’t be ended, the page warns the user until %s', async (_what, end) => {
  outcome = async () => new Response(null, { status: 403 });
  const settled = vi.fn();
  void inject(LogoutService).proceedWithLogout(false).then(settled);
  await vi.advanceTimersByTimeAsync(19_000);
  expect(document.querySelector('[role=alert]')?.textContent).toContain('notSignedOut');
  expect(log.filter((one) => one === invalidate)).toHaveLength(4);
  expect(settled).not.toHaveBeenCalled();
  // The session has already ended. The request to end it fails, because it is redirected to another
  // host.
  outcome = async () => {
    if (log.at(-1) === invalidate) throw new TypeError('Failed to fetch');
    return new Response(null, { status: 401 });
  };
  await end();
  await vi.advanceTimersByTimeAsync(0);
  expect(settled).toHaveBeenCalled();
  expect(document.body.textContent).toBe('');
});

test.each([
  {
    when: 'while the application ends',
    unloading: () => new Promise<void>(() => undefined),
    requests: steps('').slice(4),
    event: 'pagehide',
  },
  {
    when: 'while the services are told',
    unloading: async () => undefined,
    requests: steps(''),
    event: 'pagehide',
  },
  {
    when: 'before the page goes',
    unloading: async () => undefined,
    requests: steps(''),
    event: 'beforeunload',
  },
])(
  'Closing the page while signing out still signs the user out: $when',
  async ({ unloading, requests, event }) => {
    unload = unloading;
    outcome = () => new Promise(() => undefined);
    sessionStorage.setItem('draft', 'x');
    void inject(LogoutService).requestLogout();
    await vi.advanceTimersByTimeAsync(0);
    window.dispatchEvent(new Event(event));
    expect(log).toEqual(requests);
    expect(sessionStorage).toHaveLength(0);
  },
);

test('Closing the page during the question about another tab’s unsaved work doesn’t sign the user out', async () => {
  isUnsavedElsewhere = true;
  provide(INotificationService, {
    displayDirtyMessage: () => new Promise(() => undefined),
  } as never);
  void inject(LogoutService).requestLogout();
  await vi.advanceTimersByTimeAsync(0);
  window.dispatchEvent(new Event('pagehide'));
  expect(log).toEqual([]);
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
    () =>
      void inject(FormManager).registerGuard('pay', {
        isDirty: () => true,
        prompt: () => Promise.reject(new UserCancellationError()),
      }),
  ],
  [
    'unsaved work in another tab',
    () => {
      isUnsavedElsewhere = true;
      provide(INotificationService, {
        displayDirtyMessage: async () => ({ value: DirtyPromptMessage.STAY }),
      } as never);
    },
  ],
])('A sign-out can be stopped by %s', async (_who, refuse) => {
  refuse();
  await expect(inject(LogoutService).requestLogout()).rejects.toThrow();
  expect(log).toEqual([]);
});

test.each([
  ['es', 'vandrel_lang=es'],
  ['en', ''],
])('After a timeout, the sign-in page keeps the user’s language: %s', (language, kept) => {
  // Uses a hash, so that the test page isn't left.
  Object.assign(LoginConstants, { LOGOUT_URI: '#signed-out' });
  inject(LocaleService).setLocaleId(language);
  justLogout();
  expect(/vandrel_lang=\w+/.exec(document.cookie)?.[0] ?? '').toBe(kept);
  // biome-ignore lint/suspicious/noDocumentCookie: as the page itself writes it.
  document.cookie = 'vandrel_lang=; path=/; max-age=0';
  inject(LocaleService).setLocaleId('en');
});

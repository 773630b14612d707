import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { broadcast } from '@vandrel/framework/eventing';
import { inject, provide } from '@vandrel/framework/injector';
import type { NativeBridge } from '@vandrel/framework/native-bridge';
import { pageVariables } from '@vandrel/framework/page';
import { PluginManager } from '@vandrel/framework/plugins';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LogoutService } from '../session/logout';
import { getAppVersion, nativeDeviceInfo } from './device';
import { abortEarlierLogout, logoutVandrelNativeUser, startOnPhone } from './phone-start';
import { announceNotifications } from './push';
import { executeJsonPathsCallbacks, whenJsonPathsReady } from './readiness';
import { backButtonHandler } from './steps';
import { connectWatch } from './watch';

const phone = (bridge: NativeBridge | undefined) => pageVariables.publish({ nativeBridge: bridge });

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => undefined);
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
});
afterEach(() => {
  const globals = [
    'nativeBridge',
    'jsonPathsReady',
    'jsonPathsCallbacks',
    'logoutUserCall',
    'appVersion',
    'jspVars',
    'vandrelDynamic',
  ];
  pageVariables.publish(Object.fromEntries(globals.map((name) => [name, undefined])));
});

test('The phone app starts once the phone and network are ready, with its sign-in and feature switches', async () => {
  const hide = vi.fn();
  class OwnFile {}
  phone({ splashscreen: { hide }, replaced: { File: OwnFile } });
  const requests: string[] = [];
  vi.stubGlobal(
    'XMLHttpRequest',
    class extends EventTarget {
      open = (...asked: string[]) => requests.push(asked.join(' '));
      setRequestHeader = (...header: string[]) => requests.push(header.join(': '));
      send = () => this.dispatchEvent(new Event('error'));
      abort = () => undefined;
    },
  );
  const serverVariables = {
    jspVars: { isPhoneGap: true, isExternalUser: true },
    vandrelDynamic: { landing: { featureSwitches: { BETA_TOGGLE: true } } },
  };
  let answer = () => new Response('', { status: 503 });
  vi.stubGlobal('fetch', async (address: string, options?: RequestInit) => {
    if (!address.includes('/landing_remote/json')) return Response.json({});
    requests.push(`GET ${address} ${JSON.stringify(options?.headers)}`);
    return answer();
  });
  const onLine = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  const onPathsReady = vi.fn();
  whenJsonPathsReady(onPathsReady);
  const bridge = promiseWithResolvers();
  const notice = () => document.querySelector('.networkNotificationContainer.on-screen');

  const first = startOnPhone(bridge.promise);
  expect(document.body.className).toBe('native');
  expect(pageVariables.get('HTML5File')).toBe(OwnFile);
  await Promise.resolve();
  expect(requests).toEqual([]);
  bridge.resolve();
  await expect.poll(notice).not.toBeNull();
  expect(hide).toHaveBeenCalledOnce();
  expect(requests).toEqual(['GET /loginLite-rem/logout.do', 'X-vndl-native: true']);

  window.dispatchEvent(new Event('online'));
  await expect(first).rejects.toThrow('503');
  expect(pageVariables.get('jsonPathsCall')).toBe('failed');
  expect(notice()).toBeNull();
  expect(onPathsReady).toHaveBeenCalledOnce();

  answer = () => Response.json({ transferObject: { window: serverVariables } });
  onLine.mockReturnValue(true);
  expect(await startOnPhone(bridge.promise)).toHaveProperty('readRegistry');
  expect(pageVariables.get('jsonPathsCall')).toBe('success');
  expect(pageVariables.featureSwitches).toMatchObject({
    BETA_TOGGLE: false,
    USE_NEW_REPO_PAYROLL: true,
  });
  expect(requests).toContain('GET /landing_remote/json {"X-vndl-native":"true"}');
});

test('A late sign-out of the previous session doesn’t sign out a user who has just signed in', async () => {
  const abort = vi.fn();
  logoutVandrelNativeUser({ abort });
  abortEarlierLogout();
  await expect.poll(() => abort).toHaveBeenCalledOnce();
  expect(pageVariables.get('logoutUserCall')).toBe('abort');
});

test('Callbacks waiting for the services run in order after the shortest wait, even if one fails', () => {
  vi.useFakeTimers();
  const calls: number[] = [];
  whenJsonPathsReady(() => calls.push(1), 0);
  whenJsonPathsReady(() => {
    throw new Error('Broken');
  }, 2000);
  whenJsonPathsReady(() => calls.push(3));
  vi.advanceTimersByTime(1999);
  expect(calls).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(calls).toEqual([1, 3]);
  whenJsonPathsReady(() => calls.push(4));
  expect(calls).toEqual([1, 3, 4]);
  vi.advanceTimersByTime(20_000);
  executeJsonPathsCallbacks();
  expect(calls).toEqual([1, 3, 4]);
  expect(console.warn).toHaveBeenCalledExactlyOnceWith(
    'JSON paths not ready after 2000ms, proceeding anyway',
  );
});

const days = (count: number) => count * 24 * 60 * 60 * 1000;
test.each([
  [undefined, true],
  [String(days(20)), false],
  [String(days(20) - 1), true],
  ['yes', false],
])(
  'With %s stored as the time of the last answer, the cookie notice is shown: %s',
  async (stored, isAsked) => {
    vi.useFakeTimers({ now: days(200) });
    if (stored !== undefined) localStorage.setItem('cookieBannerDisplayed', stored);
    phone({});
    void startOnPhone(new Promise(() => undefined));
    const visibleBanner = () => document.querySelector('.cookie-container.active');
    expect(visibleBanner() !== null).toBe(isAsked);
    document.querySelector<HTMLElement>('.cookie-button')?.click();
    expect(visibleBanner()).toBeNull();
    if (isAsked) expect(localStorage.getItem('cookieBannerDisplayed')).toBe(String(days(200)));
  },
);

test.each([
  ['?appVersion=9', '1.2.3', '9'],
  ['?appVersion=', '1.2.3', '1.2.3'],
  ['', '3', '4.5.6'],
  ['', '.5', '4.5.6'],
])('At the address "%s", the app version %s is reported as %s', async (query, number, expected) => {
  history.replaceState(null, '', `${location.pathname}${query}`);
  phone({
    appVersion: { getVersionNumber: async () => number, getVersionCode: async () => '4.5.6' },
  });
  const onVersion = vi.fn();
  await getAppVersion(onVersion);
  expect(onVersion.mock.calls).toEqual([[expected]]);
  expect(pageVariables.get('appVersion')).toEqual(expected);
});

test.each([
  [{ model: 'iPhone14,2', manufacturer: 'Apple' }, 'iPhone', 'Apple'],
  [{ model: 'Pixel 9' }, 'Pixel 9', 'none'],
  [{}, 'none', 'none'],
  [undefined, 'No Data', 'No Data'],
])('A phone that returns %o is reported as %s by %s', async (answer, model, maker) => {
  phone({
    deviceInformation: { get: async () => answer ?? Promise.reject(new Error('No plugin')) },
  });
  expect(await nativeDeviceInfo()).toEqual(answer ?? null);
  expect(Tracker.static.getDimension('Device Model')).toBe(model);
  expect(Tracker.static.getDimension('Device Manufacturer')).toBe(maker);
});

/** Simulates plugins that handle these events, and a user who presses a button in their dialogs. */
function plugins(...events: string[]) {
  const fired: [string, any][] = [];
  let press = 0;
  const on = (name: string) => (payload: any) => {
    fired.push([name, payload]);
    payload.success = true;
    return payload.callback?.(press);
  };
  inject(PluginManager).registerPlugin({
    id: 'phone',
    init: () => undefined,
    events: Object.fromEntries(events.map((name) => [name, on(name)])),
  });
  inject(PluginManager).platformReady();
  return {
    fired,
    press: (button: number) => {
      press = button;
    },
  };
}

test('The phone’s Back key signs the user out only after a confirmation', async () => {
  const proceedWithLogout = vi.fn();
  provide(LogoutService, { proceedWithLogout });
  const { fired, press } = plugins('show-native-confirm-dialog');
  const back = () => document.dispatchEvent(new Event('backbutton'));
  await backButtonHandler.execute({} as never, { results: {} });
  back();
  expect(fired).toEqual([]);
  phone({});
  await backButtonHandler.execute({} as never, { results: {} });
  for (const button of [2, 0, 1]) {
    expect(proceedWithLogout).not.toHaveBeenCalled();
    press(button);
    back();
  }
  await expect.poll(() => proceedWithLogout).toHaveBeenCalledExactlyOnceWith(true);
  expect(fired).toHaveLength(3);
});

test('The phone is tagged with the products its user gets notifications for', async () => {
  const { fired } = plugins('UA.setTags');
  const getNotificationsList = vi.fn(async () => ({ data: [{ key: 'PAYROLL' }, { key: 'TIME' }] }));
  await announceNotifications('nora', { getNotificationsList } as never);
  expect(fired).toEqual([['UA.setTags', { productList: ['PAYROLL', 'TIME'], success: true }]]);
  getNotificationsList.mockRejectedValue(new Error('503'));
  await announceNotifications('nora', { getNotificationsList } as never);
});

test('A watch is connected only after the user agrees', async () => {
  UserInfoHelper.helper = new UserInfoHelper({ guid: 'g7', firstName: 'Nora' } as never);
  const set = vi.fn();
  provide(UserPreferencesService, { get: () => of(false), set } as never);
  const { fired, press } = plugins(
    'watchos.exchange.connect',
    'watchos.exchange.updateAppContext',
    'watchos.exchange.addAppContextHandler',
    'show-native-confirm-dialog',
  );
  const names = () => fired.map(([name]) => name.split('.').at(-1));
  await connectWatch();
  expect(names()).toEqual(['addAppContextHandler']);
  press(1);
  fired[0]![1].handler({ type: 'steps' });
  fired[0]![1].handler({ type: 'setup' });
  await expect
    .poll(names)
    .toEqual(['addAppContextHandler', 'show-native-confirm-dialog', 'connect', 'updateAppContext']);
  expect(set).toHaveBeenCalledWith('watchConsent', true);
  expect(fired.at(-1)![1].jsonData).toMatchObject({ firstName: 'Nora' });
  broadcast('VANDREL_USER_LEFT');
  await expect.poll(() => fired.at(-1)![1].jsonData).toEqual({});
});

import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import type { NativeBridge } from '@vandrel/framework/native-bridge';
import { pageVariables } from '@vandrel/framework/page';
import { PluginManager } from '@vandrel/framework/plugins';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { fileHandler } from './file-handler';
import { registerPlugins } from './plugins';

const { open } = window;
afterEach(() => {
  window.open = open;
});

type Asked = [plugin: string, ...given: unknown[]];
const names = [
  'dialogs',
  'keychain',
  'diagnostic',
  'watchExchange',
  'siriShortcuts',
  'cameraPreview',
] as const;

/**
 * Simulates a phone whose plugins return `answer`, or fail with `refusal`. All calls are recorded.
 */
function phone({
  answer,
  refusal,
  ...others
}: { answer?: unknown; refusal?: unknown } & Partial<NativeBridge> = {}) {
  const phoneCalls: Asked[] = [];
  const call =
    (name: string) =>
    (...given: unknown[]) => {
      const [done, failed] = given.filter((one) => typeof one === 'function') as ((
        answer: unknown,
      ) => void)[];
      phoneCalls.push([name, ...given.filter((one) => typeof one !== 'function')]);
      if (refusal === undefined) done?.(answer);
      else failed?.(refusal);
    };
  const plugin = (name: string) =>
    new Proxy({}, { get: (_, method) => call(`${name}.${String(method)}`) });
  const bridge = { ...Object.fromEntries(names.map((name) => [name, plugin(name)])), ...others };
  vi.stubGlobal('nativeBridge', bridge);
  registerPlugins();
  inject(PluginManager).platformReady(bridge);
  return phoneCalls;
}

const fire = (event: string, payload?: unknown) =>
  inject(PluginManager).firePluginEvent(event, payload, { quiet: true });
const shortcut = {
  id: 's1',
  title: 'Pay',
  phrase: 'Show my pay',
  metaData: { shortcutData: { app: 'PAY' } },
};
const options = {
  persistentIdentifier: 's1',
  title: 'Pay',
  suggestedInvocationPhrase: 'Show my pay',
  userInfo: shortcut.metaData,
  isEligibleForSearch: true,
  isEligibleForPrediction: true,
};

test.each<{
  event: string;
  payload: object;
  /** The call that the plugin must get. */
  call: Asked;
  answer?: unknown;
  /** What the payload contains after a success or a failure. */
  success: object;
  failure: object;
}>([
  {
    event: 'keychain.hasKey',
    payload: { key: 'k' },
    call: ['keychain.has', 'k'],
    success: { exists: true },
    failure: { exists: false },
  },
  {
    event: 'keychain.save',
    payload: { key: 'k', value: 'v' },
    call: ['keychain.save', 'k', 'v'],
    success: { success: true },
    failure: { success: false, errMsg: 'no' },
  },
  {
    event: 'keychain.delete',
    payload: { key: 'k' },
    call: ['keychain.delete', 'k'],
    success: { success: true },
    failure: { success: false },
  },
  {
    event: 'touchId.isAvailable',
    payload: {},
    call: ['keychain.isAvailable'],
    success: { available: true },
    failure: { available: false },
  },
  {
    event: 'touchId.biometricType',
    payload: { type: 'NONE' },
    call: ['keychain.biometricType'],
    answer: 'FACE',
    success: { type: 'FACE' },
    failure: { type: 'NONE' },
  },
  {
    event: 'touchId.verify',
    payload: { key: 'k', message: 'm' },
    call: ['keychain.verify', 'k', 'm'],
    answer: 'v',
    success: { value: 'v' },
    failure: { cancelled: true, value: 'no' },
  },
  {
    event: 'siriShortcuts.present',
    payload: { shortcut },
    call: ['siriShortcuts.present', options],
    success: { success: true },
    failure: { success: false },
  },
  {
    event: 'siriShortcuts.getActivatedShortcut',
    payload: {},
    call: ['siriShortcuts.getActivatedShortcut', { clear: true }],
    answer: 'one',
    success: { success: true, activatedShortcut: 'one' },
    failure: { success: false },
  },
  {
    event: 'siriShortcuts.getAllShortcuts',
    payload: {},
    call: ['siriShortcuts.getAllShortcuts'],
    answer: ['one'],
    success: { success: true, allShortcuts: ['one'] },
    failure: { success: false },
  },
  {
    event: 'siriShortcuts.remove',
    payload: { persistentIdentifiers: ['s1'] },
    call: ['siriShortcuts.remove', ['s1']],
    success: { success: true },
    failure: { success: false },
  },
  {
    event: 'watchos.exchange.connect',
    payload: {},
    call: ['watchExchange.connect'],
    success: { success: true },
    failure: { success: false },
  },
  {
    event: 'watchos.exchange.isConnActive',
    payload: {},
    call: ['watchExchange.isConnectionActive'],
    answer: false,
    success: { success: true, isConnected: false },
    failure: { success: false },
  },
  {
    event: 'watchos.exchange.updateAppContext',
    payload: { jsonData: { a: 1 } },
    call: ['watchExchange.updateApplicationContext', { a: 1 }],
    success: { success: true },
    failure: { success: false, error: 'no' },
  },
])(
  'The event $event returns the phone’s response or refusal in its payload',
  async ({ event, payload, call, answer, success, failure }) => {
    const phoneCalls = phone({ answer });
    expect(await fire(event, { ...payload })).toEqual({ ...payload, ...success });
    expect(phoneCalls).toEqual([call]);
    phone({ refusal: 'no' });
    expect(await fire(event, { ...payload })).toEqual({ ...payload, ...failure });
  },
);

test('If the camera can’t be checked, the event fails with the reason in its payload', async () => {
  phone({ answer: 'GRANTED' });
  expect(await fire('diag.requestCameraAuthorization', { externalStorage: false })).toMatchObject({
    status: 'GRANTED',
  });
  phone({ refusal: 'no' });
  const payload = {};
  await expect(fire('diag.isCameraAvailable', payload)).rejects.toBeUndefined();
  expect(payload).toEqual({ available: false, error: 'no' });
});

test('Phone dialogs have default texts, and shortcuts are suggested only if the feature is on', async () => {
  const phoneCalls = phone();
  await fire('show-native-dialog', {});
  await fire('show-native-confirm-dialog', {});
  expect(await fire('siriShortcuts.donate', { shortcut })).toMatchObject({ success: false });
  expect(phoneCalls).toEqual([
    ['dialogs.alert', 'Alert', 'Vandrel', 'OK'],
    ['dialogs.confirm', 'Confirm', 'Vandrel', ['Ok', 'Cancel']],
  ]);
  pageVariables.publish({
    vandrelDynamic: { landing: { featureSwitches: { SIRI_SHORTCUTS_DONATION_ENABLED: true } } },
  });
  expect(await fire('siriShortcuts.donate', { shortcut })).toMatchObject({ success: true });
  pageVariables.publish({ vandrelDynamic: undefined });
});

test('A phone without any plugins causes no errors', async () => {
  const bridge = { plugins: {} };
  vi.stubGlobal('nativeBridge', bridge);
  const error = vi.spyOn(console, 'error');
  registerPlugins();
  inject(PluginManager).platformReady(bridge);
  expect(error).not.toHaveBeenCalled();
  expect(window.open).toBe(open);
  await fire('splashscreen.hide');
  expect(await fire('siriShortcuts.registerActivityCallback', {})).toEqual({ success: false });
  await expect(fire('show-native-dialog', {})).rejects.toMatchObject({ code: 'NO_PLUGIN' });
});

test('Push notifications are shown, and the phone belongs to its user until they sign out', async () => {
  let push!: (event: object) => void;
  const plugin = {
    onChannelCreated: () => undefined,
    onPushReceived: (listener: typeof push) => {
      push = listener;
    },
    enableUserNotifications: async () => true,
    identify: vi.fn(async () => undefined),
    editTags: vi.fn(async () => undefined),
    getTags: async () => ['PAYROLL'],
  };
  const phoneCalls = phone({ push: plugin });
  push({ pushPayload: { alert: 'Payroll is due.' } });
  push({});
  await expect
    .poll(() => phoneCalls.map(([, message]) => message))
    .toEqual(['Payroll is due.', 'Alert']);
  expect(phoneCalls[0]).toEqual(['dialogs.alert', 'Payroll is due.', 'Vandrel', 'Dismiss']);
  await inject(EventingService).announce('test', 'user-info-helper-initialized', {
    getUserInfo: () => ({ guid: 'g7' }),
  });
  await fire('UA.setTags', { productList: ['PAYROLL'] });
  expect(await fire('UA.getTags', {})).toEqual({ productList: ['PAYROLL'] });
  // Another user, after the app was closed without signing out.
  await fire('UA.setTags', { productList: ['TIME'] });
  await fire('nativePluginOnLogout');
  expect(plugin.identify.mock.calls).toEqual([['g7'], [null]]);
  expect(plugin.editTags.mock.calls).toEqual([
    [{ add: ['PAYROLL'], remove: [] }],
    [{ add: ['TIME'], remove: ['PAYROLL'] }],
    [{ remove: ['TIME'] }],
  ]);
});

const fileInMemory = (text: string, name: string) => ({
  blobString: `data:text/plain;base64,${btoa(text)}`,
  name,
  type: 'text/plain',
});

test.each([
  ['an app has opened it', { opened: true }, undefined],
  [
    'no app can open it, but the file is saved',
    { opened: false, downloadedPath: '/Documents/list.csv' },
    undefined,
  ],
  ['no app can open it', { opened: false }, 'ERROR_NO_APP'],
  ['there is no space left', 'ERROR_INSUFFICIENT_SPACE', 'ERROR_INSUFFICIENT_SPACE'],
])('For a file that isn’t a PDF, the phone reports that %s', async (_what, answer, code) => {
  const open = vi.fn(
    (_file: object, done: (answer: any) => void, failed: (code: string) => void) =>
      typeof answer === 'string' ? failed(answer) : done(answer),
  );
  phone({ fileOpener: { open } });
  const outcome = fire('fileOpener.base64Open', fileInMemory('a,b', 'list.csv'));
  if (code) await expect(outcome).rejects.toBe(code);
  else expect(await outcome).toMatchObject({ result: answer });
  expect(open.mock.lastCall?.[0]).toEqual({
    base64: btoa('a,b'),
    name: 'list.csv',
    type: 'text/plain',
  });
});

test('A damaged PDF that no app can open leaves nothing open over the page', async () => {
  phone();
  await expect(
    fire('fileOpener.base64Open', fileInMemory('%PDF-1.7 half of it', 'Report.pdf')),
  ).rejects.toMatchObject({
    code: 'ERROR_UNREADABLE',
  });
  await expect.element(page.getByText('Report.pdf')).not.toBeInTheDocument();
});

test.each([
  ['causes no error if the phone has saved it', '/Documents/Report.pdf', undefined],
  ['is reported as unreadable if it wasn’t saved', undefined, 'ERROR_UNREADABLE'],
])('A damaged PDF downloaded by the phone %s', async (_what, downloadedPath, errorCode) => {
  vi.stubGlobal('fetch', async () => new Response('%PDF-1.7 half of it'));
  phone({ exec: (done) => done({ opened: false, downloadedPath }) });
  const file: { url: string; filename: string; errorCode?: string } = {
    url: '/report',
    filename: 'Report.pdf',
  };
  await fire('file-handler.openFromUrl', file);
  expect(file.errorCode).toBe(errorCode);
});

test('Files picked on the phone become browser files with their own names', async () => {
  class BrowserFile extends File {}
  pageVariables.publish({ HTML5File: BrowserFile });
  const exec = vi.fn((done: (...answer: unknown[]) => void, ..._others: unknown[]) =>
    done(
      ['a.txt', 'b.txt'],
      ...['first', 'second'].map((text) => new TextEncoder().encode(text).buffer),
    ),
  );
  const bridge: NativeBridge = { exec };
  vi.stubGlobal('nativeBridge', bridge);
  registerPlugins();
  inject(PluginManager).platformReady(bridge);
  const handler = bridge.modules![
    'vandrel-file-handler.vandrel-file-handler'
  ] as typeof fileHandler;
  const files = await new Promise<File[]>((done, failed) =>
    handler.selectFileFromUserDevice(done, failed, ['text/plain'], true),
  );
  expect(exec.mock.lastCall!.slice(2)).toEqual([
    'vandrel-file-handler',
    'selectFileFromUserDevice',
    [['text/plain'], true],
  ]);
  expect(files.every((file) => file instanceof BrowserFile)).toBe(true);
  expect(await Promise.all(files.map(async (file) => [file.name, await file.text()]))).toEqual([
    ['a.txt', 'first'],
    ['b.txt', 'second'],
  ]);
  pageVariables.publish({ HTML5File: undefined });
});

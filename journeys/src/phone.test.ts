import { expect, test } from 'vitest';
import { setClockAhead } from '../../scripts/clock';
import { openPhone, type Phone } from './phone';
import { button, heading, signIn } from './walk';

/**
 * Calls a plugin as the app's page does. Returns which of its two callbacks was called, and with
 * what.
 */
const callPlugin = ({ portal }: Phone, plugin: string, name: string, ...args: unknown[]) =>
  portal.evaluate(
    ([pluginName, functionName, values]) =>
      new Promise<unknown[]>((resolve) => {
        const call = (globalThis as any).nativeBridge[pluginName][functionName];
        call(
          ...values,
          (...answer: unknown[]) => resolve(['done', ...answer]),
          (reason: unknown) => resolve(['failed', reason]),
        );
      }),
    [plugin, name, args] as const,
  );

test.each(['ios', 'android'] as const)(
  'The keychain of a phone with %s is kept when the app restarts, and only opens for its owner',
  async (system) => {
    const phone = await openPhone(system);
    const saving = callPlugin(phone, 'keychain', 'save', 'entry', 'secret');
    if (system === 'android') await phone.accept();
    expect(await saving).toContain('done');
    await phone.do('restart');
    await button(phone.portal, 'OK').waitFor();
    const readEntry = () => callPlugin(phone, 'keychain', 'verify', 'entry', 'Sign in');
    const canceledReading = readEntry();
    await phone.cancel();
    expect(await canceledReading).toEqual(['failed', 'USER_CANCELLED']);
    const acceptedReading = readEntry();
    await phone.accept();
    expect(await acceptedReading).toEqual(['done', 'secret']);
    await phone.do('change', { biometrics: 'NONE' });
    expect(await readEntry()).toContain('failed');
    expect(
      await phone.portal.evaluate(() =>
        JSON.stringify([localStorage, sessionStorage, history.state]),
      ),
    ).not.toContain('secret');
  },
);

test('The phone app gets a hidden window’s message, and the phone’s Back key closes an open dialog', async () => {
  const phone = await openPhone('android', { missing: ['push'] });
  await button(phone.portal, 'OK').waitFor();
  const messageOfWindow = phone.portal.evaluate(
    () =>
      new Promise((resolve) => {
        const { inAppBrowser } = (globalThis as any).nativeBridge;
        const opened = inAppBrowser.open('/sandbox/outbox', '_blank', 'hidden=yes');
        opened.addEventListener('loadstop', () =>
          opened.executeScript({
            code: 'appWindow.postMessage({ message: document.body.innerText })',
          }),
        );
        opened.addEventListener('message', ({ data }: any) => resolve(data.message));
      }),
  );
  expect(await messageOfWindow).toBe('[]');
  const clickedButton = phone.portal.evaluate(
    () =>
      new Promise((resolve) =>
        (globalThis as any).nativeBridge.dialogs.confirm('Really?', resolve, 'Leave', [
          'Yes',
          'No',
        ]),
      ),
  );
  await phone.question.getByText('Really?').waitFor();
  await phone.do('pressBackKey');
  expect(await clickedButton).toBe(0);
  expect(await phone.portal.evaluate(() => 'push' in (globalThis as any).nativeBridge)).toBe(false);
  expect(await phone.read('openedAddresses')).toEqual([
    { by: 'hidden', address: expect.stringContaining('/sandbox/outbox') },
  ]);
});

test('The phone app downloads files with its own session, and reports if no app can open them', async () => {
  const phone = await openPhone('ios');
  const fetchFile = (address: string) =>
    phone.portal.evaluate(
      (url) =>
        new Promise((resolve) => {
          (globalThis as any).nativeBridge.exec(
            resolve,
            resolve,
            'vandrel-file-handler',
            'openFromUrl',
            [url, 'Own name.json', ''],
          );
        }),
      address,
    );
  expect(await fetchFile('/landing_remote/session')).toBe('ERROR_HTTP_401');
  expect(await fetchFile('/sandbox/outbox')).toMatchObject({ opened: true });
  expect(await phone.read('openedAddresses')).toMatchObject([
    { by: 'file', name: 'Own name.json', type: 'application/json' },
  ]);
  await phone.press('Done');
  await phone.do('change', { hasNoReader: true });
  expect(await fetchFile('/sandbox/outbox')).toMatchObject({
    opened: false,
    downloadedPath: expect.stringContaining('Own name.json'),
  });
});

test.each(['ios', 'android'] as const)(
  'If the portal doesn’t open on a phone with %s, the splash screen disappears and shows the error',
  async (system) => {
    const phone = await openPhone(system);
    await button(phone.portal, 'OK').waitFor();
    await phone.addServiceCondition({ address: '/landing_remote', status: 500 });
    await phone.do('restart');
    // Only checks that the button can be clicked, so that nothing covers it.
    await button(phone.portal, 'Try again').click({ trial: true });
  },
);

test.each(['ios', 'android'] as const)(
  'A user who returns to the app on a phone with %s after an hour is asked to sign in again',
  async (system) => {
    const phone = await openPhone(system, { biometrics: 'NONE' });
    await button(phone.portal, 'OK').click();
    await signIn(phone.portal, 'employee');
    await heading(phone.portal, /Marisol/).waitFor();
    await phone.do('leave');
    await phone.portal.evaluate(setClockAhead, 60 * 60_000);
    await phone.do('comeBack');
    // The click fails if something covers the button.
    await button(phone.portal, 'Sign in again').click();
    await signIn(phone.portal, 'employee');
    await heading(phone.portal, /Marisol/).waitFor();
  },
);

import { expect, test } from 'vitest';
import { setClockAhead } from '../../scripts/clock';
import { openPhone, type Phone } from './phone';
import { button, heading, signIn } from './walk';

/**
 * Calls a plugin as the app's page does. Returns which of its two callbacks was called, and with
 * what.
 */
const call = ({ portal }: Phone, plugin: string, name: string, ...given: unknown[]) =>
  portal.evaluate(
    ([member, method, values]) =>
      new Promise<unknown[]>((resolve) => {
        const asked = (globalThis as any).nativeBridge[member][method];
        asked(
          ...values,
          (...answer: unknown[]) => resolve(['done', ...answer]),
          (reason: unknown) => resolve(['failed', reason]),
        );
      }),
    [plugin, name, given] as const,
  );

test.each(['ios', 'android'] as const)(
  'the keychain of a phone (%s) outlives the app, and opens only to its owner',
  async (system) => {
    const one = await openPhone(system);
    const saved = call(one, 'keychain', 'save', 'entry', 'secret');
    if (system === 'android') await one.accept();
    expect((await saved)[0]).toBe('done');
    await one.do('restart');
    await button(one.portal, 'OK').waitFor();
    for (const [answer, outcome] of [
      [one.cancel, ['failed', 'USER_CANCELLED']],
      [one.accept, ['done', 'secret']],
    ] as const) {
      const read = call(one, 'keychain', 'verify', 'entry', 'Sign in');
      await answer();
      expect(await read).toEqual(outcome);
    }
    await one.do('change', { biometrics: 'NONE' });
    expect((await call(one, 'keychain', 'verify', 'entry', 'Sign in'))[0]).toBe('failed');
    expect(
      await one.portal.evaluate(() =>
        JSON.stringify([localStorage, sessionStorage, history.state]),
      ),
    ).not.toContain('secret');
  },
);

test('The phone app gets a hidden window’s message, and the phone’s Back key closes an open dialog', async () => {
  const one = await openPhone('android', { missing: ['push'] });
  await button(one.portal, 'OK').waitFor();
  const word = one.portal.evaluate(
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
  expect(await word).toBe('[]');
  const pressed = one.portal.evaluate(
    () =>
      new Promise((resolve) =>
        (globalThis as any).nativeBridge.dialogs.confirm('Really?', resolve, 'Leave', [
          'Yes',
          'No',
        ]),
      ),
  );
  await one.question.getByText('Really?').waitFor();
  await one.do('pressBackKey');
  expect(await pressed).toBe(0);
  expect(await one.portal.evaluate(() => 'push' in (globalThis as any).nativeBridge)).toBe(false);
  expect(await one.read('opened')).toEqual([
    { by: 'hidden', address: expect.stringContaining('/sandbox/outbox') },
  ]);
});

test('The phone app downloads files with its own session, and reports if no app can open them', async () => {
  const one = await openPhone('ios');
  const fetchFile = (address: string) =>
    one.portal.evaluate(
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
  expect(await one.read('opened')).toMatchObject([
    { by: 'file', name: 'Own name.json', type: 'application/json' },
  ]);
  await one.press('Done');
  await one.do('change', { hasNoReader: true });
  expect(await fetchFile('/sandbox/outbox')).toMatchObject({
    opened: false,
    downloadedPath: expect.stringContaining('Own name.json'),
  });
});

test.each(['ios', 'android'] as const)(
  'when the portal doesn’t open, the splash screen of the phone (%s) makes room for the reason',
  async (system) => {
    const one = await openPhone(system);
    await button(one.portal, 'OK').waitFor();
    await one.addServiceCondition({ address: '/landing_remote', status: 500 });
    await one.do('restart');
    // Only checks that the button can be clicked, so that nothing covers it.
    await button(one.portal, 'Try again').click({ trial: true });
  },
);

test.each(['ios', 'android'] as const)(
  'whoever comes back to the app (%s) after an hour reads why, and signs in again',
  async (system) => {
    const one = await openPhone(system, { biometrics: 'NONE' });
    await button(one.portal, 'OK').click();
    await signIn(one.portal, 'employee');
    await heading(one.portal, /Marisol/).waitFor();
    await one.do('leave');
    await one.portal.evaluate(setClockAhead, 60 * 60_000);
    await one.do('comeBack');
    // The click fails if something covers the button.
    await button(one.portal, 'Sign in again').click();
    await signIn(one.portal, 'employee');
    await heading(one.portal, /Marisol/).waitFor();
  },
);

import { expect, test } from 'vitest';
import { openPhone } from './phone';
import { button, heading, openFromNavigation, signIn } from './walk';

const link = 'https://portal.tovlik.example/#?';

test.each(['ios', 'android'] as const)(
  'On a phone with %s, links and shortcuts open their application, before and after the sign-in',
  async (system) => {
    const phone = await openPhone(system, { biometrics: 'NONE', link: `${link}app=TASKS` });
    await button(phone.portal, 'OK').click();
    await signIn(phone.portal, 'admin');
    await heading(phone.portal, 'Tasks').waitFor();
    await phone.do('follow', `${link}app=PAYROLL_HTML&clients=A10071`);
    await heading(phone.portal, 'Payroll').waitFor();
    await phone.do('follow', 'https://elsewhere.example/#?app=TASKS');
    if (system === 'ios')
      await phone.do('useShortcut', { app: 'TASKS', clients: ['A10071'], mode: undefined });
    else await phone.do('follow', `${link}app=TASKS`);
    await heading(phone.portal, 'Tasks').waitFor();
    expect(await phone.portal.locator('iframe').count()).toBe(0);
  },
);

test('A link that reopens the phone app after an hour opens its application once the user signs in again', async () => {
  const phone = await openPhone('android', { biometrics: 'NONE' });
  await phone.page.clock.install();
  await button(phone.portal, 'OK').click();
  await signIn(phone.portal, 'employee');
  await heading(phone.portal, /Marisol/).waitFor();
  await phone.do('leave');
  await phone.page.clock.fastForward('01:00:00');
  await phone.page.clock.resume();
  await phone.do('follow', `${link}app=TAHTML_EMP`);
  await signIn(phone.portal, 'employee');
  await heading(phone.portal, 'Time').waitFor();
});

test('A page shown before the sign-in opens other sites in the phone’s browser and lets the user continue', async () => {
  const phone = await openPhone('ios', { biometrics: 'NONE' });
  const { origin } = new URL(phone.page.url());
  const page =
    '<!doctype html><title>Unlock</title><button>Read more</button><button>Continue</button>';
  const script = `for (const [at, word] of ['open:https://help.example/', 'proceed'].entries())
    document.querySelectorAll('button')[at].addEventListener('click', () => parent.postMessage(word, '*'));`;
  await phone.page.route('**/unlock.html', (route) =>
    route.fulfill({ contentType: 'text/html', body: `${page}<script>${script}</script>` }),
  );
  await button(phone.portal, 'OK').click();
  await phone.do('restart', `${origin}/unlock.html`);
  const app = phone.page.frameLocator('iframe[name=app]');
  const unlock = app.frameLocator('iframe.deeplink');
  await unlock.getByRole('button', { name: 'Read more' }).click();
  await expect
    .poll(() => phone.read('openedAddresses'))
    .toEqual([{ by: 'browser', address: 'https://help.example/' }]);
  // The message must be ignored, as it doesn't come from the page in the frame.
  await app.locator('body').evaluate(() => postMessage('proceed', '*'));
  expect(await app.locator('#username').count()).toBe(0);
  await unlock.getByRole('button', { name: 'Continue' }).click();
  await app.locator('#username').waitFor();
  expect(await app.locator('iframe').count()).toBe(0);
});

test('The phone’s Back key closes menus and drawers first, then goes back, then offers to sign out', async () => {
  const phone = await openPhone('android', { biometrics: 'NONE' });
  await button(phone.portal, 'OK').click();
  await signIn(phone.portal, 'employee');
  await heading(phone.portal, /Marisol/).waitFor();
  await expect
    .poll(() => phone.read('pushes'))
    .toMatchObject({ user: 'guid-employee-alvarez', tags: ['PAYROLL', 'TIME'] });
  const menu = phone.portal.getByRole('navigation', { name: 'Applications' });
  await button(phone.portal, 'Menu').click();
  await menu.waitFor();
  await phone.do('pressBackKey');
  await menu.waitFor({ state: 'hidden' });
  await button(phone.portal, 'Add punches').click();
  const drawer = phone.portal.getByRole('dialog');
  await drawer.waitFor();
  await phone.do('pressBackKey');
  await drawer.waitFor({ state: 'hidden' });
  await button(phone.portal, 'Menu').click();
  await openFromNavigation(phone.portal, 'My documents');
  await phone.portal.getByText('Offer letter').click();
  await heading(phone.portal, 'Offer letter').waitFor();
  await phone.do('pressBackKey');
  await heading(phone.portal, 'My documents').waitFor();
  await phone.do('pressBackKey');
  await phone.press('Cancel');
  await phone.do('pressBackKey');
  await phone.question.getByText(/unsaved changes will be lost/).waitFor();
  await phone.press('Logout');
  await phone.portal.locator('#username').waitFor();
  await expect.poll(() => phone.read('pushes')).toEqual({ user: null, tags: [] });
});

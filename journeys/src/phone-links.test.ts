import { expect, test } from 'vitest';
import { openPhone } from './phone';
import { button, heading, openFromNavigation, signIn } from './walk';

const link = 'https://portal.tovlik.example/#?';

test.each(['ios', 'android'] as const)(
  'on a phone (%s) links open their application before and after the sign-in, and shortcuts do',
  async (system) => {
    const one = await openPhone(system, { biometrics: 'NONE', link: `${link}app=TASKS` });
    await button(one.portal, 'OK').click();
    await signIn(one.portal, 'admin');
    await heading(one.portal, 'Tasks').waitFor();
    await one.do('follow', `${link}app=PAYROLL_HTML&clients=A10071`);
    await heading(one.portal, 'Payroll').waitFor();
    await one.do('follow', 'https://elsewhere.example/#?app=TASKS');
    if (system === 'ios')
      await one.do('useShortcut', { app: 'TASKS', clients: ['A10071'], mode: undefined });
    else await one.do('follow', `${link}app=TASKS`);
    await heading(one.portal, 'Tasks').waitFor();
    expect(await one.portal.locator('iframe').count()).toBe(0);
  },
);

test('A link that reopens the phone app after an hour opens its application once the user signs in again', async () => {
  const one = await openPhone('android', { biometrics: 'NONE' });
  await one.page.clock.install();
  await button(one.portal, 'OK').click();
  await signIn(one.portal, 'employee');
  await heading(one.portal, /Marisol/).waitFor();
  await one.do('leave');
  await one.page.clock.fastForward('01:00:00');
  await one.page.clock.resume();
  await one.do('follow', `${link}app=TAHTML_EMP`);
  await signIn(one.portal, 'employee');
  await heading(one.portal, 'Time').waitFor();
});

test('A page shown before the sign-in opens other sites in the phone’s browser and lets the user continue', async () => {
  const one = await openPhone('ios', { biometrics: 'NONE' });
  const { origin } = new URL(one.page.url());
  const page =
    '<!doctype html><title>Unlock</title><button>Read more</button><button>Continue</button>';
  const script = `for (const [at, word] of ['open:https://help.example/', 'proceed'].entries())
    document.querySelectorAll('button')[at].addEventListener('click', () => parent.postMessage(word, '*'));`;
  await one.page.route('**/unlock.html', (route) =>
    route.fulfill({ contentType: 'text/html', body: `${page}<script>${script}</script>` }),
  );
  await button(one.portal, 'OK').click();
  await one.do('restart', `${origin}/unlock.html`);
  const app = one.page.frameLocator('iframe[name=app]');
  const unlock = app.frameLocator('iframe.deeplink');
  await unlock.getByRole('button', { name: 'Read more' }).click();
  await expect
    .poll(() => one.read('opened'))
    .toEqual([{ by: 'browser', address: 'https://help.example/' }]);
  // The message must be ignored, as it doesn't come from the page in the frame.
  await app.locator('body').evaluate(() => postMessage('proceed', '*'));
  expect(await app.locator('#username').count()).toBe(0);
  await unlock.getByRole('button', { name: 'Continue' }).click();
  await app.locator('#username').waitFor();
  expect(await app.locator('iframe').count()).toBe(0);
});

test('The phone’s Back key closes menus and drawers first, then goes back, then offers to sign out', async () => {
  const one = await openPhone('android', { biometrics: 'NONE' });
  await button(one.portal, 'OK').click();
  await signIn(one.portal, 'employee');
  await heading(one.portal, /Marisol/).waitFor();
  await expect
    .poll(() => one.read('pushes'))
    .toMatchObject({ user: 'guid-employee-alvarez', tags: ['PAYROLL', 'TIME'] });
  const menu = one.portal.getByRole('navigation', { name: 'Applications' });
  await button(one.portal, 'Menu').click();
  await menu.waitFor();
  await one.do('pressBackKey');
  await menu.waitFor({ state: 'hidden' });
  await button(one.portal, 'Add punches').click();
  const drawer = one.portal.getByRole('dialog');
  await drawer.waitFor();
  await one.do('pressBackKey');
  await drawer.waitFor({ state: 'hidden' });
  await button(one.portal, 'Menu').click();
  await openFromNavigation(one.portal, 'My documents');
  await one.portal.getByText('Offer letter').click();
  await heading(one.portal, 'Offer letter').waitFor();
  await one.do('pressBackKey');
  await heading(one.portal, 'My documents').waitFor();
  await one.do('pressBackKey');
  await one.press('Cancel');
  await one.do('pressBackKey');
  await one.question.getByText(/unsaved changes will be lost/).waitFor();
  await one.press('Logout');
  await one.portal.locator('#username').waitFor();
  await expect.poll(() => one.read('pushes')).toEqual({ user: null, tags: [] });
});

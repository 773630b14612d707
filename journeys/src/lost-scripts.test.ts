import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  signedInPage,
  signIn,
  tab,
  visitorPage,
} from './walk';

type Loss = 'lost' | 'removed';

/**
 * Makes these files fail from now on, because the connection is lost or a new release has removed them. For a removed file, the server
 * sends an HTML page. Returns a function that restores the files. It doesn't remove the route, as that would block requests that are just
 * running.
 */
async function without(page: Page, files: RegExp, loss: Loss = 'lost', content = '') {
  let isBack = false;
  const answer = { status: 200, contentType: 'text/html', body: '<!doctype html><title>Portal</title>' };
  await page.route(files, async (route) => {
    if (isBack) return route.continue();
    if (loss === 'removed') return route.fulfill(answer);
    const response = await route.fetch();
    return (await response.text()).includes(content) ? route.abort() : route.fulfill({ response });
  });
  return () => {
    isBack = true;
  };
}

/** Opens a page without the portal, so that a test can block files before the portal loads. */
const newcomer = () => visitorPage({ path: '/unsupported.html' });

async function atHome() {
  const page = await signedInPage('admin');
  await heading(page, /Nora/).waitFor();
  return page;
}

test.each<Loss>(['lost', 'removed'])('a start without its script (%s) says so, and opens when the server is there again', async (loss) => {
  const page = await newcomer();
  const restore = await without(page, /assets\/page-.*js/, loss);
  await page.goto('/?lang=es');
  await heading(page, 'El portal no se abrió').waitFor();
  await expectAccessible(page);
  await page.context().setOffline(true);
  await button(page, 'Intentar de nuevo').click();
  await heading(page, 'El portal no se abrió').waitFor();
  await page.context().setOffline(false);
  restore();
  await button(page, 'Intentar de nuevo').click();
  await signIn(page, 'employee');
  await heading(page, /Marisol/).waitFor();
});

test('a page whose own first script is lost says so without one, after a while', async () => {
  const page = await newcomer();
  const restore = await without(page, /assets\/index-.*js/);
  await page.goto('/');
  const again = page.getByRole('link', { name: 'Load it again' });
  expect(await again.count()).toBe(0);
  await page.evaluate('document.getAnimations()[0].finish()');
  await again.waitFor();
  await expectAccessible(page);
  restore();
  await again.click();
  await heading(page, 'Sign in').waitFor();
  await expect.poll(() => page.getByRole('main').count()).toBe(1);
});

test.each([
  ['its script', /assets\/frame-.*js/, ''],
  ['its words', /assets\/(.*-texts-)?en-.*js/, 'Skip to the content'],
])('a frame that lost %s while somebody was typing is whole when they have signed in', async (_what, files, content) => {
  const page = await newcomer();
  const failed = page.waitForEvent('requestfailed');
  const restore = await without(page, files, 'lost', content);
  await page.goto('/');
  await failed;
  restore();
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  expect(await page.locator('body').innerText()).not.toContain('qel.');
});

test('without what is known of other applications the dashboard says so, and finds its tiles at the next try', async () => {
  const page = await newcomer();
  const restore = await without(page, /assets\/manifests-.*js/);
  await page.goto('/');
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  await openFromNavigation(page, 'Tasks');
  await page.getByRole('alert').getByText('Tasks didn’t open').waitFor();
  restore();
  await page.locator('.dashboard').getByRole('button', { name: 'Try again' }).click();
  await heading(page, /Nora/).waitFor();
  await page.getByRole('heading', { name: 'Payroll', exact: true }).waitFor();
});

test('without their styles the tiles aren’t shown, and stand there at the next try', async () => {
  const page = await newcomer();
  const restore = await without(page, /assets\/styles-.*css/);
  await page.goto('/');
  await signIn(page, 'admin');
  const again = page.locator('.dashboard').getByRole('button', { name: 'Try again' });
  await again.waitFor();
  restore();
  await again.click();
  await page.getByRole('heading', { name: 'Payroll', exact: true }).waitFor();
  expect(await page.locator('link[href*="/styles-"]').count()).toBe(1);
});

const script = /tasks-page.*js/;

test('an application whose script is lost on the way leaves the present one, and opens at the next try', async () => {
  const page = await atHome();
  const restore = await without(page, script);
  await openFromNavigation(page, 'Tasks');
  await page.getByRole('alert').getByText('Tasks didn’t open').waitFor();
  await heading(page, /Nora/).waitFor();
  restore();
  await button(page, 'Try again').click();
  await heading(page, 'Tasks').waitFor();
});

test('an application whose script a new release has removed opens with the new version', async () => {
  const page = await atHome();
  const restore = await without(page, script, 'removed');
  await openFromNavigation(page, 'Tasks');
  await page.getByRole('dialog', { name: 'A new version of the portal is available' }).waitFor();
  restore();
  await button(page, 'Reload now').click();
  await heading(page, 'Tasks').waitFor();
});

test('of a menu that a new release has removed, only the offer of the new version tells', async () => {
  const page = await atHome();
  await without(page, /assets\/.*js/, 'removed');
  await button(page, /^Your account/).click();
  await page.getByRole('dialog', { name: 'A new version of the portal is available' }).waitFor();
  expect(await page.getByText('To open this part, reload the page.').count()).toBe(1);
});

test('a script that the browser has had, and lost together with its connection, comes with another page', async () => {
  const page = await atHome();
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await page.goto('/');
  await heading(page, /Nora/).waitFor();
  const restore = await without(page, script);
  await openFromNavigation(page, 'Tasks');
  await page.getByRole('dialog', { name: 'A new version of the portal is available' }).waitFor();
  restore();
  await button(page, 'Reload now').click();
  await heading(page, 'Tasks').waitFor();
});

test('a menu or a drawer that cannot be fetched leaves the page as it is, and opens at the next try', async () => {
  const page = await atHome();
  await openFromNavigation(page, 'HR Center');
  await button(page, 'Open the calendar').click();
  const add = button(page, 'Add event').last();
  await add.waitFor();
  const account = button(page, /^Your account/);
  await page.context().setOffline(true);
  await account.click();
  await add.click();
  await page.getByText('You can try again').nth(1).waitFor();
  await page.context().setOffline(false);
  await account.click();
  await menuitem(page, 'Sign out').waitFor();
  await page.keyboard.press('Escape');
  await add.click();
  await page.getByLabel('Title').waitFor();
});

test('an article that cannot be fetched leaves the page as it is', async () => {
  const page = await signedInPage('admin', { path: '/#?app=PlanSummaryApp&clients=A10071' });
  const learn = page.getByRole('link', { name: 'Learn about limits' });
  await learn.waitFor();
  await page.context().setOffline(true);
  await learn.click();
  await page.getByText('You can try again').waitFor();
  expect(await learn.isVisible()).toBe(true);
});

test('a field whose list is lost has that of the browser', async () => {
  const page = await atHome();
  await without(page, /assets\/select-list-.*js/);
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  const span = page.getByRole('combobox').filter({ hasText: 'Pay period' });
  await span.selectOption('Week');
  await expect.poll(() => span.inputValue()).toBe('Week');
});

test('glyphs that are lost come by themselves, and nobody is told of an error', async () => {
  const page = await newcomer();
  const errors: Error[] = [];
  page.on('pageerror', (error) => errors.push(error));
  const restore = await without(page, /drawings/);
  await page.goto('/');
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  const glyph = page.locator('#quon-g-app-glyph-help');
  expect(await glyph.count()).toBe(0);
  restore();
  await glyph.waitFor({ state: 'attached' });
  expect(errors).toEqual([]);
});

test('a service that never answers the start is waited for only so long, and then there is another try', async () => {
  const page = await newcomer();
  // Makes timeouts 20 times shorter, so that the test doesn't wait for half a minute.
  await page.addInitScript(() => {
    const { timeout } = AbortSignal;
    AbortSignal.timeout = (time) => timeout.call(AbortSignal, time / 20);
  });
  await addServiceCondition(page, { address: 'landing_remote/json', delay: 5000, times: 1 });
  await page.goto('/');
  await page.getByText('Our service took too long to answer.').waitFor();
  await button(page, 'Try again').click();
  await addServiceCondition(page, { address: 'applicationRemote/load', delay: 5000, times: 1 });
  await signIn(page, 'admin');
  await heading(page, 'Something went wrong').waitFor();
  // If the preferences don't load, the portal opens with the default ones.
  await addServiceCondition(page, { address: 'v1/preferences', delay: 60_000, times: 1 });
  await button(page, 'Reload').click();
  await heading(page, /Nora/).waitFor();
});

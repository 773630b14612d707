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
 * Makes these files fail from now on, because the connection is lost or a new release has removed
 * them. For a removed file, the server sends an HTML page. Returns a function that restores the
 * files. It doesn't remove the route, as that would block requests that are just running.
 */
async function blockFiles(page: Page, files: RegExp, loss: Loss = 'lost', content = '') {
  let isBack = false;
  const answer = {
    status: 200,
    contentType: 'text/html',
    body: '<!doctype html><title>Portal</title>',
  };
  await page.route(files, async (route) => {
    if (isBack) return route.continue();
    if (loss === 'removed') return route.fulfill(answer);
    const response = await route.fetch();
    const text = await response.text();
    return text.includes(content) ? route.abort() : route.fulfill({ response });
  });
  return () => {
    isBack = true;
  };
}

/** Opens a page without the portal, so that a test can block files before the portal loads. */
const openWithoutPortal = () => visitorPage({ path: '/unsupported.html' });

async function openDashboard() {
  const page = await signedInPage('admin');
  await heading(page, /Nora/).waitFor();
  return page;
}

test.each<Loss>(['lost', 'removed'])(
  'If a script that the portal needs to start is %s, an error appears, and a later retry opens the portal',
  async (loss) => {
    const page = await openWithoutPortal();
    const restore = await blockFiles(page, /assets\/page-.*js/, loss);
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
  },
);

test('A page whose first script fails to load offers to load it again', async () => {
  const page = await openWithoutPortal();
  const restore = await blockFiles(page, /assets\/index-.*js/);
  await page.goto('/');
  const retryLink = page.getByRole('link', { name: 'Load it again' });
  expect(await retryLink.count()).toBe(0);
  // The link appears after a while, at the end of an animation.
  await page.evaluate('document.getAnimations()[0].finish()');
  await retryLink.waitFor();
  await expectAccessible(page);
  restore();
  await retryLink.click();
  await heading(page, 'Sign in').waitFor();
  await expect.poll(() => page.getByRole('main').count()).toBe(1);
});

test.each([
  ['its script', /assets\/frame-.*js/, ''],
  ['its words', /assets\/(.*-texts-)?en-.*js/, 'Skip to the content'],
])(
  'The portal opens completely after signing in even if it lost %s before',
  async (_what, files, content) => {
    const page = await openWithoutPortal();
    const failed = page.waitForEvent('requestfailed');
    const restore = await blockFiles(page, files, 'lost', content);
    await page.goto('/');
    await failed;
    restore();
    await signIn(page, 'admin');
    await heading(page, /Nora/).waitFor();
    expect(await page.locator('body').innerText()).not.toContain('qel.');
  },
);

test('If the list of applications fails to load, the dashboard shows an error and works after a retry', async () => {
  const page = await openWithoutPortal();
  const restore = await blockFiles(page, /assets\/manifests-.*js/);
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

test('Dashboard tiles whose styles failed to load appear after a retry', async () => {
  const page = await openWithoutPortal();
  const restore = await blockFiles(page, /assets\/styles-.*css/);
  await page.goto('/');
  await signIn(page, 'admin');
  const retryButton = page.locator('.dashboard').getByRole('button', { name: 'Try again' });
  await retryButton.waitFor();
  restore();
  await retryButton.click();
  await page.getByRole('heading', { name: 'Payroll', exact: true }).waitFor();
  expect(await page.locator('link[href*="/styles-"]').count()).toBe(1);
});

const script = /tasks-page.*js/;

test('If the script of an application fails to load, the current page stays and a retry opens it', async () => {
  const page = await openDashboard();
  const restore = await blockFiles(page, script);
  await openFromNavigation(page, 'Tasks');
  await page.getByRole('alert').getByText('Tasks didn’t open').waitFor();
  await heading(page, /Nora/).waitFor();
  restore();
  await button(page, 'Try again').click();
  await heading(page, 'Tasks').waitFor();
});

test('An application whose script was removed by a release opens after loading the new version', async () => {
  const page = await openDashboard();
  const restore = await blockFiles(page, script, 'removed');
  await openFromNavigation(page, 'Tasks');
  await page.getByRole('dialog', { name: 'A new version of the portal is available' }).waitFor();
  restore();
  await button(page, 'Reload now').click();
  await heading(page, 'Tasks').waitFor();
});

test('A menu that was removed by a release shows only the offer to load the new version', async () => {
  const page = await openDashboard();
  await blockFiles(page, /assets\/.*js/, 'removed');
  await button(page, /^Your account/).click();
  await page.getByRole('dialog', { name: 'A new version of the portal is available' }).waitFor();
  expect(await page.getByText('To open this part, reload the page.').count()).toBe(1);
});

test('An application that was open before but can’t load its script any more opens after a reload', async () => {
  const page = await openDashboard();
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await page.goto('/');
  await heading(page, /Nora/).waitFor();
  const restore = await blockFiles(page, script);
  await openFromNavigation(page, 'Tasks');
  await page.getByRole('dialog', { name: 'A new version of the portal is available' }).waitFor();
  restore();
  await button(page, 'Reload now').click();
  await heading(page, 'Tasks').waitFor();
});

test('A menu or drawer that can’t be loaded leaves the page as it is, and opens on the next try', async () => {
  const page = await openDashboard();
  await openFromNavigation(page, 'HR Center');
  await button(page, 'Open the calendar').click();
  const addButton = button(page, 'Add event').last();
  await addButton.waitFor();
  const accountButton = button(page, /^Your account/);
  await page.context().setOffline(true);
  await accountButton.click();
  await addButton.click();
  await page.getByText('You can try again').nth(1).waitFor();
  await page.context().setOffline(false);
  await accountButton.click();
  await menuitem(page, 'Sign out').waitFor();
  await page.keyboard.press('Escape');
  await addButton.click();
  await page.getByLabel('Title').waitFor();
});

test('An article that can’t be loaded leaves the page as it is', async () => {
  const page = await signedInPage('admin', { path: '/#?app=PlanSummaryApp&clients=A10071' });
  const articleLink = page.getByRole('link', { name: 'Learn about limits' });
  await articleLink.waitFor();
  await page.context().setOffline(true);
  await articleLink.click();
  await page.getByText('You can try again').waitFor();
  expect(await articleLink.isVisible()).toBe(true);
});

test('A field uses the browser’s own list if the portal’s list can’t be loaded', async () => {
  const page = await openDashboard();
  await blockFiles(page, /assets\/select-list-.*js/);
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  const periodField = page.getByRole('combobox').filter({ hasText: 'Pay period' });
  await periodField.selectOption('Week');
  await expect.poll(() => periodField.inputValue()).toBe('Week');
});

test('Icons that failed to load appear later without an error', async () => {
  const page = await openWithoutPortal();
  const errors: Error[] = [];
  page.on('pageerror', (error) => errors.push(error));
  const restore = await blockFiles(page, /drawings/);
  await page.goto('/');
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  const glyph = page.locator('#quon-g-app-glyph-help');
  expect(await glyph.count()).toBe(0);
  restore();
  await glyph.waitFor({ state: 'attached' });
  expect(errors).toEqual([]);
});

test('The portal stops waiting for a service that doesn’t respond at startup, and offers a retry', async () => {
  const page = await openWithoutPortal();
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

import { chromium, type FrameLocator, type Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import { setClockAhead } from '../../scripts/clock';
import { findChromium } from '../../scripts/ready.mjs';
import {
  addServiceCondition,
  expectAccessible,
  heading,
  openFromNavigation,
  phoneSize,
  signedInPage,
  signIn,
  visitorPage,
} from './walk';

const classic = (page: Page): FrameLocator => page.frameLocator('iframe[name=legacyAppIFrame]');

/** Returns the clients and the classic sessions that are still open on the server. */
async function openSessions(page: Page) {
  const ask = async (path: string) => (await page.request.get(path)).json();
  const clients: { client: string }[] = await ask('/sandbox/client-access');
  return {
    clients: clients.map(({ client }) => client),
    classic: (await ask('/sandbox/classic')).sessions,
  };
}
const noSessions = { clients: [], classic: 0 };
const tenSeconds = { timeout: 10_000 };

async function signInAndWait(page: Page, username = 'admin', name = /Nora/) {
  await signIn(page, username);
  await heading(page, name).waitFor();
}

/** Moves the page's clock forward. Its requests still work. */
async function passTime(page: Page, time: string) {
  await page.clock.fastForward(time);
  await page.clock.resume();
}

test('A classic application runs inside the portal, can use its features, and its session ends with the portal’s', async () => {
  const page = await visitorPage();
  await signInAndWait(page);
  await expect
    .poll(() => openSessions(page), tenSeconds)
    .toEqual({ clients: ['0071 4482'], classic: 0 });
  expect(await page.evaluate('quon.state.clientAccessData.userId')).toBe('ADMIN');

  await openFromNavigation(page, 'Classic reports');
  const download = page.waitForEvent('download');
  await classic(page).getByRole('button', { name: 'Download people' }).first().click();
  expect((await download).suggestedFilename()).toBe('people-10071.csv');
  const report = page.waitForEvent('popup');
  await classic(page).getByRole('button', { name: 'View people' }).first().click();
  await (await report).getByText('Alvarez,Marisol,Baker').waitFor();
  await (await report).close();
  await classic(page).getByRole('button', { name: 'Help' }).click();
  await page.frameLocator('#vandrel-robohelp-link').getByText('Reports open as files').waitFor();
  await expectAccessible(page);
  await page.keyboard.press('Escape');

  await page.goto('/#?app=CLASSIC_REPORTS&clients=A10088');
  await expect
    .poll(() => openSessions(page), tenSeconds)
    .toEqual({ clients: ['0088 1720'], classic: 1 });
  await classic(page).getByRole('button', { name: 'Go to tasks' }).click();
  await heading(page, 'Tasks').waitFor();
  expect(await openSessions(page)).toEqual({ clients: ['0088 1720'], classic: 0 });

  await addServiceCondition(page, { address: 'classic/reports', status: 503, times: 1 });
  await openFromNavigation(page, 'Classic reports');
  await page.getByRole('alert').getByText('Classic reports didn’t open').waitFor();
  await heading(page, 'Tasks').waitFor();
});

test('A classic application that can’t connect shows an error, and opens after a retry', async () => {
  const page = await visitorPage();
  await signInAndWait(page);
  await page.context().setOffline(true);
  await openFromNavigation(page, 'Classic reports');
  await page.getByRole('alert').getByText('Classic reports didn’t open').waitFor();
  await heading(page, /Nora/).waitFor();
  await page.context().setOffline(false);
  await page.getByRole('alert').getByRole('button', { name: 'Try again' }).click();
  await classic(page).getByRole('button', { name: 'Help' }).waitFor();
});

test('Closing a tab ends its sessions', async () => {
  const page = await visitorPage();
  await signInAndWait(page);
  await openFromNavigation(page, 'Classic reports');
  await classic(page).getByRole('button', { name: 'Help' }).waitFor();
  const other = await page.context().newPage();
  await page.close({ runBeforeUnload: true });
  await expect.poll(() => openSessions(other), tenSeconds).toEqual(noSessions);
});

test('An inactive user is warned after 25 minutes and signed out after 30', async () => {
  const page = await visitorPage();
  await page.clock.install();
  await signInAndWait(page);
  await openFromNavigation(page, 'Classic reports');
  await passTime(page, '00:02');
  const filter = classic(page).getByLabel('Filter');
  await filter.waitFor();
  await passTime(page, '20:00');
  await filter.press('a');
  await passTime(page, '24:55');
  expect(await page.getByText('Are you still there?').count()).toBe(0);
  await passTime(page, '00:10');
  await page.getByRole('heading', { name: 'Are you still there?' }).waitFor();
  await expectAccessible(page);
  await passTime(page, '05:00');
  await page.getByRole('heading', { name: 'You’ve been signed out' }).waitFor();
  expect(await openSessions(page)).toEqual(noSessions);
  expect((await page.request.get('/landing_remote/session')).status()).toBe(401);
  expect(await page.getByText(/Nora|Juniper/).count()).toBe(0);
  await page.getByRole('button', { name: 'Sign in again' }).click();
  await heading(page, 'Sign in').waitFor();
});

test('Signing out ends the session in every tab, and Back doesn’t show a private page', async () => {
  // Playwright disables the browser's back/forward cache. This test needs it.
  const browser = await chromium.launch({
    executablePath: findChromium(),
    ignoreDefaultArgs: ['--disable-back-forward-cache'],
  });
  const context = await browser.newContext({ baseURL: inject('address') });
  await context.addInitScript(setClockAhead, inject('ahead'));
  const page = await context.newPage();
  const restoredFromCache: boolean[] = [];
  await page.exposeFunction('tellKept', (persisted: boolean) => restoredFromCache.push(persisted));
  await page.addInitScript("addEventListener('pageshow', (event) => tellKept(event.persisted))");
  await page.goto('/');
  await signInAndWait(page);
  const second = await context.newPage();
  await second.goto('/');
  await heading(second, /Nora/).waitFor();
  await second.evaluate("sessionStorage.setItem('draft', 'x')");

  await page.goto('/landing_remote/classic');
  await page.goBack();
  await heading(page, /Nora/).waitFor();
  expect(restoredFromCache).toContain(true);
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await page.getByRole('button', { name: /Nora/ }).click();
  await page.getByText('Sign out', { exact: true }).click();
  await heading(page, 'Sign in').waitFor();
  await heading(second, 'Sign in').waitFor();
  expect(await second.evaluate('sessionStorage.length')).toBe(0);
  expect(await openSessions(page)).toEqual(noSessions);
  await page.goBack();
  await heading(page, 'Sign in').waitFor();
  await browser.close();
});

test('Staff choose a client before an application opens, and can cancel the choice', async () => {
  const page = await signedInPage('staff', { path: '/#?app=CLASSIC_REPORTS' });
  await page.getByLabel('Company name or ID').waitFor();
  await page.keyboard.press('Escape');
  await heading(page, /Theo/).waitFor();

  await openFromNavigation(page, 'Classic reports');
  await page.getByLabel('Company name or ID').fill('finch');
  await page.getByText('Found: 2').waitFor();
  await expectAccessible(page);
  await page.getByRole('button', { name: /Finch Street/ }).click();
  await classic(page).getByRole('button', { name: 'Help' }).waitFor();
  await openFromNavigation(page, 'Dashboard');
  await heading(page, /Theo/).waitFor();
  // The client was already chosen, so the page doesn't ask again.
  await openFromNavigation(page, 'Classic reports');
  await classic(page).getByRole('button', { name: 'Help' }).waitFor();
});

test('On a phone, Back closes an open drawer first, even after a reload', async () => {
  const page = await signedInPage('employee', phoneSize);
  await heading(page, /Marisol/).waitFor();
  await page.goto('/#?app=CHECK_STUBS_EMP');
  const openStubAndGoBack = async () => {
    await page.getByRole('button', { name: /\d{4}/ }).first().click();
    await page.getByRole('dialog').waitFor();
    // The page stays, so Playwright's navigation never finishes.
    await page.goBack({ timeout: 1000 }).catch(() => undefined);
    await page.getByRole('dialog').waitFor({ state: 'hidden' });
    await heading(page, 'Your pay').waitFor();
  };
  await openStubAndGoBack();
  await page.reload();
  await openStubAndGoBack();
});

test('Clicking a phone number or email address doesn’t ask whether to leave the page', async () => {
  const page = await visitorPage();
  await signInAndWait(page, 'employee', /Marisol/);
  const questions: string[] = [];
  page.on('dialog', (question) => {
    questions.push(question.type());
    return question.dismiss();
  });
  await page.getByRole('button', { name: 'Your contacts' }).click();
  for (const kind of ['tel', 'mailto']) await page.locator(`a[href^="${kind}:"]`).first().click();
  await page.evaluate("setTimeout(() => location.assign('/sandbox/outbox'))");
  await expect.poll(() => questions).toEqual(['beforeunload']);
});

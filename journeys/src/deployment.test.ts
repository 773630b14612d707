import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { preview } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { root } from '../../scripts/ready.mjs';
import { startFirmServer } from './firm-server';
import { buildRelease } from './release';
import {
  button,
  expectAccessible,
  heading,
  hoursField,
  openFromNavigation,
  openPayEntry,
  signedInPage,
  signIn,
  signOut,
  visitorPage,
  waitForText,
} from './walk';

const currentRelease = join(root, 'shell/dist');
let nextRelease: string;
let firm: Awaited<ReturnType<typeof startFirmServer>>;

beforeAll(async () => {
  nextRelease = await buildRelease('next-release', { VITE_BRAND: 'New portal' });
  firm = await startFirmServer(currentRelease);
}, 60_000);
afterAll(() => firm?.close());

async function visitFirm(path = '/'): Promise<Page> {
  firm.release(currentRelease);
  return signedInPage('admin', { baseURL: firm.address, path });
}

const newVersionDialog = (page: Page) =>
  page.getByRole('dialog', { name: 'A new version of the portal is available' });
const brandButton = (page: Page, name: string) =>
  page.getByRole('button', { name: new RegExp(`^${name}`) });
/** Asks the server whether the session is valid, as scripts can't read its cookie. */
const sessionStatus = (page: Page) =>
  page.evaluate(async () => (await fetch('/landing_remote/session')).status);

test('Typed pay survives a release, and opening another page offers the new version', async () => {
  const page = await visitFirm('/#?app=PAYROLL_HTML&clients=A10071');
  await openPayEntry(page);
  await hoursField(page, 'Alvarez').fill('40');
  await button(page, 'Save').click();
  await button(page, 'Saved').waitFor();

  firm.release(nextRelease);
  const secondPage = await page.context().newPage();
  await secondPage.goto('/');
  await brandButton(secondPage, 'New portal').waitFor();
  await secondPage.close();

  await hoursField(page, 'Alvarez').fill('38.5');
  await openFromNavigation(page, 'Tasks');
  await button(page, 'Continue without saving').click();
  await newVersionDialog(page).waitFor();
  await expectAccessible(page);
  await button(page, 'Not now').click();
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('38.50');

  await openFromNavigation(page, 'Tasks');
  await button(page, 'Save and continue').click();
  await button(page, 'Reload now').click();
  await heading(page, 'Tasks').waitFor();
  await brandButton(page, 'New portal').waitFor();
  await openFromNavigation(page, 'Payroll');
  await hoursField(page, 'Alvarez').waitFor();
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('38.50');
  await button(page, 'Review and submit').click();
  await button(page, 'Submit payroll').click();
  await page.getByText('Submit this payroll?').waitFor();
  await button(page, 'Submit payroll').last().click();
  await waitForText(page, 'Your payroll is submitted');
});

test.each([
  ['the sign-in page', /assets\/page-.*js/],
  ['the frame', /assets\/frame-.*js/],
])(
  'A user who received only part of %s during a release gets in once the release is complete',
  async (_what, files) => {
    firm.release(currentRelease);
    firm.cutOff(files);
    const page = await visitorPage({ baseURL: firm.address });
    await heading(page, /The portal didn’t open|Sign in/).waitFor();
    await page.waitForLoadState('networkidle');
    firm.cutOff();
    if (await heading(page, 'The portal didn’t open').isVisible())
      await button(page, 'Try again').click();
    await signIn(page, 'admin');
    await heading(page, /Nora/).waitFor();
    // The browser must replace the incomplete script in its cache.
    await page.reload();
    await heading(page, /Nora/).waitFor();
  },
);

test('Signing in on a page from before a release opens the new version', async () => {
  firm.release(currentRelease);
  const page = await visitorPage({ baseURL: firm.address });
  await heading(page, 'Sign in').waitFor();
  await page.waitForLoadState('networkidle');
  firm.release(nextRelease);
  await signIn(page, 'admin');
  await brandButton(page, 'New portal').waitFor();
  await heading(page, /Nora/).waitFor();
});

test('If a session ends after a release, the user signs in again without losing typed pay', async () => {
  firm.release(currentRelease);
  const page = await visitorPage({
    baseURL: firm.address,
    path: '/#?app=PAYROLL_HTML&clients=A10071',
  });
  await page.clock.install();
  await page.reload();
  await signIn(page, 'admin');
  await openPayEntry(page);
  const scripts = Promise.all([
    page.waitForResponse(/sign-in-again/),
    page.waitForResponse(/user-menu-items/),
  ]);
  await page.clock.fastForward('00:10');
  await page.clock.resume();
  for (const file of await scripts) await file.finished();
  firm.release(nextRelease);
  firm.endSessions();
  await hoursField(page, 'Alvarez').fill('7.5');
  await button(page, 'Save').click();
  await page.getByRole('dialog', { name: 'Sign in to continue' }).waitFor();
  await signIn(page, 'admin');
  await button(page, 'Saved').waitFor();
  await signOut(page);
  await heading(page, 'Sign in').waitFor();
  expect(await sessionStatus(page)).toBe(401);
});

test('A user who returns after the session has ended is asked to sign in', async () => {
  const page = await visitFirm();
  await heading(page, /Nora/).waitFor();
  firm.endSessions();
  await page.reload();
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
});

test('Signing out is retried once, and the page warns the user until the session has really ended', async () => {
  const page = await visitFirm();
  await heading(page, /Nora/).waitFor();
  firm.refuse('invalidateSession', 1);
  await signOut(page);
  await heading(page, 'Sign in').waitFor();
  expect(await sessionStatus(page)).toBe(401);

  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  firm.refuse('invalidateSession', 2);
  await signOut(page);
  await heading(page, 'You’re not signed out yet').waitFor();
  await expectAccessible(page);
  expect(await sessionStatus(page)).toBe(200);
  await button(page, 'Try again').click();
  await heading(page, 'Sign in').waitFor();
  expect(await sessionStatus(page)).toBe(401);
});

test('The portal runs on a developer’s machine against the firm’s services', async () => {
  process.env['SERVICES'] = firm.services;
  const localPortal = await preview({
    logLevel: 'silent',
    preview: { port: 0, strictPort: false },
  });
  delete process.env['SERVICES'];
  const page = await signedInPage('admin', { baseURL: localPortal.resolvedUrls!.local[0] });
  await heading(page, /Nora/).waitFor();
  await localPortal.close();
});

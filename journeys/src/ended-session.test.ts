import { today } from '@vandrel/core/day';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  endSession,
  expectAccessible,
  heading,
  hoursField,
  openAddEventDrawer,
  openFromNavigation,
  payEntryPage,
  signedInPage,
  signIn,
} from './walk';

const question = (page: Page) => page.getByRole('dialog', { name: 'Sign in to continue' });

/** Sends a request that the page also sends every few minutes. */
const sendRequest = (page: Page) =>
  page.evaluate("void quon.data.rest(quon.data.createRequest({ path: '/landing_remote/token' }))");

test('Pay typed after the session has ended is kept and saved after signing in again', async () => {
  const page = await payEntryPage();
  await hoursField(page, 'Alvarez').fill('40.25');
  await endSession(page);
  await button(page, 'Save').click();
  await question(page).waitFor();
  await expectAccessible(page);
  await expect.poll(() => page.locator('#username').inputValue()).toBe('admin');
  await expect.poll(() => page.locator('#password:focus').count()).toBe(1);
  await signIn(page, 'admin', 'wrong');
  await page.getByRole('alert').getByText('don’t match').waitFor();
  await signIn(page, 'admin');
  await button(page, 'Saved').waitFor();
  expect(await question(page).count()).toBe(0);
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('40.25');
  await page.reload();
  await hoursField(page, 'Alvarez').waitFor();
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('40.25');
});

test('Closing the sign-in dialog keeps the page, and the next save asks again', async () => {
  const page = await payEntryPage();
  await hoursField(page, 'Alvarez').fill('7.5');
  await endSession(page);
  await button(page, 'Save').click();
  await question(page).waitFor();
  await page.keyboard.press('Escape');
  await page
    .locator('main')
    .getByText('Nothing is loaded or saved until you sign in again')
    .waitFor();
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('7.50');
  await button(page, 'Save').click();
  await question(page).waitFor();
  await signIn(page, 'admin');
  await button(page, 'Saved').waitFor();
});

test('A drawer explains why nothing was saved, and saves after the user signs in again', async () => {
  const page = await signedInPage('admin', { path: '/#?app=HRO_ADM&clients=A10071' });
  await openAddEventDrawer(page);
  await page.getByLabel('Title').fill('Winter party');
  await page.getByLabel('Day', { exact: true }).fill(today());
  await endSession(page);
  await button(page, 'Save').click();
  await question(page).waitFor();
  await page.keyboard.press('Escape');
  await page
    .locator('.qel-drawer')
    .getByText('Nothing is loaded or saved until you sign in again')
    .waitFor();
  await button(page, 'Save').click();
  await question(page).waitFor();
  await signIn(page, 'admin');
  await page.locator('.qel-drawer').waitFor({ state: 'detached' });
  await page.getByText('Winter party').waitFor();

  await endSession(page);
  await openFromNavigation(page, 'Dashboard');
  await question(page).waitFor();
  await page.keyboard.press('Escape');
  const failures = page
    .getByRole('alert')
    .getByText('Nothing is loaded or saved until you sign in again');
  await expect.poll(() => failures.count()).toBeGreaterThan(1);
  await button(page, 'Try again').first().click();
  await question(page).waitFor();
  await signIn(page, 'admin');
  await expect.poll(() => failures.count()).toBe(0);
});

test('A different user who signs in gets a fresh page without the previous user’s data', async () => {
  const page = await payEntryPage();
  await hoursField(page, 'Alvarez').fill('7.5');
  await endSession(page);
  await button(page, 'Save').click();
  await question(page).waitFor();
  await signIn(page, 'employee');
  await heading(page, /Marisol/).waitFor();
  expect(page.url()).not.toContain('PAYROLL_HTML');
  expect(await page.getByText('About this link').count()).toBe(0);
});

test('The sign-in dialog waits until the user stops typing, and signing in in another tab closes it', async () => {
  const page = await payEntryPage();
  await endSession(page);
  await hoursField(page, 'Alvarez').focus();
  await sendRequest(page);
  await page.keyboard.type('40.25', { delay: 700 });
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('40.25');
  await question(page).waitFor();
  const second = await page.context().newPage();
  await second.goto('/');
  await signIn(second, 'admin');
  await question(page).waitFor({ state: 'detached' });
  await expect.poll(() => page.evaluate('document.activeElement.value')).toBe('40.25');
});

test('A company chosen after the session has ended opens once the user signs in again', async () => {
  const page = await signedInPage('admin', { path: '/#?app=TASKS&clients=A10088' });
  await heading(page, 'Tasks').waitFor();
  const company = page.getByRole('button', { name: /^Juniper/ });
  await page.getByRole('button', { name: /^Company:/ }).click();
  await company.waitFor();
  // The session ends only now. The page's own requests would otherwise notice it too early.
  await endSession(page);
  await company.click();
  await question(page).waitFor();
  await signIn(page, 'admin');
  await expect.poll(() => page.title()).toContain('Juniper & Finch Bakery');

  const phone = await signedInPage('employee', {
    path: '/?lang=es',
    viewport: { width: 390, height: 780 },
  });
  await heading(phone, /Marisol/).waitFor();
  await endSession(phone);
  await sendRequest(phone);
  await phone.getByRole('dialog', { name: 'Inicie sesión para continuar' }).waitFor();
  await expectAccessible(phone);
  await signIn(phone, 'employee');
  await expect.poll(() => phone.getByRole('dialog').count()).toBe(0);
});

test('Staff sign in again in a separate window, which then closes by itself', async () => {
  const page = await signedInPage('staff');
  await heading(page, /Theo/).waitFor();
  await endSession(page);
  await sendRequest(page);
  await question(page).waitFor();
  const popup = page.waitForEvent('popup');
  await button(page, 'Open sign-in').click();
  const signInWindow = await popup;
  const isClosed = signInWindow.waitForEvent('close');
  await signIn(signInWindow, 'staff');
  await question(page).waitFor({ state: 'detached' });
  await isClosed;
  await heading(page, /Theo/).waitFor();
});

import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  chooseCompany,
  countLoading,
  expectAccessible,
  expectFitsWidth,
  heading,
  menuitem,
  openFromNavigation,
  phoneSize,
  removeServiceConditions,
  signedInPage,
  signIn,
  type VisitOptions,
  visitorPage,
  waitForTile,
} from './walk';

const currentApplication = (page: Page) =>
  page.getByRole('navigation').locator('[aria-current=page]').textContent();
const currentCompany = (page: Page) =>
  page.getByRole('button', { name: /^Company:/ }).textContent();

async function openDashboard(username: string, name: RegExp, options?: VisitOptions) {
  const page = await signedInPage(username, options);
  await heading(page, name).waitFor();
  return page;
}

test('Switching between two companies updates everything in the header, navigation and dashboard', async () => {
  const page = await openDashboard('admin', /Nora/);
  await waitForTile(page.getByText('New state tax rates for January'));
  await page.getByText('cbennett is working on Juniper & Finch Bakery').waitFor();
  await page.getByRole('link', { name: 'Hiring' }).waitFor();
  await page.getByRole('link', { name: /^HR library/ }).waitFor();

  await addServiceCondition(page, { address: '-rem/', delay: 500 });
  await chooseCompany(page, 'Finch Street');
  await expect.poll(() => currentCompany(page)).toContain('Finch Street Catering');
  expect(await page.getByRole('button', { name: 'Notifications, some unread' }).count()).toBe(0);
  expect(await page.getByText('New state tax rates for January').count()).toBe(0);
  await waitForTile(page.getByText('Year-end forms are due'));
  await page.getByRole('button', { name: 'Your account, Nonie Okafor' }).waitFor();
  await heading(page, /Nonie/).waitFor();
  expect(await page.getByRole('link', { name: /Hiring|HR library/ }).count()).toBe(0);

  await page.getByRole('button', { name: 'Notifications, some unread' }).click();
  await heading(page, 'Notifications').waitFor();
  await expectAccessible(page);
  await openFromNavigation(page, 'Dashboard');
  await page.getByRole('button', { name: 'Notifications', exact: true }).waitFor();
});

test('A slow application shows a loading state, and the next click opens another one at once', async () => {
  const page = await openDashboard('admin', /Nora/);
  await addServiceCondition(page, { address: '/approvals-rem', delay: 5000 });
  await openFromNavigation(page, 'Tasks');
  await page.locator('zrt-skeletal-loader').first().waitFor();
  await expect.poll(() => currentApplication(page)).toBe('Tasks');
  const clickedAt = Date.now();
  await openFromNavigation(page, 'Dashboard');
  await heading(page, /Nora/).waitFor();
  expect(Date.now() - clickedAt).toBeLessThan(2000);
  await expect.poll(() => currentApplication(page)).toBe('Dashboard');
});

test('A tile that fails doesn’t affect the others, and loads after a retry', async () => {
  const page = await visitorPage();
  await addServiceCondition(page, { address: '/approvals-rem', status: 500 });
  await signIn(page, 'admin');
  await waitForTile(page.getByText('New state tax rates for January'));
  const retry = page.getByRole('button', { name: 'Try again' });
  await retry.waitFor();
  await expectAccessible(page);
  await removeServiceConditions(page);
  await retry.click();
  await page.getByText('Needs your approval: 2').waitFor();
});

test('On a phone, the menu opens as a sheet and works by keyboard', async () => {
  const page = await openDashboard('admin', /Nora/, phoneSize);
  const menu = page.getByRole('button', { name: 'Menu' });
  const focused = () => page.evaluate('document.activeElement.textContent');
  await expectAccessible(page);
  await expectFitsWidth(page);

  await expect.poll(() => countLoading(page), { timeout: 20_000 }).toBe(0);
  await page.evaluate('document.getElementById("appContainer").scrollTop = 900');
  await menu.press('Enter');
  await expect.poll(focused).toBe('Dashboard');
  await expectAccessible(page);
  await page.keyboard.press('Escape');
  await expect.poll(focused).toBe('Menu');
  expect(await page.evaluate('document.getElementById("appContainer").scrollTop')).toBe(900);
  await menu.dblclick();
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await expect.poll(() => page.getByRole('navigation').count()).toBe(0);
  await menu.press('Enter');
  await expect.poll(focused).toBe('Tasks');
});

test('The user menu offers the personal account, colleagues who are online and the language', async () => {
  const page = await openDashboard('admin', /Nora/);
  // Requests that are still loading would take the focus out of the menu.
  await expect.poll(() => countLoading(page), { timeout: 20_000 }).toBe(0);
  const account = page.getByRole('button', { name: /^Your account/ });
  await account.press('Enter');
  const colleaguesItem = menuitem(page, 'Also working here: 1');
  await colleaguesItem.waitFor();
  await expectAccessible(page);
  await colleaguesItem.press('Enter');
  await page.getByRole('dialog').getByText('Bennett, Cole').waitFor();
  await expectAccessible(page);
  await page.keyboard.press('Escape');
  await account.click();
  await menuitem(page, 'Switch to your personal account').click();
  await page.getByText('Your January schedule is ready').waitFor();
  expect(page.url()).toContain('mode=employee');

  const employee = await openDashboard('employee', /Marisol/);
  await employee.getByRole('button', { name: /^Your account/ }).click();
  await menuitem(employee, 'Sign out').waitFor();
  await expect
    .poll(() => employee.getByRole('menuitem').allTextContents())
    .toEqual([
      'Your profile',
      'Your picture',
      'Preferences',
      'Company verification',
      'Request access to a company',
      'Send feedback',
      'Sign out',
    ]);
  await menuitem(employee, 'Preferences').click();
  await employee.getByText('Español').click();
  await employee.getByRole('button', { name: 'Save' }).click();
  await heading(employee, 'Nos alegra verle, Marisol').waitFor();
  await employee.getByRole('link', { name: 'Tablero' }).waitFor();
});

test('Staff choose a client first, and can switch to another one in the header', async () => {
  const page = await openDashboard('staff', /Theo/);
  await expectAccessible(page);
  await page.getByText('Which client are you working on?').waitFor();
  const findClient = async (input: string, name: RegExp) => {
    await page.getByLabel('Company name or ID').fill(input);
    await page.getByRole('button', { name }).click();
  };
  await page.locator('#main-content').getByRole('button', { name: 'Find a client' }).click();
  await findClient('0071', /Juniper/);
  await expect.poll(() => currentCompany(page)).toContain('Juniper & Finch Bakery');
  await openFromNavigation(page, 'Tasks');
  await page.getByText('Dubois, Mathieu').waitFor();
  await page.getByRole('button', { name: /^Company:/ }).click();
  // If there is only one match, Enter chooses it.
  await page.getByLabel('Company name or ID').fill('catering');
  await page.keyboard.press('Enter');
  await expect.poll(() => currentCompany(page)).toContain('Finch Street Catering');
  await page.getByText('You’re all caught up').waitFor();
});

test('Advisors start with their list of clients, and can return to it', async () => {
  const page = await openDashboard('advisor', /Priya/);
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Finch Street Catering' }).click();
  await page.getByRole('navigation').waitFor();
  expect(await currentCompany(page)).toContain('Finch Street Catering');
  await page.getByRole('button', { name: /Back to dashboard/ }).click();
  await page.getByRole('heading', { name: 'Your clients' }).waitFor();
});

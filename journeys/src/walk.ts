import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { ServiceCondition } from '@vandrel/sandbox/conditions';
import type { SentLetter } from '@vandrel/sandbox/outbox';
import {
  type BrowserContextOptions,
  chromium,
  type Frame,
  type Locator,
  type Page,
} from 'playwright-core';
import { afterAll, expect, inject } from 'vitest';
import { setClockAhead } from '../../scripts/clock';
import { findChromium } from '../../scripts/ready.mjs';

// The browser runs without a graphics card, as trying to use one takes a sixth of the test time.
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-gpu'] });
afterAll(() => browser.close());

// For the portal's own elements, Playwright doesn't notice that they are disabled or busy, and the
// click would be lost. So `click` waits until they can be used.
const blank = await browser.newPage();
const locators: Locator = Object.getPrototypeOf(blank.locator('html'));
await blank.close();
const { click } = locators;
locators.click = function (options) {
  return click.call(this.locator(':scope:not(:disabled, [aria-busy=true])'), options);
};

const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8');

export interface VisitOptions extends BrowserContextOptions {
  path?: string;
  /** The page of another user, whose sandbox is shared. */
  sameSandboxAs?: Page;
  /** The current time: see `setTime`. */
  now?: string;
}

/**
 * Opens a page in a new browser context, with its own sandbox. With `sameSandboxAs`, it shares the
 * sandbox of another page.
 */
export async function visitorPage({
  path = '/',
  sameSandboxAs,
  now,
  ...options
}: VisitOptions = {}): Promise<Page> {
  const context = await browser.newContext({
    baseURL: inject('address'),
    viewport: { width: 1440, height: 900 },
    reducedMotion: 'reduce',
    ...options,
  });
  // The page's security policy blocks scripts from other sites, but the accessibility checker has
  // to be loaded.
  await context.addInitScript(axe);
  await context.addInitScript(setClockAhead, inject('ahead'));
  if (sameSandboxAs) {
    const cookies = await sameSandboxAs.context().cookies();
    await context.addCookies(cookies.filter(({ name }) => name === 'sandbox_world'));
  }
  const page = await context.newPage();
  // A page on another host has its own services.
  if (!sameSandboxAs && !options.baseURL) {
    if (process.env['OTHER_FORMS'])
      await addServiceCondition(page, { inOtherForms: true, stays: true });
    if (process.env['VITE_WITHOUT_OURS'])
      await addServiceCondition(page, { withoutSandboxOnly: true, stays: true });
  }
  await page.goto(path);
  if (now) await setTime(page, now);
  return page;
}

/** Sets the time for the page and its services. */
export async function setTime(page: Page, now: string) {
  await setServiceTime(page, now);
  await page.clock.setFixedTime(now);
}
/** Sets the time for the services only, so the page's clock continues. */
export async function setServiceTime(page: Page, now: string | Date) {
  await page.request.post('/sandbox/clock', { data: { now } });
}

export async function signedInPage(username: string, visit?: VisitOptions): Promise<Page> {
  const page = await visitorPage(visit);
  await signIn(page, username);
  return page;
}

export const phoneSize = { viewport: { width: 390, height: 844 } };

/** A page of the browser, or the app on the simulated phone. */
type Screen = Page | Frame;

export const heading = (page: Screen, name: string | RegExp) =>
  page.getByRole('heading', { name, level: 1 });
/** A button that isn't disabled or busy. */
export const button = (page: Screen, name: string | RegExp) =>
  page
    .getByRole('button', { name, exact: true })
    .and(page.locator(':not(:disabled, [aria-busy=true])'));
/**
 * A button that can be used now. Some buttons look enabled for a moment but do nothing, such as
 * those of the time clock right after a punch.
 */
export const enabledButton = (page: Screen, name: string | RegExp) =>
  button(page, name).and(page.locator(':not([aria-disabled=true])'));
export const tab = (page: Screen, name: string | RegExp) =>
  page.getByRole('tab', { name, exact: true });
export const menuitem = (page: Screen, name: string | RegExp) =>
  page.getByRole('menuitem', { name, exact: true });
export const row = (page: Screen, name: string | RegExp) => page.getByRole('row', { name });
export const waitForText = (place: Screen | Locator, text: string | RegExp) =>
  place.getByText(text).first().waitFor();

export async function signIn(page: Screen, username: string, password = 'sandbox') {
  await page.locator('#username').fill(username);
  await page.locator('#password').fill(password);
  await page.locator('#password').press('Enter');
}

/** Opens an application through the navigation, as users do. */
export const openFromNavigation = (page: Screen, application: string) =>
  page.getByRole('navigation').getByRole('link', { name: application, exact: true }).click();

/**
 * Clicks elements by their names, one after the other: `Options for Driver > Delete`. A name that
 * ends with "…" only has to begin like this, for example because the rest contains a date.
 */
export async function pressInTurn(page: Page, steps: string) {
  const roles = ['tab', 'button', 'link', 'menuitem', 'treeitem', 'checkbox', 'radio'] as const;
  for (const step of steps.split(' > ').filter(Boolean)) {
    const options = { name: step.replace('…', ''), exact: !step.endsWith('…') };
    const withAnyRole = roles
      .map((role) => page.getByRole(role, options))
      .reduce((one, other) => one.or(other));
    await withAnyRole.first().click();
  }
}

export async function chooseCompany(page: Screen, name: string) {
  await page.getByRole('button', { name: /^Company:/ }).click();
  await page.getByRole('button', { name: new RegExp(`^${name}`) }).click();
}

/** Chooses a client, as staff do. The search for clients has to be open. */
export async function chooseClient(page: Screen, name: string) {
  await page.getByRole('searchbox').fill(name);
  await button(page, new RegExp(`^${name}`)).click();
}

export async function signOut(page: Screen) {
  await page.getByRole('button', { name: /^Your account/ }).click();
  await menuitem(page, 'Sign out').click();
}

/** Makes the services in this page's sandbox slow, or makes them fail. */
export async function addServiceCondition(page: Page, condition: ServiceCondition) {
  await page.request.post('/sandbox/conditions', { data: condition });
}

export async function removeServiceConditions(page: Page) {
  await page.request.delete('/sandbox/conditions');
}

/** Ends the session on the server. The page only notices it with its next request. */
export async function endSession(page: Page) {
  await page.request.delete('/sandbox/sessions');
}

/** Returns all emails, text messages and calls that the services have sent, the latest one last. */
export async function sentMessages(page: Page): Promise<SentLetter[]> {
  const answer = await page.request.get('/sandbox/outbox');
  return answer.json();
}

/** Returns the headers without which a service refuses changes. */
export async function headersForChanges(page: Page): Promise<Record<string, string>> {
  const cookies = await page.context().cookies();
  const token = cookies.find(({ name }) => name === 'XSRF-TOKEN')!.value;
  return { 'x-xsrf-token': token };
}

/** Sends a request to a service, as another tab of the same browser would. */
export async function postToService(
  page: Page,
  address: string,
  data: unknown,
  otherHeaders: Record<string, string> = {},
) {
  const headers = await headersForChanges(page);
  return page.request.post(address, { data, headers: { ...otherHeaders, ...headers } });
}

/** Checks that users don't have to scroll sideways. */
export async function expectFitsWidth(page: Page) {
  const contentWidth = await page.evaluate(() => document.documentElement.scrollWidth);
  expect(contentWidth).toBeLessThanOrEqual(page.viewportSize()!.width);
}

/**
 * Checks the page for accessibility problems. It tries several times, as the contrast is lower
 * while something fades in or reloads.
 */
export async function expectAccessible(page: Screen) {
  const findings = async () => {
    const { violations } = await page.evaluate(() => (globalThis as any).axe.run());
    return violations.map(({ id, nodes }: any) => ({
      rule: id,
      elements: nodes.map((node: any) => node.html),
    }));
  };
  await expect.poll(findings).toEqual([]);
}

/**
 * Returns how many parts of the page are loading. It scrolls to the first of them, as tiles load
 * only when they are visible.
 */
export const countLoading = (page: Screen): Promise<number> =>
  page
    .locator(':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])')
    .filter({ visible: true })
    .evaluateAll((all) => {
      all[0]?.scrollIntoView();
      return all.length;
    });

/** Returns an element of a dashboard, once its tile has loaded. */
export async function waitForTile(wanted: Locator): Promise<Locator> {
  const scrollAndCount = async () => {
    await countLoading(wanted.page());
    return wanted.count();
  };
  // The tiles load one after the other, each with its own script.
  await expect.poll(scrollAndCount, { timeout: 20_000 }).toBe(1);
  return wanted;
}

/** Opens a drawer with a form in the HR Center, as an example for tests that need one. */
export async function openAddEventDrawer(page: Screen): Promise<void> {
  await button(page, 'Open the calendar').click();
  await button(page, 'Add event').last().click();
  await page.getByLabel('Title').waitFor();
}

export const payee = (page: Screen, name: string) => page.getByRole('group', { name });
export const hoursField = (page: Screen, name: string) =>
  payee(page, name).getByLabel('Regular: Hours');

/** Starts the payroll that is due next, from the list of payrolls. */
export const startPayroll = (page: Screen) =>
  button(page, /^Start payroll/)
    .first()
    .click();

/** Opens the next payroll from the list. No pay has been entered yet. */
export async function openPayEntry(page: Screen, payeeName = 'Alvarez') {
  await startPayroll(page);
  await page.getByText('Enter everything myself').click();
  await button(page, 'Enter pay').click();
  await hoursField(page, payeeName).waitFor();
}

export async function payEntryPage(): Promise<Page> {
  const page = await signedInPage('admin', { path: '/#?app=PAYROLL_HTML&clients=A10071' });
  await openPayEntry(page);
  return page;
}

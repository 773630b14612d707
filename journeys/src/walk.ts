import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import type { ServiceCondition } from '@vandrel/sandbox/conditions';
import { type BrowserContextOptions, chromium, type Frame, type Locator, type Page } from 'playwright-core';
import { afterAll, expect, inject } from 'vitest';
import { setClockAhead } from '../../scripts/clock';
import { findChromium } from '../../scripts/ready.mjs';

// Nothing of it is drawn by a graphics card: trying one costs a sixth of the time.
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-gpu'] });
afterAll(() => browser.close());

// Playwright takes a disabled or busy element of ours for one that can be pressed, and the press would be lost.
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
  /** Somebody else, with whom they share a world. */
  sameSandboxAs?: Page;
  /** What time it is: see `setTime`. */
  now?: string;
}

/** Somebody at a browser of their own, with a sandbox of their own behind the portal unless they come `beside` another one. */
export async function visitorPage({ path = '/', sameSandboxAs, now, ...options }: VisitOptions = {}): Promise<Page> {
  const context = await browser.newContext({
    baseURL: inject('address'),
    viewport: { width: 1440, height: 900 },
    reducedMotion: 'reduce',
    ...options,
  });
  // The page's own policy keeps foreign scripts out; the checker has to come in all the same.
  await context.addInitScript(axe);
  await context.addInitScript(setClockAhead, inject('ahead'));
  const world = (await sameSandboxAs?.context().cookies())?.filter(({ name }) => name === 'sandbox_world');
  if (world) await context.addCookies(world);
  const page = await context.newPage();
  // Another host has services of its own.
  if (!sameSandboxAs && !options.baseURL) {
    if (process.env['OTHER_FORMS']) await addServiceCondition(page, { inOtherForms: true, stays: true });
    if (process.env['VITE_WITHOUT_OURS']) await addServiceCondition(page, { withoutSandboxOnly: true, stays: true });
  }
  await page.goto(path);
  if (now) await setTime(page, now);
  return page;
}

/** For the page and its services. */
export async function setTime(page: Page, now: string) {
  await page.request.post('/sandbox/clock', { data: { now } });
  await page.clock.setFixedTime(now);
}

/** Somebody who signs in at once. */
export async function signedInPage(username: string, visit?: VisitOptions): Promise<Page> {
  const page = await visitorPage(visit);
  await signIn(page, username);
  return page;
}

/** For a visit: as wide and high as a phone. */
export const phoneSize = { viewport: { width: 390, height: 844 } };

/** A page, or the app on a phone. */
type Screen = Page | Frame;

/** What the screen is about. */
export const heading = (page: Screen, name: string | RegExp) => page.getByRole('heading', { name, level: 1 });
/** One that can be pressed by now. */
export const button = (page: Screen, name: string | RegExp) =>
  page.getByRole('button', { name, exact: true }).and(page.locator(':not(:disabled, [aria-busy=true])'));
/** One that may stay for a moment although it does nothing, such as those of the clock after a punch. */
export const enabledButton = (page: Screen, name: string | RegExp) => button(page, name).and(page.locator(':not([aria-disabled=true])'));
export const tab = (page: Screen, name: string | RegExp) => page.getByRole('tab', { name, exact: true });
export const menuitem = (page: Screen, name: string | RegExp) => page.getByRole('menuitem', { name, exact: true });
/** By some of what it says. */
export const row = (page: Screen, name: string | RegExp) => page.getByRole('row', { name });
/** There, or in a part of it such as a drawer. */
export const waitForText = (place: Screen | Locator, text: string | RegExp) => place.getByText(text).first().waitFor();

export async function signIn(page: Screen, username: string, password = 'sandbox') {
  await page.locator('#username').fill(username);
  await page.locator('#password').fill(password);
  await page.locator('#password').press('Enter');
}

/** By the navigation, as people go. */
export const openFromNavigation = (page: Screen, application: string) =>
  page.getByRole('navigation').getByRole('link', { name: application, exact: true }).click();

/** Presses what is named so, one after the other: `Options for Driver > Delete`. What follows "…" depends on the day. */
export async function pressInTurn(page: Page, way: string) {
  for (const step of way.split(' > ').filter(Boolean)) {
    const named = { name: step.replace('…', ''), exact: !step.endsWith('…') };
    const roles = ['tab', 'button', 'link', 'menuitem', 'treeitem', 'checkbox', 'radio'] as const;
    await roles
      .map((role) => page.getByRole(role, named))
      .reduce((one, other) => one.or(other))
      .first()
      .click();
  }
}

/** In the header, where the present one stands. */
export async function chooseCompany(page: Screen, name: string) {
  await page.getByRole('button', { name: /^Company:/ }).click();
  await page.getByRole('button', { name: new RegExp(`^${name}`) }).click();
}

export async function signOut(page: Screen) {
  await page.getByRole('button', { name: /^Your account/ }).click();
  await menuitem(page, 'Sign out').click();
}

/** Makes the services of this visitor's sandbox slow, refuse or fail. */
export async function addServiceCondition(page: Page, condition: ServiceCondition) {
  await page.request.post('/sandbox/conditions', { data: condition });
}

/** Sends a service something, as another page of the same browser would. */
export async function postToService(page: Page, address: string, data: unknown, headers: Record<string, string> = {}) {
  const token = (await page.context().cookies()).find(({ name }) => name === 'XSRF-TOKEN')!.value;
  return page.request.post(address, { data, headers: { ...headers, 'x-xsrf-token': token } });
}

/** What fades or loads anew is paler for a moment: only what lasts is a finding. */
export async function expectAccessible(page: Screen) {
  const findings = async () => {
    const violations = await page.evaluate(async () => (await (globalThis as any).axe.run()).violations);
    return violations.map(({ id, nodes }: any) => [id, nodes.map((node: any) => node.html)]);
  };
  await expect.poll(findings).toEqual([]);
}

/** How much of the page is still loading. Tiles load when somebody comes to them, so this goes to the first that waits. */
export const countLoading = (page: Screen): Promise<number> =>
  page
    .locator(':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])')
    .filter({ visible: true })
    .evaluateAll((all) => {
      all[0]?.scrollIntoView();
      return all.length;
    });

/** Something on a dashboard, once its tile is there. */
export async function waitForTile(wanted: Locator): Promise<Locator> {
  // One after the other, each with its own script.
  await expect.poll(() => countLoading(wanted.page()).then(() => wanted.count()), { timeout: 20_000 }).toBe(1);
  return wanted;
}

/** In the HR Center: a drawer with a form, as there are many. */
export async function openAddEventDrawer(page: Screen): Promise<void> {
  await button(page, 'Open the calendar').click();
  await button(page, 'Add event').last().click();
  await page.getByLabel('Title').waitFor();
}

/** Somebody in pay entry, and their hours. */
export const payee = (page: Screen, name: string) => page.getByRole('group', { name });
export const hoursField = (page: Screen, name: string) => payee(page, name).getByLabel('Regular: Hours');

/** In the list of payrolls: that which is due next. */
export const startPayroll = (page: Screen) =>
  button(page, /^Start payroll/)
    .first()
    .click();

/** From the list into the payroll that is due next, with nothing entered yet. */
export async function openPayEntry(page: Screen, someone = 'Alvarez') {
  await startPayroll(page);
  await page.getByText('Enter everything myself').click();
  await button(page, 'Enter pay').click();
  await hoursField(page, someone).waitFor();
}

/** An administrator of the bakery, about to type its pay. */
export async function payEntryPage(): Promise<Page> {
  const page = await signedInPage('admin', { path: '/#?app=PAYROLL_HTML&clients=A10071' });
  await openPayEntry(page);
  return page;
}

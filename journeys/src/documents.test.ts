import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  heading,
  openFromNavigation,
  phoneSize,
  row,
  signedInPage,
  type VisitOptions,
  waitForText,
} from './walk';

async function openDocuments(
  user: string,
  application: string,
  title: string,
  options?: VisitOptions,
) {
  const page = await signedInPage(user, options);
  if (options?.viewport) await button(page, 'Menu').click();
  await openFromNavigation(page, application);
  await heading(page, title).waitFor();
  return page;
}
const openCompanyDocuments = (options?: VisitOptions) =>
  openDocuments('admin', 'Documents', 'Company documents', options);
const waitForPage = (page: Page, number: number) =>
  page.locator(`canvas[data-page="${number}"]`).waitFor();
const openDocument = (page: Page, name: string) =>
  page
    .getByRole('button', { name: new RegExp(`^${name}`) })
    .first()
    .click();

test('An administrator finds the handbook, reads it and returns to the same search results', async () => {
  const page = await openCompanyDocuments();
  await button(page, 'Filter').click();
  await page.getByLabel('Select Acknowledgment').check();
  await button(page, 'Apply').click();
  await row(page, 'Closing checklist').waitFor({ state: 'detached' });
  await page.getByRole('searchbox').fill('handb');
  await expect.poll(() => page.getByRole('rowheader').count()).toBe(1);
  await expectAccessible(page);
  await openDocument(page, 'Employee handbook');
  await waitForPage(page, 1);
  await button(page, 'last page').click();
  await waitForPage(page, 10);
  await expectAccessible(page);
  await page.reload();
  await waitForPage(page, 1);
  await page.goBack();
  await expect.poll(() => page.getByRole('searchbox').inputValue()).toBe('handb');
  await row(page, 'Employee handbook').waitFor();
  await expect.poll(() => page.locator(':focus').textContent()).toContain('Employee handbook');
});

/** Returns the names in the whole list. It scrolls, as only visible rows are rendered. */
async function listedNames(page: Page): Promise<string[]> {
  const names = new Set<string>();
  let countBefore: number;
  do {
    countBefore = names.size;
    for (const name of await page.getByRole('rowheader').allInnerTexts()) names.add(name);
    await page.locator('.qel-list-box').evaluate((box) => box.scrollBy(0, box.clientHeight / 2));
    await page.evaluate(() => new Promise(requestAnimationFrame));
  } while (names.size > countBefore);
  return [...names];
}

test('Ten documents download as one archive, and after deleting ten, paging shows each other document once', async () => {
  const page = await openCompanyDocuments();
  await row(page, 'Closing checklist').waitFor();
  await page.getByLabel('Select this page').check();
  const downloading = page.waitForEvent('download');
  await button(page, 'Download').click();
  expect((await downloading).suggestedFilename()).toBe('DocumentDownload.zip');
  await button(page, 'Deselect all').click();

  const visibleNames = await page.getByRole('rowheader').allInnerTexts();
  const deletedNames = visibleNames.slice(0, 10);
  for (const name of deletedNames)
    await page
      .getByRole('row')
      .filter({ has: page.getByRole('rowheader', { name, exact: true }) })
      .getByRole('checkbox')
      .check();
  await addServiceCondition(page, { address: 'common/documents/', status: 503, times: 1 });
  await button(page, 'Delete').click();
  await button(page, 'Delete').last().click();
  await page.getByText('Some documents weren’t deleted').waitFor();
  await button(page, 'Try again').click();
  await page.getByText('Some documents weren’t deleted').waitFor({ state: 'detached' });

  const names: string[] = [];
  for (const number of [1, 2, 3]) {
    await expect.poll(() => page.getByLabel('current page').inputValue()).toBe(`${number}`);
    await page.locator('.qel-list[aria-busy=false]').waitFor();
    names.push(...(await listedNames(page)));
    await button(page, 'next page').click({ force: true });
  }
  expect(names).toHaveLength(53);
  expect(new Set(names).size).toBe(53);
  expect(names.filter((name) => deletedNames.includes(name))).toEqual([]);
});

test('An employee acknowledges a document, and it stays acknowledged', async () => {
  const page = await openDocuments('employee', 'My documents', 'My documents');
  const waitingDocuments = page
    .getByRole('region', { name: /^Needs your attention/ })
    .getByRole('listitem');
  const handbook = waitingDocuments.filter({ hasText: 'Employee handbook' });
  await expectAccessible(page);
  await handbook.waitFor();
  const waitingCount = await waitingDocuments.count();
  await handbook.getByRole('button').click();
  await waitForPage(page, 1);
  await button(page, 'Acknowledge').click();
  await expectAccessible(page);
  await page.getByLabel('I agree').check();
  await button(page, 'Submit').click();
  await waitForText(page, 'You have acknowledged the document.');
  await button(page, 'Acknowledge').waitFor({ state: 'detached' });
  await page.getByRole('link', { name: 'My documents' }).last().click();
  for (const _ of ['at once', 'after a reload']) {
    await row(page, /Employee handbook.*Acknowledged/).waitFor();
    expect(await waitingDocuments.count()).toEqual(waitingCount - 1);
    expect(await handbook.count()).toBe(0);
    await page.reload();
  }
});

test('An unreadable document shows the reason and can be downloaded, and a deleted one leaves the list', async () => {
  const page = await openCompanyDocuments();
  const list = page.getByRole('link', { name: 'Company documents' });
  await page.route('**/pdf.worker*.js', (route) => route.abort(), { times: 1 });
  await openDocument(page, 'Closing checklist');
  await button(page, 'Try again').click();
  await waitForPage(page, 1);
  await list.click();
  const unreadableDocuments = [
    { name: 'Delivery contract', reason: 'This file is damaged' },
    { name: 'Alarm, and how to end it', reason: 'This type of file can’t be shown here' },
  ];
  for (const { name, reason } of unreadableDocuments) {
    await openDocument(page, name);
    await page.getByText(reason).waitFor();
    const downloading = page.waitForEvent('download');
    await button(page, 'Download').click();
    expect((await downloading).suggestedFilename()).toContain(name);
    await list.click();
  }
  await addServiceCondition(page, { address: 'documents/contents', status: 410, times: 1 });
  await openDocument(page, 'Emergency contacts');
  await page.getByText('This document no longer exists').waitFor();
  await button(page, 'Continue').click();
  await row(page, 'Closing checklist').waitFor();
});

/**
 * Moves one or more fingers over an element. Their positions are parts of its width, from 0 to 1.
 * Real touch events are sent, so that the browser scrolls as on a phone.
 */
async function touch(page: Page, element: Locator, ...fingers: [from: number, to: number][]) {
  const { x, y, width } = (await element.boundingBox())!;
  const browser = await page.context().newCDPSession(page);
  const send = (
    type: 'touchStart' | 'touchMove' | 'touchEnd',
    touchPoints: { id: number; x: number; y: number }[],
  ) => browser.send('Input.dispatchTouchEvent', { type, touchPoints });
  /** Returns where the fingers are after this part of their movement, from 0 to 1. */
  const pointsAfter = (part: number) =>
    fingers.map(([from, to], id) => {
      const position = from + (to - from) * part;
      return { id, x: x + width * position, y: y + 150 };
    });
  await send('touchStart', pointsAfter(0));
  for (const part of [0.25, 0.5, 0.75, 1]) await send('touchMove', pointsAfter(part));
  await send('touchEnd', []);
}

test('A document link that the browser blocks shows a message, and the list stays open', async () => {
  const page = await openCompanyDocuments();
  await page.evaluate(() => Object.assign(window, { open: () => null }));
  await openDocument(page, 'Flour prices');
  await page.getByText('Your browser has blocked the window').waitFor();
  await row(page, 'Flour prices').waitFor();
});

test('On a phone, swiping turns the page of a document, and two fingers zoom in', async () => {
  const page = await openCompanyDocuments({ ...phoneSize, hasTouch: true, isMobile: true });
  await expectAccessible(page);
  await openDocument(page, 'Employee handbook');
  await waitForPage(page, 1);
  const shownPage = page.getByRole('group', { name: /^Employee handbook, page/ });
  await touch(page, shownPage, [0.8, 0.2]);
  await waitForPage(page, 2);
  await touch(page, shownPage, [0.2, 0.8]);
  await waitForPage(page, 1);
  const canvasWidth = () =>
    page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => canvas.width);
  const widthBefore = await canvasWidth();
  await touch(page, shownPage, [0.4, 0.25], [0.6, 0.75]);
  await expect.poll(canvasWidth).toBeGreaterThan(widthBefore * 2);
  // While a page is zoomed in, a swipe moves it instead of turning to the next page.
  await touch(page, shownPage, [0.8, 0.2]);
  await expect
    .poll(() => shownPage.evaluate((element) => element.scrollLeft))
    .toBeGreaterThan(widthBefore / 2);
  await expect.poll(() => page.locator('canvas[data-page="1"]').count()).toBe(1);
});

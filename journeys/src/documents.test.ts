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

async function at(user: string, application: string, title: string, options?: VisitOptions) {
  const page = await signedInPage(user, options);
  if (options?.viewport) await button(page, 'Menu').click();
  await openFromNavigation(page, application);
  await heading(page, title).waitFor();
  return page;
}
const company = (options?: VisitOptions) => at('admin', 'Documents', 'Company documents', options);
const pageShown = (page: Page, number: number) =>
  page.locator(`canvas[data-page="${number}"]`).waitFor();
const read = (page: Page, name: string) =>
  page
    .getByRole('button', { name: new RegExp(`^${name}`) })
    .first()
    .click();

test('An administrator finds the handbook, reads it and returns to the same search results', async () => {
  const page = await company();
  await button(page, 'Filter').click();
  await page.getByLabel('Select Acknowledgment').check();
  await button(page, 'Apply').click();
  await row(page, 'Closing checklist').waitFor({ state: 'detached' });
  await page.getByRole('searchbox').fill('handb');
  await expect.poll(() => page.getByRole('rowheader').count()).toBe(1);
  await expectAccessible(page);
  await read(page, 'Employee handbook');
  await pageShown(page, 1);
  await button(page, 'last page').click();
  await pageShown(page, 10);
  await expectAccessible(page);
  await page.reload();
  await pageShown(page, 1);
  await page.goBack();
  await expect.poll(() => page.getByRole('searchbox').inputValue()).toBe('handb');
  await row(page, 'Employee handbook').waitFor();
  await expect.poll(() => page.locator(':focus').textContent()).toContain('Employee handbook');
});

const namesOf = async (page: Page) => {
  const names: string[] = [];
  const box = page.locator('.qel-list-box');
  for (let seen = -1; seen !== names.length; ) {
    seen = names.length;
    for (const name of await page.getByRole('rowheader').allInnerTexts())
      if (!names.includes(name)) names.push(name);
    await box.evaluate((element) => element.scrollBy(0, element.clientHeight / 2));
    await page.evaluate(() => new Promise(requestAnimationFrame));
  }
  return names;
};

test('Ten documents download as one archive, and after deleting ten, paging shows each other document once', async () => {
  const page = await company();
  await row(page, 'Closing checklist').waitFor();
  await page.getByLabel('Select this page').check();
  const saved = page.waitForEvent('download');
  await button(page, 'Download').click();
  expect((await saved).suggestedFilename()).toBe('DocumentDownload.zip');
  await button(page, 'Deselect all').click();

  const texts = await page.getByRole('rowheader').allInnerTexts();
  const first = texts.slice(0, 10);
  for (const name of first)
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
    names.push(...(await namesOf(page)));
    await button(page, 'next page').click({ force: true });
  }
  expect(names).toHaveLength(53);
  expect(new Set(names).size).toBe(53);
  expect(names.filter((name) => first.includes(name))).toEqual([]);
});

test('An employee acknowledges a document, and it stays acknowledged', async () => {
  const page = await at('employee', 'My documents', 'My documents');
  const waiting = page.getByRole('region', { name: /^Needs your attention/ }).getByRole('listitem');
  const handbook = waiting.filter({ hasText: 'Employee handbook' });
  await expectAccessible(page);
  await handbook.waitFor();
  const count = await waiting.count();
  await handbook.getByRole('button').click();
  await pageShown(page, 1);
  await button(page, 'Acknowledge').click();
  await expectAccessible(page);
  await page.getByLabel('I agree').check();
  await button(page, 'Submit').click();
  await waitForText(page, 'You have acknowledged the document.');
  await button(page, 'Acknowledge').waitFor({ state: 'detached' });
  await page.getByRole('link', { name: 'My documents' }).last().click();
  for (const _ of ['at once', 'after a reload']) {
    await row(page, /Employee handbook.*Acknowledged/).waitFor();
    expect(await waiting.count()).toEqual(count - 1);
    expect(await handbook.count()).toBe(0);
    await page.reload();
  }
});

test('An unreadable document shows the reason and can be downloaded, and a deleted one leaves the list', async () => {
  const page = await company();
  const list = page.getByRole('link', { name: 'Company documents' });
  await page.route('**/pdf.worker*.js', (route) => route.abort(), { times: 1 });
  await read(page, 'Closing checklist');
  await button(page, 'Try again').click();
  await pageShown(page, 1);
  await list.click();
  for (const [name, said] of [
    ['Delivery contract', 'This file is damaged'],
    ['Alarm, and how to end it', 'This type of file can’t be shown here'],
  ] as const) {
    await read(page, name);
    await page.getByText(said).waitFor();
    const saved = page.waitForEvent('download');
    await button(page, 'Download').click();
    expect((await saved).suggestedFilename()).toContain(name);
    await list.click();
  }
  await addServiceCondition(page, { address: 'documents/contents', status: 410, times: 1 });
  await read(page, 'Emergency contacts');
  await page.getByText('This document no longer exists').waitFor();
  await button(page, 'Continue').click();
  await row(page, 'Closing checklist').waitFor();
});

/** Sends real touch events, so that the browser's own scrolling takes part. */
async function touch(page: Page, place: Locator, ...ways: [from: number, to: number][]) {
  const { x, y, width } = (await place.boundingBox())!;
  const browser = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', part: number) =>
    browser.send('Input.dispatchTouchEvent', {
      type,
      touchPoints:
        type === 'touchEnd'
          ? []
          : ways.map(([from, to], id) => ({
              id,
              x: x + width * (from + (to - from) * part),
              y: y + 150,
            })),
    });
  await send('touchStart', 0);
  for (const part of [0.25, 0.5, 0.75, 1]) await send('touchMove', part);
  await send('touchEnd', 1);
}

test('A document link that the browser blocks shows a message, and the list stays open', async () => {
  const page = await company();
  await page.evaluate(() => Object.assign(window, { open: () => null }));
  await read(page, 'Flour prices');
  await page.getByText('Your browser has blocked the window').waitFor();
  await row(page, 'Flour prices').waitFor();
});

test('On a phone, swiping turns the page of a document, and two fingers zoom in', async () => {
  const page = await company({ ...phoneSize, hasTouch: true, isMobile: true });
  await expectAccessible(page);
  await read(page, 'Employee handbook');
  await pageShown(page, 1);
  const paper = page.getByRole('group', { name: /^Employee handbook, page/ });
  await touch(page, paper, [0.8, 0.2]);
  await pageShown(page, 2);
  await touch(page, paper, [0.2, 0.8]);
  await pageShown(page, 1);
  const widthOf = () =>
    page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => canvas.width);
  const before = await widthOf();
  await touch(page, paper, [0.4, 0.25], [0.6, 0.75]);
  await expect.poll(widthOf).toBeGreaterThan(before * 2);
  // While a page is zoomed in, a swipe moves it instead of turning to the next page.
  await touch(page, paper, [0.8, 0.2]);
  await expect
    .poll(() => paper.evaluate((element) => element.scrollLeft))
    .toBeGreaterThan(before / 2);
  await expect.poll(() => page.locator('canvas[data-page="1"]').count()).toBe(1);
});

import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, expectAccessible, hoursField, payEntryPage } from './walk';

const option = (page: Page, name: string) => page.getByRole('option', { name, exact: true });
const onPage = (page: Page, number: number) =>
  page.getByRole('status').getByText(`Page ${number} of`).waitFor({ state: 'attached' });
async function fromMenu(page: Page, line: string) {
  await button(page, 'Actions').click();
  await button(page, line).click();
}
async function search(page: Page, name: string) {
  await page.getByLabel('Search payees').fill(name);
  await page.keyboard.press('Enter');
}

test('A large payroll is entered page by page with a custom layout, and reopens the same way', async () => {
  const page = await payEntryPage();
  await page.request.post('/sandbox/crew', { data: { caid: 'A10071', count: 150 } });
  await page.reload();
  await hoursField(page, 'Alvarez').waitFor();
  await fromMenu(page, 'More options');
  await page.getByRole('button', { name: /^Preferences/ }).click();
  await page.getByLabel('Show payees').selectOption('In one list, with pages');
  await button(page, 'Save').last().click();
  await button(page, 'Close').click();

  await button(page, 'Earnings: Standard earnings').click();
  await button(page, 'New layout').click();
  await page.getByRole('textbox', { name: /^Name/ }).fill('Night shift');
  await button(page, 'Add earnings').click();
  await option(page, 'Regular').click();
  await option(page, 'Bonus').click();
  await button(page, 'Apply').click();
  await button(page, 'Save').last().click();
  await button(page, 'Earnings: Night shift').waitFor();

  await fromMenu(page, 'Saved filters');
  await button(page, 'New filter').click();
  await button(page, /^Pay type/).click();
  await option(page, 'Hourly').click();
  await button(page, 'Apply').click();
  await page.getByText('Save this filter for later').click();
  await page.getByRole('textbox', { name: /^Name/ }).fill('By the hour');
  await button(page, 'Save and show').click();
  await button(page, 'Show all payees').waitFor();
  await page.getByLabel('Per page').selectOption('20');
  await page.getByText(/^1–20 of 1\d\d/).waitFor();
  await expectAccessible(page);

  await page.getByLabel('Regular: Hours').first().focus();
  await page.keyboard.type('8\n'.repeat(20));
  await button(page, 'Stay').click();
  await onPage(page, 1);
  await button(page, 'next page').click();
  await button(page, 'Save and continue').click();
  await onPage(page, 2);
  await search(page, 'alvarez');
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('8.00');
  await search(page, '');
  await button(page, 'next page').click();
  await onPage(page, 2);

  await fromMenu(page, 'Add payees');
  await page.getByRole('checkbox').first().click();
  await button(page, 'Add to payroll').click();
  await page.getByText('Added to this payroll', { exact: true }).waitFor();
  await fromMenu(page, 'Fill in standard pay');
  await button(page, 'Fill in standard pay').last().click();
  await page.getByText('Standard pay is filled in').waitFor();
  await expect.poll(() => page.getByLabel('Regular: Hours').nth(2).inputValue()).toBe('80.00');

  await page.reload();
  await page.getByText(/^1–20 of 1\d\d/).waitFor();
  await button(page, 'Earnings: Night shift').waitFor();
  await page.getByText('By the hour', { exact: true }).waitFor();
  // The value that was typed by hand isn't overwritten.
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('8.00');
}, 120_000);

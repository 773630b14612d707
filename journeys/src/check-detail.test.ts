import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  hoursField,
  openFromNavigation,
  openPayEntry,
  payEntryPage,
  payee,
  signedInPage,
} from './walk';

const drawer = (page: Page) => page.getByRole('dialog', { name: 'Marisol Alvarez' });
const tab = (page: Page, name: string | RegExp) => drawer(page).getByRole('tab', { name });
const figure = (page: Page, name: string) =>
  drawer(page).locator('dt', { hasText: name }).locator('xpath=following-sibling::dd');

async function openChecks(page: Page) {
  const alvarez = payee(page, 'Alvarez');
  await hoursField(page, 'Alvarez').first().click();
  await page.keyboard.press('Alt+ArrowDown');
  await alvarez
    .getByRole('button', { name: /details/i })
    .first()
    .click();
  await drawer(page).getByRole('tab').first().waitFor();
}
const save = async (page: Page) => {
  await button(page, 'Save').last().click();
  await drawer(page).getByRole('button', { name: 'Saved' }).waitFor();
};

test('A payee’s check can be adjusted with a deduction, custom taxes and a set net pay', async () => {
  const page = await payEntryPage();
  await hoursField(page, 'Alvarez').fill('80');
  await openChecks(page);
  // The service calculates the net pay when the check is saved.
  expect(await figure(page, 'Net pay').innerText()).toBe('–');
  await expectAccessible(page);

  await button(page, 'Add deduction').click();
  await page.getByRole('option', { name: 'Uniform' }).click();
  await page.getByLabel('Uniform: Amount').fill('12.50');
  await button(page, 'Federal taxes').click();
  await page.getByLabel('How Federal Income Tax is withheld').selectOption('Custom amount');
  await page.getByLabel('Federal Income Tax: Amount').fill('150');
  await button(page, 'Local taxes').click();
  await button(page, 'More for Columbus City Tax').click();
  await button(page, 'Don’t withhold on this check').click();
  await drawer(page).getByText('Blocked on this check').waitFor();
  await expectAccessible(page);
  await save(page);
  await expect.poll(() => figure(page, 'Net pay').innerText()).toMatch(/^\$1,\d{3}\.\d\d$/);
  const net = await figure(page, 'Net pay').innerText();

  await drawer(page).getByRole('button', { name: 'Add check' }).click();
  await page.getByText('Net to gross').first().click();
  await page.getByLabel(/Net pay$/).fill('1000');
  await page.getByLabel('Paid as').selectOption('Bonus');
  await save(page);
  await expect.poll(() => figure(page, 'Net pay').innerText()).toBe('$1,000.00');

  await page.reload();
  await openChecks(page);
  await expect.poll(() => figure(page, 'Net pay').innerText()).toBe(net);
  await button(page, 'Local taxes').click();
  await drawer(page).getByText('Blocked on this check').waitFor();
  await tab(page, 'Net to gross').click();
  await expect.poll(() => figure(page, 'Net pay').innerText()).toBe('$1,000.00');

  await button(page, 'Delete check').click();
  await button(page, 'Delete').click();
  await tab(page, 'Net to gross').waitFor({ state: 'detached' });
  await page.getByText('Direct deposit').waitFor();
});

test('Leaving a changed check asks once about that check only', async () => {
  const page = await payEntryPage();
  await hoursField(page, 'Dubois').fill('10');
  await openChecks(page);
  const hours = drawer(page).getByLabel('Regular: Hours');
  const question = page.getByText('Pay for 1 payee isn’t saved.');
  const waysToLeave = [
    () => button(page, 'Next payee').click(),
    () => page.keyboard.press('Escape'),
  ];
  for (const leave of waysToLeave) {
    await hours.fill('7');
    // Inside the field, Escape would only undo the typed value.
    await hours.press('Tab');
    await leave();
    await question.waitFor();
    await button(page, 'Stay').click();
    await question.waitFor({ state: 'detached' });
    await expect.poll(() => hours.inputValue()).toBe('7.00');
  }
  // If the service refuses to save, the sheet stays on this payee and keeps the typed value.
  await addServiceCondition(page, { address: '/save', status: 503, times: 1 });
  await button(page, 'Next payee').click();
  await button(page, 'Save and continue').click();
  await drawer(page).getByText('Something went wrong').waitFor();
  await expect.poll(() => hours.inputValue()).toBe('7.00');

  await button(page, 'Next payee').click();
  await button(page, 'Continue without saving').click();
  await page.getByRole('dialog').getByText('2 of 27').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('');

  // The other payee's hours are still unsaved, so the page asks before the user leaves the
  // application.
  await openFromNavigation(page, 'Tasks');
  await question.waitFor();
});

test('Typing while a check is being saved on the way to the next payee goes into the next payee’s check', async () => {
  const page = await payEntryPage();
  await openChecks(page);
  const hours = page.getByRole('dialog').getByLabel('Regular: Hours');
  await hours.fill('7');
  await addServiceCondition(page, { address: '/save', delay: 1000 });
  await button(page, 'Next payee').click();
  await button(page, 'Save and continue').click();
  await hours.click();
  await page.keyboard.type('8');
  await page.getByRole('dialog').getByText('2 of 27').waitFor();
  await expect.poll(() => hours.inputValue()).toBe('8');
});

test('A handwritten check is recorded with its taxes and printed, and an empty one isn’t saved', async () => {
  const page = await signedInPage('admin', { path: '/#?app=PAYROLL_HTML&clients=A10088' });
  await openPayEntry(page, 'Brandt');
  const brandt = payee(page, 'Brandt');
  const openCheckDetails = async () => {
    await brandt.getByRole('textbox').first().click();
    await page.keyboard.press('Alt+ArrowDown');
    await brandt
      .getByRole('button', { name: /details/i })
      .first()
      .click();
  };
  const sheet = page.getByRole('dialog', { name: 'Tomas Brandt' });
  const addCheck = async (kind: string) => {
    // The menu that opened the sheet has an item with the same name.
    await sheet.getByRole('button', { name: 'Add check' }).click();
    await page.getByText(kind).first().click();
    await sheet.getByRole('tab', { name: kind.split(' ')[0] }).waitFor();
  };
  await openCheckDetails();
  await addCheck('Gross to net');
  const usualCheck = page.waitForResponse(/\/payees\/.*\/checks/);
  await page.keyboard.press('Escape');
  await usualCheck;

  await openCheckDetails();
  await sheet.getByRole('tab', { name: 'Check 1' }).waitFor();
  await addCheck('Manual check');
  await sheet.getByLabel(/Net pay$/).fill('180');
  await button(page, 'Add earning').click();
  await page.getByRole('option', { name: 'Bonus' }).click();
  await sheet.getByLabel('Bonus: Amount').fill('200');
  await button(page, 'Federal taxes').click();
  await sheet.getByLabel('Federal Income Tax: Amount').fill('20');
  const lastDay = sheet.getByLabel('Pay period end');
  const day = await lastDay.inputValue();
  await lastDay.fill('2020-01-01');
  await button(page, 'Save').last().click();
  await sheet.getByRole('alert').getByText('The first day can’t be after the last day.').waitFor();
  await lastDay.fill(day);
  const printed = page.waitForEvent('popup');
  await button(page, 'Save and print').click();
  await printed;
  await sheet.getByText('This check is printed').waitFor();
  await expectAccessible(page);
});

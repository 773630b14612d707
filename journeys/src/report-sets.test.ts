import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  signedInPage,
} from './walk';

const cost = 'Payroll cost by department';
async function chooseAction(page: Page, name: string, action: string) {
  await page.getByRole('searchbox').fill(name);
  await button(page, `Actions for ${name}`).click();
  await menuitem(page, action).click();
}

test('An administrator runs a report, saves others as a set and downloads the set’s latest files together', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Reports');
  await chooseAction(page, cost, 'Run');
  await page.getByLabel('Report name').fill('For the bank');
  await button(page, /^Companies: /).click();
  await page.getByRole('option', { name: /Finch Street Catering/ }).click();
  await button(page, 'Apply').click();
  await page.getByLabel('Period').selectOption('This quarter');
  await page.getByLabel('First day').fill('');
  await page.getByText(/^Still missing: Dates/).waitFor();
  expect(await button(page, 'Run').count()).toBe(0);
  await expectAccessible(page);
  await page.getByLabel('Period').selectOption('This quarter');
  await button(page, 'Run').click();
  await heading(page, cost).waitFor();
  await page
    .getByRole('rowheader', { name: /For the bank/ })
    .first()
    .waitFor();

  await button(page, 'Run').click();
  await expect.poll(() => page.getByLabel('Report name').inputValue()).toBe('For the bank');
  await button(page, 'Companies: 2 selected').waitFor();
  await expect.poll(() => page.getByLabel('Period').inputValue()).toBe('OV_CUR_QTR');
  await button(page, 'Cancel').click();
  await page.getByRole('link', { name: 'Reports', exact: true }).last().click();

  await button(page, 'Create set').click();
  await page.getByLabel('Set name').fill('Bank meeting');
  await expectAccessible(page);
  await button(page, 'Save and close').click();
  await page.getByText('“Bank meeting” has been created.').waitFor();
  await chooseAction(page, cost, 'Add to a set with options');
  await page.getByLabel('Period').selectOption('This year');
  await button(page, 'Continue').click();
  await page.getByRole('combobox', { name: /^Set/ }).selectOption('Bank meeting');
  await button(page, 'Add and open the set').click();
  await heading(page, 'Bank meeting').waitFor();
  await page.getByRole('rowheader', { name: /For the bank/ }).waitFor();
  await expectAccessible(page);
  const downloading = page.waitForEvent('download');
  await button(page, 'Download latest').click();
  expect((await downloading).suggestedFilename()).toMatch(/\.(pdf|xlsx|zip)$/i);

  await button(page, 'Actions for Bank meeting').click();
  await menuitem(page, 'Rename set').click();
  await page.getByLabel('Set name').fill('Bank, in January');
  await button(page, 'Save').click();
  await heading(page, 'Bank, in January').waitFor();
  await button(page, 'Actions for Bank, in January').click();
  await menuitem(page, 'Delete set').click();
  await button(page, 'Delete').click();
  await heading(page, 'Reports').waitFor();

  await page.getByRole('searchbox').fill('Payday');
  await page
    .getByRole('rowheader', { name: /Payday package/ })
    .getByRole('button')
    .click();
  await page.getByRole('rowheader').first().getByRole('button').click();
  await page
    .getByRole('rowheader', { name: /Payroll register/ })
    .first()
    .waitFor();
  await expectAccessible(page);
}, 150_000);

import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, expectAccessible, openFromNavigation, row, signedInPage, tab } from './walk';

const tick = (page: Page, name: string) =>
  page.getByRole('checkbox', { name }).check({ force: true });

test('An organization at a new address gets its employees, and all taxes of a state can be deleted at once', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Company settings');
  await tab(page, 'Addresses').click();
  await button(page, 'Add address').click();
  await page.getByLabel(/^Name/).fill('Louisville Mill');
  await page.getByLabel(/^Street/).fill('12 Mill Lane');
  await page.getByLabel(/^City/).fill('Louisville');
  await page.getByLabel(/^State/).selectOption('Kentucky');
  await page.getByLabel(/^ZIP/).fill('40202');
  await button(page, 'Choose who works here').click();
  for (const name of ['Marisol Alvarez', 'Cole Bennett']) await tick(page, name);
  await button(page, 'Choose people').click();
  await button(page, 'Save').click();
  await page.getByText('The address is saved.').waitFor();

  await tab(page, 'Organizations').click();
  await button(page, 'Add organization').click();
  await page.getByLabel(/^Name/).fill('Mill');
  await button(page, /^Locations/).click();
  await page.getByText('Louisville Mill').last().click();
  await button(page, 'Apply').click();
  await button(page, 'Save').click();
  await page.getByText('The organization is saved.').waitFor();
  await page.getByText('Mill', { exact: true }).click();
  await tab(page, 'People').click();
  await expectAccessible(page);
  await button(page, 'Assign people').click();
  expect(await page.getByRole('checkbox', { name: 'Eriksen, Tove' }).count()).toBe(0);
  await tick(page, 'Alvarez, Marisol');
  await button(page, 'Assign people').last().click();
  await page.getByText('The people are assigned.').waitFor();
  await button(page, 'Close').click();
  await page.getByText('1 person').waitFor();

  await tab(page, 'Tax IDs and rates').click();
  await page.getByText('Kentucky', { exact: true }).click();
  await button(page, 'Delete all').click();
  await page
    .getByText(
      /^Your company will no longer pay any of these.*Kentucky Income Tax.*Kentucky Unemployment/,
    )
    .waitFor();
  await expectAccessible(page);
  await button(page, 'Delete').last().click();
  await page.getByText('The taxes are deleted.').waitFor();

  await page.goto('/#?app=TAA_ADMIN&clients=A10071');
  await tab(page, 'Time cards').click();
  await button(page, /^Filter/)
    .first()
    .click();
  await page.getByRole('searchbox', { name: 'Organization' }).fill('Mill');
  await page.getByRole('option', { name: /^Mill/ }).click();
  await button(page, 'Apply').click();
  await row(page, 'Bennett').waitFor({ state: 'detached' });
  await row(page, 'Alvarez, Marisol').waitFor();
});

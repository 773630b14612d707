import { expect, test } from 'vitest';
import { button, expectAccessible, menuitem, signedInPage, tab } from './walk';

test('An administrator creates a column layout, opens a time card with exceptions and returns to the same list', async () => {
  const page = await signedInPage('group', { path: '/#?app=TAA_ADMIN&clients=A10120' });
  const names = page.locator('.qel-list-name');
  await tab(page, 'Time cards').click();
  await names.first().waitFor();

  await button(page, /^Columns/).click();
  await button(page, 'Manage columns').click();
  await button(page, 'New column layout').click();
  await page.getByRole('textbox', { name: 'Name' }).fill('Friday');
  for (const name of ['All overtime', 'Total paid hours']) {
    await button(page, 'Choose columns').click();
    await page.getByRole('combobox', { name: 'Search' }).fill(name);
    await page.getByRole('option', { name }).click();
    await button(page, 'Apply').click();
  }
  await expectAccessible(page);
  await button(page, 'Save').click();
  await page.getByRole('button', { name: 'More for Friday' }).click();
  await menuitem(page, 'Make this my default').click();
  await page.getByText('Your time cards will open with these columns').waitFor();
  await button(page, 'Close').first().click();
  const columnHeaders = page.getByRole('columnheader');
  const chosenColumns = ['Employee', 'Status', 'All overtime', 'Total paid hours', 'More'];
  await expect.poll(() => columnHeaders.allInnerTexts()).toEqual(chosenColumns);

  const period = page.getByRole('heading', { name: /\d – /, level: 2 });
  const currentPeriod = await period.innerText();
  await button(page, 'Previous period').click();
  await expect.poll(() => period.innerText()).not.toBe(currentPeriod);
  const previousPeriod = await period.innerText();
  await page.getByText(/^Employees with exceptions/).waitFor();
  await page
    .getByRole('status')
    .filter({ hasText: 'Employees with exceptions' })
    .getByRole('button', { name: 'Show' })
    .click();
  await page.getByRole('heading', { name: /^Exceptions \(/ }).waitFor();
  await button(page, /^Filter/).click();
  for (const branch of ['Branch 001', 'Branch 002', 'Branch 003']) {
    await page.getByRole('searchbox', { name: 'Organization' }).fill(branch);
    await page.getByRole('option', { name: branch }).first().click();
  }
  await button(page, 'Apply').click();
  await page.getByRole('heading', { name: /^Exceptions \+ Organization \(/ }).waitFor();
  await page.getByLabel('Per page').selectOption('10');
  await page.getByRole('searchbox', { name: 'Search' }).fill('a');
  await button(page, 'next page').click();
  await page.locator('.qel-list[aria-busy=false]').waitFor();
  await expectAccessible(page);
  const listedNames = await names.allInnerTexts();

  await names.first().click();
  await page
    .getByRole('heading', { name: listedNames[0]!.replace(/ \d+$/, ''), level: 1 })
    .waitFor();
  await page.getByRole('link', { name: 'Time cards' }).click();
  await names.first().waitFor();
  await expect.poll(() => names.allInnerTexts()).toEqual(listedNames);
  expect(await period.innerText()).toEqual(previousPeriod);
  expect(await page.getByRole('searchbox', { name: 'Search' }).inputValue()).toBe('a');
  await expect.poll(() => columnHeaders.allInnerTexts()).toEqual(chosenColumns);

  await page.goto('/#?app=TAA_ADMIN&clients=A10120');
  await page.reload();
  await tab(page, 'Time cards').click();
  await names.first().waitFor();
  await expect.poll(() => columnHeaders.allInnerTexts()).toEqual(chosenColumns);
});

test('Going back from a time card returns to the new list where classic pages are the default', async () => {
  const page = await signedInPage('group', { path: '/#?app=TAA_ADMIN&clients=A10140' });
  await tab(page, 'Time cards').click();
  await page.locator('iframe').waitFor();
  await button(page, /new/i).click();
  const names = page.locator('.qel-list-name');
  await names.first().click();
  await page.getByRole('link', { name: 'Time cards' }).click();
  await names.first().waitFor();
  expect(await page.locator('iframe').count()).toBe(0);
});

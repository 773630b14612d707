import { addressFile } from '@vandrel/company/address-file';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  expectFitsWidth,
  heading,
  menuitem,
  phoneSize,
  row,
  signedInPage,
  tab,
  waitForText,
} from './walk';

test('Importing 120 addresses matches the columns, lets the user correct errors and lists them all', async () => {
  const page = await signedInPage('admin', { path: '/#?app=COMPANY_HTML&clients=A10071' });
  await tab(page, 'Addresses').click();
  await button(page, 'Import addresses').click();
  await waitForText(page, 'Nothing has been imported yet');
  const upload = () =>
    page.locator('input[type=file]').setInputFiles({
      name: 'stands.csv',
      mimeType: 'text/csv',
      buffer: Buffer.from(addressFile()),
    });
  await upload();
  await button(page, 'Start import').click();
  // Two columns can't be matched automatically.
  await button(page, 'Import').click();
  await waitForText(page, 'Choose the column that holds this.');
  await page.getByLabel('Name', { exact: true }).selectOption('Shop');
  await page.getByLabel('City').selectOption('Town');
  await page.getByLabel('Save this mapping').fill('Stands');
  await expectAccessible(page);
  await button(page, 'Import').click();
  await waitForText(page, 'Errors: 20 of 120');
  await expectAccessible(page);

  await button(page, 'Review stands.csv').click();
  const keyFigures = () => page.locator('.qel-key-figures dd').allInnerTexts();
  await waitForText(page, 'Row 7: 15 Canal Street');
  expect(await keyFigures()).toEqual(['100', '20']);
  await button(page, 'Row 7: 15 Canal Street').click();
  await page.getByLabel('Name', { exact: true }).fill('Stand 6');
  await addServiceCondition(page, { address: '/rows/', refusal: 'Not today.', times: 1 });
  await button(page, 'Add address').click();
  await waitForText(page, 'Not today.');
  await expectAccessible(page);
  await button(page, 'Add address').click();
  await page.getByText('Row 7: 15 Canal Street').waitFor({ state: 'detached' });
  await expect.poll(keyFigures).toEqual(['101', '19']);
  await page.reload();
  await waitForText(page, 'Row 13: Stand 12');
  expect(await keyFigures()).toEqual(['101', '19']);

  // The portal remembers how the columns of this file were matched.
  await page.getByRole('link', { name: 'Import addresses' }).click();
  await upload();
  await button(page, 'Start import').click();
  await waitForText(page, 'Importing …');
  await button(page, 'More about imports').click();
  await menuitem(page, 'Import history').click();
  await row(page, /stands\.csv/)
    .nth(1)
    .waitFor();
  await page.getByRole('link', { name: 'Import addresses' }).click();
  await page.getByRole('link', { name: 'Company Addresses' }).click();
  await heading(page, 'Company settings').waitFor();
  await page.getByRole('searchbox').fill('stand 6');
  await row(page, /^Stand 6 15 Canal Street/)
    .first()
    .waitFor();
});

test('On a phone, addresses and positions can be opened after a failed request', async () => {
  const page = await signedInPage('bookkeeper', {
    path: '/#?app=COMPANY_HTML&clients=A10071',
    ...phoneSize,
  });
  await addServiceCondition(page, { address: '/locations', status: 500, times: 1 });
  await tab(page, 'Addresses').click();
  await expectAccessible(page);
  await button(page, 'Try again').click();
  await page.getByRole('listitem').filter({ hasText: 'Harbor Market' }).click();
  await waitForText(page, '3 people work here.');
  expect(await button(page, /^(Save|Delete|Choose who works here)$/).count()).toBe(0);
  await expectAccessible(page);
  await button(page, 'Close').click();
  await tab(page, 'Positions').click();
  await page.getByRole('listitem').filter({ hasText: 'Head baker' }).click();
  await page.getByRole('dialog').getByRole('listitem').first().waitFor();
  await expectAccessible(page);
  await expectFitsWidth(page);
});

import { expect, test } from 'vitest';
import { button, expectAccessible, heading, phoneSize, signedInPage } from './walk';

const center = 'app=COMPANY_HTML&clients=A10071&route=settings%3Ataxcenter';

test('On a phone, workers get occupation codes and a reminder, and both tax tasks are done after a reload', async () => {
  const page = await signedInPage('admin', { path: `/#?${center}`, ...phoneSize });
  const codesButton = button(page, /^Review Occupation codes/);
  const numbersButton = button(page, /^Review Social Security numbers/);
  await codesButton.click();
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await expectAccessible(page);
  await button(page, 'Assign occupation code').click();
  await page.getByLabel('Look up the occupation').check();
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await button(page, 'Occupation: Select').click();
  await page.keyboard.type('bread maker');
  await page.getByRole('option', { name: '51-3011 Bakers' }).click();
  await expectAccessible(page);
  const continueButton = button(page, 'Continue');
  expect((await continueButton.boundingBox())!.y).toBeLessThan(800);
  await continueButton.dblclick();
  await page.getByText('Is this the right occupation?').waitFor();
  await expectAccessible(page);
  await button(page, 'Save').dblclick();
  await page.getByText('The code is saved').waitFor();
  await expectAccessible(page);
  // After saving, "Back" doesn't return to the form.
  await page.goBack();
  await page.getByText('Everyone has an occupation code').waitFor();

  await page.getByRole('link', { name: 'Tax center' }).click();
  await numbersButton.click();
  await button(page, 'Remind Hana Quispe').click();
  await expectAccessible(page);
  await button(page, 'Remind').last().click();
  await page.getByText('Reminded', { exact: true }).waitFor();
  await expectAccessible(page);
  await page.getByRole('link', { name: 'Tax center' }).click();
  await button(page, /^Review This quarter/).waitFor();
  await page.reload();
  await button(page, /^Review This quarter/).waitFor();
  expect(await codesButton.or(numbersButton).count()).toBe(0);
});

test('Entering a missing Social Security number in an employee’s record removes it from the missing ones', async () => {
  const page = await signedInPage('admin', {
    path: '/#?app=TaxCenterMissingSSNApp&clients=A10071',
  });
  await button(page, 'Quispe, Hana').click();
  await button(page, 'Edit').click();
  await page.getByLabel('Social Security number', { exact: true }).fill('212-44-7781');
  await button(page, 'Save').click();
  await page.getByText('Your changes are saved.').waitFor();
  await button(page, 'Close').last().click();
  await page.getByText('No number is missing').waitFor();
});

test('The penalty tracker lists open and closed notices', async () => {
  const page = await signedInPage('admin', {
    path: '/#?app=TaxCenterPenaltyTrackerApp&clients=A10071',
  });
  await heading(page, 'Penalty tracker').waitFor();
  await page.getByRole('table', { name: 'Open notices' }).getByText('In review').waitFor();
  await page
    .getByRole('table', { name: 'Closed notices' })
    .getByText('Ohio Unemployment')
    .waitFor();
  await expectAccessible(page);
});

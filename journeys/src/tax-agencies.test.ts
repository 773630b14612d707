import { expect, test } from 'vitest';
import { button, expectAccessible, heading, phoneSize, signedInPage } from './walk';

test('On a phone, a company registers with a state tax agency, enters its number and is offered tax payments', async () => {
  const page = await signedInPage('admin', {
    path: '/#?app=COMPANY_HTML&clients=A10071&route=settings%3Ataxcenter',
    ...phoneSize,
  });
  await page.getByRole('link', { name: /^State tax agencies/ }).click();
  const laborDepartment = button(page, /^New York State Department of Labor/);
  await laborDepartment.click();
  await page.getByLabel('Not yet').check();
  const continueButton = button(page, 'Continue');
  await continueButton.click();
  await page.getByText('How to register').waitFor();
  await expectAccessible(page);
  expect((await continueButton.boundingBox())!.y).toBeLessThan(800);
  await page.getByLabel('Yes, our company has applied').check();
  await continueButton.dblclick();
  await page.getByText('You’re done for now').waitFor();
  await button(page, 'Done').click();

  await laborDepartment.click();
  await page.getByText('You’re waiting for your employer account number').waitFor();
  await page.reload();
  await page.getByLabel('Your employer account number').fill('A-123-456789');
  await expectAccessible(page);
  await button(page, 'Save and continue').click();
  await page.getByText('A-123-456789 is on file').waitFor();
  await expectAccessible(page);
  // After saving, "Back" doesn't return to the form.
  await page.goBack();
  await page.getByText('A-123-456789 is on file').waitFor();
  await button(page, 'Get started').click();
  await heading(page, 'Set up Fiskon').waitFor();
});

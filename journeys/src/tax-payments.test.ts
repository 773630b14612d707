import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  headersForChanges,
  phoneSize,
  setServiceTime,
  signedInPage,
  waitForText,
} from './walk';

const path = '/#?app=TaxCenterFiskonEligibleAgenciesApp&clients=A10071';
const newYork = /^New York State Department of Taxation and Finance/;
const labor = /^New York State Department of Labor/;

/**
 * Checks that the button for the next step is visible without scrolling, even if the step is long.
 */
async function expectNextStepVisible(page: Page, name = 'Continue') {
  await expectAccessible(page);
  const { y, height } = (await button(page, name).boundingBox())!;
  expect(y + height).toBeLessThanOrEqual(phoneSize.viewport.height);
}
async function begin(page: Page, agency: RegExp) {
  await button(page, agency).click();
  await page.getByRole('radio', { name: 'Fiskon pays it' }).check();
  await expectNextStepVisible(page);
  await button(page, 'Continue').click();
  await page.getByText('Have you authorized us?').waitFor();
}

test('On a phone, an administrator authorizes the firm to pay taxes, a colleague signs, and it becomes active', async () => {
  const page = await signedInPage('admin', { path, ...phoneSize });
  await button(page, /^Ohio Department of Taxation/).waitFor();
  const headers = await headersForChanges(page);
  const saveNumber = (agency: string, taxpayerIdNumber: string) =>
    page.request.put(`/companytaxes-rem/company/A10071/agencies/${agency}/taxpayerId`, {
      data: { taxpayerIdNumber },
      headers,
    });
  await saveNumber('NY-TAX', '21-0455667');
  await saveNumber('NY-UI', 'K-104-556677');
  await page.reload();
  await begin(page, newYork);
  await page.getByRole('radio', { name: 'No', exact: true }).check();
  await page.getByRole('radio', { name: 'Yes' }).last().check();
  await expectNextStepVisible(page);
  await button(page, 'Continue').dblclick();
  await page.getByRole('radio', { name: /^Cole Bennett/ }).check();
  await expectNextStepVisible(page);
  await button(page, 'Continue').dblclick();
  await page.getByText('Waiting for signatures').waitFor();
  await expectNextStepVisible(page, 'Back to all agencies');
  expect(await button(page, /^Sign/).count()).toBe(0);

  const cole = await signedInPage('cbennett', { path, sameSandboxAs: page });
  await button(cole, newYork).click();
  const sign = async (document: string) => {
    await button(cole, `Sign New York ${document} Power of Attorney`).dblclick();
    await button(cole, 'Sign').click();
  };
  await sign('State');
  await waitForText(cole, /^(Being confirmed|Signed)$/);
  await expectAccessible(cole);
  await sign('City');
  await page.getByText('Everything is signed').waitFor();
  await button(page, 'Continue').click();
  const waitForReview = (one: Page) => one.getByText('We’re setting it up').waitFor();
  await waitForReview(page);
  await expectAccessible(page);
  // After signing, "Back" doesn't open the form again.
  await page.goBack();
  await waitForReview(page);
  await cole.reload();
  await waitForReview(cole);
  await page.getByRole('link', { name: 'Tax payments' }).click();

  await begin(page, labor);
  await button(page, 'Finish later').click();
  await button(page, /^New York State Department of Labor.*Action needed/).click();
  await page.getByText('Have you authorized us?').waitFor();
  await button(page, 'Back').click();
  await page.getByRole('radio', { name: 'Our company pays it' }).check();
  await button(page, 'Continue').click();
  await button(page, 'Pay it ourselves').click();
  await button(page, /^New York State Department of Labor.*Declined/).waitFor();

  const nextDay = new Date(Date.now() + 25 * 60 * 60 * 1000);
  await setServiceTime(page, nextDay);
  await page.reload();
  await button(page, newYork).click();
  await page.getByText(/^Fiskon has been active since/).waitFor();
  await expectAccessible(page);
});

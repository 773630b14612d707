import type { Page } from 'playwright-core';
import { test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  phoneSize,
  row,
  signedInPage,
  type VisitOptions,
} from './walk';

/**
 * Opens last year's compliance tests as an administrator, ten days before errors have to be
 * corrected.
 */
async function openCompliance(company: string, options: VisitOptions = {}) {
  const page = await signedInPage('admin', {
    now: '2026-03-05T10:00:00-05:00',
    timezoneId: 'America/New_York',
    path: `/#?app=RetirementComplianceApp&clients=${company}`,
    ...options,
  });
  return page;
}

async function confirmEmployeeData(page: Page) {
  await page.getByLabel('I have checked the employee data, and it is right.').check();
  await expectAccessible(page);
  await button(page, 'Continue').click();
}

test('An administrator adds missing data and sends the contribution due, and the failed test is corrected', async () => {
  const page = await openCompliance('A10071');
  const adpAcp = page.getByRole('region', { name: 'ADP/ACP test 2025' });
  await adpAcp.getByText('Contribution due').waitFor();
  await expectAccessible(page);
  await button(page, 'Fill in missing data').click();
  await button(page, 'Got it').click();
  await page.getByText('Yuki Ishii').click();
  await button(page, /Personal$/).click();
  await page.getByLabel('Birth date').fill('1988-05-17');
  await button(page, 'Save').click();
  await button(page, 'Close').first().click();
  await button(page, 'Back to compliance').click();
  await page.getByText('The tests are running again, with your new data.').waitFor();

  await adpAcp.getByRole('button', { name: 'Correct the test' }).click();
  await confirmEmployeeData(page);
  await page.getByText('Alvarez, Marisol').waitFor();
  await expectAccessible(page);
  const correctionAmount = (
    await page.getByTestId('retirement.sum').locator('strong').innerText()
  ).trim();
  await button(page, 'Continue').click();
  await page.getByText(correctionAmount, { exact: true }).waitFor();
  await expectAccessible(page);
  await button(page, 'Send the correction').dblclick();
  await page.getByText('Your contribution is processing').waitFor();
  await expectAccessible(page);
  await button(page, 'Back to compliance').click();
  await adpAcp.getByText('Correction in progress').waitFor();
  await adpAcp.getByText('Corrected', { exact: true }).waitFor({ timeout: 60_000 });

  await page.goto('/#?app=ERContributionsApp&clients=A10071');
  await heading(page, 'Employer contributions').waitFor();
  await row(page, 'Test correction').getByText(correctionAmount, { exact: true }).waitFor();
}, 150_000);

test('On a phone, a top-heavy plan is corrected by a profit-sharing contribution', async () => {
  const page = await openCompliance('A10071', phoneSize);
  await page
    .getByRole('region', { name: 'Top-heavy test 2025' })
    .getByRole('button', { name: 'Correct the test' })
    .click();
  await confirmEmployeeData(page);
  await button(page, /^Choose\s*Make a profit-sharing/).click();
  await page.getByLabel('Percent of their pay').fill('4.5');
  await button(page, 'Update').click();
  await expectAccessible(page);
  await button(page, 'Continue').click();
  await page.getByText('Employees included').waitFor();
  await expectAccessible(page);
  await button(page, 'Send the correction').click();
  await page.getByText('The profit-sharing contribution is processing').waitFor();
}, 100_000);

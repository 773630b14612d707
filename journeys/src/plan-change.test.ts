import { expect, test } from 'vitest';
import { button, expectAccessible, heading, signedInPage } from './walk';

test('An administrator reviews, downloads and approves a change to the retirement plan', async () => {
  const page = await signedInPage('admin', {
    path: '/#?app=RetirementDashboardApp&clients=A10071',
  });
  await button(page, 'Review draft').click();
  await heading(page, 'Plan change').waitFor();
  await expectAccessible(page);
  const saved = page.waitForEvent('download');
  await button(page, 'Download the draft').click();
  expect((await saved).suggestedFilename()).toBe('adoption-agreement.pdf');
  await page.getByLabel('Your full name').fill('Nora Okafor');
  await page.getByRole('checkbox').check();
  await button(page, 'Approve the change').dblclick();
  await page.getByText('The change is approved.').waitFor();
  await expectAccessible(page);

  await button(page, 'Open the plan summary').click();
  await page.getByText('Your plan changes on').waitFor();
  await page.goBack();
  await page.getByText('There is nothing to approve').waitFor();
  await page.getByRole('navigation').getByRole('link', { name: 'Retirement', exact: true }).click();
  await heading(page, 'Retirement plan').waitFor();
  await page.reload();
  await page.getByText('With missing data').waitFor();
  await page.getByText('Your retirement specialist').waitFor();
  expect(await button(page, 'Review draft').count()).toBe(0);
}, 60_000);

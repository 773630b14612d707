import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  heading,
  phoneSize,
  row,
  signIn,
  visitorPage,
  waitForText,
} from './walk';

const center = 'app=COMPANY_HTML&clients=A10071&route=settings%3Ataxcenter';

test('Completing the quarter’s tax checklist removes it from the tax center, even after a reload', async () => {
  const page = await visitorPage({ path: `/#?${center}` });
  const checklistButton = button(page, 'Review This quarter’s checklist');
  await signIn(page, 'admin');
  await checklistButton.waitFor();
  await expectAccessible(page);
  await checklistButton.click();
  await heading(page, 'Tax checklist').waitFor();
  await page.getByText('EIN: 31-4471003').waitFor();
  await expectAccessible(page);

  await button(page, 'Review Report other pay').click();
  await heading(page, 'Report other pay').waitFor();
  await expectAccessible(page);
  // The page also opens from a link.
  await page.reload();
  await heading(page, 'Report other pay').waitFor();
  await page.getByRole('link', { name: 'Tax checklist' }).click();
  for (const item of [
    'Report other pay',
    'Check employee names and addresses',
    'Confirm reported tips',
  ]) {
    await button(page, `Review ${item}`).click();
    await page.getByRole('radio', { name: 'Completed' }).check();
    await button(page, 'Confirm').click();
    await row(page, new RegExp(`^${item}.*Completed`)).waitFor();
  }

  await page.getByRole('link', { name: 'Tax center' }).click();
  await button(page, /^Review Occupation codes/).waitFor();
  expect(await checklistButton.count()).toBe(0);
  await page.reload();
  await button(page, /^Review Occupation codes/).waitFor();
  expect(await checklistButton.count()).toBe(0);
});

test('Permissions that load late don’t close the page, and failed parts of the tax center can be retried', async () => {
  const page = await visitorPage({
    path: '/#?app=TaxCenterTaxChecklistApp&clients=A10071',
    ...phoneSize,
  });
  await addServiceCondition(page, { address: 'ntitlement', delay: 2000 });
  await signIn(page, 'advisor');
  await button(page, /^View Report third-party sick pay/).waitFor();
  await addServiceCondition(page, { address: '/tasks', status: 500, times: 1 });
  await addServiceCondition(page, { address: '/upcomingDates', status: 500, times: 1 });
  await page.getByRole('link', { name: 'Tax center' }).click();
  await page.getByText('We couldn’t load your items to review.').waitFor();
  await expectAccessible(page);
  const retry = button(page, 'Try again');
  await retry.first().click();
  await button(page, /^Review Occupation codes/).waitFor();
  await retry.click();
  await waitForText(page, /^Quarter \d: last day for changes/);
});

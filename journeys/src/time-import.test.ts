import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  hoursField,
  openPayEntry,
  payee,
  signedInPage,
  startPayroll,
  type VisitOptions,
  waitForText,
} from './walk';

const hours = `Employee number,Employee name,Regular hours,Overtime
,"Brandt, Tomas",38.5,2
,Celia Duart,36,
128,Ravi Iyer,4O,
`;

/** Opens the import of a caterer without a time clock, whose hours come in a file. */
async function openImport(options: VisitOptions = {}) {
  const page = await signedInPage('admin', {
    path: '/#?app=PAYROLL_HTML&clients=A10088',
    ...options,
  });
  await startPayroll(page);
  await page.getByText('Import time').click();
  await button(page, 'Enter pay').click();
  await waitForText(page, 'Import time');
  return page;
}
const chooseFileWith = (page: Page, text: string) =>
  page
    .getByLabel('File with hours')
    .setInputFiles({ name: 'hours.csv', mimeType: 'text/csv', buffer: Buffer.from(text) });

test('Hours imported from a file are corrected and appear in pay entry with their own filter and layout', async () => {
  const page = await openImport();
  await page.reload();
  await waitForText(page, 'Import time');
  await expectAccessible(page);
  await addServiceCondition(page, { address: '/timeimports', status: 503, times: 1 });
  await chooseFileWith(page, hours);
  await waitForText(page, 'We couldn’t read this file.');
  await button(page, 'Try again').click();
  await waitForText(page, '2 entries need attention');
  await expectAccessible(page);
  await button(page, 'Add to payroll').click();
  await waitForText(page, 'Some entries still need attention');
  await button(page, 'OK').click();

  await page.getByRole('link', { name: 'All payrolls' }).click();
  await waitForText(page, 'Leave without adding these hours?');
  await button(page, 'Stay').click();
  await button(page, 'Fix issues').click();
  await button(page, 'Celia Duart').click();
  await expectAccessible(page);
  await button(page, 'Whose hours are these? Choose a person').click();
  await page.getByRole('option', { name: /^Celia Duarte/ }).click();
  await button(page, 'Done').click();
  await waitForText(page, '1 of 2 done');
  await button(page, 'Ravi Iyer').click();
  await page.getByLabel('Regular').fill('40');
  await page.keyboard.press('Enter');
  await waitForText(page, '2 of 2 done');

  // The response is lost, so it is unknown what was saved.
  await addServiceCondition(page, { address: '/save', status: 504, times: 1 });
  await button(page, 'Add to payroll').dblclick();
  await waitForText(page, 'We couldn’t finish the import');
  await expectAccessible(page);
  await button(page, 'Try again').click();
  await waitForText(page, '3 people have hours from hours.csv.');
  await expect.poll(() => hoursField(page, 'Duarte').inputValue()).toBe('36.00');
  await expect.poll(() => hoursField(page, 'Iyer').inputValue()).toBe('40.00');
  await waitForText(page, 'Smart Import Layout');

  await button(page, 'Actions').click();
  await button(page, 'More options').click();
  // The import can be started again, for a corrected file.
  await button(page, /^Import time/).waitFor();
  await page.getByRole('button', { name: /^Preferences/ }).click();
  await page.getByLabel('Show payees').selectOption('In one list, with pages');
  await button(page, 'Save').last().click();
  await button(page, 'Close').click();
  await waitForText(page, 'You’re viewing the payees and earnings from your time import.');
  await button(page, 'Earnings: Smart Import Layout').waitFor();
  await waitForText(page, 'With a check');
  await expect.poll(() => page.getByLabel('Regular: Hours').count()).toBe(3);
});

test('An imported file pays what its review shows, regardless of the hours entered before', async () => {
  const page = await signedInPage('admin', { path: '/#?app=PAYROLL_HTML&clients=A10088' });
  await openPayEntry(page, 'Brandt');
  const figure = (name: string) => page.getByRole('term').filter({ hasText: name }).locator('+ dd');

  await payee(page, 'Brandt').getByRole('button', { name: 'All earnings' }).click();
  await hoursField(page, 'Brandt').fill('30');
  await button(page, 'Add earning').click();
  await page.getByRole('option', { name: 'Regular' }).click();
  await hoursField(page, 'Brandt').last().fill('10');
  await payee(page, 'Duarte').getByRole('button', { name: 'All earnings' }).click();
  await payee(page, 'Duarte').getByLabel('Regular: Amount').fill('500');
  await button(page, 'Save').click();
  await expect.poll(() => figure('Total pay').innerText()).toBe('$1,420.00');

  await button(page, 'Actions').click();
  await button(page, 'More options').click();
  await button(page, /^Import time/).click();
  await chooseFileWith(page, 'Name,Regular\nTomas Brandt,40\nCelia Duarte,40\n');
  await expect.poll(() => figure('Gross pay').innerText()).toBe('$1,620.00');
  await button(page, 'Add to payroll').click();
  await waitForText(page, '2 people have hours from hours.csv.');
  await expect.poll(() => figure('Total pay').innerText()).toBe('$1,620.00');
});

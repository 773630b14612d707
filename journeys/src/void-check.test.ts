import { expect, test } from 'vitest';
import { button, expectAccessible, heading, row, signedInPage } from './walk';

test('A voided check is marked on its stub, and the next payroll takes back its pay', async () => {
  const page = await signedInPage('admin', { path: '/#?app=PAYROLL_HTML&clients=A10071' });
  await button(page, 'Void a check').click();
  await page.getByTestId('vandrel.app.voidCheck.payee').click();
  await page.getByRole('searchbox').fill('alvarez');
  await page.getByRole('radio', { name: 'Alvarez, Marisol' }).click();
  await page.getByRole('radio', { name: 'Direct deposit' }).first().click();
  await page.getByLabel('Why are you voiding it?').selectOption('WRONG_AMOUNT');
  await page.getByLabel('Details').selectOption('HOURS');
  await page.getByRole('checkbox', { name: 'I understand' }).check();
  await expectAccessible(page);
  await button(page, 'Void this check').click();
  await page.getByText('The direct deposit is voided').waitFor();
  await page.getByText(/^Alvarez, Marisol, check of .* · \$1,425.13$/).waitFor();
  await button(page, 'Back to payroll').click();

  await button(page, 'Check stubs').click();
  await heading(page, 'Check stubs').waitFor();
  await row(page, /Alvarez, Marisol .*Voided/)
    .getByRole('button', { name: 'Alvarez, Marisol', exact: true })
    .click();
  await page.getByText('This check has been voided.').waitFor();
  await expectAccessible(page);
  await button(page, 'Close').click();
  await page.getByRole('link', { name: 'Payroll', exact: true }).last().click();

  await page.getByRole('button', { name: /^Continue/ }).click();
  await page.getByText('Enter everything myself').click();
  await button(page, 'Enter pay').click();
  const totalPay = page.getByRole('term').filter({ hasText: 'Total pay' }).locator('+ dd');
  await expect.poll(() => totalPay.textContent()).toBe('-$1,960.00');
});

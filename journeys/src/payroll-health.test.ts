import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  hoursField,
  openFromNavigation,
  signedInPage,
  startPayroll,
  waitForText,
} from './walk';

test('Issues that block a payroll are resolved from its page, and the new pay rate is used', async () => {
  const page = await signedInPage('group', { path: '/#?app=DASHBOARD_ADM&clients=A10122' });
  await waitForText(
    page,
    'Resolve this first: One person has no pay rate · One bank change needs approval',
  );
  await button(page, /^Start payroll/).click();
  await heading(page, /payroll/i).waitFor();
  await waitForText(page, 'One person has no pay rate');
  await expectAccessible(page);

  await button(page, /no pay rate/).click();
  const rate = page.getByLabel('Pay rate in dollars');
  await rate.fill('21.50');
  await rate.press('Enter');
  await waitForText(page, 'All pay rates are entered');
  await button(page, 'Open next issue').click();
  await waitForText(page, 'Lakeside Credit Union');
  await expectAccessible(page);
  // After a reload, "Back" still leads to the dashboard.
  await page.reload();
  await button(page, 'Approve').dblclick();
  await waitForText(page, 'All bank changes are reviewed');
  await button(page, 'Got it').click();
  await waitForText(page, 'Your payroll is ready to run');

  await button(page, 'Start payroll').click();
  await heading(page, /^Payroll for/).waitFor();
  await page.getByText('Enter everything myself').click();
  await button(page, 'Enter pay').click();
  const hours = hoursField(page, 'Nguyen, Minh');
  await hours.fill('10');
  await hours.press('Enter');
  await button(page, 'Save').click();
  await waitForText(page, '$215.00');
  await openFromNavigation(page, 'Dashboard');
  await button(page, /^Continue payroll/).waitFor();
  expect(await page.getByText('Resolve this first').count()).toBe(0);
});

test('A user who comes from an email link can return to the dashboard and the navigation', async () => {
  const page = await signedInPage('admin', {
    path: '/?PayrollHealthView=true#?app=PAYROLL_REMEDIATION',
  });
  await waitForText(page, 'Before you run payroll');
  await button(page, /Back to dashboard/).click();
  await openFromNavigation(page, 'Payroll');
  await heading(page, 'Payroll').waitFor();
});

test('An unpaid invoice holds a payroll, which can be released once the invoice is paid', async () => {
  const page = await signedInPage('admin', { path: '/#?app=PAYROLL_HTML&clients=A10088' });
  await startPayroll(page);
  await button(page, 'Enter pay').click();
  await button(page, 'Review and submit').click();
  await button(page, 'Submit payroll').click();
  await waitForText(page, 'Submit this payroll?');
  await button(page, 'Submit payroll').last().click();
  await waitForText(page, /One of our invoices is unpaid/);

  await openFromNavigation(page, 'Dashboard');
  await button(page, 'Pay the invoice').click();
  await waitForText(page, 'We can’t release your payrolls until it’s paid.');
  await expectAccessible(page);
  const payments: string[] = [];
  page.on(
    'request',
    (request) =>
      request.method() === 'POST' &&
      request.url().includes('/invoicepayment/') &&
      payments.push(request.url()),
  );
  await button(page, 'Pay $486.20').dblclick();
  await waitForText(page, 'Pay this invoice?');
  await button(page, 'Pay $486.20').last().click();
  await waitForText(page, 'Finch Street Catering (0088 1720)');
  expect(payments.length).toBe(1);
  await button(page, 'Go to dashboard').click();
  await button(page, 'Release payroll').click();
  await waitForText(page, 'Release this payroll?');
  await button(page, 'Release payroll').last().click();
  await expect.poll(() => button(page, 'Release payroll').count()).toBe(0);
});

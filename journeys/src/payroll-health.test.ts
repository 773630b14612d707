import { expect, test } from 'vitest';
import { button, expectAccessible, heading, hoursOf, open, says, signedIn, startPayroll } from './walk';

test('what stands in the way of a payroll is settled right there, and the new rate pays the hours', async () => {
  const page = await signedIn('group', { path: '/#?app=DASHBOARD_ADM&clients=A10122' });
  await says(page, 'Resolve this first: One person has no pay rate · One bank change needs approval');
  await button(page, /^Start payroll/).click();
  await heading(page, /payroll/i).waitFor();
  await says(page, 'One person has no pay rate');
  await expectAccessible(page);

  await button(page, /no pay rate/).click();
  const rate = page.getByLabel('Pay rate in dollars');
  await rate.fill('21.50');
  await rate.press('Enter');
  await says(page, 'All pay rates are entered');
  await button(page, 'Open next issue').click();
  await says(page, 'Lakeside Credit Union');
  await expectAccessible(page);
  // The way back is still the one from the dashboard.
  await page.reload();
  await button(page, 'Approve').dblclick();
  await says(page, 'All bank changes are reviewed');
  await button(page, 'Got it').click();
  await says(page, 'Your payroll is ready to run');

  await button(page, 'Start payroll').click();
  await heading(page, /^Payroll for/).waitFor();
  await page.getByText('Enter everything myself').click();
  await button(page, 'Enter pay').click();
  const hours = hoursOf(page, 'Nguyen, Minh');
  await hours.fill('10');
  await hours.press('Enter');
  await button(page, 'Save').click();
  await says(page, '$215.00');
  await open(page, 'Dashboard');
  await button(page, /^Continue payroll/).waitFor();
  expect(await page.getByText('Resolve this first').count()).toBe(0);
});

test('whoever has come by the mail gets out of its view, and finds the navigation there', async () => {
  const page = await signedIn('admin', { path: '/?PayrollHealthView=true#?app=PAYROLL_REMEDIATION' });
  await says(page, 'Before you run payroll');
  await button(page, /Back to dashboard/).click();
  await open(page, 'Payroll');
  await heading(page, 'Payroll').waitFor();
});

test('a payroll is held by an unpaid invoice; once that is paid, it can be released', async () => {
  const page = await signedIn('admin', { path: '/#?app=PAYROLL_HTML&clients=A10088' });
  await startPayroll(page);
  await button(page, 'Enter pay').click();
  await button(page, 'Review and submit').click();
  await button(page, 'Submit payroll').click();
  await says(page, 'Submit this payroll?');
  await button(page, 'Submit payroll').last().click();
  await says(page, /One of our invoices is unpaid/);

  await open(page, 'Dashboard');
  await button(page, 'Pay the invoice').click();
  await says(page, 'We can’t release your payrolls until it’s paid.');
  await expectAccessible(page);
  const sent: string[] = [];
  page.on('request', (request) => request.method() === 'POST' && request.url().includes('/invoicepayment/') && sent.push(request.url()));
  await button(page, 'Pay $486.20').dblclick();
  await says(page, 'Pay this invoice?');
  await button(page, 'Pay $486.20').last().click();
  await says(page, 'Finch Street Catering (0088 1720)');
  expect(sent.length).toBe(1);
  await button(page, 'Go to dashboard').click();
  await button(page, 'Release payroll').click();
  await says(page, 'Release this payroll?');
  await button(page, 'Release payroll').last().click();
  await expect.poll(() => button(page, 'Release payroll').count()).toBe(0);
});

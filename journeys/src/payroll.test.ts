import { sum } from 'es-toolkit';
import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseClient,
  chooseCompany,
  expectAccessible,
  heading,
  hoursField,
  openFromNavigation,
  payEntryPage,
  signedInPage,
  signIn,
  signOut,
  startPayroll,
  visitorPage,
} from './walk';

const waitForTotal = (page: Page, amount: string) =>
  page.getByText(amount, { exact: true }).first().waitFor();
const openAllPayrolls = (page: Page) => page.getByRole('link', { name: 'All payrolls' }).click();
const cents = (amount: string) => Math.round(Number(amount.replaceAll(',', '')) * 100);

/**
 * Fills in the field with the focus and presses Enter. `values` has a value for each kind of field.
 * Returns the payee's total, as the page shows it, in cents.
 */
async function payNext(page: Page, values: Record<string, string>): Promise<number> {
  const field = page.locator('input:focus');
  const label = await field.getAttribute('aria-label');
  const kind = label!.split(': ')[1]!;
  await page.keyboard.type(values[kind]!);
  const payeeText = await page.getByRole('group').filter({ has: field }).last().innerText();
  await page.keyboard.press('Enter');
  const amounts = Array.from(payeeText.matchAll(/Amount\n([\d,.]+)/g), ([, text]) => cents(text!));
  // Amounts that are typed aren't part of the text.
  if (kind === 'Amount') amounts.push(cents(values['Amount']!));
  return sum(amounts);
}

test('An administrator starts a payroll, pays everyone, corrects errors and finds every amount after returning', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Payroll');
  // The dashboard also has a button "Start payroll".
  await heading(page, 'Payroll').waitFor();
  const startButton = button(page, /^Start payroll/).first();
  await startButton.waitFor();
  await expectAccessible(page);
  await startButton.click();
  await page
    .getByText('Checks are created for employees with a salary and recurring earnings.')
    .waitFor();
  await expectAccessible(page);
  await button(page, 'Go to time cards').click();
  await page.getByRole('tab', { name: 'Time cards', selected: true }).waitFor();
  await page.getByRole('main').getByRole('link', { name: 'Payroll' }).click();
  await page.getByText('Enter everything myself').click();
  await button(page, 'Enter pay').click();

  await hoursField(page, 'Alvarez').focus();
  const employeeCount = 24;
  const vendorCount = 3;
  let total = 0;
  for (let index = 0; index < employeeCount + vendorCount; index += 1)
    total += await payNext(page, { Hours: '80', Units: '1', Amount: '2,500.05' });
  expect(total).toBe(cents('50,128.30'));
  await waitForTotal(page, '$50,128.30');

  await page.getByLabel('Search payees').fill('dubois');
  await hoursField(page, 'Dubois').fill('400');
  await waitForTotal(page, '$57,408.30');
  const saves: string[] = [];
  page.on('request', (request) => request.url().includes('/save?') && saves.push(request.url()));
  await button(page, 'Save').dblclick();
  await page
    .getByText('Mathieu Dubois (104): 400 hours is more than this pay period has (336).')
    .waitFor();
  expect(saves.length).toBe(1);
  await expectAccessible(page);
  await hoursField(page, 'Dubois').fill('80');
  await button(page, 'Save').click();
  await button(page, 'Saved').waitFor();

  await page.reload();
  await waitForTotal(page, '$50,128.30');
  await button(page, 'All payrolls')
    .or(page.getByRole('link', { name: 'All payrolls' }))
    .click();
  await page.getByText('In progress').waitFor();
  await button(page, /^Continue/).click();
  await waitForTotal(page, '$50,128.30');
  await expect.poll(() => hoursField(page, 'Dubois').inputValue()).toBe('80.00');
  await button(page, 'Review and submit').click();
  await button(page, 'Submit payroll').waitFor();
  await waitForTotal(page, '$50,128.30');
});

test('Leaving unsaved pay asks once, whichever way the user leaves, and staying keeps it', async () => {
  const page = await payEntryPage();
  const hours = hoursField(page, 'Alvarez');
  await hours.fill('7.5');
  const waysToLeave: (() => Promise<unknown>)[] = [
    () => openAllPayrolls(page),
    () => page.goBack(),
    () => openFromNavigation(page, 'Tasks'),
    () => chooseCompany(page, 'Finch Street'),
    () => signOut(page),
    () => button(page, 'Review and submit').click(),
  ];
  for (const leave of waysToLeave) {
    const address = page.url();
    await leave();
    await button(page, 'Stay').click();
    await expect.poll(() => page.getByRole('dialog').count()).toBe(0);
    await expect.poll(() => page.url()).toBe(address);
    await expect.poll(() => hours.inputValue()).toBe('7.50');
  }
  await openFromNavigation(page, 'Tasks');
  await button(page, 'Continue without saving').click();
  await heading(page, 'Tasks').waitFor();
  await expect.poll(() => page.url()).not.toContain('route');
  await page.goBack();
  await hours.waitFor();
  expect(await hours.inputValue()).toBe('');
});

test('Leaving while pay is being saved asks nothing, and the pay is saved', async () => {
  const page = await payEntryPage();
  await hoursField(page, 'Alvarez').fill('7');
  await addServiceCondition(page, { address: '/save', delay: 500, times: 1 });
  await button(page, 'Save').click();
  await page.goBack();
  await page.goForward();
  await button(page, 'Saved').waitFor();

  await hoursField(page, 'Alvarez').fill('8');
  await addServiceCondition(page, { address: '/save', delay: 500, times: 1 });
  await button(page, 'Save').click();
  await chooseCompany(page, 'Finch Street');
  await expect.poll(() => page.url()).toContain('A10088');
  await chooseCompany(page, 'Juniper');
  await button(page, /^Continue/).click();
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('8.00');
});

test('Typed pay is kept when the connection is lost, and the next save sends it', async () => {
  const page = await payEntryPage();
  await hoursField(page, 'Alvarez').fill('8');
  await page.context().setOffline(true);
  await button(page, 'Save').click();
  await page.getByText('There’s no connection.').waitFor();
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('8.00');
  await page.context().setOffline(false);
  await button(page, 'Save').click();
  await button(page, 'Saved').waitFor();
  await page.reload();
  await expect.poll(() => hoursField(page, 'Alvarez').inputValue()).toBe('8.00');
});

test('A link opens its payroll, and one that fails to load opens after a retry', async () => {
  const context = encodeURIComponent(
    JSON.stringify({ payPeriod: { payPeriodId: '100711' }, source: 'Tile' }),
  );
  const page = await visitorPage();
  await addServiceCondition(page, { address: '/payees', status: 503, times: 1 });
  await page.goto(`/#?app=PAYROLL_HTML&clients=A10071&appContext=${context}`);
  await signIn(page, 'admin');
  await page.getByRole('alert').getByText('The payroll didn’t open').waitFor();
  await expectAccessible(page);
  await button(page, 'Try again').click();
  await heading(page, /^Payroll for/).waitFor();
  await page.reload();
  await heading(page, /^Payroll for/).waitFor();

  await addServiceCondition(page, { address: '/payperiods', status: 503, times: 1 });
  await openAllPayrolls(page);
  await button(page, 'Try again').click();
  await button(page, /^Start payroll/)
    .first()
    .waitFor();
  await addServiceCondition(page, { address: '/payperiods', status: 403, times: 1 });
  await chooseCompany(page, 'Finch Street');
  await page.getByText('You can’t run payroll for this company').waitFor();
  await expectAccessible(page);
});

test('Automatic checks are created only once, even if the response is lost', async () => {
  const page = await signedInPage('admin', { path: '/#?app=PAYROLL_HTML&clients=A10071' });
  await startPayroll(page);
  const loseResponse = async (route: Route) => {
    await route.fetch();
    await route.abort();
  };
  await page.route(/autopay/, loseResponse, { times: 1 });
  await button(page, 'Enter pay').click();
  await page.getByText('There’s no connection.').waitFor();
  await button(page, 'Enter pay').dblclick();
  await waitForTotal(page, '$8,597.70');
  await openAllPayrolls(page);
  await page.getByText('In progress').waitFor();
});

test('Staff enter a client’s payroll in Spanish, and Back doesn’t return to its start', async () => {
  const page = await signedInPage('staff', { path: '/?lang=es#?app=PAYROLL_HTML' });
  await chooseClient(page, 'Juniper');
  await button(page, /^Iniciar nómina/)
    .first()
    .click();
  await button(page, 'Ingresar pagos').click();
  await waitForTotal(page, '$8,597.70');
  await page.goBack();
  await expect.poll(() => page.url()).toContain('PAYROLL_ENTRY_VIEW');
  await waitForTotal(page, '$8,597.70');
  await page.goBack();
  await heading(page, 'Nómina').waitFor();
  await page.getByText('En curso').waitFor();
});

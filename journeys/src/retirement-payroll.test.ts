import { addDays, type Day, today, weekdayOf } from '@vandrel/core/day';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, expectAccessible, menuitem, signedInPage } from './walk';

/** Nobody is paid on a Sunday, so the retirement plan has no payroll for this day yet. */
const sunday = addDays(today(), -(weekdayOf(today()) || 7));
const saturday = addDays(sunday, -1);
const longDate = (day: Day) =>
  new Intl.DateTimeFormat('en-US', { dateStyle: 'medium', timeZone: 'UTC' }).format(new Date(day));

/** The format of dates in tables. */
const slashedDate = (day: Day) => day.replace(/(\d+)-(\d+)-(\d+)/, '$2/$3/$1');

const columns =
  'Employee ID,Salary,Hours,Social Security wages,Pre-tax,Roth,Employer match,Loan 1 number,Loan 1 payment';
const file = {
  name: 'payroll.csv',
  mimeType: 'text/csv',
  buffer: Buffer.from(
    [columns, '101,1960,80,1960,123.45,0,50.05,,81.68', '102,2884.62,80,2884.62,100,0.2,0,,'].join(
      '\n',
    ),
  ),
};

async function startContribution(page: Page, checkDate: Day) {
  await button(page, 'Send contributions').click();
  await page.getByLabel(/^Check date/).fill(checkDate);
}
async function editPerson(page: Page, name: string, figures: Record<string, string>) {
  await button(page, `Actions for ${name}`).click();
  await menuitem(page, 'Edit').click();
  for (const [label, figure] of Object.entries(figures)) await page.getByLabel(label).fill(figure);
}
/**
 * Goes from the contributions through the review to the history, which has to show the same total.
 */
async function reviewAndSend(page: Page, checkDate: Day) {
  await button(page, 'Continue').click();
  await page.getByText('Totals of this payroll').waitFor();
  await expectAccessible(page);
  const sum = await page.getByTestId('retirement.sum').locator('strong').innerText();
  await button(page, 'Send contributions').dblclick();
  await page.getByText(/^Your confirmation number is/).waitFor();
  await button(page, 'Back to payroll contributions').click();
  await page
    .getByRole('row')
    .filter({ hasText: slashedDate(checkDate) })
    .filter({ hasText: sum })
    .waitFor();
}

/** Returns how much was paid into Marisol's account in the last 30 days, in cents. */
async function contributionsOfLastMonth(page: Page) {
  await page.goto('/#?app=RetirementEmployeeDataApp&clients=A10071');
  await button(page, 'Actions for Marisol Alvarez').click();
  await menuitem(page, 'View account').click();
  await page.getByText('Balance and transactions', { exact: true }).click();
  await button(page, 'Choose a period').click();
  await page.getByRole('radio', { name: 'Last 30 days' }).check();
  await button(page, 'Show').click();
  // Until this dialog has closed, the page shows the total of the previous period.
  await page.getByRole('button', { name: 'Show', exact: true }).waitFor({ state: 'detached' });
  const sum = page
    .locator('dl > div')
    .filter({ has: page.getByText('Total contributions', { exact: true }) });
  return Math.round(Number((await sum.locator('dd').innerText()).replace(/[$,]/g, '')) * 100);
}

test('Payroll contributions are sent from a file and by choosing employees, and appear in an employee’s account', async () => {
  const page = await signedInPage('admin');
  const contributionsBefore = await contributionsOfLastMonth(page);

  await page.goto('/#?app=PayrollApp&clients=A10071');
  await startContribution(page, saturday);
  await button(page, 'Continue').click();
  await page.locator('input[type=file]').setInputFiles(file);
  // A user who leaves the page while the file is read gets a message when it is ready.
  await page.getByRole('link', { name: 'Payroll contributions', exact: true }).click();
  await page.getByText(`The payroll for ${longDate(saturday)} is ready to review.`).waitFor();
  await button(page, 'Continue draft').click();
  await expect.poll(() => page.getByTestId('retirement.sum').innerText()).toContain('$355.38');
  await button(page, 'Continue').click();
  await editPerson(page, 'Alvarez, Marisol', { 'Loan A number': '2' });
  await button(page, 'Save').click();
  await reviewAndSend(page, saturday);

  await startContribution(page, sunday);
  await page.getByRole('radio', { name: /^Choose who was paid/ }).check();
  await button(page, 'Continue').click();
  await button(page, 'Deselect all').click();
  await page.getByRole('checkbox', { name: 'Alvarez, Marisol' }).check();
  await button(page, 'Continue').click();
  await editPerson(page, 'Alvarez, Marisol', {
    'Pre-tax': '77.77',
    Roth: '',
    'Catch-up': '',
    'Employer match': '10',
  });
  // When the field gets the focus, it is filled with the usual payment.
  await page.getByLabel('Loan B payment').focus();
  await expectAccessible(page);
  await button(page, 'Save').click();
  await reviewAndSend(page, sunday);

  expect((await contributionsOfLastMonth(page)) - contributionsBefore).toBe(123_45 + 50_05 + 87_77);
}, 150_000);

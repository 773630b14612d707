import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  menuitem,
  row,
  signedInPage,
  waitForText,
} from './walk';

const openStep = (page: Page, name: string) =>
  page.getByRole('link', { name, exact: true }).first().click();
const openCard = (page: Page, name: string) =>
  page
    .locator('quon-nav-container')
    .filter({ has: page.getByText(name, { exact: true }) })
    .click();

async function openPerson(page: Page, name: string) {
  await page.getByRole('searchbox').fill(name);
  await button(page, `Actions for ${name}`).click();
  await menuitem(page, 'View account').click();
  await heading(page, name).waitFor();
}

test('An administrator views an employee’s retirement account, and never sees another employee’s data in it', async () => {
  const page = await signedInPage('admin', {
    path: '/#?app=RetirementEmployeeDataApp&clients=A10071',
  });
  await openPerson(page, 'Marisol Alvarez');
  const balance = await page
    .getByText(/^\$[\d,.]+$/)
    .first()
    .innerText();

  await openCard(page, 'Investments');
  await page.getByText('Clearwater 500 Index Fund').first().click();
  await waitForText(page.getByRole('dialog'), 'Clearwater 500 Index Fund');
  await expectAccessible(page);
  await page.keyboard.press('Escape');
  await openStep(page, 'Account');

  await openCard(page, 'Rollovers and withdrawals');
  await row(page, 'Hardship withdrawal').click();
  await page.getByText('After taxes').waitFor();
  await openStep(page, 'Account');

  await openCard(page, 'Balance and transactions');
  await page.getByText(balance, { exact: true }).waitFor();
  await expectAccessible(page);
  const firstContribution = row(page, 'Contribution').first();
  await firstContribution.waitFor();
  const [day, fund, amount] = await firstContribution.getByRole('cell').allInnerTexts();
  await button(page, 'Statements').click();
  await expectAccessible(page);
  const [statement] = await Promise.all([
    page.waitForEvent('download'),
    button(page, /^Statement 2026, quarter 1/).click(),
  ]);
  expect(statement.suggestedFilename()).toMatch(/\.pdf$/);
  await button(page, 'Close').click();
  await openStep(page, 'Account');

  await openCard(page, 'Loans');
  await button(page, /^View details\s*Loan 2/).click();
  await heading(page, 'Loan 2').waitFor();
  await row(page, 'Paid').first().waitFor();
  await expectAccessible(page);
  await openStep(page, 'Employee data');
  await openPerson(page, 'Cole Bennett');
  await openCard(page, 'Loans');
  await page.getByText('Paid off').waitFor();
  for (let back = 0; back < 3; back += 1) await page.goBack();
  await heading(page, 'Loan 2').waitFor();
  await page.getByText('Marisol Alvarez', { exact: true }).waitFor();
  await openStep(page, 'Loans');
  await heading(page, 'Marisol Alvarez').waitFor();
  await openStep(page, 'Employee data');
  await openPerson(page, 'Cole Bennett');
  await openCard(page, 'Loans');
  await page.getByText('Paid off').waitFor();
  // The browser goes back to the same page for another person.
  await page.evaluate(() => history.go(-3));
  await heading(page, 'Marisol Alvarez').waitFor();
  await page.getByText('Late', { exact: true }).waitFor();

  await page.goto('/#?app=LoansAndDistributionsApp&clients=A10071');
  await row(page, /Alvarez, Marisol.*Late/).click();
  await heading(page, 'Loan 2').waitFor();

  await page.goto('/#?app=PlanActivityApp&clients=A10071');
  await page.getByRole('searchbox').fill(`Contribution Marisol ${fund}`);
  const sameContribution = row(page, 'Marisol Alvarez')
    .filter({ hasText: day! })
    .filter({ hasText: amount! });
  await sameContribution.first().waitFor();
  await expectAccessible(page);
}, 150_000);

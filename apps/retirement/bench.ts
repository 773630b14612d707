import type { Page } from 'playwright-core';
import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

/** Opens the employee list of a plan with 500 people. */
async function openPeople({ page }: BenchVisit) {
  if (!page.url().includes('RetirementEmployeeDataApp'))
    await page.goto(new URL('/#?app=RetirementEmployeeDataApp&clients=A10120', page.url()).href);
  await page.locator('.qel-list[aria-busy=false] [data-index]').first().waitFor();
  await page.getByRole('searchbox').fill('');
  const missing = page.getByRole('button', { name: 'Only with missing data', pressed: true });
  if ((await missing.count()) > 0) await missing.click();
  await page.getByRole('columnheader', { name: 'Name' }).getByRole('button').click();
  await page.locator('[aria-rowcount="513"]').waitFor();
}

const action = benchActionFactory('group', openPeople);

/** The yearly return has 100 investments here, each with its cost and its current value. */
async function openInvestments({ page }: BenchVisit) {
  if (!page.url().includes('Form5500App')) {
    await page.goto(new URL('/#?app=Form5500App&clients=A10071', page.url()).href);
    await page.getByRole('button', { name: /^Plan finances/ }).click();
  }
  const cancel = page.getByRole('button', { name: 'Cancel' });
  if ((await cancel.count()) > 0) await cancel.click();
  await page.getByRole('button', { name: 'Edit Investments' }).waitFor();
}
const firstInvestment = (page: Page) =>
  page.getByRole('group', { name: 'Investment 1', exact: true }).getByRole('textbox').first();
async function editInvestments({ page }: BenchVisit) {
  await page.getByRole('button', { name: 'Edit Investments' }).click();
  await firstInvestment(page).waitFor();
}
const allInvestments = ({ page }: BenchVisit) =>
  page
    .getByRole('group', { name: 'Investment 100', exact: true })
    .getByRole('textbox')
    .first()
    .waitFor();
const toInvestments = benchActionFactory('admin', openInvestments);

/** Shows the activity of last year: some 5,000 transactions of 500 people. */
async function openActivity({ page }: BenchVisit) {
  if (!page.url().includes('PlanActivityApp'))
    await page.goto(new URL('/#?app=PlanActivityApp&clients=A10120', page.url()).href);
  // The current year may not have any transactions yet.
  await page.getByRole('button', { name: 'Choose a period' }).click();
  await page.getByRole('radio', { name: 'Last year' }).click();
}
const showActivity = async ({ page }: BenchVisit) => {
  await page.getByRole('button', { name: 'Show', exact: true }).click();
  await page.waitForFunction(
    () => Number(document.querySelector('table')?.getAttribute('aria-rowcount')) > 4000,
  );
};
const toActivity = benchActionFactory('group', openActivity);

/** Opens a payroll with 500 employees, and the drawer that corrects the first one. */
async function openEntry({ page }: BenchVisit) {
  if (!page.url().includes('ImportPayrollApp')) {
    const contributions = ['PRE', 'ROT', 'CUP', 'MAT'].map((contributionCode) => ({
      contributionCode,
      amount: 10.01,
    }));
    const employees = Array.from({ length: 500 }, (_, index) => ({
      employeeNumber: index + 1,
      lastName: `Ruiz ${index}`,
      salary: 1960.1,
      contributions,
    }));
    const condition = { address: '/status', body: { importState: 'VALIDATED', employees } };
    const conditions = new URL('/sandbox/conditions', page.url()).href;
    await page.request.post(conditions, { data: condition });
    await page.goto(new URL('/#?app=NewPayrollApp&clients=A10071', page.url()).href);
    await page.getByRole('radio', { name: /^Choose who was paid/ }).check();
    await page.getByRole('button', { name: 'Continue' }).click();
    await page.getByText('Employees chosen: 20').waitFor();
    await page.getByRole('button', { name: 'Continue' }).click();
    await page.getByRole('button', { name: 'Actions for Ruiz 0', exact: true }).click();
    await page.getByRole('menuitem', { name: 'Edit' }).click();
    await page.request.delete(conditions);
  }
  await page.getByLabel('Hours').fill('8');
}
const toEntry = benchActionFactory('admin', openEntry);

export const actions: BenchAction[] = [
  action('Somebody in a plan found', 1, async ({ page }) => {
    await page.getByRole('searchbox').fill('blackford');
    await page
      .getByRole('rowheader', { name: /Blackford/ })
      .first()
      .waitFor();
  }),
  action('People in a plan sorted by what is missing', 1, async ({ page }) => {
    await page.getByRole('columnheader', { name: 'Missing data' }).getByRole('button').click();
    await page
      .locator('[aria-sort=ascending]')
      .getByRole('button', { name: 'Missing data' })
      .waitFor();
  }),
  action('Only those of whom something is missing', 1, async ({ page }) => {
    await page.getByRole('button', { name: 'Only with missing data' }).click();
    await page.locator('[aria-rowcount="13"]').waitFor();
  }),
  toInvestments('Three hundred questions of a yearly return opened', 2, editInvestments),
  toInvestments(
    'A letter typed among them',
    1,
    async ({ page }) => {
      await firstInvestment(page).press('x');
      await page.waitForFunction(() =>
        /x$/.test((document.activeElement as HTMLInputElement).value),
      );
    },
    async (visit) => {
      await openInvestments(visit);
      await editInvestments(visit);
      await allInvestments(visit);
      await firstInvestment(visit.page).press('End');
    },
  ),
  toActivity('Five thousand transactions shown', 2, showActivity),
  toActivity(
    'The next of a hundred pages of transactions',
    1,
    async ({ page }) => {
      await page.getByRole('button', { name: 'Next page' }).click();
      await page.locator('[aria-rowindex="52"]').waitFor();
    },
    async (visit) => {
      await openActivity(visit);
      await showActivity(visit);
    },
  ),
  toEntry('A figure typed of one of five hundred in a payroll', 0.5, async ({ page }) => {
    await page.getByLabel('Hours').press('0');
    await page.waitForFunction(() => /0$/.test((document.activeElement as HTMLInputElement).value));
  }),
];

import { readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  expectFitsWidth,
  heading,
  menuitem,
  openFromNavigation,
  phoneSize,
  signedInPage,
  type VisitOptions,
} from './walk';

/** On this day, only one report of the last payroll is less than a week old. */
const now = '2026-12-24T15:00:00-05:00';

async function openReports(user = 'admin', options?: VisitOptions) {
  const page = await signedInPage(user, { ...options, now });
  if (options?.viewport) await button(page, 'Menu').click();
  await openFromNavigation(page, 'Reports');
  await heading(page, 'Reports').waitFor();
  return page;
}
const report = (page: Page, name: string) =>
  page.getByRole('rowheader', { name, exact: true }).getByRole('button');
const firstRun = (page: Page, name: string | RegExp) => runs(page, name).first();
const runs = (page: Page, name: string | RegExp) =>
  page.getByRole('row').filter({ has: page.getByRole('rowheader', { name }) });

async function downloadedFile(page: Page, startDownload: () => Promise<unknown>) {
  const downloading = page.waitForEvent('download');
  await startDownload();
  const file = await downloading;
  return { name: file.suggestedFilename(), content: readFileSync(await file.path()) };
}

test('An administrator finds a report, merges and deletes some of its runs, and sees the same after a reload', async () => {
  const page = await openReports();
  await report(page, 'Payroll register').waitFor();
  await page.getByRole('searchbox').fill('overt');
  await expect.poll(() => page.getByRole('rowheader').count()).toBe(3);
  await button(page, 'Favorite: Overtime').click();
  await expectAccessible(page);
  await report(page, 'Overtime').click();
  await heading(page, 'Overtime').waitFor();
  await firstRun(page, /^Overtime: Main Street/).waitFor();
  await expectAccessible(page);

  const singleReport = await downloadedFile(page, () =>
    firstRun(page, /^Overtime: Main Street/)
      .getByRole('button', { name: /^View / })
      .click(),
  );
  // Each browser replaces characters that aren't allowed in file names in its own way.
  expect(singleReport.name).toMatch(/^Overtime.* Main Street .*\.pdf$/);
  for (const name of [/^Overtime: Main Street/, /^Overtime: Harbor Market/, /^Overtime PDF/])
    await firstRun(page, name).getByRole('checkbox').check();
  await button(page, 'Download (3)').click();
  const mergedReports = await downloadedFile(page, () => button(page, 'Merge them').click());
  expect(mergedReports.name).toBe('Reports.pdf');
  expect(mergedReports.content.subarray(0, 5).toString()).toBe('%PDF-');
  expect(mergedReports.content.length).toBeGreaterThan(singleReport.content.length);
  await button(page, 'Deselect all').click();

  await firstRun(page, /^Overtime: Harbor Market/)
    .first()
    .getByRole('checkbox')
    .check();
  await button(page, 'Delete custom runs (1)').click();
  const runCount = await runs(page, /^Overtime: Harbor Market/).count();
  await button(page, 'Delete').click();
  await expect.poll(() => runs(page, /^Overtime: Harbor Market/).count()).toBe(runCount - 1);

  await button(page, /^Run date: All/).click();
  await menuitem(page, 'Last 7 days').click();
  await expect.poll(() => runs(page, /^Overtime: Main Street/).count()).toBe(1);
  await page.reload();
  await firstRun(page, /^Overtime: Main Street/).waitFor();
  await expect
    .poll(() => runs(page, /^Overtime: Main Street|^Overtime: Harbor Market/).count())
    .toBe(1);
  await button(page, /^Run date: Last 7 days/).waitFor();
  await page.getByRole('main').getByRole('link', { name: 'Reports', exact: true }).click();
  await button(page, 'Favorite: Overtime').and(page.locator('[aria-pressed=true]')).waitFor();
});

test('Running, failed and empty reports show their status, and a refused download shows the reason', async () => {
  const page = await openReports();
  await report(page, 'Overtime').click();
  await page.getByText('Still running').waitFor();
  await page.getByText('Failed', { exact: true }).waitFor();
  await page.getByText('No file: there was nothing to report').waitFor();
  await addServiceCondition(page, { address: 'results/files', refusal: 'Not today.', times: 1 });
  await firstRun(page, /^Overtime: Main Street/)
    .first()
    .getByRole('button', { name: /^View / })
    .click();
  await page.getByText('Not today.').waitFor();
  await heading(page, 'Overtime').waitFor();
  await page.getByText('Still running').waitFor({ state: 'detached' });
  await firstRun(page, /^Overtime: Everyone(?!,)/)
    .getByRole('button', { name: /^View / })
    .waitFor();
});

test('Report files contain the company’s payroll figures, and switching companies switches the reports', async () => {
  const page = await openReports();
  await button(page, 'Actions for Payroll register').click();
  const latest = await downloadedFile(page, () => menuitem(page, 'Download latest').click());
  // The reports of single shops are newer, but this downloads that of the whole company.
  expect(latest.name).toMatch(/^Payroll register Juniper & Finch Bakery \d/);
  await report(page, 'Payroll register').click();
  const csv = await downloadedFile(page, () =>
    firstRun(page, /CSV/)
      .first()
      .getByRole('button', { name: /^View / })
      .click(),
  );
  expect(csv.content.toString()).toMatch(/Alvarez, Marisol.*1960/);
  await button(page, /^Company:/).click();
  await page.getByLabel('Finch Street Catering').check();
  await page.getByLabel('Juniper & Finch Bakery').uncheck();
  await button(page, 'Choose').click();
  await heading(page, 'Reports').waitFor();
  await report(page, 'Payroll register').waitFor();
  // This company has no live reports.
  await page.getByRole('searchbox').fill('employees');
  expect(await report(page, 'Employees').count()).toBe(0);
});

test('A live report opens from the report library and from the HR Center, and leads back there', async () => {
  const page = await openReports();
  // Only visible rows are rendered, so search for the report first.
  await page.getByRole('searchbox').fill('employees');
  await report(page, 'Employees').click();
  await heading(page, 'Employee list').waitFor();
  await page.getByRole('rowheader', { name: 'Alvarez, Marisol' }).waitFor();
  await expectAccessible(page);
  await page
    .getByLabel('View', { exact: true })
    .selectOption({ label: 'Employees by worker type' });
  await heading(page, 'Employees by worker type').waitFor();
  await openFromNavigation(page, 'HR Center');
  await button(page, 'View report').first().click();
  await page.getByRole('columnheader', { name: 'Name' }).waitFor();
  await page.reload();
  await page.getByRole('columnheader', { name: 'Name' }).waitFor();
  await page.getByRole('link', { name: 'HR Center' }).last().click();
  await heading(page, 'HR Center').waitFor();
  // The link also works if the HR Center is the first page.
  await page.reload();
  await button(page, 'View report').first().waitFor();
});

test('Previous payrolls link to their reports', async () => {
  const page = await signedInPage('admin');
  await button(page, 'Previous').click();
  await button(page, 'Payroll reports').click();
  await heading(page, 'Reports').waitFor();
  await report(page, 'Payroll register').click();
  await heading(page, 'Payroll register').waitFor();
});

test('On a phone, reports and their runs appear as lists with their menus', async () => {
  const page = await openReports('admin', { ...phoneSize, hasTouch: true });
  await button(page, 'Actions for Overtime').click();
  await menuitem(page, 'Open report').click();
  await heading(page, 'Overtime').waitFor();
  await button(page, /^Actions for Overtime: Main Street/)
    .first()
    .waitFor();
  await expectAccessible(page);
  await expectFitsWidth(page);
});

import { type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

/** Opens the library of a company with five hundred reports. */
async function openLibrary({ page }: BenchVisit) {
  if ((await page.getByRole('heading', { name: 'Reports', level: 1 }).count()) === 0) {
    await page.evaluate(() => {
      location.hash = '?app=ReportingApp&clients=A10120';
    });
  }
  await page.getByRole('searchbox').fill('');
  await page.getByRole('button', { name: 'Deductions by employee', exact: true }).waitFor();
}

/** Opens the list with the five hundred runs of a report. */
async function openRuns(visit: BenchVisit) {
  const { page } = visit;
  if ((await page.getByRole('heading', { name: 'Employee roster', level: 1 }).count()) === 0) {
    await openLibrary(visit);
    await page.getByRole('searchbox').fill('roster');
    await page.getByRole('button', { name: 'Employee roster', exact: true }).click();
  }
  await page.getByRole('button', { name: /^Run date/ }).click();
  await page.getByRole('menuitem', { name: 'All', exact: true }).click();
  await page
    .getByText(/^Run on/)
    .first()
    .waitFor();
}

const action = benchActionFactory('group', openLibrary);

export const actions = [
  action('One of five hundred reports found', 0.8, async ({ page }) => {
    await page.getByRole('searchbox').fill('roster 141');
    await page
      .getByRole('button', { name: 'Deductions by employee', exact: true })
      .waitFor({ state: 'detached' });
  }),
  action(
    'Five hundred runs narrowed to a month',
    1.2,
    async ({ page }) => {
      await page.getByRole('button', { name: /^Run date/ }).click();
      await page.getByRole('menuitem', { name: 'Last 30 days' }).click();
      await page.getByRole('button', { name: /^Run date: Last 30 days/ }).waitFor();
      await page
        .getByText(/^Run on/)
        .first()
        .waitFor();
    },
    openRuns,
  ),
];

import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

const settled = ({ page }: BenchVisit) =>
  page.locator('.psm .qel-list[aria-busy=false] .qel-list-name').first().waitFor();

/** Opens the list of 2,000 payrolls, and filters it for those on hold. */
async function openPayrolls(visit: BenchVisit) {
  const { page, open } = visit;
  if ((await page.locator('.psm').count()) === 0) await open('Payroll status');
  await settled(visit);
  await page.getByLabel('Quick filters').selectOption({ label: 'On hold' });
  await page.locator('.psm thead input:enabled').waitFor();
}

const action = benchActionFactory('staff', openPayrolls);

export const actions: BenchAction[] = [
  action('Payrolls of all companies: all of a page ticked', 0.5, ({ page }) =>
    page.getByRole('checkbox', { name: 'Select this page' }).click(),
  ),
  action('… the other way round', 1.5, async (visit) => {
    await visit.page.getByRole('button', { name: 'Company', exact: true }).click();
    await settled(visit);
  }),
];

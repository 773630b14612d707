import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

/** Opens the list of five hundred workers without an occupation code. */
async function openWorkers({ page }: BenchVisit) {
  if (!page.url().includes('TaxCenterMissingSOCCodeApp'))
    await page.goto(new URL('/#?app=TaxCenterMissingSOCCodeApp&clients=A10120', page.url()).href);
  await page.locator('.qel-list[aria-busy=false] [data-index]').first().waitFor();
  await page.getByRole('searchbox').fill('');
  const isChosen = page.getByRole('button', { name: 'Deselect all' });
  if ((await isChosen.count()) > 0) await isChosen.click();
  await page.getByText('0 selected').waitFor();
}

const action = benchActionFactory('group', openWorkers);

/** Opens the list of fifty agencies, one for each state. */
async function openAgencies({ page }: BenchVisit) {
  const search = page.getByRole('searchbox', { name: 'Search agencies' });
  if ((await search.count()) === 0)
    await page.goto(
      new URL('/#?app=TaxCenterFiskonEligibleAgenciesApp&clients=A10120', page.url()).href,
    );
  await search.fill('');
  await page.getByRole('button', { name: /^Alaska/ }).waitFor();
}

export const actions: BenchAction[] = [
  action(
    'One of fifty tax agencies found',
    1,
    async ({ page }) => {
      await page.getByRole('searchbox').fill('wyoming');
      await page.getByRole('button', { name: /^Alaska/ }).waitFor({ state: 'detached' });
    },
    openAgencies,
  ),
  action(
    'All of them shown again',
    1,
    async ({ page }) => {
      await page.getByRole('searchbox').fill('');
      await page.getByRole('button', { name: /^Alaska/ }).waitFor();
    },
    async (visit) => {
      await openAgencies(visit);
      await visit.page.getByRole('searchbox').fill('wyoming');
      await visit.page.getByRole('button', { name: /^Alaska/ }).waitFor({ state: 'detached' });
    },
  ),
  action('A worker without an occupation code found', 1, async ({ page }) => {
    await page.getByRole('searchbox').fill('blackford');
    await page
      .getByRole('rowheader', { name: /Blackford/ })
      .first()
      .waitFor();
  }),
  action('All of them chosen', 1, async ({ page }) => {
    await page.getByRole('checkbox', { name: 'Select all' }).check();
    await page.getByText('500 selected').waitFor();
  }),
  action('Workers in another order', 1, async ({ page }) => {
    await page.getByRole('columnheader', { name: 'Registered in' }).getByRole('button').click();
    await page.locator('[aria-sort]').getByRole('button', { name: 'Registered in' }).waitFor();
  }),
];

import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

const settled = (page: BenchVisit['page']) =>
  page.locator('.qel-list[aria-busy=false] [data-index]').first().waitFor();

/** Opens a list of 2,000 jobs. */
async function openJobs({ page }: BenchVisit) {
  if ((await page.getByRole('tab', { name: 'Jobs', selected: true }).count()) === 0) {
    await page.goto(new URL('/#?app=COMPANY_HTML&clients=A10140', page.url()).href);
    await page.getByRole('tab', { name: 'Jobs' }).click();
  }
  await settled(page);
  await page.getByRole('searchbox').fill('');
  await page
    .getByText(/of \d\d/)
    .first()
    .waitFor();
}

const action = benchActionFactory('group', openJobs);

/** Opens a structure of 2,000 units on 12 levels. */
async function openUnits({ page }: BenchVisit) {
  if ((await page.getByRole('tab', { name: 'Organizations', selected: true }).count()) === 0) {
    await page.goto(new URL('/#?app=COMPANY_HTML&clients=A10120', page.url()).href);
    await page.getByRole('tab', { name: 'Organizations' }).click();
  } else {
    // Changing the tab collapses all units again.
    await page.getByRole('tab', { name: 'Positions' }).click();
    await page.getByRole('tab', { name: 'Organizations' }).click();
  }
  const back = page.getByRole('button', { name: 'Back to the structure' });
  await back
    .or(page.getByRole('treeitem', { name: 'Branch 002' }))
    .first()
    .waitFor();
  if ((await back.count()) > 0) await back.click();
  await page.getByRole('treeitem', { name: 'Branch 002', expanded: false }).waitFor();
}
const unitAction = benchActionFactory('group', openUnits);

/** Opens a list of 1,000 requests. */
async function openRequests({ page }: BenchVisit) {
  if ((await page.getByRole('tab', { name: 'Waiting', selected: true }).count()) === 0)
    await page.goto(new URL('/#?app=ApprovalsApp&clients=A10120', page.url()).href);
  if ((await page.getByRole('dialog').count()) > 0) await page.keyboard.press('Escape');
  await settled(page);
  await page.getByRole('searchbox').fill('');
  await page
    .getByText(/of 2\d/)
    .first()
    .waitFor();
}
const requestAction = benchActionFactory('group', openRequests);

export const actions: BenchAction[] = [
  requestAction('A request found among a thousand', 1, async ({ page }) => {
    await page.getByRole('searchbox').fill('store 12.');
    await page
      .getByText(/of 2\d/)
      .first()
      .waitFor({ state: 'detached' });
  }),
  requestAction('A request opened', 1, async ({ page }) => {
    await page.locator('[data-index] button').first().click();
    await page.getByRole('button', { name: 'Approve', exact: true }).waitFor();
  }),
  unitAction(
    'Two thousand units opened',
    1.5,
    async ({ page }) => {
      await page.getByRole('tab', { name: 'Organizations' }).click();
      await page.getByRole('treeitem', { name: 'Branch 002' }).waitFor();
    },
    async (visit) => {
      await openUnits(visit);
      await visit.page.getByRole('tab', { name: 'Positions' }).click();
      await visit.page.getByRole('treeitem').first().waitFor({ state: 'detached' });
    },
  ),
  unitAction('A unit found among two thousand', 1.5, async ({ page }) => {
    await page.getByRole('searchbox').fill('bin 2');
    await page.getByRole('searchbox').press('Enter');
    await page.getByText(/units found/).waitFor();
  }),
  unitAction('A unit unfolded', 0.5, async ({ page }) => {
    await page.getByRole('treeitem', { name: 'Branch 002' }).locator('.qel-option-arrow').click();
    await page.getByRole('treeitem', { name: 'Branch 002', expanded: true }).waitFor();
  }),
  action('A job found among two thousand', 1, async ({ page }) => {
    await page.getByRole('searchbox').fill('orchard row 7, roofing');
    await page
      .getByRole('rowheader', { name: /Orchard Row 7, Roofing/ })
      .first()
      .waitFor();
  }),
  action('Jobs in another order', 1, async ({ page }) => {
    await page.getByRole('columnheader', { name: 'Starts' }).getByRole('button').click();
    await page.locator('[aria-sort]').getByRole('button', { name: 'Starts' }).waitFor();
  }),
  action(
    'A letter of a job’s name',
    0.3,
    async ({ page }) => {
      await page.getByLabel('Job name').press('x');
    },
    async (visit) => {
      const { page } = visit;
      if ((await page.getByLabel('Job name').count()) > 0) return;
      await openJobs(visit);
      await page.getByRole('button', { name: 'Add job' }).click();
      await page.getByLabel('Job name').waitFor();
    },
  ),
];

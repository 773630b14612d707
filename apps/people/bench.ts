import type { BenchAction, BenchVisit } from '../../scripts/bench-action';

const settled = (page: BenchVisit['page']) =>
  page.locator('.qel-list[aria-busy=false] [data-index]').first().waitFor();

/** Opens the directory of a company with five hundred people. */
async function openDirectory({ page }: BenchVisit) {
  if ((await page.getByRole('heading', { name: 'People', level: 1 }).count()) === 0)
    await page.goto(new URL('/#?app=COMPANY_DIR_ADM&clients=A10120', page.url()).href);
  await settled(page);
  await page.getByRole('searchbox').fill('');
}

export const actions: BenchAction[] = [
  {
    name: 'Somebody found among five hundred people',
    username: 'group',
    prepare: openDirectory,
    async act({ page }) {
      await page.getByRole('searchbox').fill('nguyen');
      await page
        .getByRole('rowheader', { name: /Nguyen/ })
        .first()
        .waitFor();
    },
    maxRelativeCost: 1,
  },
  {
    name: 'Somebody’s record',
    username: 'group',
    async prepare(visit) {
      const close = visit.page.getByRole('button', { name: 'Close', exact: true }).last();
      if ((await close.count()) > 0) await close.click();
      await openDirectory(visit);
    },
    async act({ page }) {
      await page.locator('.qel-list-open').first().click();
      await page.getByText('Legal name').waitFor();
    },
    maxRelativeCost: 1,
  },
  {
    name: 'New people the other way round',
    username: 'group',
    async prepare(visit) {
      const { page } = visit;
      if ((await page.getByRole('heading', { name: /^New people/ }).count()) > 0) return;
      const close = page.getByRole('button', { name: 'Close', exact: true }).last();
      if ((await close.count()) > 0) await close.click();
      await openDirectory(visit);
      await page.getByRole('button', { name: 'Review onboarding' }).click();
      await settled(page);
    },
    async act({ page }) {
      await page.getByRole('columnheader', { name: 'Progress' }).getByRole('button').click();
      await settled(page);
    },
    maxRelativeCost: 1,
  },
];

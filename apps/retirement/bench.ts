import { type Action, actionsOf, type Visit } from '../../scripts/action';

/** Five hundred in one plan. */
async function openPeople({ page }: Visit) {
  if (!page.url().includes('RetirementEmployeeDataApp'))
    await page.goto(new URL('/#?app=RetirementEmployeeDataApp&clients=A10120', page.url()).href);
  await page.locator('.qel-list[aria-busy=false] [data-index]').first().waitFor();
  await page.getByRole('searchbox').fill('');
  const missing = page.getByRole('button', { name: 'Only with missing data', pressed: true });
  if ((await missing.count()) > 0) await missing.click();
  await page.getByRole('columnheader', { name: 'Name' }).getByRole('button').click();
  await page.locator('[aria-rowcount="513"]').waitFor();
}

const action = actionsOf('group', openPeople);

export const actions: Action[] = [
  action('Somebody in a plan found', 1, async ({ page }) => {
    await page.getByRole('searchbox').fill('blackford');
    await page
      .getByRole('rowheader', { name: /Blackford/ })
      .first()
      .waitFor();
  }),
  action('People in a plan sorted by what is missing', 1, async ({ page }) => {
    await page.getByRole('columnheader', { name: 'Missing data' }).getByRole('button').click();
    await page.locator('[aria-sort=ascending]').getByRole('button', { name: 'Missing data' }).waitFor();
  }),
  action('Only those of whom something is missing', 1, async ({ page }) => {
    await page.getByRole('button', { name: 'Only with missing data' }).click();
    await page.locator('[aria-rowcount="13"]').waitFor();
  }),
];

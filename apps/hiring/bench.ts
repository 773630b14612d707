import { type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

async function atThousandJobs({ page }: BenchVisit) {
  const context = JSON.stringify({ viewId: 'pjPostedJobsView' });
  await page.goto(new URL(`/#?app=HRO_ADM&clients=A10120&appContext=${context}`, page.url()).href);
  await page.getByRole('row').nth(5).waitFor();
  await page.getByRole('searchbox').fill('');
}

async function atThousandPostings({ page }: BenchVisit) {
  await page.goto(new URL('/#?app=HIRING&clients=A10120', page.url()).href);
  await page.getByRole('row').nth(5).waitFor();
  await page.getByRole('searchbox').fill('');
}

async function atThousandApplications({ page }: BenchVisit) {
  await page.goto(new URL('/#?app=HIRING&clients=A10120&route=hiring:search', page.url()).href);
  await page.getByRole('columnheader', { name: 'Rating' }).waitFor();
  await page.getByRole('row').nth(5).waitFor();
}

const action = benchActionFactory('group', atThousandJobs);
const applicationAction = benchActionFactory('group', atThousandApplications);
const postingAction = benchActionFactory('group', atThousandPostings);

export const actions = [
  action('A job among a thousand', 1.3, async ({ page }) => {
    await page.getByRole('searchbox').pressSequentially('manager');
    await page.locator('mark').first().waitFor();
  }),
  postingAction('A posting among two thousand', 0.8, async ({ page }) => {
    await page.getByRole('searchbox').pressSequentially('f');
    await page
      .getByRole('row', { name: /^Florist/ })
      .first()
      .waitFor();
  }),
  applicationAction('Two thousand applications in another order', 0.8, async ({ page }) => {
    const first = page.getByRole('row').nth(1);
    const name = await first.locator('.qel-list-name').innerText();
    await page.getByRole('columnheader', { name: 'Candidate' }).getByRole('button').click();
    await first.filter({ hasNotText: name }).waitFor();
  }),
  postingAction('Two thousand postings in another order', 0.8, async ({ page }) => {
    const first = page.getByRole('row').nth(1);
    const title = await first.locator('.qel-list-open').innerText();
    await page.getByRole('columnheader', { name: 'Job' }).getByRole('button').click();
    await first.filter({ hasNotText: title }).waitFor();
  }),
];

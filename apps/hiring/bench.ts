import { actionsOf, type Visit } from '../../scripts/action';

async function atThousandJobs({ page }: Visit) {
  const context = JSON.stringify({ viewId: 'pjPostedJobsView' });
  await page.goto(new URL(`/#?app=HRO_ADM&clients=A10120&appContext=${context}`, page.url()).href);
  await page.getByRole('row').nth(5).waitFor();
  await page.getByRole('searchbox').fill('');
}

const action = actionsOf('group', atThousandJobs);

export const actions = [
  action('A job among a thousand', 1.3, async ({ page }) => {
    await page.getByRole('searchbox').pressSequentially('manager');
    await page.locator('mark').first().waitFor();
  }),
];

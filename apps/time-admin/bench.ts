import { type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

const press = ({ page }: BenchVisit, name: string) =>
  page.getByRole('button', { name, exact: true }).click();

/** Opens the inbox with about 600 tasks of 500 employees. */
async function openInbox({ page }: BenchVisit) {
  if ((await page.locator('.time-tasks').count()) === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN_TASKS', page.url()).href);
    await page.reload();
  }
  const drawer = page.getByRole('dialog');
  if (await drawer.isVisible()) await drawer.getByRole('button', { name: 'Close' }).click();
  await drawer.waitFor({ state: 'detached' });
  await page.locator('.time-tasks .qel-row').nth(30).waitFor();
}

/** Opens a view of about 600 time off requests of 500 employees. */
const openTimeOff = (view: string) => async (visit: BenchVisit) => {
  const { page } = visit;
  if ((await page.locator('.days-off').count()) === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN', page.url()).href);
    await page.reload();
    await page.getByRole('tab', { name: 'Time off' }).click();
  }
  await press(visit, view);
  if (view === 'Calendar') await press(visit, 'Today');
  await page.locator('.days-off [aria-busy=true]').waitFor({ state: 'detached' });
};

/** Opens the table with the accruals of 500 employees. */
async function openAccruals({ page }: BenchVisit) {
  const people = page.getByRole('table', { name: 'Employees' });
  if (await people.isVisible()) return;
  await page.goto(new URL('/#?app=TAA_ADMIN_BATCHACTION', page.url()).href);
  await page.reload();
  await page.getByRole('link', { name: /accrued/ }).click();
  await page.getByLabel('Time off type').selectOption('Vacation');
  await people.waitFor();
}

const task = benchActionFactory('group', openInbox);
const month = benchActionFactory('group', openTimeOff('Calendar'));
const requests = benchActionFactory('group', openTimeOff('Requests'));
const accruals = benchActionFactory('group', openAccruals);

export const actions = [
  task('Tasks: one of six hundred is opened', 0.7, async ({ page }) => {
    await page.locator('.time-tasks').getByRole('button').first().click();
    await page.getByRole('button', { name: 'Approve' }).waitFor();
  }),
  month('Time off of five hundred people: another month', 0.7, async (visit) => {
    await press(visit, 'Next month');
    await visit.page.locator('.days-off-group').first().waitFor();
  }),
  requests('… a request is looked for', 0.7, async ({ page }) => {
    await page.getByLabel('Search').fill('mar');
    await page.getByLabel('Search').fill('');
  }),
  accruals(
    'Accrued hours of five hundred people: those of five are typed',
    1.5,
    async ({ page }) => {
      await page.getByRole('table', { name: 'Employees' }).getByRole('textbox').first().focus();
      for (let count = 0; count < 5; count += 1) await page.keyboard.type('8\n');
    },
  ),
];

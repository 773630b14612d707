import { actionsOf, type Visit } from '../../scripts/action';

const settled = ({ page }: Visit) =>
  page.locator('.time-schedule .range-bar > zrt-busy-indicator:not([busy])').waitFor({ state: 'attached' });
const press = ({ page }: Visit, name: string) => page.getByRole('button', { name, exact: true }).click();

/** Five hundred people on one page, with two thousand shifts a week. */
async function openSchedule(visit: Visit) {
  const { page } = visit;
  if ((await page.locator('.time-schedule').count()) === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN', page.url()).href);
    await page.reload();
    await page.getByRole('tab', { name: 'Schedules' }).click();
    await page.getByLabel('Per page').selectOption('500');
  }
  await settled(visit);
}

/** Some six hundred tasks of five hundred people. */
async function openInbox({ page }: Visit) {
  if ((await page.locator('.time-tasks').count()) === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN_TASKS', page.url()).href);
    await page.reload();
  }
  const drawer = page.getByRole('dialog');
  if (await drawer.isVisible()) await drawer.getByRole('button', { name: 'Close' }).click();
  await drawer.waitFor({ state: 'detached' });
  await page.locator('.time-tasks .qel-row').nth(30).waitFor();
}

/** Some six hundred requests of five hundred people. */
const openTimeOff = (view: string) => async (visit: Visit) => {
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

const action = actionsOf('group', openSchedule);
const task = actionsOf('group', openInbox);
const month = actionsOf('group', openTimeOff('Calendar'));
const requests = actionsOf('group', openTimeOff('Requests'));

export const actions = [
  action('Schedule of five hundred people: another week', 1.5, async (visit) => {
    await press(visit, 'Next week');
    await settled(visit);
  }),
  action('… a shift is dragged over ten rows, and put back', 1.5, async ({ page }) => {
    const shift = page.locator('.timeline-item[data-movable]').first();
    const { x, y } = (await shift.boundingBox())!;
    await page.mouse.move(x + 20, y + 20);
    await page.mouse.down();
    await page.mouse.move(x + 300, y + 400, { steps: 30 });
    await page.keyboard.press('Escape');
    await page.mouse.up();
  }),
  task('Tasks: one of six hundred is opened', 0.7, async ({ page }) => {
    await page.locator('.time-tasks').getByRole('button').filter({ hasText: 'Time off' }).last().click();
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
];

import { type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

const settled = ({ page }: BenchVisit) =>
  page
    .locator('.time-schedule .range-bar > zrt-busy-indicator:not([busy])')
    .waitFor({ state: 'attached' });
const press = ({ page }: BenchVisit, name: string) =>
  page.getByRole('button', { name, exact: true }).click();
/**
 * Finds the button by its attribute. Searching by accessible name would compare thousands of
 * elements, and the benchmark would measure that as well.
 */
const turnTo = ({ page }: BenchVisit, name: 'Next week' | 'Next day') =>
  page.locator(`[aria-label="${name}"]`).click();

/** Opens the schedule of 500 employees on one page, with 2,000 shifts a week. */
async function openSchedule(visit: BenchVisit) {
  const { page } = visit;
  if ((await page.locator('.time-schedule').count()) === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN', page.url()).href);
    await page.reload();
    await page.getByRole('tab', { name: 'Schedules' }).click();
    await page.getByLabel('Per page').selectOption('500');
  }
  await settled(visit);
}

/**
 * Opens the scheduler for the same company, either by employee with 50 on a page, or by the needs
 * of the groups.
 */
const openScheduler = (by: string, length: string) => async (visit: BenchVisit) => {
  const { page } = visit;
  if ((await page.locator('.scheduler').count()) === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN', page.url()).href);
    await page.reload();
    await page.getByRole('tab', { name: 'Schedules' }).click();
    await press(visit, 'Scheduler');
    await page.getByLabel('Per page').selectOption('50');
  }
  for (const choice of [by, length]) await press(visit, choice);
  await settled(visit);
};

const scheduleAction = benchActionFactory('group', openSchedule);
const weekByEmployee = benchActionFactory('group', openScheduler('By employee', 'Week'));
const dayByEmployee = benchActionFactory('group', openScheduler('By employee', 'Day'));
const weekByNeed = benchActionFactory('group', openScheduler('By staffing need', 'Week'));
const dayByNeed = benchActionFactory('group', openScheduler('By staffing need', 'Day'));

async function dragAndBack({ page }: BenchVisit) {
  const shift = page.locator('.timeline-item[data-movable]').first();
  const { x, y } = (await shift.boundingBox())!;
  await page.mouse.move(x + 20, y + 20);
  await page.mouse.down();
  await page.mouse.move(x + 300, y + 400, { steps: 30 });
  await page.keyboard.press('Escape');
  await page.mouse.up();
}

export const actions = [
  scheduleAction('Schedule of five hundred people: another week', 1.5, async (visit) => {
    await turnTo(visit, 'Next week');
    await settled(visit);
  }),
  scheduleAction('… a shift is dragged over ten rows, and put back', 1.5, dragAndBack),
  weekByEmployee('Scheduler of five hundred people: another week', 1.5, async (visit) => {
    await turnTo(visit, 'Next week');
    await settled(visit);
  }),
  weekByEmployee('… a shift is dragged over ten rows, and put back', 1.5, dragAndBack),
  dayByEmployee('… another day', 1.5, async (visit) => {
    await turnTo(visit, 'Next day');
    await settled(visit);
  }),
  weekByNeed('… another week by need', 1.5, async (visit) => {
    await turnTo(visit, 'Next week');
    await settled(visit);
  }),
  dayByNeed('… another day by need', 1.5, async (visit) => {
    await turnTo(visit, 'Next day');
    await settled(visit);
  }),
];

import type { BenchAction, BenchVisit } from '../../scripts/bench-action';

/** Fills a timesheet with as many entries as a month with six a day. */
async function openTimesheet({ page }: BenchVisit) {
  await page.goto(new URL('/#?app=TAHTML_EMP', page.url()).href);
  await page.reload();
  await page.getByRole('button', { name: 'Fill in timesheet' }).click();
  await page.getByRole('button', { name: 'Autofill' }).click();
  await page.getByLabel('My schedule').check();
  await page.getByRole('button', { name: 'Fill in', exact: true }).click();
  const more = '[data-vndlautoid^="timesheet.add."]';
  await page.locator(more).nth(4).waitFor();
  await page.evaluate(async (more) => {
    while (document.querySelectorAll('.timesheet-row').length < 186) {
      for (const button of document.querySelectorAll<HTMLElement>(more)) button.click();
      await new Promise(requestAnimationFrame);
    }
  }, more);
}

export const actions: BenchAction[] = [
  {
    name: 'From the dashboard to a clock that can be tapped',
    username: 'employee',
    prepare: ({ open }) => open('Dashboard', /Marisol/),
    async act({ page }) {
      // Each query of the page takes up to half as long as the drawing itself, so there is only
      // one.
      await page.getByRole('navigation').getByText('Time', { exact: true }).click();
      await page.locator('[data-vndlautoid="punchClock.clockIn"]').waitFor();
    },
    maxRelativeCost: 1,
  },
  {
    name: 'Eight keys in a timesheet with 186 entries',
    username: 'bookkeeper',
    async prepare(visit) {
      const note = visit.page.locator('[data-vndlautoid^="timesheet.note."]').nth(90);
      if ((await note.count()) === 0) await openTimesheet(visit);
      await note.fill('');
    },
    act: ({ page }) => page.keyboard.type('Overtime'),
    maxRelativeCost: 2,
  },
];

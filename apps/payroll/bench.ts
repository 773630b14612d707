import type { BenchAction, BenchVisit } from '../../scripts/bench-action';

/**
 * Finds the button by its attribute. Comparing the accessible names of thousands of elements would
 * add to the measured time.
 */
const nextPageButton = ({ page }: BenchVisit) => page.locator('[aria-label="next page"]');

async function openPayroll({ page }: BenchVisit, count: number, layout: string) {
  await page.request.post(new URL('/sandbox/crew', page.url()).href, {
    data: { caid: 'A10071', count },
  });
  await page.goto(new URL('/#?app=PAYROLL_HTML', page.url()).href);
  await page.reload();
  await page
    .getByRole('button', { name: /^Start payroll/ })
    .first()
    .click();
  await page.getByText('Enter everything myself').click();
  await page.getByRole('button', { name: 'Enter pay' }).click();
  await page.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('button', { name: 'More options' }).click();
  await page.getByRole('button', { name: /^Preferences/ }).click();
  await page.getByLabel('Show payees').selectOption(layout);
  await page.getByRole('button', { name: 'Save', exact: true }).last().click();
  await page.getByRole('button', { name: 'Close' }).click();
}

const earnings = ['1001', '1002', '1003', '1004', '1005', '1006', '1007', '1008'];
const measures = ['HOURS', 'RATE', 'AMOUNT', 'ADDITIONAL_AMOUNT', 'PERCENT'];

/**
 * Opens the spreadsheet with a hundred rows and forty columns. That is more columns than a user can
 * choose for a layout.
 */
async function openSpreadsheet(visit: BenchVisit) {
  const { page } = visit;
  await page.route(/earningslayouts\?/, (route) => {
    const sequence_collection = measures.map((measure, sequence) => ({ measure, sequence }));
    const pay_components = earnings.map((pk, sequence) => ({
      pk,
      audience: null,
      sequence,
      sequence_collection,
    }));
    return route.continue({
      postData: JSON.stringify({ ...route.request().postDataJSON(), pay_components }),
    });
  });
  await openPayroll(visit, 100, 'GRID');
  await page.getByLabel('Per page').selectOption('100');
  await page.getByRole('button', { name: /^Earnings:/ }).click();
  await page.getByRole('button', { name: 'New layout' }).click();
  await page.getByRole('textbox', { name: /^Name/ }).fill('Everything');
  await page.getByRole('button', { name: 'Add earnings' }).click();
  await page.getByRole('option', { name: 'Regular', exact: true }).click();
  await page.getByRole('button', { name: 'Apply' }).click();
  await page.getByRole('button', { name: 'Save', exact: true }).last().click();
  await page.getByText('Layout saved').waitFor();
  // The page keeps its own copy of the layout, so it must be loaded again.
  await page.reload();
  await page.getByRole('button', { name: /^Earnings:/ }).click();
  // The layout may already be shown if the preference was loaded earlier.
  const show = page.getByRole('button', { name: 'Show, Everything' });
  await page.locator('.qel-drawer').getByText('Everything', { exact: true }).waitFor();
  await ((await show.count()) > 0 ? show : page.getByRole('button', { name: 'Close' })).click();
  await page.getByRole('columnheader').nth(42).waitFor();
  await page.getByRole('gridcell').nth(2).click();
}

export const actions: BenchAction[] = [
  {
    name: 'To the next page of five thousand payees',
    async prepare(visit) {
      if ((await nextPageButton(visit).count()) === 0) {
        await openPayroll(visit, 5000, 'LIST');
        await nextPageButton(visit).waitFor();
      }
      // Waits until the next page is preloaded.
      await visit.page.waitForTimeout(500);
    },
    async act(visit) {
      await nextPageButton(visit).click();
    },
    maxRelativeCost: 1.5,
  },
  {
    name: 'A digit in a spreadsheet of 100 rows and 40 columns',
    async prepare(visit) {
      if ((await visit.page.getByRole('grid').count()) === 0) await openSpreadsheet(visit);
      else await visit.page.keyboard.press('Enter');
    },
    async act({ page }) {
      await page.keyboard.press('7');
    },
    maxRelativeCost: 0.3,
  },
];

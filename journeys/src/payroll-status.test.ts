import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  signedInPage,
  waitForText,
} from './walk';

test('Staff release forty payrolls from hold, see which ones stay on hold, and keep their filter', async () => {
  const page = await signedInPage('staff');
  await openFromNavigation(page, 'Payroll status');
  await heading(page, 'Payroll status').waitFor();
  await page.getByLabel('Quick filters').selectOption({ label: 'On hold' });
  await page
    .getByRole('checkbox', { name: 'Select this page' })
    .and(page.locator(':enabled'))
    .waitFor();

  await button(page, 'Save as new').click();
  await page.getByLabel('Name').fill('Held payrolls');
  await page.getByLabel('Start with this filter').check();
  await button(page, 'Save filter').click();
  await page.getByText('The filter is saved.').waitFor();

  // Rows are only rendered when they are scrolled into view.
  const checkboxes = page.locator('.qel-list-box tbody tr[data-index] input');
  for (let index = 0, checkedCount = 0; checkedCount < 40; index += 1) {
    const checkbox = page.locator(`.qel-list-box tr[data-index="${index}"] input`);
    // Some holds can't be released before the company has paid.
    if (await checkbox.isDisabled()) continue;
    await checkbox.check();
    checkedCount += 1;
  }
  expect(await checkboxes.count()).toBeLessThan(60);
  await button(page, 'Remove holds (40)').click();
  await button(page, 'Yes, remove').click();
  const message = await page.getByText(/^Holds removed: \d+$/).innerText();
  const remainingCount = 40 - Number(message.match(/\d+/)![0]);
  await button(page, `Remove holds (${remainingCount})`).waitFor();
  await button(page, /^Show the \d+ companies/).click();
  await expectAccessible(page);
  await waitForText(page, 'Being processed');
  await page.getByText('Being processed').first().waitFor({ state: 'detached', timeout: 15_000 });

  await page.getByLabel('Saved filters').selectOption({ label: 'All open payrolls' });
  await page.getByRole('searchbox', { name: 'Search' }).fill('Juniper');
  await button(page, /^Actions for Juniper/)
    .first()
    .click();
  await menuitem(page, 'Go to Vandrel Quon').click();
  await heading(page, 'Payroll').waitFor();
  await page.getByRole('main').getByRole('link', { name: 'Payroll status' }).click();
  await heading(page, 'Payroll status').waitFor();
  await expect
    .poll(() => page.getByRole('searchbox', { name: 'Search' }).inputValue())
    .toBe('Juniper');

  await page.reload();
  await openFromNavigation(page, 'Payroll status');
  await heading(page, 'Payroll status').waitFor();
  await expect
    .poll(() => page.getByLabel('Saved filters').locator('option:checked').innerText())
    .toBe('Held payrolls');
});

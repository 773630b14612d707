import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, expectAccessible, openPayEntry, row, signedInPage } from './walk';

const pressKeys = async (page: Page, ...pressed: string[]) => {
  for (const key of pressed) await page.keyboard.press(key);
};
/** Changes the layout through the menu, as users do. */
async function changeLayout(page: Page, layout: string) {
  await button(page, 'Actions').click();
  await button(page, 'More options').click();
  await page.getByRole('button', { name: /^Preferences/ }).click();
  await page.getByLabel('Show payees').selectOption(layout);
  await button(page, 'Save').last().click();
  await button(page, 'Close').click();
}
const columnWidths = (page: Page) =>
  page
    .getByRole('columnheader')
    .evaluateAll((all) =>
      all.slice(3).map((one) => `${one.textContent.trim()} ${one.clientWidth}`),
    );
const totalPay = (page: Page) => page.locator('.qel-key-figures dd').first().innerText();

test('A payroll can be typed like a spreadsheet, with jobs and vendors, and reopens the same way', async () => {
  const page = await signedInPage('group', { path: '/#?app=PAYROLL_HTML&clients=A10140' });
  await openPayEntry(page, 'Ashby');
  await changeLayout(page, 'As a spreadsheet');

  await button(page, 'Earnings: Standard earnings').click();
  await button(page, 'New layout').click();
  await page.getByRole('textbox', { name: /^Name/ }).fill('Timesheets');
  await button(page, 'Add earnings').click();
  for (const earning of ['Regular', 'Bonus'])
    await page.getByRole('option', { name: earning, exact: true }).click();
  await button(page, 'Apply').click();
  await button(page, 'Save').last().click();
  await button(page, 'Earnings: Timesheets').waitFor();
  expect(await columnWidths(page)).toEqual([
    'Job 168',
    'Regular Hours 96',
    'Regular Rate 96',
    'Bonus Amount 96',
    'Department 168',
    'Local tax 168',
  ]);

  // Fills in thirty timesheets by keyboard only, starting in the search field. One of them has a
  // typing error.
  await page.getByRole('gridcell').nth(2).focus();
  await pressKeys(page, 'ArrowRight');
  for (let at = 0; at < 30; at += 1) await page.keyboard.type(at === 4 ? '400\n' : '40\n');
  await pressKeys(page, 'Control+Home', 'ArrowRight', 'ArrowDown');

  // Eight of the hours belong to another job.
  await page.keyboard.type('32');
  await pressKeys(page, 'Shift+F10');
  await button(page, 'Add row').press('Enter');
  await page.keyboard.type('1006\n');
  await pressKeys(page, 'Tab');
  await page.keyboard.type('8');
  await expect.poll(() => page.getByRole('grid').getByRole('textbox').inputValue()).toBe('8');
  await pressKeys(page, 'Shift+F10');
  await button(page, 'Add row').press('Enter');
  await pressKeys(page, 'Tab');
  await page.keyboard.type('5');
  await pressKeys(page, 'Shift+F10');
  await button(page, 'Delete this row').press('Enter');
  await expectAccessible(page);

  await button(page, 'Save').press('Enter');
  await page
    .getByRole('grid')
    .getByText(/^400 hours/)
    .waitFor();
  await page.keyboard.type('40\n');
  await button(page, 'Save').press('Enter');
  await button(page, 'Saved').waitFor();

  // Moves the column "Bonus" to the front, and makes it wider.
  await page.getByRole('columnheader', { name: 'Bonus' }).getByRole('button').focus();
  await pressKeys(
    page,
    'Alt+ArrowLeft',
    'Alt+ArrowLeft',
    'Alt+ArrowLeft',
    'Shift+ArrowRight',
    'Shift+ArrowRight',
  );
  const newOrder = [
    'Bonus Amount 128',
    'Job 168',
    'Regular Hours 96',
    'Regular Rate 96',
    'Department 168',
    'Local tax 168',
  ];
  expect(await columnWidths(page)).toEqual(newOrder);

  await button(page, 'Vendors').click();
  await page.getByRole('grid').getByRole('textbox').focus();
  await page.keyboard.type('120\n80.50\n');
  await button(page, 'Save').press('Enter');
  await button(page, 'Saved').waitFor();
  await button(page, 'Vendors').click();
  // The total now also includes people who aren't vendors.
  await expect.poll(() => totalPay(page)).not.toBe('$200.50');
  const totalBefore = await totalPay(page);

  await changeLayout(page, 'Grouped by pay type');
  const regularHours = page.getByRole('group', { name: /^Æ/ }).getByLabel('Regular: Hours');
  await expect
    .poll(() =>
      regularHours.evaluateAll((all) => all.map((one) => (one as HTMLInputElement).value)),
    )
    .toEqual(['32.00', '8.00']);
  expect(await totalPay(page)).toBe(totalBefore);
  await page.reload();
  await changeLayout(page, 'As a spreadsheet');
  await expect.poll(() => columnWidths(page)).toEqual(newOrder);
  await expect.poll(() => row(page, 'Æ').allInnerTexts()).toHaveLength(2);
  expect(await totalPay(page)).toBe(totalBefore);
  await expect.poll(() => row(page, 'Row 2').innerText()).toMatch(/1006/);
}, 120_000);

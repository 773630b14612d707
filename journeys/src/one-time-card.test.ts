import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  chooseCompany,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  row,
  signedInPage,
  signIn,
  signOut,
  tab,
  visitorPage,
} from './walk';

/** Opens the bakery's time cards of the last pay period, filtered by missing punches. */
async function openCardsWithMissingPunches(page: Page) {
  await signIn(page, 'admin');
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  await row(page, 'Alvarez, Marisol').waitFor();
  const currentPeriod = await page.getByRole('heading', { name: /\d – /, level: 2 }).innerText();
  await button(page, 'Previous period').click();
  await page
    .getByRole('heading', { name: currentPeriod, exact: true })
    .waitFor({ state: 'detached' });
  await button(page, 'Missing punches').click();
  await row(page, 'Alvarez, Marisol').waitFor({ state: 'detached' });
}
const timeField = (page: Page, at: number) => page.getByRole('textbox', { name: /^Time/ }).nth(at);
const waitForSave = (page: Page) => page.getByText('The entry is saved.').last().waitFor();

test('An administrator corrects, completes and approves a time card, and returns to the same list', async () => {
  const page = await visitorPage();
  await openCardsWithMissingPunches(page);
  const period = await page.getByRole('heading', { name: /\d – /, level: 2 }).innerText();
  await row(page, 'Khalil, Omar').click();
  await heading(page, 'Khalil, Omar').waitFor();
  await page.getByRole('heading', { name: period, exact: true }).waitFor();

  await button(page, /^Out punch missing/).click();
  await timeField(page, 1).fill('5p');
  await button(page, 'Save').click();
  await waitForSave(page);
  await button(page, /^Out punch missing/).waitFor({ state: 'detached' });
  await button(page, /^Out punch: 5:00 PM/).waitFor();
  await expectAccessible(page);

  // Adds a night shift, copies it to the next weekdays, and books it on another unit.
  const countBefore = await button(page, /^In punch: 10:00 PM/).count();
  await button(page, /^Add an entry on Sun/)
    .first()
    .click();
  await timeField(page, 0).fill('10p');
  await timeField(page, 1).fill('2a');
  await page.getByText('More options').click();
  await page.getByLabel('Repeat for this many more days').fill('2');
  await button(page, /^Department/).click();
  await page.getByRole('treeitem', { name: 'Shop' }).first().click();
  await expectAccessible(page);
  await button(page, 'Save').click();
  await waitForSave(page);
  await expect.poll(() => button(page, /^In punch: 10:00 PM/).count()).toBe(countBefore + 3);

  await row(page, '5:00 PM')
    .getByRole('button', { name: /^More for Work/ })
    .click();
  await menuitem(page, 'Modifiers…').click();
  await page.getByLabel('Different pay rate').check();
  await page.getByRole('textbox', { name: /^Hourly rate/ }).fill('31.50');
  await expectAccessible(page);
  await button(page, 'Save').click();
  await page.getByText('The modifiers are saved.').waitFor();

  await button(page, 'Approve period').click();
  await page.getByText('The time card is approved.').waitFor();
  await row(page, '5:00 PM')
    .getByRole('button', { name: /^More for Work/ })
    .click();
  await menuitem(page, 'Change history').click();
  await page.getByText('Nora Okafor (Administrator)').waitFor();
  await page.keyboard.press('Escape');

  await page.getByRole('link', { name: 'Time cards' }).click();
  await page.getByRole('heading', { name: period, exact: true }).waitFor();
  await row(page, 'Usmani, Noor').waitFor();
  await row(page, 'Khalil, Omar').waitFor({ state: 'detached' });
  await expect
    .poll(() => button(page, 'Missing punches').getAttribute('aria-pressed'))
    .toBe('true');
});

test('Leaving a time card with unsaved entries asks once, whichever way the user leaves', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await page.goto('/#?app=TAA_ADMIN_TIME_CARD_DETAILS_APP&clients=A10071');
  await button(page, /^Out punch missing/).click();
  await timeField(page, 1).fill('5p');
  const waysToLeave = [
    () => button(page, 'Next employee').click(),
    () => button(page, 'Previous period').click(),
    () => chooseCompany(page, 'Finch Street Catering'),
    () => openFromNavigation(page, 'Payroll'),
    () => page.goBack(),
  ];
  for (const leave of waysToLeave) {
    await leave();
    await button(page, 'Stay').click();
    await button(page, 'Stay').waitFor({ state: 'detached' });
    await expect.poll(() => timeField(page, 1).inputValue()).toBe('5:00 PM');
  }
  await button(page, 'Next employee').click();
  await button(page, 'Leave without saving').click();
  await heading(page, 'Bennett, Cole').waitFor();
  expect(await button(page, 'Stay').count()).toBe(0);
});

test('An employee reports a forgotten punch, and their manager adds it to the time card', async () => {
  const page = await signedInPage('employee');
  await button(page, 'Add punches').click();
  const note = page.getByRole('textbox', { name: /^Note/ });
  await note.fill('I helped in the shop.');
  await timeField(page, 0).fill('1:15p');
  await expectAccessible(page);
  await button(page, 'Save').click();
  await page.getByText('Your manager still needs to review what you sent.').waitFor();
  await page.keyboard.press('Escape');
  await button(page, 'Add punches').waitFor({ state: 'detached' });
  // The punch is still missing on the time card, but the card doesn't ask for it again.
  await page.goto('/#?app=TAHTML_EMP&clients=A10071');
  await page.getByText('Sent to your manager').click();
  await page.getByText('You sent this: 1:15 PM').waitFor();
  await expectAccessible(page);
  await page.keyboard.press('Escape');
  await signOut(page);

  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  await page.goto('/#?app=TAA_ADMIN_TIME_CARD_DETAILS_APP&clients=A10071');
  await button(page, 'Add missing punches').click();
  await page.getByText('“I helped in the shop.”').waitFor();
  await expect.poll(() => timeField(page, 0).inputValue()).toBe('1:15 PM');
  await note.fill('As they say.');
  await button(page, 'Save').click();
  await page.getByText('Missing punch added.').first().waitFor();
  await page.keyboard.press('Escape');
  await button(page, /^Out punch: 1:15 PM/).waitFor();
  await button(page, 'Add missing punches').waitFor({ state: 'detached' });
});

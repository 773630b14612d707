import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  phoneSize,
  row,
  signedInPage,
  signIn,
  tab,
  visitorPage,
} from './walk';

/** Opens the time cards of Larkspur's last pay period. This company uses the classic time cards. */
async function openLastPeriod(page: Page) {
  await signIn(page, 'group');
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  await row(page, 'Ashbourne, Tara').waitFor();
  const period = page.getByRole('heading', { name: /\d – /, level: 2 });
  const currentPeriod = await period.innerText();
  await button(page, 'Previous period').click();
  await page
    .getByRole('heading', { name: currentPeriod, exact: true })
    .waitFor({ state: 'detached' });
  await row(page, 'Ashbourne, Tara').waitFor();
  return period.innerText();
}
const waitForApproval = (page: Page) => page.getByText('The day is approved.').last().waitFor();

test('A manager approves single days of a time card, and moves on to the next employee and back', async () => {
  const page = await visitorPage();
  const period = await openLastPeriod(page);
  await row(page, 'Ashbourne, Tara').click();
  await heading(page, 'Ashbourne, Tara').waitFor();
  await page.getByRole('heading', { name: period, exact: true }).waitFor();
  await expectAccessible(page);
  const approveButtons = button(page, /^Approve \w+,/);
  await approveButtons.first().waitFor();
  const count = await approveButtons.count();
  for (const remaining of [count - 1, count - 2]) {
    await approveButtons.first().click();
    await expect.poll(() => approveButtons.count()).toBe(remaining);
  }
  await waitForApproval(page);

  await button(page, 'More for this time card').click();
  await menuitem(page, 'Recalculate').click();
  await page.getByText('The time card is recalculated.').waitFor();
  await expect.poll(() => button(page, /^Remove approval \w+,/).count()).toBe(2);

  await button(page, 'Next employee').click();
  await heading(page, 'Ashby, Abel').waitFor();
  await button(page, 'Previous period').click();
  await page.getByRole('heading', { name: period, exact: true }).waitFor({ state: 'detached' });
  const shownPeriod = await page.getByRole('heading', { name: /\d – /, level: 2 }).innerText();
  await page.getByRole('link', { name: 'Time cards' }).click();
  await row(page, 'Ashbourne, Tara').waitFor();
  await page.getByRole('heading', { name: shownPeriod, exact: true }).waitFor();
});

test('A time card that a colleague has changed is reloaded before it can be approved', async () => {
  const page = await visitorPage();
  await openLastPeriod(page);
  await row(page, 'Ashcombe, Abel').click();
  await heading(page, 'Ashcombe, Abel').waitFor();
  await button(page, /^Out punch missing/).waitFor();

  const colleague = await visitorPage({ sameSandboxAs: page });
  await openLastPeriod(colleague);
  await row(colleague, 'Ashcombe, Abel').click();
  await button(colleague, /^Out punch missing/).click();
  await expectAccessible(colleague);
  await button(colleague, 'Save').click();
  await button(colleague, /^Out punch missing/).waitFor({ state: 'detached' });

  await button(page, 'Approve period').click();
  await page.getByText('Someone else made a change').waitFor();
  await button(page, 'Reload').click();
  await button(page, /^Out punch missing/).waitFor({ state: 'detached' });
  expect(await button(page, /^Remove approval/).count()).toBe(0);
  await button(page, 'Approve period').click();
  await page.getByText('The time card is approved.').waitFor();
});

test('Approving an employee’s days in the drawer updates the time card list', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  const rowOfCole = row(page, 'Bennett, Cole');
  await rowOfCole.getByText('To review').waitFor();
  await rowOfCole.getByRole('button', { name: 'More for Bennett, Cole' }).click();
  await menuitem(page, /approvals/i).click();
  const drawer = page.getByRole('dialog', { name: 'Bennett, Cole' });
  await drawer.getByRole('tab', { name: 'Approvals' }).waitFor();
  await expectAccessible(page);
  await drawer.getByRole('button', { name: 'Approve period' }).click();
  await page.getByText('The time card is approved.').waitFor();
  await page.keyboard.press('Escape');
  await rowOfCole.getByText('To review').waitFor({ state: 'detached' });
  await rowOfCole.getByText('Approved so far').waitFor();
});

test('On a phone, a manager opens a time card and approves a day in it', async () => {
  const page = await signedInPage('group', phoneSize);
  await heading(page, /Ruth/).waitFor();
  await page.goto('/#?app=TAA_ADMIN_TIMECARD_DETAILS&clients=A10120');
  await button(page, 'Change employee').click();
  await page.getByRole('searchbox').fill('ashbourne');
  await expectAccessible(page);
  await button(page, /^Ashbourne, Tara/).click();
  await heading(page, 'Ashbourne, Tara').waitFor();
  await button(page, /To review/)
    .first()
    .click();
  await button(page, /^Approve \w+,/).click();
  await waitForApproval(page);
  await expectAccessible(page);

  // A user who came by a link returns to the list, which shows the days that they last looked at.
  await page.getByRole('link', { name: 'Ashbourne, Tara' }).click();
  const period = page.getByRole('heading', { name: /\d – /, level: 2 });
  const currentPeriod = await period.innerText();
  await button(page, 'Previous period').click();
  await expect.poll(() => period.innerText()).not.toBe(currentPeriod);
  const previousPeriod = await period.innerText();
  await page.getByRole('link', { name: 'Time cards' }).click();
  await heading(page, 'Time & attendance').waitFor();
  await page.getByRole('heading', { name: previousPeriod, exact: true }).waitFor();
});

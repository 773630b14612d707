import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  heading,
  openFromNavigation,
  signedInPage,
  waitForText,
  waitForTile,
} from './walk';

test('An administrator completes a partner’s setup on its own page, and the app is then connected', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Connected apps');
  await button(page, 'See what’s left to do').click();
  const drawer = page.getByRole('dialog', { name: 'Connected apps' });
  const tillpoint = drawer.getByRole('button', { name: /^Tillpoint/ });

  await addServiceCondition(page, {
    address: '/sandbox/outside/partners/tillpoint',
    status: 500,
    times: 1,
  });
  await tillpoint.click();
  await page.getByText('This app can’t be shown now').waitFor();
  await button(page, 'Close').last().click();

  await tillpoint.click();
  const partner = page.frameLocator('iframe[title="Tillpoint"]');
  await partner.getByRole('row', { name: 'mode chromeless' }).waitFor();
  await partner.getByRole('row', { name: 'display-id 0071 4482' }).waitFor();
  await partner.getByRole('button', { name: 'Finish setup' }).click();
  await partner.getByText('Nothing to do here.').waitFor();
  await button(page, 'Close').last().click();
  // The partner's window has closed, but the drawer stays open. Both the drawer and the page show
  // the new state.
  await tillpoint.waitFor({ state: 'detached' });
  await drawer.getByRole('button', { name: /^Clockstone/ }).waitFor();
  await expectAccessible(page);
  await button(page, 'Close').last().click();
  await page.getByRole('button', { name: 'Tillpoint: Connected' }).waitFor();
});

test('An employee opens the offers from the annual check-up, and goes on to a partner', async () => {
  const page = await signedInPage('employee');
  await (await waitForTile(button(page, 'See offers'))).click();
  await heading(page, 'Offers for you').waitFor();
  await page.getByText('$184.50 of your pay').waitFor();
  await expectAccessible(page);
  const opening = page.context().waitForEvent('page');
  await page.getByRole('button', { name: /^Direct deposit/ }).click();
  const partner = await opening;
  await waitForText(partner, 'Pocketpay');
  expect(partner.url()).toContain('referral=1');
  expect(await partner.evaluate(() => window.opener)).toBeNull();

  await page.getByRole('button', { name: /^Money check/ }).click();
  await button(page, 'Agree and connect').click();
  await page.getByRole('button', { name: 'Money check: Manage' }).waitFor();
  await openFromNavigation(page, 'Dashboard');
  await waitForTile(page.getByText('Take trainings that are due soon'));
  expect(await button(page, 'See offers').count()).toBe(0);
});

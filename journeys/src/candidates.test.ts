import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  openFromNavigation,
  phoneSize,
  row,
  signedInPage,
  tab,
} from './walk';

async function choose(page: Page, ...names: string[]) {
  await button(page, 'Choose people').click();
  for (const name of names)
    await page.getByRole('dialog').getByText(name, { exact: true }).last().click();
  await button(page, 'Apply').click();
}

test('A recruiter finds a candidate by resume text, shares a note, and invites and screens the candidate', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Hiring');
  await button(page, 'Search candidates').click();
  // The page before, a list of jobs, has a search field as well. So wait for the new page.
  await page.getByRole('heading', { name: 'Search candidates' }).waitFor();
  await page.getByRole('searchbox').fill('sourdough');
  await page.getByRole('searchbox').press('Enter');
  await page.getByText('Walwell, Orla').click();
  await tab(page, 'Notes').click();
  await button(page, 'Add note').click();
  await page.getByRole('textbox', { name: /^Note/ }).fill('She brought her own starter.');
  await choose(page, 'Tove Eriksen', 'Cole Bennett');
  await button(page, 'Save').click();
  await page.getByText('Also read by Tove Eriksen and Cole Bennett').waitFor();
  await button(page, 'Add note').click();
  await page.getByRole('textbox', { name: /^Note/ }).fill('Only for myself.');
  await button(page, 'Save').click();
  await page.getByText('Only you can read it').waitFor();
  await tab(page, 'Rating').click();
  await button(page, 'Request feedback').click();
  await choose(page, 'Tove Eriksen');
  await button(page, 'Send').click();
  await page.getByText(/^Requested /).waitFor();
  await expectAccessible(page);

  const baker = await signedInPage('supervisor', { sameSandboxAs: page, ...phoneSize });
  await button(baker, /^Menu/).click();
  await openFromNavigation(baker, 'Hiring');
  await baker.getByText('Orla Walwell').click();
  await button(baker, 'Rate').click();
  await baker.getByRole('radio', { name: '4 of 5 stars' }).check({ force: true });
  await button(baker, 'Save').click();
  await button(baker, 'Edit your rating').waitFor();
  await tab(baker, 'Notes').click();
  await baker.getByText('She brought her own starter.').waitFor();
  expect(await baker.getByText('Only for myself.').count()).toBe(0);
  await expectAccessible(baker);

  await tab(page, 'Tools').click();
  await button(page, 'Request interview').click();
  await button(page, 'Send invitation').click();
  await page.getByText('45 minutes').waitFor();
  await button(page, 'Order screening').click();
  await button(page, 'Order screening').last().click();
  await page.getByText(/^Ordered /).waitFor();
  await page.keyboard.press('Escape');
  await row(page, 'Walwell, Orla').getByText('4', { exact: true }).waitFor();
});

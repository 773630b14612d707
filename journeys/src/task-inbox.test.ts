import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  enabledButton,
  expectAccessible,
  openFromNavigation,
  setTime,
  signedInPage,
  signIn,
  tab,
  visitorPage,
  waitForText,
} from './walk';

const drawer = (page: Page) => page.getByRole('dialog').last();
const task = (page: Page, name: string, days = '') =>
  page
    .locator('.time-tasks')
    .getByRole('button')
    .filter({ hasText: name })
    .filter({ hasText: days })
    .first();

test('An employee’s request and missed punch reach the administrator, and the decision appears on their open page', async () => {
  const marisol = await signedInPage('employee', {
    now: '2026-03-12T04:30:00-04:00',
    timezoneId: 'America/New_York',
  });
  await enabledButton(marisol, 'Clock in').click();
  await enabledButton(marisol, 'Start meal').waitFor();
  // She goes home without clocking out. On the next day, her session has ended.
  await setTime(marisol, '2026-03-13T15:00:00-04:00');
  await button(marisol, 'Sign in again').click();
  await signIn(marisol, 'employee');
  await openFromNavigation(marisol, 'Time');
  await button(marisol, 'Request time off').click();
  await marisol.getByLabel('What kind of time off?').selectOption('Personal day');
  await marisol.getByLabel('First day').fill('2026-03-24');
  await marisol.getByLabel('Last day').fill('2026-03-26');
  await button(marisol, 'Send request').click();
  await marisol.getByText('Your request is sent.').waitFor();

  const nora = await visitorPage({ timezoneId: 'America/New_York', sameSandboxAs: marisol });
  await nora.clock.setFixedTime('2026-03-13T15:00:00-04:00');
  await signIn(nora, 'admin');
  await openFromNavigation(nora, 'Time & attendance');
  await button(nora, /^To approve/).click();
  await task(nora, 'Alvarez', 'Mar 24 – 26').waitFor();
  await expectAccessible(nora);
  await task(nora, 'Alvarez', 'Mar 24 – 26').click();
  await button(nora, 'Approve or deny each day').click();
  await drawer(nora).getByLabel('Thursday, March 26').uncheck();
  await expectAccessible(nora);
  await button(nora, 'Submit').click();
  await drawer(nora).getByLabel('Comment for the employee').fill('We bake for the fair.');
  await expectAccessible(nora);
  await button(nora, 'Submit').dblclick();
  await nora.getByText('Some days are approved, the others are denied.').waitFor();
  await task(nora, 'Alvarez', 'Mar 24 – 26').waitFor({ state: 'detached' });

  await task(nora, 'Alvarez', 'Mar 12').click();
  await expectAccessible(nora);
  await drawer(nora).getByLabel('Time').fill('12:30p');
  await button(nora, 'Save').click();
  await nora.getByText('The punch is added.').waitFor();
  await task(nora, 'Alvarez', 'Mar 12').waitFor({ state: 'detached' });

  await task(nora, 'and 2 others', 'Mar 21').click();
  await drawer(nora).getByLabel('Quispe, Hana').check();
  await expectAccessible(nora);
  await button(nora, 'Approve').click();
  await nora.getByText('The request is approved.').waitFor();
  await task(nora, 'Mar 21').waitFor({ state: 'detached' });

  // A minute later, she returns to the page that she has left open.
  await marisol.clock.setFixedTime('2026-03-13T15:01:01-04:00');
  await marisol.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await marisol.getByText('Partly approved').waitFor();
  await marisol.getByText('4:30 AM – 12:30 PM').waitFor();
  await button(marisol, 'All time off').click();
  await tab(marisol, 'Requests').click();
  await button(marisol, 'Personal day').first().click();
  await waitForText(drawer(marisol), 'We bake for the fair.');
  await button(marisol, 'Close').last().click();
  await tab(marisol, 'Calendar').click();
  const dayButton = (day: string) => button(marisol, new RegExp(day));
  await dayButton('March 25.*Personal day').waitFor();
  await dayButton('March 26.*4:00 AM').waitFor();
  expect(await dayButton('March 21').textContent()).not.toMatch(/4:00\sAM/);
  await expectAccessible(marisol);
});

import { expect, test } from 'vitest';
import { button, heading, openAddEventDrawer, signedInPage } from './walk';

test('Leaving a drawer with unsaved changes asks once, whichever way the user leaves, and staying keeps them', async () => {
  const page = await signedInPage('admin', { path: '/#?app=HRO_ADM&clients=A10071' });
  await openAddEventDrawer(page);
  const title = page.getByLabel('Title');
  await title.fill('Winter party');
  const waysToLeave = {
    Escape: () => page.keyboard.press('Escape'),
    'the close button': () =>
      page
        .getByRole('dialog', { name: 'Add event' })
        .getByRole('button', { name: 'Close' })
        .click(),
    'a press outside': () => page.mouse.click(400, 500),
    'its own button': () => button(page, 'Cancel').click(),
    'the way back': () => page.goBack(),
  };
  for (const [way, leave] of Object.entries(waysToLeave)) {
    await leave();
    await button(page, 'Stay').click();
    await expect.poll(() => title.inputValue(), { message: way }).toBe('Winter party');
  }
  await page.keyboard.press('Escape');
  await button(page, 'Leave without saving').click();
  await title.waitFor({ state: 'detached' });
  await button(page, 'Add event').last().click();
  expect(await title.inputValue()).toBe('');
});

test('Signing out warns about unsaved changes in another tab', async () => {
  const page = await signedInPage('admin', { path: '/#?app=HRO_ADM&clients=A10071' });
  await openAddEventDrawer(page);
  await page.getByLabel('Title').fill('Winter party');
  const second = await page.context().newPage();
  await second.goto('/');
  const signOut = async () => {
    await second.getByRole('button', { name: /Nora/ }).click();
    await second.getByText('Sign out', { exact: true }).click();
    await second.getByText('You have unsaved changes in another tab.').waitFor();
  };
  await signOut();
  await button(second, 'Stay').click();
  expect(await page.getByLabel('Title').inputValue()).toBe('Winter party');
  await signOut();
  await button(second, 'Leave without saving').click();
  await heading(page, 'Sign in').waitFor();
});

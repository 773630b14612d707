import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseCompany,
  endSession,
  expectAccessible,
  heading,
  openAddEventDrawer,
  openFromNavigation,
  phoneSize,
  removeServiceConditions,
  sentMessages,
  signedInPage,
  signIn,
  type VisitOptions,
  visitorPage,
} from './walk';

const help = (page: Page) => page.getByRole('complementary', { name: 'Help' });
const touchPhone = { ...phoneSize, hasTouch: true };

async function openHelp(username = 'admin', options?: VisitOptions) {
  const page = await signedInPage(username, options);
  // The sign-in page also has a button "Help". So wait until the dashboard is open.
  await heading(page, /Nora|Marisol/).waitFor();
  await button(page, 'Help').click();
  await help(page).getByLabel('Search help').waitFor();
  return page;
}

test('A help article stays open next to another page and its drawer', async () => {
  const page = await openHelp();
  await expectAccessible(page);
  await help(page).getByLabel('Search help').fill('submit payroll');
  await help(page).getByLabel('Search help').press('Enter');
  await help(page)
    .getByRole('button', { name: /^Submit the payroll/ })
    .click();
  await help(page).getByRole('heading', { name: 'Submit the payroll' }).waitFor();
  await openFromNavigation(page, 'HR Center');
  await heading(page, 'HR Center').waitFor();
  await openAddEventDrawer(page);
  const drawer = page.getByRole('dialog', { name: 'Add event' });
  await drawer.getByLabel('Title').fill('Order flour');
  const drawerBox = (await drawer.boundingBox())!;
  const helpBox = (await help(page).boundingBox())!;
  expect(drawerBox.x + drawerBox.width).toBeLessThanOrEqual(helpBox.x);
  await expectAccessible(page);
  await page.keyboard.press('F6');
  await expect.poll(() => help(page).locator(':scope:focus-within, :scope:focus').count()).toBe(1);
  await page.keyboard.press('F6');
  await expect.poll(() => drawer.getByLabel('Title').and(page.locator(':focus')).count()).toBe(1);
  await help(page).getByRole('button', { name: 'Thumbs down' }).click();
  await help(page).getByText('Thank you').waitFor();
  await help(page).getByRole('button', { name: 'Back' }).click();
  await help(page)
    .getByRole('button', { name: /^Submit the payroll/ })
    .waitFor();
  await page.keyboard.press('Escape');
  await help(page).waitFor({ state: 'hidden' });
  await expect.poll(() => drawer.getByLabel('Title').inputValue()).toBe('Order flour');
});

test('Help still works if one service fails, and its contacts change with the company', async () => {
  const page = await visitorPage();
  await addServiceCondition(page, { address: '/categories', status: 503 });
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  await button(page, 'Help').click();
  await help(page).getByText('The topics couldn’t be loaded').waitFor();
  await help(page).getByText('Desmond Achterberg').waitFor();
  await removeServiceConditions(page);
  await help(page).getByRole('button', { name: 'Try again' }).click();
  await help(page).getByRole('button', { name: 'Running payroll' }).waitFor();
  await help(page).getByLabel('Search help').fill('bonus');
  await addServiceCondition(page, { address: '/payrollspecialist', status: 503 });
  await chooseCompany(page, 'Finch Street');
  await help(page).getByText('Desmond Achterberg').waitFor({ state: 'hidden' });
  await expect.poll(() => help(page).getByLabel('Search help').inputValue()).toBe('bonus');
});

test('On a phone, help fills the screen, and an ended session asks for the sign-in once', async () => {
  const page = await openHelp('employee', touchPhone);
  await expectAccessible(page);
  await endSession(page);
  await help(page).getByRole('button', { name: 'Your pay' }).click();
  await help(page)
    .getByRole('button', { name: /^Read your check stub/ })
    .click();
  const question = page.getByRole('dialog', { name: 'Sign in to continue' });
  await question.waitFor();
  await signIn(page, 'employee');
  await help(page).getByRole('link', { name: 'Pay', exact: true }).waitFor();
  expect(await question.count()).toBe(0);
  await help(page).getByRole('link', { name: 'Pay', exact: true }).click();
  await help(page).waitFor({ state: 'hidden' });
  await button(page, 'Help').click();
  await help(page).getByRole('heading', { name: 'Read your check stub' }).waitFor();
});

test('Help works before signing in, and keeps the username that was typed', async () => {
  const page = await visitorPage();
  await page.locator('#username').fill('nora');
  await button(page, 'Help').click();
  await help(page).getByRole('button', { name: 'Back' }).click();
  await help(page).getByRole('button', { name: 'Signing in' }).click();
  await expectAccessible(page);
  await addServiceCondition(page, { address: '/articles/', status: 401, times: 1 });
  await help(page)
    .getByRole('button', { name: /^Your account is locked/ })
    .click();
  await help(page).getByRole('button', { name: 'Try again' }).click();
  await help(page).getByText('After five wrong passwords').waitFor();
  await expect.poll(() => page.locator('#username').inputValue()).toBe('nora');
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  await help(page).waitFor({ state: 'hidden' });
  await button(page, 'Help').click();
  await help(page).getByRole('button', { name: 'Running payroll' }).waitFor();
});

test('The header shows the user’s support contacts and opens a chat with an agent', async () => {
  const page = await signedInPage('admin');
  // The user can get help before the contacts have loaded.
  await addServiceCondition(page, { address: 'payrollspecialist', delay: 1500, times: 1 });
  await button(page, 'Your contacts').click();
  await button(page, 'Having trouble?').click();
  await page.locator('zrt-dialog').getByText('Desmond Achterberg').waitFor();
  await page.keyboard.press('Escape');
  await button(page, 'Your contacts').click();
  await page
    .getByRole('dialog', { name: 'Your contacts' })
    .getByText('Retirement services')
    .waitFor();
  await expectAccessible(page);
  const [chat] = await Promise.all([
    page.waitForEvent('popup'),
    button(page, 'Chat with an agent').click(),
  ]);
  await chat.getByRole('heading', { name: 'You’re next in line' }).waitFor();
  await expect
    .poll(() => chat.locator('dl').innerText())
    .toMatch(/Nora Okafor[\s\S]*ADMINISTRATORS/);

  // The assistant replaces the contacts. Several clicks must start only one chat.
  const contacts = page.getByRole('dialog', { name: 'Your contacts' });
  await contacts.getByRole('button', { name: 'Ask the assistant' }).click();
  await help(page).getByText('Hello Nora!').waitFor();
  expect(await contacts.isVisible()).toBe(false);
  await help(page).getByRole('button', { name: 'Back' }).click();
  await help(page).getByLabel('Input question for chatbot').fill('When is payday?');
  await button(page, 'Send question to chatbot').dblclick();
  const questions = page.getByRole('dialog', { name: 'Assistant' }).locator('[data-from=user]');
  await questions.first().waitFor();
  await expect.poll(() => questions.count()).toBe(1);
});

test('An HR question that is too short isn’t sent, and retrying after a lost response sends it only once', async () => {
  const page = await signedInPage('admin', { path: '/#?app=HRO_ADM&clients=A10071' });
  await button(page, 'Ask a question').click();
  await page.getByLabel('Your question').fill(' Leave? ');
  await button(page, 'Send').click();
  await page.getByText('at least 10 characters').waitFor();
  await expectAccessible(page);
  await addServiceCondition(page, { address: 'hrquestions', status: 504, isDone: true, times: 1 });
  await page.getByLabel('Your question').fill('How long may somebody be on leave?');
  await button(page, 'Send').click();
  await page.getByText('We’re not sure whether your question was sent').waitFor();
  await button(page, 'Send').dblclick();
  await page.getByText('Your question was sent').waitFor();
  const messages = await sentMessages(page);
  expect(messages.filter(({ subject }) => subject.startsWith('HIRING'))).toHaveLength(1);
});

test.each(['Escape', 'Cancel', 'Back'])(
  'Leaving an unsent HR question with %s asks for confirmation, and Stay keeps the text',
  async (wayToLeave) => {
    const page = await signedInPage('admin');
    await openFromNavigation(page, 'HR Center');
    await button(page, 'Ask a question').click();
    const question = page.getByLabel('Your question');
    await question.fill('How long may somebody be on leave?');
    if (wayToLeave === 'Escape') await page.keyboard.press('Escape');
    else if (wayToLeave === 'Cancel') await button(page, 'Cancel').click();
    else await page.goBack();
    await button(page, 'Stay').click();
    await expect.poll(() => question.inputValue()).toBe('How long may somebody be on leave?');
  },
);

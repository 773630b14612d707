import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  expectFitsWidth,
  heading,
  menuitem,
  phoneSize,
  row,
  sentMessages,
  signedInPage,
  signIn,
  type VisitOptions,
  visitorPage,
  waitForText,
} from './walk';

const drawer = (page: Page) => page.locator('.qel-drawer');

async function atDocuments(name: string, options?: VisitOptions) {
  const page = await signedInPage('admin', {
    path: '/#?app=COMPANY_DOCS&clients=A10071',
    ...options,
  });
  await page.getByRole('searchbox').fill(name);
  await button(page, new RegExp(`^${name}`))
    .first()
    .waitFor();
  return page;
}
async function chooseAction(page: Page, documentName: string, action: string) {
  await button(page, `Actions for ${documentName}`).click();
  await menuitem(page, action).click();
  await drawer(page).getByRole('heading', { level: 2 }).waitFor();
}
async function pick(page: Page, kind: 'groups' | 'people', ...names: string[]) {
  await button(page, `Choose ${kind}`).click();
  const role = kind === 'groups' ? 'treeitem' : 'option';
  for (const name of names) await page.getByRole(role, { name: new RegExp(`^${name}`) }).click();
  await button(page, 'Apply').click();
}
async function save(page: Page, message: string) {
  await button(page, 'Save').click();
  await waitForText(page, message);
  await drawer(page).waitFor({ state: 'detached' });
}

test('A document is renamed, moved to another category and shared more widely, and recipients are reminded', async () => {
  const page = await atDocuments('Ovens and mixers');
  await chooseAction(page, 'Ovens and mixers: how to stay safe', 'Edit');
  await expectAccessible(page);
  await page.getByLabel('Name', { exact: true }).fill('Ovens and mixers');
  await button(page, 'Category: Safety').click();
  await page.getByRole('option', { name: 'Training' }).click();
  await save(page, 'Your changes are saved.');
  await row(page, /Ovens and mixers.*Training/).waitFor();
  await chooseAction(page, 'Ovens and mixers', 'Share');
  await pick(page, 'people', 'Nwosu, Adaeze');
  await save(page, 'Your sharing settings are saved.');
  const notices = await sentMessages(page);
  expect(notices.map(({ to }) => to)).toEqual(['adaeze.nwosu@example.com']);

  await chooseAction(page, 'Ovens and mixers', 'Share');
  await pick(page, 'groups', 'Main Street', 'Harbor Market');
  await drawer(page).getByRole('button', { name: /Nwosu/ }).click();
  await expectAccessible(page);
  await save(page, 'Your sharing settings are saved.');
  const messagesBefore = await sentMessages(page);

  await chooseAction(page, 'Ovens and mixers', 'Recipients');
  await drawer(page)
    .getByRole('button', { name: /^Remind \w+, / })
    .first()
    .waitFor();
  await expectAccessible(page);
  await button(page, 'Remind Alvarez, Marisol').dblclick();
  await page.getByText(/^Reminded/).waitFor();
  const waitingCount = Number(
    await drawer(page).locator('.qel-key-figures dd').first().textContent(),
  );
  await button(page, 'Remind everyone').dblclick();
  await waitForText(page, 'Everyone has been reminded.');
  const messages = await sentMessages(page);
  const reminders = messages.slice(messagesBefore.length);
  const subjects = new Set(reminders.map(({ subject }) => subject));
  expect([...subjects]).toEqual(['Please remember: Ovens and mixers']);
  expect(reminders[0]?.to).toBe('marisol.alvarez@example.com');
  // One employee gets two reminders. One gets none: he works as a company, and has no account.
  await drawer(page).getByRole('searchbox').fill('Rosenthal');
  await page.getByRole('button', { name: 'Remind Rosenthal, Viktor' }).waitFor();
  expect(reminders).toHaveLength(waitingCount);

  const colleague = await signedInPage('colleague', {
    path: '/#?app=MY_DOCS',
    sameSandboxAs: page,
  });
  await colleague.getByRole('listitem').filter({ hasText: 'Ovens and mixers' }).waitFor();
});

test.each(['America/Los_Angeles', 'Asia/Tokyo'])(
  'In the time zone %s, a document stays available until the chosen date',
  async (timezoneId) => {
    const page = await atDocuments('Closing checklist', { timezoneId });
    await chooseAction(page, 'Closing checklist', 'Edit');
    await page.getByLabel('Until').fill('2027-03-31');
    await save(page, 'Your changes are saved.');
    await chooseAction(page, 'Closing checklist', 'Edit');
    expect(await page.getByLabel('From').inputValue()).toBe('');
    expect(await page.getByLabel('Until').inputValue()).toBe('2027-03-31');
    await button(page, 'Cancel').click();
    await chooseAction(page, 'Closing checklist', 'Share');
    await page.getByText('Available until Mar 31, 2027.').waitFor();
  },
);

test('On a phone, a document’s activity is listed below its figures and can be opened from the reader', async () => {
  const page = await atDocuments('Employee handbook', {
    ...phoneSize,
    hasTouch: true,
    isMobile: true,
  });
  await button(page, /^Employee handbook/)
    .first()
    .click();
  await button(page, 'View recipients').click();
  await drawer(page).getByRole('listitem').first().waitFor();
  await expectAccessible(page);
  await expectFitsWidth(page);
  const figures = await drawer(page).locator('.qel-key-figures').first().boundingBox();
  const list = await drawer(page).locator('.qel-list-rows').first().boundingBox();
  expect(figures!.y).toBeLessThan(list!.y);
  await drawer(page).getByRole('button', { name: 'Close' }).click();
  await button(page, 'Edit').click();
  await page.getByLabel('Name', { exact: true }).fill('Our handbook');
  await save(page, 'Your changes are saved.');
  await heading(page, 'Our handbook').waitFor();
});

test('A company adds its own document category, and can delete it once it is empty', async () => {
  const page = await atDocuments('Closing checklist');
  await button(page, 'Categories').click();
  await expectAccessible(page);
  await button(page, 'Add category').click();
  await page.getByLabel('Name', { exact: true }).fill('Summer');
  await page.getByRole('checkbox', { name: 'Company documents' }).check();
  await expectAccessible(page);
  await button(page, 'Save').click();
  await button(page, 'Edit Summer').click();
  await page.getByLabel('Name', { exact: true }).fill('Summer and autumn');
  await button(page, 'Save').click();
  await button(page, 'Delete Summer and autumn').waitFor();
  await page.keyboard.press('Escape');

  const changeCategory = async (from: string, to: string) => {
    await chooseAction(page, 'Closing checklist', 'Edit');
    await button(page, `Category: ${from}`).click();
    await page.getByRole('option', { name: to }).click();
    await save(page, 'Your changes are saved.');
    await row(page, new RegExp(`Closing checklist.*${to}`)).waitFor();
    await button(page, 'Categories').click();
  };
  await changeCategory('General', 'Summer and autumn');
  await waitForText(page, 'it has documents (1)');
  expect(await button(page, 'Delete Summer and autumn').count()).toBe(0);
  await page.keyboard.press('Escape');
  await changeCategory('Summer and autumn', 'General');
  await button(page, 'Delete Summer and autumn').click();
  await button(page, 'Delete').last().click();
  await waitForText(page, '“Summer and autumn” is deleted.');
  await button(page, 'Edit Summer and autumn').waitFor({ state: 'detached' });
});

test('A document can be shared with one of two employees whose IDs are numbers', async () => {
  const people = [
    { weid: 'W1000', number: 1000 },
    { weid: 'W1013', number: 1013 },
  ];
  const page = await visitorPage({ path: '/#?app=COMPANY_DOCS&clients=A10071' });
  // Simulates a service that uses numbers as ids, in requests and responses.
  await page.route('**/docmgmt/api/share/**', async (route) => {
    let request = route.request().postData() ?? '';
    for (const { weid, number } of people) request = request.replaceAll(`"${number}"`, `"${weid}"`);
    const answer = await route.fetch({ postData: request || undefined });
    let body = await answer.text();
    for (const { weid, number } of people) body = body.replaceAll(`"${weid}"`, `${number}`);
    await route.fulfill({ response: answer, body });
  });
  await signIn(page, 'admin');
  const name = 'Delivery contract';
  await page.getByRole('searchbox').fill(name);
  await chooseAction(page, name, 'Share');
  await pick(page, 'people', 'Alvarez, Marisol');
  await drawer(page).getByText('Alvarez, Marisol').waitFor();
  await save(page, 'Your sharing settings are saved.');
  await chooseAction(page, name, 'Share');
  await drawer(page).getByText('Alvarez, Marisol').waitFor();

  const countDocumentsOf = async (username: string) => {
    const person = await signedInPage(username, {
      path: '/#?app=MY_DOCS&clients=A10071',
      sameSandboxAs: page,
    });
    await person.getByRole('searchbox').fill(name);
    await waitForText(person, new RegExp(`${name}|Nothing`));
    return row(person, name).count();
  };
  expect(await countDocumentsOf('employee')).toBe(1);
  expect(await countDocumentsOf('bookkeeper')).toBe(0);
});

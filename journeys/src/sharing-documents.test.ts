import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  menuitem,
  phoneSize,
  row,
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
async function choose(page: Page, name: string, what: string) {
  await button(page, `Actions for ${name}`).click();
  await menuitem(page, what).click();
  await drawer(page).getByRole('heading', { level: 2 }).waitFor();
}
async function pick(page: Page, kind: 'groups' | 'people', ...names: string[]) {
  await button(page, `Choose ${kind}`).click();
  const role = kind === 'groups' ? 'treeitem' : 'option';
  for (const name of names) await page.getByRole(role, { name: new RegExp(`^${name}`) }).click();
  await button(page, 'Apply').click();
}
async function save(page: Page, said: string) {
  await button(page, 'Save').click();
  await waitForText(page, said);
  await drawer(page).waitFor({ state: 'detached' });
}
const outbox = async (page: Page): Promise<{ to: string; subject: string }[]> =>
  (await page.request.get('/sandbox/outbox')).json();

test('A document is renamed, moved to another category and shared more widely, and recipients are reminded', async () => {
  const page = await atDocuments('Ovens and mixers');
  const former = 'Ovens and mixers: how to stay safe';
  await choose(page, former, 'Edit');
  await expectAccessible(page);
  await page.getByLabel('Name', { exact: true }).fill('Ovens and mixers');
  await button(page, 'Category: Safety').click();
  await page.getByRole('option', { name: 'Training' }).click();
  await save(page, 'Your changes are saved.');
  await row(page, /Ovens and mixers.*Training/).waitFor();
  await choose(page, 'Ovens and mixers', 'Share');
  await pick(page, 'people', 'Nwosu, Adaeze');
  await save(page, 'Your sharing settings are saved.');
  expect((await outbox(page)).map(({ to }) => to)).toEqual(['adaeze.nwosu@example.com']);

  await choose(page, 'Ovens and mixers', 'Share');
  await pick(page, 'groups', 'Main Street', 'Harbor Market');
  await drawer(page).getByRole('button', { name: /Nwosu/ }).click();
  await expectAccessible(page);
  await save(page, 'Your sharing settings are saved.');
  const before = await outbox(page);

  await choose(page, 'Ovens and mixers', 'Recipients');
  const waiting = drawer(page).getByRole('button', { name: /^Remind \w+, / });
  await waiting.first().waitFor();
  await expectAccessible(page);
  await button(page, 'Remind Alvarez, Marisol').dblclick();
  await page.getByText(/^Reminded/).waitFor();
  const left = Number(await drawer(page).locator('.qel-key-figures dd').first().textContent());
  await button(page, 'Remind everyone').dblclick();
  await waitForText(page, 'Everyone has been reminded.');
  const reminders = (await outbox(page)).slice(before.length);
  expect(new Set(reminders.map(({ subject }) => subject))).toEqual(
    new Set(['Please remember: Ovens and mixers']),
  );
  expect(reminders[0]?.to).toBe('marisol.alvarez@example.com');
  // One employee gets two reminders. One gets none: he works as a company, and has no account.
  await drawer(page).getByRole('searchbox').fill('Rosenthal');
  await page.getByRole('button', { name: 'Remind Rosenthal, Viktor' }).waitFor();
  expect(reminders).toHaveLength(left);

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
    await choose(page, 'Closing checklist', 'Edit');
    await page.getByLabel('Until').fill('2027-03-31');
    await save(page, 'Your changes are saved.');
    await choose(page, 'Closing checklist', 'Edit');
    expect(await page.getByLabel('From').inputValue()).toBe('');
    expect(await page.getByLabel('Until').inputValue()).toBe('2027-03-31');
    await button(page, 'Cancel').click();
    await choose(page, 'Closing checklist', 'Share');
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
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390);
  const tops = await drawer(page).evaluate((element) =>
    ['.qel-key-figures', '.qel-list-rows'].map(
      (part) => element.querySelector(part)!.getBoundingClientRect().top,
    ),
  );
  expect(tops[0]).toBeLessThan(tops[1]!);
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

  const file = async (from: string, to: string) => {
    await choose(page, 'Closing checklist', 'Edit');
    await button(page, `Category: ${from}`).click();
    await page.getByRole('option', { name: to }).click();
    await save(page, 'Your changes are saved.');
    await row(page, new RegExp(`Closing checklist.*${to}`)).waitFor();
    await button(page, 'Categories').click();
  };
  await file('General', 'Summer and autumn');
  await waitForText(page, 'it has documents (1)');
  expect(await button(page, 'Delete Summer and autumn').count()).toBe(0);
  await page.keyboard.press('Escape');
  await file('Summer and autumn', 'General');
  await button(page, 'Delete Summer and autumn').click();
  await button(page, 'Delete').last().click();
  await waitForText(page, '“Summer and autumn” is deleted.');
  await button(page, 'Edit Summer and autumn').waitFor({ state: 'detached' });
});

test('A document can be shared with one of two employees whose IDs are numbers', async () => {
  const numbered = { W1000: 1000, W1013: 1013 };
  const page = await visitorPage({ path: '/#?app=COMPANY_DOCS&clients=A10071' });
  // Simulates a service that uses numbers as ids, in requests and responses.
  await page.route('**/docmgmt/api/share/**', async (route) => {
    const toTexts = (text = '') =>
      Object.entries(numbered).reduce(
        (all, [weid, id]) => all.replaceAll(`"${id}"`, `"${weid}"`),
        text,
      );
    const answer = await route.fetch({
      postData: toTexts(route.request().postData() ?? undefined) || undefined,
    });
    const toNumbers = Object.entries(numbered).reduce(
      (all, [weid, id]) => all.replaceAll(`"${weid}"`, `${id}`),
      await answer.text(),
    );
    await route.fulfill({ response: answer, body: toNumbers });
  });
  await signIn(page, 'admin');
  const name = 'Delivery contract';
  await page.getByRole('searchbox').fill(name);
  await choose(page, name, 'Share');
  await pick(page, 'people', 'Alvarez, Marisol');
  await drawer(page).getByText('Alvarez, Marisol').waitFor();
  await save(page, 'Your sharing settings are saved.');
  await choose(page, name, 'Share');
  await drawer(page).getByText('Alvarez, Marisol').waitFor();

  const finds = async (user: string) => {
    const person = await signedInPage(user, {
      path: '/#?app=MY_DOCS&clients=A10071',
      sameSandboxAs: page,
    });
    await person.getByRole('searchbox').fill(name);
    await waitForText(person, new RegExp(`${name}|Nothing`));
    return row(person, name).count();
  };
  expect(await finds('employee')).toBe(1);
  expect(await finds('bookkeeper')).toBe(0);
});

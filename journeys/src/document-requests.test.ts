import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  menuitem,
  openFromNavigation,
  phoneSize,
  row,
  sentMessages,
  signedInPage,
  waitForText,
} from './walk';

async function openDocumentsOf(page: Page, name: string) {
  await openFromNavigation(page, 'People');
  await page.getByRole('searchbox').first().fill(name);
  await row(page, name).getByRole('button').first().click();
  await button(page, 'Documents').click();
  await page.getByRole('dialog').getByRole('searchbox').waitFor();
}
async function openMyDocuments(username: string, sameSandboxAs: Page) {
  const page = await signedInPage(username, {
    sameSandboxAs,
    ...phoneSize,
    hasTouch: true,
  });
  await button(page, 'Menu').click();
  await openFromNavigation(page, 'My documents');
  await page.getByRole('searchbox').waitFor();
  return page;
}
const photo = {
  name: 'IMG_0412.jpg',
  mimeType: 'image/jpeg',
  buffer: Buffer.from('A driving license'),
};
const license = 'Driving license';

test('Of two employees asked for a document, one sends a photo and the other is reminded, then canceled', async () => {
  const admin = await signedInPage('admin');
  await openDocumentsOf(admin, 'Haas');
  await expectAccessible(admin);
  await button(admin, 'Request document').click();
  await admin.getByLabel('What you need').fill(license);
  await button(admin, 'Category: Select').click();
  await admin.getByRole('option', { name: 'General' }).click();
  await admin.getByLabel('Due on').fill('2027-01-31');
  await admin.getByLabel('Message').fill('Both sides, please.');
  await button(admin, 'Choose people').click();
  await admin.getByRole('option', { name: /Alvarez, Marisol/ }).click();
  await button(admin, 'Apply').click();
  await expectAccessible(admin);
  await button(admin, 'Send request').dblclick();
  await waitForText(admin, 'The request is sent to 2 people.');
  const openRequests = (page: Page) => page.getByRole('listitem').filter({ hasText: license });
  await expect.poll(() => openRequests(admin).count()).toBe(1);

  const marisol = await openMyDocuments('employee', admin);
  await openRequests(marisol).getByText('Due Jan 31, 2027').waitFor();
  await button(marisol, `Upload ${license}`).click();
  await marisol.getByText('Both sides, please.').waitFor();
  await marisol.getByLabel('Files to add').setInputFiles(photo);
  await expectAccessible(marisol);
  await button(marisol, 'Upload').click();
  await waitForText(marisol, '1 document is sent.');

  await button(admin, `Actions for ${license}`).click();
  await menuitem(admin, 'Remind').click();
  await waitForText(admin, 'The reminder is sent.');
  await button(admin, `Actions for ${license}`).click();
  await menuitem(admin, 'Cancel request').click();
  await button(admin, 'Cancel request').click();
  await waitForText(admin, 'The request is canceled.');

  const luca = await openMyDocuments('colleague', admin);
  for (const _ of ['at once', 'after a reload']) {
    await marisol.getByRole('searchbox').fill(license);
    await marisol.getByRole('button', { name: new RegExp(`^${license}`) }).waitFor();
    await expect.poll(() => openRequests(marisol).filter({ hasText: 'Due' }).count()).toBe(0);
    expect(await openRequests(admin).count()).toBe(0);
    expect(await openRequests(luca).count()).toBe(0);
    for (const page of [marisol, luca]) await page.reload();
    await luca.getByRole('searchbox').waitFor();
    await admin.reload();
    await openDocumentsOf(admin, 'Haas');
  }
  await admin.keyboard.press('Escape');
  await admin.keyboard.press('Escape');
  await openDocumentsOf(admin, 'Alvarez');
  await admin.getByRole('dialog').getByRole('searchbox').fill(license);
  await admin
    .getByRole('dialog')
    .getByRole('button', { name: new RegExp(`^${license}`) })
    .waitFor();
  const messages = await sentMessages(admin);
  // Two requests and one reminder.
  expect(messages.filter(({ subject }) => subject.includes(license))).toHaveLength(3);
});

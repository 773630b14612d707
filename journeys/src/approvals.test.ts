import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  chooseCompany,
  expectAccessible,
  menuitem,
  openFromNavigation,
  phoneSize,
  row,
  signedInPage,
  waitForText,
} from './walk';

async function openPerson(page: Page, name: string) {
  await openFromNavigation(page, 'People');
  await page.getByRole('searchbox').first().fill(name);
  await row(page, name).getByRole('button').first().click();
  await page.getByRole('dialog').waitFor();
}

test('A bookkeeper requests access to another company, and its administrator approves it on a phone', async () => {
  const bookkeeper = await signedInPage('bookkeeper');
  await button(bookkeeper, /^Your account/).click();
  await menuitem(bookkeeper, 'Request access to a company').click();
  const companyId = bookkeeper.getByLabel('Company ID');
  await companyId.fill('0088 1702');
  await companyId.press('Enter');
  await bookkeeper.getByText('We couldn’t find a company with this ID').waitFor();
  await expectAccessible(bookkeeper);
  await companyId.fill('0088 1720');
  await bookkeeper.getByLabel('Message').fill('I do the books from January on.');
  await button(bookkeeper, 'Send request').dblclick();
  await waitForText(bookkeeper, 'Your request has been sent.');

  const admin = await signedInPage('admin', {
    sameSandboxAs: bookkeeper,
    path: '/#?app=ApprovalsApp&clients=A10088',
    ...phoneSize,
  });
  await admin.getByRole('button', { name: 'Adaeze Nwosu' }).click();
  await admin.getByText('I do the books from January on.').waitFor();
  await expectAccessible(admin);
  await button(admin, 'Approve').click();
  await waitForText(admin, 'The request is approved.');

  await bookkeeper.reload();
  await chooseCompany(bookkeeper, 'Finch Street Catering');
  await expect.poll(() => bookkeeper.title()).toContain('Finch Street Catering');
});

test('With an approval rule, a new name has to be approved by a colleague', async () => {
  const admin = await signedInPage('admin', { path: '/#?app=ApprovalsApp&clients=A10071' });
  await button(admin, 'Approval rules').click();
  await button(admin, 'Add rule').click();
  await admin.getByRole('checkbox', { name: 'Personal data' }).check();
  await admin.getByLabel('A specific person').check();
  await admin.getByLabel('Person', { exact: true }).selectOption('Cole Bennett');
  await expectAccessible(admin);
  await button(admin, 'Save').click();
  await waitForText(admin, 'The rule is saved.');
  await expectAccessible(admin);
  await button(admin, 'Close').last().click();

  await openPerson(admin, 'Haas');
  await button(admin, 'Edit').click();
  await admin.getByLabel('Legal last name').fill('Haas Keller');
  await button(admin, 'Save').click();
  await admin.getByText('A change is pending approval.').waitFor();

  const colleague = await signedInPage('cbennett', {
    sameSandboxAs: admin,
    path: '/#?app=ApprovalsApp&clients=A10071',
  });
  await row(colleague, 'Haas Keller').getByRole('button').click();
  await button(colleague, 'Approve').click();
  await waitForText(colleague, 'The request is approved.');
  await openPerson(colleague, 'Haas');
  await waitForText(colleague, 'Luca Haas Keller');
});

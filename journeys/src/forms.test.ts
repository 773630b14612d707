import { PDFCheckBox, PDFDocument, PDFString, PDFTextField } from '@cantoo/pdf-lib';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  heading,
  menuitem,
  signedInPage,
  type VisitOptions,
  waitForText,
} from './walk';

const drawer = (page: Page) => page.locator('.qel-drawer');
const fieldOnPage = (page: Page, name: string) =>
  page.locator('.forms-placed').filter({ hasText: name });

const rules = 'https://shop.example.com/rules';
async function letterFile(pages: number): Promise<Buffer> {
  const document = await PDFDocument.create();
  for (let number = 1; number <= pages; number += 1)
    document.addPage([612, 792]).drawText(`Shop access, page ${number}`, { x: 72, y: 700 });
  const link = {
    Type: 'Annot',
    Subtype: 'Link',
    Rect: [72, 690, 260, 720],
    A: { S: 'URI', URI: PDFString.of(rules) },
  };
  document.getPage(0).node.addAnnot(document.context.register(document.context.obj(link)));
  return Buffer.from(await document.save());
}

async function createForm(options: VisitOptions = {}, pages = 2) {
  const page = await signedInPage('admin', {
    path: '/#?app=COMPANY_DOCS&clients=A10071',
    ...options,
  });
  await page.locator('.documents-list').waitFor();
  await button(page, 'More options').first().click();
  await menuitem(page, 'Create form').click();
  await page.getByLabel('File for the form').setInputFiles({
    name: 'Shop access.pdf',
    mimeType: 'application/pdf',
    buffer: await letterFile(pages),
  });
  await heading(page, 'Shop access').waitFor();
  return page;
}

const openMyDocuments = (user: string, sameSandboxAs: Page, options?: VisitOptions) =>
  signedInPage(user, {
    path: '/#?app=MY_DOCS&clients=A10071',
    sameSandboxAs,
    ...options,
  });
const taskButton = (page: Page, what = 'Fill out') =>
  page.getByRole('listitem').filter({ hasText: 'Shop access' }).getByRole('button', { name: what });
interface StoredDocument {
  id: string;
  baseName: string;
  /** Set once the employee has filled in the document. */
  ackDate?: string;
  signatureRecords: { signerName: string }[];
}
/** Asks the service for the documents of the employee who is signed in. */
async function documentsOf(page: Page, weid: string): Promise<StoredDocument[]> {
  const answer = await page.request.get(`/docmgmt/api/people/documents/A10071/${weid}`);
  const { content } = await answer.json();
  return content;
}
async function formInDocument(page: Page, id: string) {
  const answer = await page.request.get(`/docmgmt/api/common/documents/contents/${id}?caid=A10071`);
  const document = await PDFDocument.load(await answer.body());
  return document.getForm();
}

async function signAs(page: Page, name: string) {
  await button(page, 'Sign').click();
  await button(page, 'Type it instead').click();
  await page.getByRole('textbox', { name: 'Your name' }).fill(name);
  await button(page, 'Confirm and save').click();
  await waitForText(page, 'The document is signed.');
}

test('A form is published to one location, filled in and signed twice, and the PDF contains everything', async () => {
  const page = await createForm();
  await page.getByRole('link', { name: rules }).click();
  await page.getByText('You are leaving the portal').waitFor();
  await button(page, 'Stay here').click();
  await button(page, 'Text').click();
  await page.getByLabel('Name').fill('Which door');
  await button(page, 'Check box').click();
  await page.getByLabel('Name').fill('I keep it safe');
  await button(page, 'Personal detail').click();
  await page.getByRole('treeitem', { name: 'Full Name', exact: true }).click();
  await button(page, 'Custom field').click();
  await page.getByRole('treeitem', { name: /^Shoe size/ }).click();
  await button(page, 'Signature').click();
  await button(page, 'Second signature').click();
  await expectAccessible(page);
  await button(page, 'Preview').click();
  await waitForText(page, 'Robin A. Example Jr.');
  await button(page, 'Back to the fields').click();
  await fieldOnPage(page, 'Which door').waitFor();

  await button(page, 'Publish').click();
  await button(page, /^Category/).click();
  await page.getByRole('option', { name: 'Forms' }).click();
  await page.getByLabel('In My documents').check();
  await button(page, 'Choose groups').click();
  await page.getByRole('treeitem', { name: /^Main Street/ }).click();
  await button(page, 'Apply').click();
  await expectAccessible(page);
  await drawer(page).getByRole('button', { name: 'Save' }).dblclick();
  await heading(page, 'Company documents').waitFor();
  await page.getByRole('searchbox').fill('Shop access');
  await expect
    .poll(() => page.getByRole('rowheader').allInnerTexts())
    .toEqual([expect.stringContaining('Shop access')]);

  const employee = await openMyDocuments('employee', page);
  await taskButton(employee, 'Sign').click();
  await employee.getByLabel('Shoe size').fill('38');
  await button(employee, 'Save and continue').click();
  await employee.getByLabel('Which door').waitFor();
  await expectAccessible(employee);
  await button(employee, 'Sign').click();
  await employee.getByText('Fill this in.').waitFor();
  await employee.getByLabel('Which door').fill('The green one, next to Nguyễn’s');
  await employee.getByLabel('I keep it safe').check();
  await signAs(employee, 'Marisol Alvarez');
  await taskButton(employee, 'Sign').waitFor({ state: 'detached' });

  const supervisor = await openMyDocuments('supervisor', page);
  await supervisor
    .getByRole('listitem')
    .filter({ hasText: 'Signed before you' })
    .getByRole('button', { name: 'Sign' })
    .click();
  await supervisor.getByText('Signed before you by Alvarez, Marisol').waitFor();
  await button(supervisor, 'Next').click();
  await signAs(supervisor, 'Tove Eriksen');

  const documents = await documentsOf(employee, 'W1000');
  const { id, signatureRecords } = documents.find(({ baseName }) => baseName === 'Shop access')!;
  const signerNames = signatureRecords.map(({ signerName }) => signerName);
  expect(signerNames).toEqual(['Marisol Alvarez', 'Tove Eriksen']);
  const form = await formInDocument(employee, id);
  const values = form.getFields().map((field) => {
    if (field instanceof PDFTextField) return field.getText();
    return field instanceof PDFCheckBox ? field.isChecked() : field.getName();
  });
  expect(values).toEqual([
    'The green one, next to Nguyễn’s',
    true,
    'Marisol Alvarez',
    '38',
    'signature-1',
    'signature-2',
  ]);
});

test('Changing a form keeps the copies that two employees have filled in, and sends the new version too', async () => {
  const name = 'Emergency contacts';
  const page = await signedInPage('admin', { path: '/#?app=COMPANY_DOCS&clients=A10071' });
  const employees = [
    { username: 'employee', weid: 'W1000', contact: 'Luca, my brother' },
    { username: 'bookkeeper', weid: 'W1013', contact: 'Ines, next door' },
  ];
  for (const { username, contact } of employees) {
    const employee = await openMyDocuments(username, page);
    await employee
      .getByRole('listitem')
      .filter({ hasText: name })
      .getByRole('button', { name: 'Fill out' })
      .click();
    await employee.getByLabel('Whom we call').fill(contact);
    await button(employee, 'Save').click();
    await waitForText(employee, 'The form is saved.');
  }

  await page.getByRole('searchbox').fill(name);
  await button(page, `Actions for ${name}`).click();
  await menuitem(page, 'Edit fields').click();
  await fieldOnPage(page, 'Whom we call').waitFor();
  await button(page, 'Text').click();
  await page.getByLabel('Name').fill('Their number');
  await button(page, 'Preview').click();
  await page.getByRole('textbox', { name: 'Their number' }).waitFor();
  await button(page, 'Save').click();
  await drawer(page).getByText('Someone has already filled out').waitFor();
  await page.getByLabel('In My documents').check();
  await drawer(page).getByRole('button', { name: 'Save' }).click();
  await heading(page, 'Company documents').waitFor();
  await page.getByRole('searchbox').fill(name);
  await expect.poll(() => page.getByRole('rowheader').count()).toBe(2);

  for (const { username, weid, contact } of employees) {
    const employee = await openMyDocuments(username, page);
    await heading(employee, 'My documents').waitFor();
    const documents = await documentsOf(employee, weid);
    const filledIn = documents.find(({ baseName, ackDate }) => baseName === name && ackDate)!;
    const form = await formInDocument(employee, filledIn.id);
    expect(form.getTextField('contact').getText()).toBe(contact);
  }
});

test('Form copies without a second signer can be found, and each of them gets one', async () => {
  const page = await signedInPage('group', { path: '/#?app=COMPANY_DOCS&clients=A10120' });
  await page.getByRole('searchbox').fill('Devices for work');
  await button(page, 'Actions for Devices for work').click();
  await menuitem(page, 'Recipients').click();
  await page.getByText('Copies without a second signer: 2').waitFor();
  await expectAccessible(page);
  for (const left of ['Copies without a second signer: 1', undefined]) {
    await page
      .getByRole('button', { name: /^Choose second signer/ })
      .first()
      .click();
    await page.getByRole('option').first().click();
    if (left) await page.getByText(left).waitFor();
  }
  await page.getByText('Copies without a second signer').waitFor({ state: 'detached' });
});

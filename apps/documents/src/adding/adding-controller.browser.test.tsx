import { PDFDocument } from '@cantoo/pdf-lib';
import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { FormManager } from '@vandrel/framework/forms';
import { inject, provide } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { Pages } from '@vandrel/pdf/pages';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { NewFile } from './new-file';

const drawer = page.getByRole('dialog');
const file = (name: string) => new File(['What it says'], name);
const found = (name: string) => page.getByRole('row', { name: new RegExp(name) });
/**
 * The button reads "Continue" if people have to sign or acknowledge, as their statement is shown
 * first.
 */
const upload = button(/^(Upload|Continue)$/);

async function openDrawer(username = 'admin') {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS', username);
  await button('Add documents').click();
  return visitor;
}
/** Returns the metadata that was sent with a file or a link. */
async function metadataIn(body: unknown) {
  const metadata = (body as FormData).get('metadata') as Blob;
  return JSON.parse(await metadata.text());
}
const pick = (...names: string[]) => page.getByLabelText('Files to add').upload(names.map(file));

async function chooseCategory(category = 'General') {
  await drawer.getByRole('button', { name: /^Category/ }).click();
  await page.getByRole('option', { name: category }).click();
}
/** Fills in all required settings. */
async function fillInSettings() {
  await chooseCategory();
  await page.getByLabelText('None', { exact: true }).click();
}
/** Finds the new document by its name, as the list only shows one page. */
async function search(name: string) {
  await expect.element(drawer).not.toBeInTheDocument();
  await page.getByRole('searchbox').fill(name);
}

test('Leaving the page during an upload needs confirmation, even after the drawer is closed', async () => {
  const { holdNextAnswer } = await openDrawer();
  await pick('Quince A.pdf');
  await fillInSettings();
  const release = holdNextAnswer('company/documents/contents');
  await upload.click();
  await expect.poll(() => inject(FormManager).hasUnsavedWork).toBe(true);
  await userEvent.keyboard('{Escape}');
  await expect.element(drawer).not.toBeInTheDocument();
  expect(inject(FormManager).hasUnsavedWork).toBe(true);
  release();
  await expect.poll(() => inject(FormManager).hasUnsavedWork).toBe(false);
});

test('Retrying an upload whose response was lost doesn’t store the file twice', async () => {
  const { loseNextAnswer, bodiesSentTo } = await openDrawer();
  await pick('Quince A.pdf', 'Quince B.pdf');
  await fillInSettings();
  loseNextAnswer('company/documents/contents');
  await upload.click();
  await expect.element(page.getByText('We’re not sure whether it was uploaded')).toBeVisible();
  await expect.element(button('Rename')).not.toBeInTheDocument();
  await button('Try again').click();
  await search('Quince');
  await expect.element(found('Quince A')).toBeVisible();
  await expect.element(found('Quince B')).toBeVisible();
  await expect.poll(() => page.getByRole('rowheader').elements().length).toBe(2);
  expect(bodiesSentTo('company/documents/contents')).toHaveLength(3);
});

test('A file whose upload response was lost shows in the list after the user closes the drawer', async () => {
  const { loseNextAnswer } = await openDrawer();
  await pick('A quince.pdf');
  await fillInSettings();
  loseNextAnswer('company/documents/contents', 503);
  await upload.click();
  await expect.element(page.getByText('We’re not sure whether it was uploaded')).toBeVisible();
  await button('Close').click();
  await expect.element(found('A quince')).toBeVisible();
});

test('If the category was deleted, the user chooses another one and only missing files are sent again', async () => {
  const { conditions, bodiesSentTo } = await openDrawer();
  await pick('Quince A.pdf', 'Quince B.pdf');
  await fillInSettings();
  const body = { errors: [{ description: 'The category has been deleted.' }] };
  conditions.add({ address: 'company/documents/contents', status: 400, body, times: 1 });
  await upload.click();
  await expect.element(page.getByText('The category no longer exists')).toBeVisible();
  await expect.element(upload).toBeDisabled();
  await chooseCategory('Safety');
  await upload.click();
  await search('Quince');
  await expect.element(found('Quince A.*(General|Safety)')).toBeVisible();
  await expect.poll(() => page.getByRole('rowheader').elements().length).toBe(2);
  expect(bodiesSentTo('company/documents/contents')).toHaveLength(3);
});

test('An upload continues after its drawer is closed, and a failure leaves the next drawer open', async () => {
  const { conditions, holdNextAnswer } = await openDrawer();
  await pick('Quince A.pdf', 'Quince B.pdf');
  await fillInSettings();
  conditions.add({ address: 'company/documents/contents', status: 500, times: 1 });
  const release = holdNextAnswer('company/documents/contents');
  await upload.click();
  await button('Close').click();
  await button('Add documents').click();
  await pick('Another.pdf');
  release();
  await expect.element(page.getByText('Not everything was added')).toBeVisible();
  await button('Try again').last().click();
  await expect.element(page.getByText('1 document is added.').first()).toBeInTheDocument();
  await expect.element(page.getByText('Another.pdf')).toBeVisible();

  await userEvent.keyboard('{Escape}');
  await button('Leave without saving').click();
  await search('Quince');
  await expect.element(found('Quince A')).toBeVisible();
  await expect.element(found('Quince B')).toBeVisible();
});

test('Categories, people and groups with numeric ids can be chosen, and are sent as chosen', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  alter('/categories/company', ({ content }) => {
    for (const [index, category] of content.entries()) category.categoryId = index + 1;
  });
  alter('/share/common', ({ content: [{ individuals, groups }] }) => {
    for (const [index, person] of individuals.entries()) person.weid = index + 1;
    for (const [index, group] of groups.locations.entries()) group.id = index + 701;
  });
  await button('Add documents').click();
  await pick('Quince.pdf');
  await fillInSettings();
  await expect.element(drawer.getByRole('button', { name: 'Category: General' })).toBeVisible();
  await button('Choose groups').click();
  await page.getByRole('treeitem', { name: 'Harbor Market' }).click();
  await button('Apply').click();
  await button('Choose people').click();
  await page.getByRole('option', { name: /^Alvarez, Marisol/ }).click();
  await button('Apply').click();
  for (const name of ['Harbor Market', 'Alvarez, Marisol'])
    await expect.element(drawer.getByText(name)).toBeVisible();
  await upload.click();
  await expect.poll(() => bodiesSentTo('documents/contents').length).toBe(1);
  const numberAsText = expect.stringMatching(/^\d+$/);
  expect(await metadataIn(bodiesSentTo('documents/contents')[0])).toMatchObject({
    category: numberAsText,
    sharedGroups: [numberAsText],
    sharedWorkers: [numberAsText],
  });
});

test('A document that is added without notifying anyone counts as added, and a message says so', async () => {
  await openDrawer();
  await pick('Undelivered plan.pdf');
  await fillInSettings();
  await upload.click();
  await expect.element(page.getByText('Added, but no one was notified')).toBeVisible();
  await button('OK').click();
  await search('Undelivered');
  await expect.element(found('Undelivered plan')).toBeVisible();
});

test('If one of twelve companies refuses a document, it is named and only that one is retried', async () => {
  const { bodiesSentTo } = await openDrawer('group');
  await pick('Plan.pdf');
  await button('Add companies').click();
  await button('Select all').click();
  await button('Apply').click();
  await fillInSettings();
  await page.getByLabelText('Everyone in these companies').click();
  await upload.click();
  await expect.element(page.getByText(/^Larkspur Louisa \(/)).toBeVisible();
  await button('Try again').click();
  await expect.poll(() => bodiesSentTo('companies/documents/contents').length).toBe(2);
  expect(await metadataIn(bodiesSentTo('companies/documents/contents')[1])).toMatchObject({
    caIds: ['A10131'],
    sharedGroups: ['SHARE_ALL'],
  });
  await expect.element(button('Try again')).toBeVisible();
  await expect.element(page.getByText(/^Larkspur Louisa \(/)).toBeVisible();
});

test('A user with access to only some employees can’t add documents to other companies', async () => {
  const entitlements = inject(ClientEntitlementsService);
  const securityOf = entitlements.getFormSecurity.bind(entitlements);
  vi.spyOn(entitlements, 'getFormSecurity').mockImplementation((caid) => {
    const security = securityOf(caid);
    const hasAccessGroups = caid === 'A10120';
    return { ...security, getAccessGroupInfo: () => ({ hasAccessGroups }) };
  });
  await openDrawer('group');
  await pick('Plan.pdf');
  await fillInSettings();
  await expect.element(button('Add companies')).not.toBeInTheDocument();
});

test('A document to be signed has to be a readable PDF, and its wording is shown before the upload', async () => {
  const { bodiesSentTo } = await openDrawer();
  const pages = promiseWithResolvers<Pages>();
  vi.spyOn(Pages, 'open').mockReturnValueOnce(pages.promise);
  await pick('Plan.pdf');
  await chooseCategory();
  await page.getByLabelText('Sign', { exact: true }).click();
  await page.getByLabelText(/^In My documents/).click();
  // The upload waits until the pages of the file have been checked.
  await upload.click();
  await expect.element(upload).toHaveAttribute('aria-busy', 'true');
  pages.reject({ fault: 'damaged' });
  await expect
    .element(page.getByText('This file is damaged, so no one could sign it.'))
    .toBeVisible();
  await expect.element(upload).toBeDisabled();
  await pick('Notes.txt');
  await expect.element(page.getByLabelText(/^Sign/)).toBeDisabled();
  await expect.element(page.getByLabelText('None', { exact: true })).toBeChecked();
  await page.getByLabelText(/^Acknowledge/).click();
  await upload.click();
  await page.getByLabelText('Wording').fill('I know the plan.');
  await button('Close').last().click();
  await button('Stay').click();
  expect(bodiesSentTo('documents/contents')).toEqual([]);
  await upload.last().click();
  await search('Plan');
  await expect.element(found('Plan.*Acknowledgment')).toBeVisible();
});

test('A PDF that is locked against changes can’t be signed', async () => {
  const document = await PDFDocument.create();
  document.addPage();
  const signingFault = async () => {
    const picked = new NewFile(new File([await document.save()], 'Rules.pdf'));
    await picked.checkPages();
    return picked.signingFault;
  };
  expect(await signingFault()).toBeUndefined();
  document.encrypt({ userPassword: '', ownerPassword: 'salt' });
  expect(await signingFault()).toBe('documents.file.locked');
});

test('Two selected people with the same name are shown with their employee numbers', async () => {
  const { world } = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  Object.assign(world.company('A10071')!.people[3]!, { firstName: 'Marisol', lastName: 'Alvarez' });
  await button('Add documents').click();
  await pick('Plan.pdf');
  await button('Choose people').click();
  for (const number of [101, 104])
    await page.getByRole('option', { name: `Alvarez, Marisol ${number}` }).click();
  await page.getByRole('option', { name: /^Bennett, Cole/ }).click();
  await button('Apply').click();
  for (const name of ['Alvarez, Marisol 101', 'Alvarez, Marisol 104', 'Bennett, Cole'])
    await expect.element(button(`Remove ${name}`)).toBeVisible();
});

test('In a PEO company, the wording that readers agree to can’t be changed', async () => {
  await openApplication(manifest, 'COMPANY_DOCS', 'group', { caid: 'A10150' });
  await button('Add documents').click();
  await pick('Plan.pdf');
  await chooseCategory();
  await page.getByLabelText(/^Acknowledge/).click();
  await page.getByLabelText(/^In My documents/).click();
  await upload.click();
  await expect
    .element(page.getByText('I have read this document, and understand what it says.'))
    .toBeVisible();
  expect(page.getByLabelText('Wording').query()).toBeNull();
});

test('Adding a PEO company removes the user’s own wording from the document', async () => {
  const { bodiesSentTo } = await openDrawer('group');
  await pick('Plan.pdf');
  await chooseCategory();
  await page.getByLabelText(/^Acknowledge/).click();
  await page.getByLabelText(/^In My documents/).click();
  await upload.click();
  await page.getByLabelText('Wording').fill('I know the plan.');
  await button('Back').last().click();
  await button('Add companies').click();
  await page.getByRole('option', { name: /^Heron Bay/ }).click();
  await button('Apply').click();
  await upload.click();
  await expect
    .element(page.getByText('I have read this document, and understand what it says.'))
    .toBeVisible();
  await upload.last().click();
  await expect.poll(() => bodiesSentTo('documents/contents').length).toBe(1);
  const metadata = await metadataIn(bodiesSentTo('documents/contents')[0]);
  expect(metadata).not.toHaveProperty('ackMessage');
});

test.each([true, false])(
  'Users who share with everyone can choose how to notify them only if the feature is on: %s',
  async (isActive) => {
    const { bodiesSentTo } = await openDrawer();
    provide(FeatureSwitchService, { isActive: () => isActive } as Partial<FeatureSwitchService>);
    await pick('Quince.pdf');
    await chooseCategory();
    await page.getByLabelText(/^Acknowledge/).click();
    await page.getByLabelText(/^In My documents/).click();
    const own = page.getByLabelText('In the ways I choose');
    expect(own.query()).toBeNull();
    await page.getByLabelText('Everyone in the company').click();
    if (isActive) {
      await own.click();
      await expect.element(upload).toBeDisabled();
      await page.getByLabelText('Text message').click();
      await page.getByLabelText('Email').click();
    }
    expect(own.query() !== null).toBe(isActive);
    await upload.click();
    await upload.last().click();
    await expect.poll(() => bodiesSentTo('documents/contents').length).toBe(1);
    const { notificationOverrides } = await metadataIn(bodiesSentTo('documents/contents')[0]);
    expect(notificationOverrides).toEqual(isActive ? ['email', 'sms'] : undefined);
  },
);

test('A link can be added without a scheme or a name, but not without a valid address', async () => {
  const { bodiesSentTo } = await openApplication(manifest, 'COMPANY_DOCS');
  await button('More options').click();
  await menuitem('Add links').click();
  await chooseCategory();
  const address = page.getByLabelText(/^Address/);
  const save = button('Save');
  await address.fill('ftp://example.com');
  await expect.element(save).toBeDisabled();
  await button('Close').click();
  await button('Stay').click();
  await address.fill('example.com/plan');
  await page.getByLabelText('Everyone in the company').click();
  await save.click();
  await search('example');
  await expect.element(found('example.com/plan')).toBeVisible();
  expect(await metadataIn(bodiesSentTo('company/documents/contents')[0])).toMatchObject({
    name: 'example.com/plan',
    webLink: 'http://example.com/plan',
    sharedGroups: ['ALL-WORKERS'],
    endDate: '9999-12-31T00:00:00.000Z',
  });
});

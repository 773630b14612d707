import { askAs } from '@vandrel/sandbox/for-tests';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { tellChange } from './data/changes';
import type { CategoryRecord, DocumentRecord } from './data/records';
import { formDataOf } from './data/remote';
import { manifest } from './manifest';

const row = (name: string | RegExp) => page.getByRole('row', { name });
const attentionItem = (name: string) => page.getByRole('listitem').filter({ hasText: name });
/** Opens the handbook and its statement, and agrees. The agreement isn't submitted yet. */
async function userAgreesToHandbook() {
  await attentionItem('Employee handbook').getByRole('button').click();
  await button('Acknowledge').click();
  await page.getByLabelText('I agree').click();
}

test('An acknowledgement whose response is lost is saved once', async () => {
  const { conditions, bodiesSentTo } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await userAgreesToHandbook();
  // The acknowledgement is saved, but its response is lost.
  conditions.add({
    address: 'common/documents/metadata',
    method: 'POST',
    status: 504,
    isDone: true,
    times: 1,
  });
  await button('Submit').click();
  await expect
    .element(page.getByText('You have acknowledged the document.').first())
    .toBeInTheDocument();
  expect(bodiesSentTo('common/documents/metadata')).toHaveLength(1);
  await page.getByRole('link', { name: 'My documents' }).click();
  await expect.element(row(/Employee handbook.*Acknowledged/)).toBeVisible();
  await expect.element(attentionItem('Employee handbook')).not.toBeInTheDocument();
});

test('A document that was acknowledged in another window keeps its date', async () => {
  const { world, bodiesSentTo } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await userAgreesToHandbook();
  const book = world.book('documents', 'A10071');
  book.acknowledge(book.documentNamed('Employee handbook'), 'W1000');
  await button('Submit').click();
  await expect
    .element(page.getByText('You have acknowledged the document.').first())
    .toBeInTheDocument();
  expect(bodiesSentTo('common/documents/metadata')).toEqual([]);
});

test('A user who acknowledges a deleted document is told that it no longer exists', async () => {
  const { conditions } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await userAgreesToHandbook();
  conditions.add({ address: 'common/documents/metadata', status: 410, times: 1 });
  await button('Submit').click();
  await expect.element(page.getByText('This document no longer exists')).toBeVisible();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
});

test('Both lists in My documents show changes that arrive while they are being reloaded', async () => {
  const { alter, holdNextAnswer } = await openApplication(manifest, 'MY_DOCS', 'employee');
  let handbook!: DocumentRecord;
  alter('people/documents', ({ content }) => {
    handbook = content.find(({ baseName }: DocumentRecord) => baseName === 'Employee handbook');
  });
  await attentionItem('Ovens').getByRole('button').click();
  const release = holdNextAnswer('people/documents');
  await page.getByRole('link', { name: 'My documents' }).click();
  await expect.element(page.getByRole('link', { name: 'My documents' })).not.toBeInTheDocument();
  tellChange('NEEDS_ATTENTION', { remove: [handbook.id] });
  tellChange('MY_DOCS', {
    add: [{ ...handbook, id: 'copy', isNeedsAttn: false, ackDate: '2026-12-24T12:00:00Z' }],
  });
  release();
  await expect.element(row(/Employee handbook.*Acknowledged/)).toBeVisible();
  await expect.element(attentionItem('Ovens')).toBeVisible();
  await expect.element(attentionItem('Employee handbook')).not.toBeInTheDocument();
});

test('The confirmation to delete several documents names each one, even if a search hides it', async () => {
  await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  for (const name of ['Closing checklist', 'Delivery contract'])
    await page.getByRole('checkbox', { name: `Select ${name}` }).click();
  await page.getByRole('searchbox').fill('flour');
  await expect.element(row(/Delivery contract/)).not.toBeInTheDocument();
  await button('Delete').click();
  await expect
    .element(page.getByText(/Closing checklist\.pdf\s+Delivery contract\.pdf/))
    .toBeVisible();
});

test('Users with read-only access can’t delete or move documents', async () => {
  await openApplication(manifest, 'COMPANY_DOCS', 'bookkeeper');
  await page.getByRole('checkbox', { name: 'Select Closing checklist' }).click();
  await expect.element(button('Download')).toBeVisible();
  expect(button('Delete').query()).toBe(null);
  expect(button('Move').query()).toBe(null);
});

test('Editing a category keeps the name that a colleague has given it in the meantime', async () => {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  const address = '/docmgmt/api/categories/company/A10071';
  const answer = await askAs(visitor, 'cbennett', `GET ${address}/COMPANY`);
  const { content } = await answer.json();
  const { categoryGuid } = content.find(
    ({ displayName }: CategoryRecord) => displayName === 'Management',
  );
  await button('Categories').click();
  await button('Edit Management').click();
  await page.getByRole('checkbox', { name: 'People’s documents' }).click();
  const categoryInfo = {
    displayName: 'Head office',
    documentCategoryTypeInfo: [{ categoryType: 'COMPANY' }],
  };
  await askAs(visitor, 'cbennett', `PUT ${address}/${categoryGuid}`, formDataOf({ categoryInfo }));
  await button('Save').click();
  await expect.element(button('Edit Head office').nth(1)).toBeVisible();
});

test('Moving a restricted document to a category that all managers can see needs confirmation', async () => {
  const { bodiesSentTo } = await openApplication(manifest, 'COMPANY_DOCS');
  await page.getByRole('searchbox').fill('Salary bands');
  await page.getByRole('checkbox', { name: 'Select Salary bands' }).click();
  await button('Move').click();
  await page.getByRole('option', { name: 'General' }).click();
  await expect
    .element(page.getByText('In “General”, everyone who manages documents can find and open:'))
    .toBeVisible();
  await button('Cancel').click();
  expect(bodiesSentTo('common/documents/metadata')).toEqual([]);
  await button('Actions for Salary bands').click();
  await menuitem('Edit').click();
  await button('Category: Management').click();
  await page.getByRole('option', { name: 'General' }).click();
  await expect
    .element(page.getByText('Until now, only some people could see this document.'))
    .toBeVisible();
});

test('Selected documents move to another category, and links open after the reader agrees', async () => {
  const open = vi.spyOn(window, 'open').mockImplementation(() => ({}) as Window);
  const { bodiesSentTo, loseNextAnswer } = await openApplication(manifest, 'COMPANY_DOCS');
  // One of these documents is already in the category. For another one, the response is lost.
  for (const name of ['Alarm', 'Closing checklist', 'Delivery contract'])
    await page.getByRole('checkbox', { name: `Select ${name}` }).click();
  loseNextAnswer('documents/metadata', 502);
  await button('Move').click();
  await page.getByRole('option', { name: 'Safety' }).click();
  await expect.element(row(/Closing checklist.*Safety/)).toBeVisible();
  await expect.element(row(/Delivery contract.*Safety/)).toBeVisible();
  await expect.element(page.getByText('0 selected')).toBeInTheDocument();
  expect(bodiesSentTo('common/documents/metadata')).toEqual([
    { type: 'COMPANY', category: 'SAFETY' },
    { type: 'COMPANY', category: 'SAFETY' },
  ]);
  await button('Health plan').click();
  // The question shows the host, as the link's name can say anything.
  await expect.element(page.getByText(/isn’t part of the portal: [\w.]+\.\w+$/)).toBeVisible();
  await button('Stay here').click();
  expect(open).not.toHaveBeenCalled();
  await button('Health plan').click();
  await button('Open link').click();
  await expect.poll(() => open).toHaveBeenCalledOnce();
  await page.getByRole('searchbox').fill('drive');
  await button('Shared drive').click();
  await button('Open link').click();
  await expect.element(page.getByText('The link doesn’t work')).toBeVisible();
  expect(open).toHaveBeenCalledOnce();
});

test('Documents are shown even if the service sends null values, numeric dates or other field names', async () => {
  const { alter } = await openApplication(manifest, 'MY_DOCS', 'employee');
  alter('people/documents', ({ content }) => {
    for (const document of content) {
      Object.assign(document, {
        externalReferences: document.externalReferences ?? null,
        reqTitle: document.reqTitle ?? null,
      });
      if (document.isRequest)
        Object.assign(document, {
          requestTitle: document.reqTitle,
          reqTitle: undefined,
          baseName: null,
        });
      for (const name of ['createdOn', 'startDate', 'ackRequestDate'])
        document[name] = document[name] ? Date.parse(document[name]) : null;
    }
  });
  await expect.element(row(/^.*Offer letter.*Added/)).toBeVisible();
  await expect.element(attentionItem('Employee handbook')).toHaveTextContent('Due');
  await expect.element(attentionItem('A picture for your badge')).toBeVisible();
});

test('A response that isn’t a file is neither shown nor downloaded', async () => {
  const { conditions } = await openApplication(manifest, 'COMPANY_DOCS');
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => undefined);
  conditions.add({ address: 'documents/contents', body: '<h1>Sign in</h1>' });
  await button(/^Closing checklist/).click();
  await expect.element(page.getByText('The pages couldn’t be shown')).toBeVisible();
  await button('Download').click();
  await expect.element(page.getByText('The file couldn’t be downloaded')).toBeVisible();
  expect(save).not.toHaveBeenCalled();
});

test('A document doesn’t count as deleted if the response is a web page', async () => {
  const { conditions } = await openApplication(manifest, 'COMPANY_DOCS');
  await button('Actions for Closing checklist').click();
  conditions.add({ address: 'common/documents/', body: '<h1>Sign in</h1>', times: 1 });
  await menuitem('Delete').click();
  await button('Delete').last().click();
  await expect.element(page.getByText('The document wasn’t deleted')).toBeVisible();
});

test('Documents that a colleague has deleted don’t prevent the others from being downloaded', async () => {
  const { conditions } = await openApplication(manifest, 'COMPANY_DOCS');
  for (const name of ['Closing checklist', 'Delivery contract', 'Employee handbook'])
    await page.getByRole('checkbox', { name: `Select ${name}` }).click();
  conditions.add({ address: '/zip', status: 410, times: 1 });
  conditions.add({ address: 'common/documents/availability', status: 410, times: 1 });
  await button('Download').click();
  await expect.element(page.getByText('Already deleted: Closing checklist.pdf.')).toBeVisible();
  await expect.element(page.getByText('2 selected')).toBeVisible();
});

test('A failed action is reported after the user has left the list, and the open document stays', async () => {
  const { conditions, holdNextAnswer } = await openApplication(manifest, 'COMPANY_DOCS');
  for (const name of ['Delivery contract', 'Employee handbook'])
    await page.getByRole('checkbox', { name: `Select ${name}` }).click();
  conditions.add({ address: 'common/documents/', status: 500, times: 2 });
  const releaseFirst = holdNextAnswer('common/documents/');
  const releaseSecond = holdNextAnswer('common/documents/');
  await button('Delete').click();
  await button('Delete').last().click();
  await button(/^Closing checklist/).click();
  releaseFirst();
  releaseSecond();
  await expect.element(page.getByText('It didn’t work for 2 of 2.')).toBeVisible();
  await button('OK').click();

  conditions.add({ address: 'common/documents/availability', status: 410, times: 1 });
  const releaseCheck = holdNextAnswer('common/documents/availability');
  await button('Download').click();
  await page.getByRole('link', { name: 'Company documents' }).click();
  await button(/^Confidentiality agreement/).click();
  releaseCheck();
  await button('OK').click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  await expect
    .element(page.getByRole('heading', { name: 'Confidentiality agreement', level: 1 }))
    .toBeVisible();
});

test('Opening My documents from another application without a document shows the list', async () => {
  const context = { appContext: { sourceApplication: 'TASKS_EMP' } };
  await openApplication(manifest, 'MY_DOCS', 'employee', { context });
  await expect.element(attentionItem('Employee handbook')).toBeVisible();
});

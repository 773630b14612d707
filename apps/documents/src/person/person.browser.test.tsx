import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const drawer = page.getByRole('dialog');
const found = (name: string) => drawer.getByRole('listitem').filter({ hasText: name });
const file = (name: string) => new File(['What it says'], name);
const marisol = 'W1000';
const luca = 'W1007';

const openDocumentsOf = (weid: string, ssoCaid = 'A10071') =>
  inject(DrawerManager).openDrawer(
    'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer',
    'appDrawer',
    { ssoCaid, weid },
  );
/** Opens the company's documents, and from there those of one employee. */
async function userOpensDocumentsOf(weid: string, username?: string) {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS', username);
  await openDocumentsOf(weid);
  await expect.element(drawer.getByRole('searchbox')).toBeVisible();
  return visitor;
}
async function chooseCategory(category: string) {
  await drawer.getByRole('button', { name: /^Category/ }).click();
  await page.getByRole('option', { name: category }).click();
}
const save = () => button('Save').click();

test('The chosen dates of a document are kept, and a later change sends only what differs', async () => {
  const { bodiesSentTo } = await userOpensDocumentsOf(luca);
  await button('Add documents').last().click();
  await page.getByLabelText('Files to add').upload([file('Contract.pdf')]);
  await chooseCategory('General');
  await button('Add expiration date').click();
  await expect.element(page.getByLabelText('Expires on')).toHaveFocus();
  await page.getByLabelText('Expires on').fill('2027-12-31');
  await page.getByLabelText('Request a new one').selectOptions('1 month before');
  await page.getByLabelText('This person too').click();
  // The user has typed the old year by mistake, as people do in January. With a past day, the
  // person would see the document at once.
  await page.getByLabelText('From').fill('2026-01-01');
  await button('Upload').last().click();
  await expect.element(page.getByLabelText('From')).toBeInvalid();
  await page.getByLabelText('From').fill('2027-01-01');
  await button('Upload').last().click();
  await expect.element(found('Contract')).toHaveTextContent('Expires Dec 31, 2027');
  const edit = async (name: string) => {
    await button(`Actions for ${name}`).click();
    await menuitem('Edit').click();
  };
  await edit('Contract');
  await page.getByLabelText('Name').fill('Work contract');
  await save();
  await edit('Work contract');
  await expect.element(page.getByLabelText('Expires on')).toHaveValue('2027-12-31');
  await expect.element(page.getByLabelText('Request a new one')).toHaveValue('1month');
  await expect.element(page.getByLabelText('From')).toHaveValue('2027-01-01');
  await page.getByLabelText('Expires on').fill('');
  await page.getByLabelText('From').fill('');
  await save();
  await expect.element(found('Work contract')).toHaveTextContent('Added');
  expect(bodiesSentTo('common/documents/metadata')).toEqual([
    { type: 'WORKER', name: 'Work contract.pdf' },
    {
      type: 'WORKER',
      expirationDate: '9999-12-31T00:00:00.000Z',
      expirationReminderDays: -1,
      // A day in the past, so that the person sees the document, whatever the service's last day is.
      workerVisibleDate: '1970-01-01T00:00:00.000Z',
    },
  ]);
});

test('A document can be edited if the service sends an empty list of its external addresses', async () => {
  const { alter } = await openApplication(manifest, 'COMPANY_DOCS');
  alter('people/documents', ({ content }) => {
    for (const document of content) document.externalReferences = [];
  });
  await openDocumentsOf(luca);
  await button('Actions for Form W-4').click();
  await expect.element(menuitem('Edit')).toBeVisible();
});

test('A document that is moved out of the filtered category stays visible', async () => {
  await userOpensDocumentsOf(luca);
  await drawer.getByRole('button', { name: 'Filter' }).click();
  await page.getByPlaceholder('Type to find').first().fill('Onb');
  await page.getByRole('option', { name: 'Onboarding' }).click();
  await button('Apply').click();
  await expect.element(found('Closing checklist')).not.toBeInTheDocument();
  await drawer.getByRole('checkbox', { name: 'Select Offer letter' }).click();
  await button('Move').click();
  await page.getByRole('option', { name: 'Benefits' }).click();
  await expect.element(found('Offer letter')).toHaveTextContent('Benefits');
  await expect.element(drawer.getByText('0 selected')).toBeVisible();
});

test('A document that a colleague has deleted is named when it is moved, and no longer selected', async () => {
  const { world } = await userOpensDocumentsOf(luca);
  await drawer.getByRole('checkbox', { name: 'Select Offer letter' }).click();
  const book = world.book('documents', 'A10071');
  const offerLetter = book.documents.find(
    ({ baseName, weId }) => baseName === 'Offer letter' && weId === luca,
  )!;
  book.delete(offerLetter.id);
  await button('Move').click();
  await page.getByRole('option', { name: 'Benefits' }).click();
  await expect.element(page.getByText(/already deleted “Offer letter/)).toBeVisible();
  expect(found('Offer letter').query()).toBe(null);
  expect(page.getByText('It didn’t work for').query()).toBe(null);
  await expect.element(drawer.getByText('0 selected')).toBeInTheDocument();
});

test('An upload that ends after the user has opened the next employee belongs to the first one', async () => {
  const { holdNextAnswer, world } = await userOpensDocumentsOf(luca);
  await button('Add documents').last().click();
  await page.getByLabelText('Files to add').upload([file('Contract.pdf')]);
  await chooseCategory('General');
  const release = holdNextAnswer('people/documents/contents');
  await button('Upload').last().click();
  await button('Cancel').click();
  await openDocumentsOf(marisol);
  await expect.element(found('Offer letter')).toBeVisible();
  release();
  await expect.element(page.getByText('1 document is added.').first()).toBeInTheDocument();
  expect(found('Contract').query()).toBeNull();
  const { documents } = world.book('documents', 'A10071');
  const contracts = documents.filter(({ baseName }) => baseName === 'Contract');
  expect(contracts.map(({ weId }) => weId)).toEqual([luca]);
});

test.each(['A10088', 'A10071'])(
  'On the page of company %s, documents from a light-edition company can only be deleted one at a time',
  async (caid) => {
    const { world } = await openApplication(manifest, 'COMPANY_DOCS', 'admin', { caid });
    const { people } = world.companies.find(({ caid }) => caid === 'A10088')!;
    await openDocumentsOf(people[0]!.weid, 'A10088');
    await drawer.getByRole('checkbox', { name: 'Select Offer letter' }).click();
    await expect.element(button('Download')).toBeVisible();
    expect(button('Delete').query()).toBe(null);
    expect(button('Move').query()).toBe(null);
    await button('Actions for Offer letter').click();
    await expect.element(menuitem('Delete')).toBeVisible();
  },
);

test('Users without the right to an employee’s data can’t open documents that contain it', async () => {
  vi.spyOn(window, 'open').mockReturnValue({} as Window);
  await userOpensDocumentsOf(luca, 'bookkeeper');
  await expect.element(found('Form W-4')).toBeVisible();
  await expect.element(drawer.getByRole('checkbox', { name: 'Select Form W-4' })).toBeDisabled();
  expect(button('Actions for Form W-4').query()).toBe(null);
  expect(drawer.getByRole('button', { name: /^Form W-4/ }).query()).toBe(null);
  await found('Form W-4').getByText('Form W-4').click();
  expect(open).not.toHaveBeenCalled();
  await drawer.getByRole('button', { name: /^Offer letter/ }).click();
  expect(open).toHaveBeenCalledOnce();
  expect(button('Request document').query()).toBe(null);
  expect(button('Upload').query()).toBe(null);
});

test('A document shared by the company can’t be edited or deleted in one employee’s documents', async () => {
  await userOpensDocumentsOf(luca);
  await button('Actions for Closing checklist').last().click();
  await expect.element(menuitem('Download')).toBeVisible();
  expect(page.getByRole('menuitem').elements()).toHaveLength(1);
});

test('A document that an employee has to sign can’t be deleted from their documents', async () => {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS');
  visitor.alter(`people/documents/A10071/${luca}`, ({ content }) => {
    content.find(({ baseName }: { baseName: string }) => baseName === 'Offer letter').eSign = true;
  });
  await openDocumentsOf(luca);
  await drawer.getByRole('button', { name: 'Actions for Offer letter' }).click();
  await expect.element(menuitem('Download')).toBeVisible();
  expect(menuitem('Delete').query()).toBeNull();
});

test('A document doesn’t wait for an employee who has signed while others still have to sign', async () => {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS');
  const name = 'Confidentiality agreement';
  visitor.alter(`people/documents/A10071/${marisol}`, ({ content }) => {
    content.find(({ baseName }: { baseName: string }) => baseName === name).signatureStatus =
      'PARTIAL';
  });
  await openDocumentsOf(marisol);
  await expect.element(button(`Actions for ${name}`)).toBeVisible();
});

import { PDFDocument } from '@cantoo/pdf-lib';
import { provide } from '@vandrel/framework/injector';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { fieldKinds } from '@vandrel/pdf/fields';
import { formEngine } from '@vandrel/pdf/write';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { fileOf } from '../../sandbox/files';
import { manifest } from '../manifest';

const placedField = (name: string) => button(new RegExp(`^${name}, `));
const positionOf = (name: string) => {
  const { left, top } = (placedField(name).element() as HTMLElement).style;
  return { left: Number.parseFloat(left), top: Number.parseFloat(top) };
};

const failure = () => document.querySelector('.qel-messages .qel-alert')?.textContent;

/** Opens a form in the editor, and waits for one of its fields. */
async function edit(name: string, field: string) {
  await page.getByRole('searchbox').fill(name);
  await button(`Actions for ${name}`).click();
  await menuitem('Edit fields').click();
  await expect.element(placedField(field)).toBeVisible();
}
async function openForm(name = 'Emergency contacts', field = 'Whom we call') {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  await edit(name, field);
  return visitor;
}

/** Opens a form that an employee has to fill in. */
async function fillIn(name: string) {
  await page.getByRole('listitem').filter({ hasText: name }).getByRole('button').click();
}

type Visitor = Awaited<ReturnType<typeof openApplication>>;
/** The number of readers who have filled in the form is part of the document's details. */
const setFilledInCount = ({ conditions }: Visitor, actionCount: number) =>
  conditions.add({
    address: 'detailsInfo',
    status: 200,
    body: { content: [{ shareInfo: { shareCount: 1, actionCount } }] },
  });

/** The first test also waits until the code of the editor is loaded. */
const codeLoadingTimeout = { timeout: 60_000 };

test(
  'A form field can be moved by keyboard and mouse, and keeps its place when the form is reopened',
  codeLoadingTimeout,
  async () => {
    const visitor = await openForm();
    const first = positionOf('Whom we call');
    (placedField('Whom we call').element() as HTMLElement).focus();
    await userEvent.keyboard('{ArrowRight}{ArrowDown}');
    const afterKeys = positionOf('Whom we call');
    expect(afterKeys.left).toBeGreaterThan(first.left);
    expect(afterKeys.top).toBeGreaterThan(first.top);
    const width = page.getByLabelText('Width');
    await userEvent.tripleClick(width);
    await userEvent.keyboard('150');
    await expect.element(width).toHaveValue(150);
    const field = placedField('Whom we call').element();
    const { x, y } = field.getBoundingClientRect();
    const mouse = (type: string, clientX: number, clientY: number) =>
      field.dispatchEvent(
        new MouseEvent(type, { clientX, clientY, bubbles: true, cancelable: true }),
      );
    mouse('mousedown', x + 5, y + 5);
    mouse('mousemove', x + 45, y + 65);
    mouse('mouseup', x + 45, y + 65);
    const afterDrag = await vi.waitFor(() => {
      const position = positionOf('Whom we call');
      expect(position.left).toBeCloseTo(afterKeys.left + 40, 0);
      expect(position.top).toBeCloseTo(afterKeys.top + 60, 0);
      return position;
    });
    // A click without a drag doesn't move the field, even if the pages scroll during the click.
    const layer = field.closest<HTMLElement>('.forms-layer')!;
    mouse('mousedown', x + 45, y + 65);
    layer.style.translate = '0 -40px';
    mouse('mouseup', x + 45, y + 65);
    layer.style.translate = '';
    // A colleague changes the category and adds a reader.
    const form = visitor.world.book('documents', 'A10071').documentNamed('Emergency contacts');
    const colleaguesChanges = {
      category: 'SAFETY',
      sharedWorkers: ['W1002'],
      createdBySSOGuid: 'somebody',
      updatedOn: visitor.world.now().toISOString(),
    };
    Object.assign(form, colleaguesChanges);
    visitor.conditions.add({ address: 'documents/update', status: 503, times: 1 });
    await button('Save').click();
    await expect.poll(failure).toContain('Something went wrong');
    expect(positionOf('Whom we call')).toEqual(afterDrag);
    await button('Save').dblClick();
    await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
    expect(form).toMatchObject({ ...colleaguesChanges, updatedOn: expect.any(String) });
    await edit('Emergency contacts', 'Whom we call');
    const reopened = positionOf('Whom we call');
    expect(reopened.left).toBeCloseTo(afterDrag.left, 0);
    expect(reopened.top).toBeCloseTo(afterDrag.top, 0);
    await expect.element(button('Save')).toBeDisabled();
  },
);

test.each([
  ['admin', 1],
  // She could be the second signer, who reads the whole form.
  ['supervisor', 0],
])(
  'As %s, the personal details offered for a form include tax IDs and pay %i times',
  async (username, count) => {
    await openApplication(manifest, 'COMPANY_DOCS', username);
    await edit('Emergency contacts', 'Whom we call');
    await button('Personal detail').click();
    const option = (name: string) => page.getByText(name, { exact: true });
    await expect.element(option('Full Name')).toBeVisible();
    expect(option('Taxpayer ID').elements()).toHaveLength(count);
    await userEvent.keyboard('rate');
    await expect.element(option('Pay Rate 1 Desc')).toBeVisible();
    expect(option('Pay Rate 1').elements()).toHaveLength(count);
  },
);

test('The Delete key removes form fields, and removing the first signature also removes the second', async () => {
  provide(BetaEligibilitySwitchService, { isBetaEligibilityTruthyOnClients: async () => true });
  await openForm('Work clothes', 'Shirt size');
  await placedField('Shirt size').click();
  await userEvent.keyboard('{Delete}');
  await expect.element(placedField('Shirt size')).not.toBeInTheDocument();
  await button('Second signature').click();
  await placedField('Signature').click();
  await userEvent.keyboard('{Backspace}');
  await button('Delete').click();
  await expect.element(placedField('Signature 2')).not.toBeInTheDocument();
  await expect.element(placedField('Signature')).not.toBeInTheDocument();
  await page.getByRole('link', { name: 'Company documents' }).click();
  await button('Stay').click();
  await expect.element(placedField('Full name')).toBeVisible();
  await page.getByRole('link', { name: 'Company documents' }).click();
  await button('Leave without saving').click();
  await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
});

test('A form can be edited if a company without custom fields gets an empty response', async () => {
  provide(BetaEligibilitySwitchService, { isBetaEligibilityTruthyOnClients: async () => true });
  const { conditions, requestsTo } = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  conditions.add({ address: '/customfields/', body: {} });
  await edit('Work clothes', 'Full name');
  await expect.poll(() => requestsTo('/customfields/')).toHaveLength(1);
  await button('Text').click();
  await expect.element(placedField('Text Field 1')).toBeVisible();
  expect(page.getByText('couldn’t be loaded').elements()).toEqual([]);
  await expect.element(placedField('Shirt size')).toBeVisible();
});

test('New form fields don’t cover each other', async () => {
  await openForm();
  for (let count = 0; count < 12; count += 1) await button('Text').click();
  const fields = Array.from({ length: 12 }, (_, index) =>
    placedField(`Text Field ${index + 1}`).element(),
  );
  const boxes = fields.map((field) => field.getBoundingClientRect());
  const overlap = (one: DOMRect, other: DOMRect) =>
    one.left < other.right &&
    other.left < one.right &&
    one.top < other.bottom &&
    other.top < one.bottom;
  const covered = boxes.filter((box, index) =>
    boxes.slice(index + 1).some((other) => overlap(box, other)),
  );
  expect(covered).toEqual([]);
});

test('A form field that the company no longer has is removed, without asking the user to save', async () => {
  provide(BetaEligibilitySwitchService, { isBetaEligibilityTruthyOnClients: async () => true });
  const { conditions } = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  conditions.add({ address: '/customfields/', status: 200, body: { categories: [] }, delay: 1000 });
  await edit('Work clothes', 'Full name');
  await placedField('Full name').click();
  await expect.element(placedField('Shirt size')).not.toBeInTheDocument();
  await expect.element(page.getByLabelText('Name', { exact: true })).toHaveValue('Full name');
  await page.getByRole('link', { name: 'Company documents' }).click();
  await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
});

test.each([
  ['as before', {}],
  // The document list then shows no readers, although the form was filled in.
  ['with nobody any more', { sharedGroups: [] }],
])(
  'A form that an employee has filled in stays, shared %s, and the changed form is added beside it',
  async (_, sharing) => {
    const { world, conditions } = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
    const book = world.book('documents', 'A10071');
    const form = book.documentNamed('Emergency contacts');
    conditions.add({
      address: 'detailsInfo',
      status: 200,
      body: { content: [{ shareInfo: { shareCount: 0, actionCount: 1 } }] },
    });
    Object.assign(form, { startDate: '2026-03-02T00:00:00.000Z', ackDaysUntilDue: 5, ...sharing });
    Object.assign(book.giveCopy(form, world.companies[0]!.people[0]!), {
      ackDate: world.now().toISOString(),
    });
    await edit('Emergency contacts', 'Whom we call');
    await button('Text').click();
    await button(/^(Save|Publish)$/).click();
    const drawer = page.getByRole('dialog');
    await expect.element(drawer.getByText('Someone has already filled out')).toBeVisible();
    await drawer.getByRole('button', { name: /^Category/ }).click();
    await page.getByRole('option', { name: 'Safety' }).click();
    await page.getByLabelText('In My documents').click();
    await drawer.getByRole('button', { name: 'Save' }).click();
    await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
    const both = book.documents.filter(
      ({ baseName, weId }) => baseName === 'Emergency contacts' && !weId,
    );
    const { startDate, ackDaysUntilDue, sharedGroups, sharedWorkers } = form;
    const settings = { startDate, ackDaysUntilDue, sharedGroups, sharedWorkers };
    expect(both).toEqual([form, expect.objectContaining({ ...settings, category: 'SAFETY' })]);
  },
);

test.each([
  ['shared', {}],
  ['shared with nobody', { sharedGroups: [] }],
])('A field that a colleague has added to a form is kept: %s', async (_, sharing) => {
  const { world, conditions } = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  const form = world.book('documents', 'A10071').documentNamed('Emergency contacts');
  Object.assign(form, sharing);
  conditions.add({
    address: 'detailsInfo',
    status: 200,
    body: { content: [{ shareInfo: { actionCount: 0 } }] },
  });
  const storedFile = async () => {
    const response = await fetch(`/docmgmt/api/common/documents/contents/${form.id}?caid=A10071`);
    return new Uint8Array(await response.arrayBuffer());
  };
  await edit('Emergency contacts', 'Whom we call');
  await button('Text').click();
  await page.getByLabelText('Name', { exact: true }).fill('Our number');
  const colleaguesField = { type: 'TEXT', name: 'Their number', elementId: 'their-number' };
  // The middle of the page, where the editor places new fields.
  const box = { page: 1, x: 100, y: 320, width: 400, height: 100 };
  const changed = await formEngine.change(await storedFile(), {
    add: [{ id: '', box, data: colleaguesField }],
  });
  Object.assign(form, { file: changed, updatedOn: world.now().toISOString() });
  await button(/^(Save|Publish)$/).click();
  if (form.sharedGroups!.length === 0) {
    const drawer = page.getByRole('dialog');
    await page.getByLabelText('In My documents').click();
    await drawer.getByRole('button', { name: 'Save' }).click();
  }
  await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
  const { fields } = await formEngine.read(await storedFile());
  const places = fields.flatMap((field) => field.places);
  const boxOf = (name: string) => places.find(({ data }) => data.name === name)!.box;
  expect(boxOf('Our number').y).toBeGreaterThanOrEqual(boxOf('Their number').y + 100);
});

test('A refused form can be sent again with other settings, and closing the drawer publishes it once', async () => {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  const { world, conditions } = visitor;
  setFilledInCount(visitor, 1);
  await edit('Emergency contacts', 'Whom we call');
  await button('Text').click();
  await button('Save').click();
  const drawer = page.getByRole('dialog');
  const press = (name: string) => drawer.getByRole('button', { name, exact: true }).click();
  await page.getByLabelText('In My documents').click();
  conditions.add({ address: 'documents/update', status: 400, times: 1 });
  await press('Save');
  await expect.element(drawer.getByText('It couldn’t be added.')).toBeVisible();
  await drawer.getByLabelText('Due in (days)').fill('7');
  const release = visitor.holdNextAnswer('documents/update');
  await press('Save');
  await expect.element(drawer.getByRole('button', { name: 'Cancel' })).toBeDisabled();
  await press('Close');
  release();
  await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
  const { documents } = world.book('documents', 'A10071');
  const published = documents.filter(
    ({ baseName, ackDaysUntilDue }) => baseName === 'Emergency contacts' && ackDaysUntilDue === 7,
  );
  expect(published).toHaveLength(1);
  expect(visitor.bodiesSentTo('documents/update')).toHaveLength(2);
});

test('Canceling after one company has refused a form doesn’t publish it again in the others', async () => {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS', 'group', { caid: 'A10150' });
  setFilledInCount(visitor, 1);
  await edit('Emergency contacts', 'Whom we call');
  await button('Text').click();
  await button('Save').click();
  const drawer = page.getByRole('dialog');
  await drawer.getByRole('button', { name: 'Add companies' }).click();
  await button('Select all').click();
  await button('Apply').click();
  await drawer.getByRole('button', { name: 'Save', exact: true }).click();
  await expect.element(drawer.getByText('Not added for these companies')).toBeVisible();
  await drawer.getByRole('button', { name: 'Cancel' }).click();
  await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
});

test('A form whose response was lost is published once, even if the user publishes it again', async () => {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  const { world, conditions, loseNextAnswer } = visitor;
  const book = world.book('documents', 'A10071');
  const forms = () =>
    book.documents.filter(({ baseName, weId }) => baseName === 'Emergency contacts' && !weId);
  Object.assign(book.giveCopy(forms()[0]!, world.companies[0]!.people[0]!), {
    ackDate: world.now().toISOString(),
  });
  conditions.add({
    address: 'detailsInfo',
    status: 200,
    body: { content: [{ shareInfo: { shareCount: 1, actionCount: 1 } }] },
    times: 1,
  });
  await edit('Emergency contacts', 'Whom we call');
  await button('Text').click();
  // Without the list of existing forms, a lost one couldn't be found later.
  conditions.add({ address: 'company/documents/A10071', status: 503, times: 1 });
  await button('Save').click();
  await expect.poll(failure).toContain('Something went wrong');
  await button('Save').click();
  const drawer = page.getByRole('dialog');
  await page.getByLabelText('In My documents').click();
  loseNextAnswer('documents/update', 503);
  await drawer.getByRole('button', { name: 'Save', exact: true }).click();
  await expect.element(drawer.getByText('We’re not sure whether it was uploaded')).toBeVisible();
  await drawer.getByRole('button', { name: 'Cancel' }).click();
  await button('Text').click();
  await button('Save').click();
  await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
  expect(forms()).toHaveLength(2);
});

test('A new field whose response was lost is added once, however often the form is saved', async () => {
  const { world, loseNextAnswer } = await openForm();
  const form = world.book('documents', 'A10071').documentNamed('Emergency contacts');
  await button('Text').click();
  await page.getByLabelText('Name', { exact: true }).fill('Our number');
  loseNextAnswer('documents/update', 503);
  await button('Save').click();
  await expect.poll(failure).toContain('Something went wrong');
  await button('Save').click();
  await expect.element(page.getByRole('heading', { name: 'Company documents' })).toBeVisible();
  const { fields } = await formEngine.read(form.file as Uint8Array);
  expect(fields.filter(({ places: [place] }) => place!.data.name === 'Our number')).toHaveLength(1);
});

test('The form preview shows sample personal details and can’t be signed', async () => {
  await openForm('Work clothes', 'Shirt size');
  await button('Preview').click();
  await expect
    .element(page.getByRole('definition').filter({ hasText: 'Robin A. Example Jr.' }))
    .toBeVisible();
  await button('Sign').click();
  await button('Type it instead').click();
  await page.getByRole('textbox', { name: 'Your name' }).fill('Robin');
  await expect.element(button('Confirm and save')).toBeDisabled();
});

test('If the form preview fails, an error is shown and all fields stay unchanged', async () => {
  await openForm();
  await placedField('Whom we call').click();
  await page.getByLabelText('Width').fill('230');
  vi.spyOn(formEngine, 'change').mockRejectedValueOnce(new TypeError('Failed to fetch'));
  await button('Preview').click();
  await expect.poll(failure).toContain('Something went wrong');
  await expect.element(page.getByLabelText('Width')).toHaveValue(230);
  await button('Preview').click();
  await expect.element(button('Back to the fields')).toBeVisible();
});

test.each([
  ['several files', ['Rules.pdf', 'Menu.pdf'], 'Choose only one file'],
  ['a picture', ['Rules.png'], 'This file type isn’t supported'],
])('A form can’t be created from %s', async (_what, names, error) => {
  await openApplication(manifest, 'COMPANY_DOCS', 'admin');
  await button('More options').first().click();
  await menuitem('Create form').click();
  const input = page.getByLabelText('File for the form');
  await expect.element(input).toBeInTheDocument();
  const dropped = new DataTransfer();
  for (const name of names) dropped.items.add(new File(['Wash your hands'], name));
  (input.element() as HTMLInputElement).files = dropped.files;
  input.element().dispatchEvent(new Event('change', { bubbles: true }));
  await expect.poll(failure).toContain(error);
});

test.each([
  ['Clear the fields', ''],
  ['Keep it', 'Harriet Vole'],
])(
  'Creating a form from a file with filled-in fields asks what to do with them: “%s”',
  async (choice, shown) => {
    const document = await PDFDocument.create();
    const field = document.getForm().createTextField('name');
    field.addToPage(document.addPage());
    field.setText('Harriet Vole');
    await openApplication(manifest, 'COMPANY_DOCS', 'admin');
    await button('More options').first().click();
    await menuitem('Create form').click();
    await page
      .getByLabelText('File for the form')
      .upload(new File([await document.save()], 'Contact.pdf'));
    await button(choice).click();
    await button('Preview').click();
    await expect.element(page.getByLabelText('name')).toHaveValue(shown);
  },
);

test('Unsupported characters in a form are named, and saving it several times creates one copy', async () => {
  const visitor = await openApplication(manifest, 'MY_DOCS', 'employee');
  await fillIn('Emergency contacts');
  const contact = page.getByLabelText('Whom we call');
  await contact.fill('李 Nguyễn');
  await button('Save').click();
  await expect.poll(failure).toContain('Replace these characters: 李');
  expect(visitor.bodiesSentTo('people/documents/contents')).toEqual([]);
  await contact.fill('Li Nguyễn');
  visitor.loseNextAnswer('people/documents/contents', 503);
  await button('Save').click();
  await expect.poll(failure).toContain('Something went wrong');
  await expect.element(contact).toHaveValue('Li Nguyễn');
  await button('Save').dblClick();
  await expect.element(page.getByText('The form is saved.').first()).toBeVisible();
  const book = visitor.world.book('documents', 'A10071');
  const copies = book.documents.filter(
    ({ baseName, weId }) => baseName === 'Emergency contacts' && weId,
  );
  expect(copies).toHaveLength(1);
});

test('A form can’t be edited while it is being saved', async () => {
  const { holdNextAnswer } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await fillIn('Emergency contacts');
  const contact = page.getByLabelText('Whom we call');
  await contact.fill('Luca');
  const release = holdNextAnswer('people/documents/contents');
  await button('Save').click();
  await expect.poll(() => contact.element().closest('[inert]')).not.toBeNull();
  release();
  await expect.element(page.getByText('The form is saved.').first()).toBeVisible();
});

test('A field that the company has added since the form was opened has to be filled in, too', async () => {
  const { world } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await fillIn('Emergency contacts');
  await page.getByLabelText('Whom we call').fill('Luca');
  const book = world.book('documents', 'A10071');
  const form = book.documentNamed('Emergency contacts');
  const data = { type: fieldKinds.text, name: 'Since when', elementId: 'since' };
  const box = { page: 1, x: 200, y: 600, width: 150, height: 22 };
  form.file = await formEngine.change(await fileOf(form.file!, form.baseName), {
    add: [{ id: '', box, data }],
  });
  await button('Save').click();
  await expect.element(page.getByLabelText('Since when')).toHaveFocus();
  await userEvent.keyboard('2020');
  await button('Save').click();
  await expect.element(page.getByText('The form is saved.').first()).toBeVisible();
  const copy = book.documents.find(({ baseName, weId }) => baseName === form.baseName && weId)!;
  const { fields } = await formEngine.read(copy.file as Uint8Array);
  expect(fields.map(({ value }) => value)).toEqual(expect.arrayContaining(['Luca', '2020']));
});

test('A form isn’t sent while the page can’t check whether the company has added a field', async () => {
  const { conditions, bodiesSentTo } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await fillIn('Emergency contacts');
  await page.getByLabelText('Whom we call').fill('Luca');
  conditions.add({ address: 'documents/contents', method: 'GET', status: 503, times: 1 });
  await button('Save').click();
  await expect.poll(failure).toContain('Something went wrong');
  expect(bodiesSentTo('people/documents/contents')).toEqual([]);
  await button('Save').click();
  await expect.element(page.getByText('The form is saved.').first()).toBeVisible();
});

test('Changes made after a lost response aren’t reported as saved', async () => {
  const visitor = await openApplication(manifest, 'MY_DOCS', 'employee');
  await fillIn('Emergency contacts');
  const contact = page.getByLabelText('Whom we call');
  await contact.fill('Luca');
  visitor.loseNextAnswer('people/documents/contents', 503);
  await button('Save').click();
  await expect.poll(failure).toContain('Something went wrong');
  await contact.fill('Nora');
  await button('Save').click();
  await expect
    .element(page.getByText('was already submitted with what you entered before'))
    .toBeVisible();
  await expect.element(page.getByText('The form is saved.')).not.toBeInTheDocument();
  await button('OK').click();
  await expect.element(contact).not.toBeInTheDocument();
});

test('A form that was submitted in another window keeps the entries made there', async () => {
  const { world } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await fillIn('Emergency contacts');
  await page.getByLabelText('Whom we call').fill('Luca');
  const book = world.book('documents', 'A10071');
  const form = book.documentNamed('Emergency contacts');
  const copy = book.giveCopy(form, book.newcomers.find('W1000')!);
  copy.ackDate = world.now().toISOString();
  await button('Save').click();
  await expect
    .element(page.getByText('was already submitted with what you entered before'))
    .toBeVisible();
  expect(copy.file).toBe(form.file);
});

test('A form that was signed in another window doesn’t ask for a signature again', async () => {
  const { conditions } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await fillIn('Work clothes');
  await userEvent.selectOptions(page.getByLabelText('Shirt size'), 'XL');
  await button('Save and continue').click();
  await page.getByLabelText('Name on the apron').fill('Mari');
  conditions.add({
    address: 'documents/metadata',
    body: { content: [{ ackDate: '2026-12-01T00:00:00.000Z' }] },
  });
  await button('Sign').click();
  await expect.element(page.getByText('Already signed')).toBeVisible();
  await expect
    .element(page.getByRole('heading', { name: 'Your signature' }))
    .not.toBeInTheDocument();
});

test('A detail changed back after a lost response is also changed back in the company’s records', async () => {
  const visitor = await openApplication(manifest, 'MY_DOCS', 'employee');
  const { customFields } = visitor.world.book('documents', 'A10071');
  const size = {
    entityKey: '101',
    name: 'Shirt size',
    dataType: 'Dropdown',
    options: ['M'],
  } as const;
  customFields.save('W1000', [size], [{ entityKey: '101', updatedDropdownEntityKey: '101-M' }]);
  await fillIn('Work clothes');
  const shirt = page.getByLabelText('Shirt size');
  await expect.element(shirt).toHaveValue('101-M');
  await userEvent.selectOptions(shirt, 'XL');
  const saveAddress = '/customfields/';
  visitor.loseNextAnswer(saveAddress, 503);
  await button('Save and continue').click();
  await expect.poll(failure).toContain('Something went wrong');
  await userEvent.selectOptions(shirt, 'M');
  // This time, nothing is saved.
  visitor.conditions.add({ address: saveAddress, method: 'POST', status: 503, times: 1 });
  await button('Save and continue').click();
  await expect.poll(() => visitor.bodiesSentTo(saveAddress).length).toBe(2);
  await expect.poll(failure).toContain('Something went wrong');
  await button('Save and continue').click();
  await expect.element(shirt).not.toBeInTheDocument();
  expect(customFields.textOf('W1000', '101')).toBe('M');
});

test('With very many employees, the second signer is found with a search', async () => {
  const { conditions } = await openApplication(manifest, 'COMPANY_DOCS', 'group', {
    caid: 'A10120',
  });
  const individuals = Array.from({ length: 500 }, (_, index) => ({
    weid: `P${index}`,
    name: { givenName: 'Ada', familyName: `Flour ${index}` },
  }));
  conditions.add({
    address: 'share/common',
    status: 200,
    body: { content: { individuals, groups: {} } },
  });
  await page.getByRole('searchbox').fill('Devices for work');
  await button('Actions for Devices for work').click();
  await menuitem('Recipients').click();
  await button(/^(Choose|Change) second signer/)
    .first()
    .click();
  await expect.element(page.getByText('Too many people to list')).toBeVisible();
  await page.getByRole('combobox').fill('flour 499');
  await expect.element(page.getByRole('option', { name: 'Flour 499, Ada' })).toBeVisible();
});

test.each([
  ['employee', 'MY_DOCS', 'My documents'],
  ['admin', 'COMPANY_DOCS', 'Create form'],
])(
  'As %s, a link to “Create form” opens it only with the right to add documents',
  async (username, app, title) => {
    history.replaceState(null, '', `#?app=${app}&clients=A10071&route=documents:makeForm`);
    onTestFinished(() => history.replaceState(null, '', '#'));
    await openApplication(manifest, app, username);
    await expect.element(page.getByRole('heading', { name: title, level: 1 })).toBeVisible();
  },
);

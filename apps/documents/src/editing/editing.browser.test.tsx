import { provide } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { switches } from '../data/codes';
import { manifest } from '../manifest';

const row = (name: string | RegExp) => page.getByRole('row', { name });
const drawer = page.getByRole('dialog');

/** Opens a drawer from the menu of a document. */
async function openFromMenu(name: string, option: string, username?: string) {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS', username);
  // The list only renders its first rows, so the document is searched.
  await page.getByRole('searchbox').fill(name.split(' ').at(-1)!);
  await button(`Actions for ${name}`).click();
  await menuitem(option).click();
  await expect.element(drawer.getByRole('heading', { level: 2 })).toBeVisible();
  return visitor;
}
const openHandbook = (option: string, username?: string) =>
  openFromMenu('Employee handbook', option, username);

test('Only the changes of a document are sent, and a failed save keeps the user’s entries', async () => {
  const { conditions, bodiesSentTo } = await openHandbook('Edit');
  await expect.element(button('Save')).toBeDisabled();
  await page.getByLabelText('Name').fill('Our handbook?');
  await button('Save').click();
  await expect.element(drawer.getByText('Leave out')).toBeVisible();
  await page.getByLabelText('Name').fill('Our handbook');
  conditions.add({ address: 'documents/metadata', status: 503, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Your changes may not be saved')).toBeVisible();
  await expect.element(page.getByLabelText('Name')).toHaveValue('Our handbook');
  await button('Try again').click();
  await expect.element(row(/^.*Our handbook/)).toBeVisible();
  expect(bodiesSentTo('documents/metadata')).toEqual(
    Array(2).fill({ type: 'COMPANY', name: 'Our handbook.pdf' }),
  );
});

test('A change whose response was lost shows in the list after the user cancels', async () => {
  const { loseNextAnswer } = await openHandbook('Edit');
  await page.getByLabelText('Name').fill('Our handbook');
  loseNextAnswer('documents/metadata', 504);
  await button('Save').click();
  await expect.element(page.getByText('Your changes may not be saved')).toBeVisible();
  await button('Cancel').click();
  await expect.element(row(/^.*Our handbook/)).toBeVisible();
});

test('A colleague’s changes to a document are kept, and shown before the user can replace them', async () => {
  const { world, bodiesSentTo } = await openHandbook('Edit');
  const changed = { baseName: 'Staff handbook', endDate: '2027-03-02T00:00:00.000Z' };
  Object.assign(world.book('documents', 'A10071').documentNamed('Employee handbook'), changed);
  await page.getByLabelText('Name').fill('Our handbook');
  await button('Save').click();
  await expect
    .element(drawer.getByText('Someone else changed this to: Staff handbook'))
    .toBeVisible();
  await expect.element(page.getByLabelText('Until')).toHaveValue('2027-03-02');
  await button('Save').click();
  await expect.element(row(/^.*Our handbook/)).toBeVisible();
  expect(bodiesSentTo('documents/metadata')).toEqual([
    { type: 'COMPANY', name: 'Our handbook.pdf' },
  ]);
});

test('Changing the address of a link without a name also changes its name', async () => {
  const { world, bodiesSentTo } = await openApplication(manifest, 'COMPANY_DOCS');
  world.book('documents', 'A10071').documentNamed('Flour prices').baseName =
    'prices.example.com/flour';
  await page.getByRole('searchbox').fill('prices.example');
  await button('Actions for prices.example.com/flour').click();
  await menuitem('Edit').click();
  await page.getByLabelText('Address').fill('https://example.com/rye');
  await button('Save').click();
  await expect
    .poll(() => bodiesSentTo('documents/metadata'))
    .toEqual([
      { type: 'COMPANY', name: 'https://example.com/rye', webLink: 'https://example.com/rye' },
    ]);
});

test('If a colleague has deleted the chosen category, the user has to choose another one', async () => {
  const { conditions } = await openHandbook('Edit');
  await button('Category: Policies').click();
  await page.getByRole('option', { name: 'equipment manuals' }).click();
  const errors = [{ description: 'The category has been deleted.' }];
  conditions.add({ address: 'documents/metadata', status: 400, body: { errors }, times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('The category no longer exists')).toBeVisible();
  await expect.element(button('Category: Select')).toBeVisible();
  await expect.element(button('Save')).toBeDisabled();
});

test.each([
  ['Edit', 'documents/metadata', () => page.getByLabelText('Name').fill('Our handbook')],
  ['Share', 'share/update', () => page.getByLabelText('Due in (days)').fill('20')],
])(
  '%s: saving a deleted document names it and closes the drawer',
  async (buttonText, saveAddress, editDocument) => {
    const { conditions } = await openHandbook(buttonText);
    await editDocument();
    conditions.add({ address: saveAddress, status: 410, times: 1 });
    await button('Save').click();
    await expect
      .element(page.getByText('Someone has already deleted “Employee handbook”.'))
      .toBeVisible();
    await button('OK').click();
    await expect.element(drawer).not.toBeInTheDocument();
  },
);

test.each([
  ['Edit', 'documents/availability'],
  ['Share', 'share/document'],
  ['Recipients', 'share/individuals'],
])('%s: opening a deleted document shows that it no longer exists', async (what, address) => {
  const { conditions } = await openApplication(manifest, 'COMPANY_DOCS');
  conditions.add({ address, status: 410, times: 1 });
  await button('Actions for Employee handbook').click();
  await menuitem(what).click();
  await expect.element(drawer.getByText('This document no longer exists')).toBeVisible();
  await button('Continue').click();
  await expect.element(drawer).not.toBeInTheDocument();
});

test('Groups replace everyone in the company, and groups that the user can’t choose stay', async () => {
  const { bodiesSentTo } = await openFromMenu('Ovens and mixers: how to stay safe', 'Share');
  await expect.element(drawer.getByText('Bakery, Main Street')).toBeVisible();
  await button('Choose groups').click();
  await page.getByRole('treeitem', { name: 'Harbor Market', exact: true }).click();
  await button('Apply').click();
  // The user checks the box by mistake, and clears it again.
  await page.getByLabelText('Everyone in the company').click();
  await page.getByLabelText('Everyone in the company').click();
  await page.getByLabelText('Due in (days)').fill('1,5');
  await button('Save').click();
  await expect.element(page.getByText('Enter a whole number of days.')).toBeVisible();
  await page.getByLabelText('Due in (days)').fill('');
  await button('Save').dblClick();
  await expect.element(page.getByText('Your sharing settings are saved.').first()).toBeVisible();
  expect(bodiesSentTo('share/update')).toEqual([
    {
      groupsAdded: [expect.any(String)],
      groupsRemoved: [],
      workersAdded: [],
      workersRemoved: [],
      ackDaysUntilDue: 0,
    },
  ]);
});

test.each([0, 9])(
  'Sharing whose response was lost can be undone (failed requests for its current state: %i)',
  async (times) => {
    const { world, conditions, loseNextAnswer } = await openFromMenu('Closing checklist', 'Share');
    const sharedWith = () =>
      world.book('documents', 'A10071').documentNamed('Closing checklist').sharedGroups ?? [];
    const everyone = page.getByLabelText('Everyone in the company');
    await everyone.click();
    if (times > 0) conditions.add({ address: 'share/document', status: 504, times });
    loseNextAnswer('share/update', 504);
    await button('Save').click();
    await expect.element(page.getByText('Your changes may not be saved')).toBeVisible();
    expect(sharedWith()).toEqual(['ALL-WORKERS']);
    await everyone.click();
    conditions.clear();
    await button(times > 0 ? 'Try again' : 'Save').click();
    await expect.element(drawer).not.toBeInTheDocument();
    expect(sharedWith()).not.toContain('ALL-WORKERS');
  },
);

test('Retrying after a lost response keeps the people that a colleague has shared the document with', async () => {
  const { world, loseNextAnswer } = await openHandbook('Share');
  const document = world.book('documents', 'A10071').documentNamed('Employee handbook');
  document.sharedWorkers = ['W1000'];
  await page.getByLabelText('Due in (days)').fill('20');
  loseNextAnswer('share/update', 504);
  await button('Save').click();
  await button('Try again').click();
  await expect.element(drawer).not.toBeInTheDocument();
  expect(document.sharedWorkers).toEqual(['W1000']);
});

test('A document is shared even if nobody could be notified', async () => {
  await openFromMenu('Closing checklist', 'Edit');
  await page.getByLabelText('Name').fill('Undelivered checklist');
  await button('Save').click();
  await button('Actions for Undelivered checklist').click();
  await menuitem('Share').click();
  await page.getByLabelText('Everyone in the company').click();
  await button('Save').click();
  await expect.element(page.getByText('Shared, but no one was notified')).toBeVisible();
  await expect.element(drawer.getByText('Share with')).not.toBeInTheDocument();
});

test('A reminder is sent once even if its response is lost', async () => {
  const { world, loseNextAnswer } = await openHandbook('Recipients');
  loseNextAnswer('actionReminder');
  await button('Remind Alvarez, Marisol').dblClick();
  await expect.element(page.getByText('The reminder is sent.').first()).toBeVisible();
  await expect.element(button('Remind Alvarez, Marisol')).toBeDisabled();
  expect(world.outbox.map(({ to }) => to)).toEqual(['marisol.alvarez@example.com']);

  loseNextAnswer('actionReminder');
  await button('Remind everyone').dblClick();
  await expect.element(page.getByText('Everyone has been reminded.').first()).toBeVisible();
  await expect.element(button('Remind everyone')).toBeDisabled();
  expect(world.outbox).toHaveLength(13);
});

test('Employees who still have to sign a form with two signers are reminded only once', async () => {
  const { world, loseNextAnswer } = await openFromMenu('Devices for work', 'Recipients', 'markets');
  loseNextAnswer('actionReminder');
  await button('Remind everyone').dblClick();
  await expect.element(page.getByText('Everyone has been reminded.').first()).toBeVisible();
  await expect
    .element(drawer.getByRole('button', { name: /^Remind (?!everyone)/ }).first())
    .toBeDisabled();
  const reminded = world.outbox.map(({ to }) => to);
  expect(reminded).not.toEqual([]);
  expect(new Set(reminded).size).toBe(reminded.length);

  // The new second signer wasn't reminded yet, so their button is enabled.
  await drawer
    .getByRole('button', { name: /^Choose second signer/ })
    .first()
    .click();
  loseNextAnswer('/reassign/');
  await page.getByRole('option', { name: /^Nguyen, Linh/ }).click();
  await expect.element(page.getByText('The second signer is chosen.').first()).toBeVisible();
  await expect.element(button('Remind Nguyen, Linh')).toBeEnabled();
});

test.each(['Choose', 'Change'])(
  '%s second signer: a signer whom a colleague has just chosen, or who has already signed, isn’t replaced',
  async (what) => {
    const { world, bodiesSentTo } = await openFromMenu('Devices for work', 'Recipients', 'markets');
    await drawer
      .getByRole('button', { name: new RegExp(`^${what} second signer`) })
      .first()
      .click();
    const book = world.book('documents', 'A10120');
    const copies = book.copiesOf(book.documentNamed('Devices for work'));
    for (const { ackSigners = [], signatureRecords = [] } of copies.values())
      if (ackSigners.length === 1) ackSigners.push({ signerIdentifier: 'W31000', signerOrder: 2 });
      else if (signatureRecords.length === 1)
        signatureRecords.push({ ...signatureRecords[0]!, signerOrder: 2 });
    await page.getByRole('option').first().click();
    await expect.element(page.getByText('The second signer couldn’t be chosen')).toBeVisible();
    await expect.element(page.getByText(/^Copies without a second signer/)).not.toBeInTheDocument();
    expect(bodiesSentTo('/reassign/')).toEqual([]);
  },
);

test('A second signer isn’t chosen while the page can’t check whether a colleague has chosen one', async () => {
  const { conditions, bodiesSentTo } = await openFromMenu(
    'Devices for work',
    'Recipients',
    'markets',
  );
  await drawer
    .getByRole('button', { name: /^Choose second signer/ })
    .first()
    .click();
  const nguyen = page.getByRole('option', { name: /^Nguyen, Linh/ });
  await expect.element(nguyen).toBeVisible();
  conditions.add({ address: 'multiSign', status: 503, times: 2 });
  await nguyen.click();
  await expect.element(page.getByText('The second signer couldn’t be chosen')).toBeVisible();
  expect(bodiesSentTo('/reassign/')).toEqual([]);
});

test.each([true, false])(
  'Users can choose how a reminder is sent only if the firm offers it: %s',
  async (isOffered) => {
    provide(FeatureSwitchService, { isActive: (name) => name !== switches.overrides || isOffered });
    const { world } = await openHandbook('Recipients');
    await expect.element(button('Remind everyone')).toBeVisible();
    const choice = button('How people are reminded');
    expect(choice.query() !== null).toBe(isOffered);
    if (isOffered) {
      await choice.click();
      await page.getByLabelText('In the ways I choose').click();
      await expect.element(button('Remind everyone')).toBeDisabled();
      await page.getByLabelText('Text message').click();
    }
    await button('Remind everyone').click();
    await expect.element(page.getByText('Everyone has been reminded.').first()).toBeVisible();
    expect(new Set(world.outbox.map(({ by }) => by))).toEqual(
      new Set([isOffered ? 'sms' : 'email']),
    );
  },
);

test('Employees can be reminded of a document whose status is unknown to the portal', async () => {
  const { alter } = await openApplication(manifest, 'COMPANY_DOCS');
  alter('company/documents', ({ content }) => {
    for (const document of content) document.status = 'PUBLISHED';
  });
  await page.getByRole('searchbox').fill('Employee handbook');
  await button('Actions for Employee handbook').click();
  await menuitem('Recipients').click();
  await expect.element(button('Remind everyone')).toBeVisible();
});

test('A failed reminder shows an error and can be sent again', async () => {
  const { world, conditions } = await openHandbook('Recipients');
  conditions.add({ address: 'actionReminder', status: 503, times: 1 });
  await button('Remind Alvarez, Marisol').click();
  await expect.element(page.getByText('The reminder wasn’t sent')).toBeVisible();
  expect(world.outbox).toEqual([]);
  await button('Remind Alvarez, Marisol').click();
  await expect.element(page.getByText('The reminder is sent.').first()).toBeVisible();
  await expect.element(page.getByText('The reminder wasn’t sent')).not.toBeInTheDocument();
  expect(world.outbox).toHaveLength(1);
});

test('If it is unclear whether a reminder was sent, the service is checked before a retry', async () => {
  const { world, conditions, loseNextAnswer } = await openHandbook('Recipients');
  loseNextAnswer('actionReminder');
  conditions.add({ address: 'share/individuals', status: 503, times: 1 });
  await button('Remind Alvarez, Marisol').click();
  await expect
    .element(page.getByText('We’re not sure whether the reminder was sent'))
    .toBeVisible();
  await button('Remind Alvarez, Marisol').click();
  await expect.element(page.getByText('The reminder is sent.').first()).toBeVisible();
  expect(world.outbox).toHaveLength(1);
});

test('The list of recipients accepts numeric dates and people with a single name', async () => {
  const { conditions } = await openApplication(manifest, 'COMPANY_DOCS');
  const person = {
    weid: 'W1',
    familyName: 'Alvarez',
    givenName: 'Marisol',
    ackDueDate: Date.UTC(2020, 1, 3),
    ackDate: null,
  };
  conditions.add({
    address: 'share/individuals',
    body: {
      content: [{ individuals: [person, { weid: 'W2', givenName: 'Sukarno', familyName: null }] }],
    },
  });
  await button('Actions for Employee handbook').click();
  await menuitem('Recipients').click();
  await expect.element(drawer.getByText(/Feb 3, 2020/)).toBeVisible();
  await expect.element(button('Remind Sukarno')).toBeVisible();
});

test('The search covers both lists of recipients, by name and number', async () => {
  await openHandbook('Recipients');
  await page.getByRole('searchbox').last().fill('alva');
  await expect.poll(() => drawer.getByRole('listitem').elements().length).toBe(1);
  await page.getByRole('searchbox').last().fill('102');
  await expect.element(drawer.getByRole('listitem')).toHaveTextContent('ID 102');
});

test('Users with read-only access see a document’s settings, but can’t save or send reminders', async () => {
  await openHandbook('Settings', 'bookkeeper');
  await expect.element(page.getByLabelText('Name')).toHaveValue('Employee handbook');
  await expect.element(page.getByLabelText('Name')).toBeDisabled();
  await expect.element(button('Save')).toBeDisabled();
  await userEvent.keyboard('{Escape}');
  await button('Actions for Employee handbook').click();
  const menuTexts = () => {
    const items = page.getByRole('menuitem').elements();
    return items.map(({ textContent }) => textContent);
  };
  await expect.poll(menuTexts).toEqual(['Download', 'Settings', 'Recipients']);
  await menuitem('Recipients').click();
  await expect.element(drawer.getByText('Alvarez, Marisol')).toBeVisible();
  expect(button('Remind everyone').query()).toBeNull();
});

test('Categories that a colleague has added are listed in alphabetical order', async () => {
  const { world } = await openApplication(manifest, 'COMPANY_DOCS');
  await expect.element(row(/Closing checklist/)).toBeVisible();
  const { categories } = world.book('documents', 'A10071');
  categories.push({ id: 'C-8', name: 'Badges', types: ['COMPANY', 'WORKER'], isCustom: true });
  categories.push({ id: 'C-9', name: 'Aprons', types: ['WORKER'], isCustom: true });
  await button('Categories').click();
  const names = () => {
    const items = drawer.getByRole('listitem').elements();
    return items.flatMap(
      ({ textContent }) => textContent.match(/^(Aprons|Badges|Benefits)/)?.[0] ?? [],
    );
  };
  await expect.poll(names).toEqual(['Badges', 'Benefits', 'Aprons', 'Badges', 'Benefits']);
});

test('A category with documents can’t be deleted, even if the first document has just been added', async () => {
  const { world } = await openApplication(manifest, 'COMPANY_DOCS');
  await button('Categories').click();
  await button('Add category').click();
  await page.getByLabelText('Name').fill('GENERAL');
  await page.getByLabelText('Company documents').last().click();
  await button('Save').click();
  await expect.element(page.getByText('There’s already a category with this name.')).toBeVisible();
  await page.getByLabelText('Name').fill('Summer');
  await button('Save').click();
  const remove = button('Delete Summer');
  await expect.element(remove).toBeVisible();
  const book = world.book('documents', 'A10071');
  book.documentNamed('Closing checklist').category = book.categories.at(-1)!.id;
  await remove.click();
  await button('Delete').last().click();
  await expect.element(page.getByText('The category wasn’t changed')).toBeVisible();
  await button('OK').click();
  await expect
    .element(page.getByText('Can’t be deleted: it has documents (1).').first())
    .toBeVisible();
});

test('A category is created once despite a lost response, and saving a deleted one shows an error', async () => {
  const { world, loseNextAnswer } = await openApplication(manifest, 'COMPANY_DOCS');
  const { categories } = world.book('documents', 'A10071');
  await button('Categories').click();
  await button('Add category').click();
  await page.getByLabelText('Name').fill('Summer');
  await page.getByLabelText('Company documents').last().click();
  loseNextAnswer('categories/company');
  await button('Save').click();
  await button('Edit Summer').click();
  categories.pop();
  await page.getByLabelText('Name').fill('Autumn');
  await button('Save').click();
  await expect.element(page.getByText('Someone has already deleted “Summer”.')).toBeVisible();
  await button('OK').click();
  await expect.element(button('Edit Summer')).not.toBeInTheDocument();
});

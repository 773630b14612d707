import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';

const drawer = page.getByRole('dialog');
const waiting = (name: string) => page.getByRole('listitem').filter({ hasText: name });
const file = (name: string) => new File(['What it says'], name);
const badge = 'A picture for your badge';
const marisol = 'W1000';

async function documentsOfMarisol() {
  const visitor = await openApplication(manifest, 'COMPANY_DOCS');
  const list = 'vandrel.app.docmanagement.drawers.peopleDocumentsListDrawer';
  await inject(DrawerManager).openDrawer(list, 'appDrawer', { ssoCaid: 'A10071', weid: marisol });
  await expect.element(button(`Upload ${badge}`)).toBeVisible();
  const book = visitor.world.book('documents', 'A10071');
  return { ...visitor, book, request: book.documentNamed(badge) };
}
/** Waits until the page has the responses that still contain the request's old state. */
const allResponsesOf = (fetch: Awaited<ReturnType<typeof documentsOfMarisol>>['fetch']) =>
  Promise.all(fetch.mock.results.map(({ value }) => value));

async function chooseAction(name: string) {
  await button(`Actions for ${badge}`).click();
  await menuitem(name).click();
}
async function fillInRequest(title: string) {
  await button('Request document').click();
  await page.getByLabelText('What you need').fill(title);
  await drawer.getByRole('button', { name: /^Category/ }).click();
  await page.getByRole('option', { name: 'General' }).click();
}

interface Attempt {
  name: string;
  /** What the user does before a colleague changes the request. */
  begin(): Promise<unknown>;
  /** What the user does afterwards. */
  finish(): Promise<unknown>;
}
const attempts: Attempt[] = [
  // A reminder is sent with one click, so the colleague is faster.
  { name: 'Remind', begin: async () => undefined, finish: () => chooseAction('Remind') },
  {
    name: 'Cancel request',
    begin: () => chooseAction('Cancel request'),
    finish: () => button('Cancel request').click(),
  },
  {
    name: 'Edit',
    async begin() {
      await chooseAction('Edit');
      await page.getByLabelText('What you need').fill('Another picture');
    },
    finish: () => button('Save').click(),
  },
  {
    name: 'Upload',
    begin: () => button(`Upload ${badge}`).click(),
    async finish() {
      await page.getByLabelText('Files to add').upload([file('badge.png'), file('more.png')]);
      await button('Upload').last().click();
    },
  },
];

test.each(attempts)(
  '$name: a file that was sent for the request meanwhile is named and kept',
  async ({ begin, finish }) => {
    const { book, request, fetch } = await documentsOfMarisol();
    await begin();
    await allResponsesOf(fetch);
    const photo = { baseName: 'Photo', fileExtension: 'jpg', file: 'picture' as const };
    book.keep(Object.assign(request, { ...photo, reqPending: false }));
    await finish();
    await expect.element(page.getByText('“Photo.jpg” was sent for this request.')).toBeVisible();
    await button('OK').click();
    await expect.element(button(`Upload ${badge}`)).not.toBeInTheDocument();
    await expect
      .element(drawer.getByRole('button', { name: new RegExp(`^${badge}`) }))
      .toBeVisible();
    const sentFiles = book.documents.filter(
      ({ baseName, weId }) => weId === marisol && /^(Photo|more)$/.test(baseName),
    );
    expect(sentFiles).toHaveLength(1);
    // Nothing was sent, as not every version of the service would have refused the change.
    const sent = fetch.mock.calls.filter(
      ([address, init]) => `${address}`.includes('common/documents') && init?.method !== 'GET',
    );
    expect(sent).toEqual([]);
  },
);

test.each(attempts.filter(({ name }) => name !== 'Cancel request'))(
  '$name: the user is told that the request was canceled meanwhile',
  async ({ begin, finish }) => {
    const { book, request, fetch } = await documentsOfMarisol();
    await begin();
    await allResponsesOf(fetch);
    book.delete(request.id);
    await finish();
    await expect.element(page.getByText(`“${badge}” is no longer requested.`)).toBeVisible();
    await expect.element(page.getByText('Someone deleted it')).not.toBeInTheDocument();
    await button('OK').click();
    await expect.element(button(`Upload ${badge}`)).not.toBeInTheDocument();
  },
);

test('A canceled request disappears from the list, even if the response is lost', async () => {
  const { loseNextAnswer } = await documentsOfMarisol();
  await chooseAction('Cancel request');
  loseNextAnswer('common/documents');
  await button('Cancel request').click();
  await expect.element(page.getByText('The request is canceled.').first()).toBeVisible();
  await expect.element(waiting(badge)).not.toBeInTheDocument();
});

test('A request whose response is lost is sent once, and can’t be edited until its state is known', async () => {
  const { loseNextAnswer, book } = await documentsOfMarisol();
  await fillInRequest('Passport');
  loseNextAnswer('people/documents/contents');
  await button('Send request').click();
  await expect
    .element(page.getByText('We’re not sure whether your request was sent'))
    .toBeVisible();
  await expect.element(page.getByLabelText('What you need')).toBeDisabled();
  await button('Send request').click();
  await expect.element(waiting('Passport')).toBeVisible();
  expect(book.documents.filter(({ reqTitle }) => reqTitle === 'Passport')).toHaveLength(1);
});

test('Canceling after a lost response shows the request in the list, and nobody is asked twice', async () => {
  const { loseNextAnswer } = await documentsOfMarisol();
  await fillInRequest('Passport');
  loseNextAnswer('people/documents/contents');
  await button('Send request').click();
  await expect
    .element(page.getByText('We’re not sure whether your request was sent'))
    .toBeVisible();
  await button('Cancel').click();
  await expect.element(waiting('Passport')).toBeVisible();
});

test('A document request can be sent and closed even if the service returns few details', async () => {
  const { conditions, alter } = await documentsOfMarisol();
  alter('people/documents/contents', ({ content }) => {
    for (const document of content) delete document.isNeedsAttn;
  });
  await fillInRequest('Passport');
  await button('Send request').click();
  await expect.element(waiting('Passport')).toBeVisible();
  conditions.add({ address: 'requestReminder', status: 409, body: {} });
  await chooseAction('Remind');
  await expect.element(page.getByText(`“${badge}” was sent for this request.`)).toBeVisible();
  await button('OK').click();
  await expect.element(button(`Upload ${badge}`)).not.toBeInTheDocument();
});

test('The first uploaded file answers a request and the others are added, despite a lost response', async () => {
  const { world, loseNextAnswer } = await openApplication(manifest, 'MY_DOCS', 'employee');
  const begin = async () => {
    await button(`Upload ${badge}`).click();
    await page.getByLabelText('Files to add').upload([file('badge.png'), file('more.png')]);
  };
  await begin();
  await button('Cancel').click();
  await expect.element(drawer).not.toBeInTheDocument();
  await begin();
  await userEvent.keyboard('{Escape}');
  await button(/^(Stay|Keep|Go on)/)
    .last()
    .click();
  loseNextAnswer('common/documents/metadata');
  await button('Upload').last().click();
  await button('Try again').click();
  await expect.element(page.getByText('2 documents are sent.').first()).toBeInTheDocument();
  await expect.element(waiting(badge)).not.toBeInTheDocument();
  const { documents } = world.book('documents', 'A10071');
  const sent = documents.filter(({ baseName }) => /^(badge|more)$/.test(baseName));
  const ofMarisol = { weId: marisol, workerVisible: true };
  expect(sent).toMatchObject([
    { ...ofMarisol, baseName: 'badge', isRequest: true },
    { ...ofMarisol, baseName: 'more' },
  ]);
  expect(sent[1]!.isRequest).toBeFalsy();
});

test('Everyone can be asked for a document at once, and the recipients link to their documents', async () => {
  const { world, bodiesSentTo } = await openApplication(manifest, 'COMPANY_DOCS');
  await button(/more|options/i)
    .first()
    .click();
  await menuitem('Request document').click();
  await page.getByLabelText('What you need').fill('Vaccination card');
  await drawer.getByRole('button', { name: /^Category/ }).click();
  await page.getByRole('option', { name: 'General' }).click();
  await page.getByLabelText('From').fill('2026-12-24');
  await page.getByLabelText('Until').fill('2026-12-24');
  await expect.element(button('Send request')).toBeDisabled();
  await page.getByLabelText('Until').fill('2027-01-31');
  await page.getByLabelText('Everyone in the company').click();
  await button('Send request').dblClick();
  await expect.element(page.getByText('The request is created.').first()).toBeInTheDocument();
  expect(bodiesSentTo('documents/request')).toEqual([
    expect.objectContaining({
      startDate: '2026-12-24T00:00:00.000Z',
      endDate: '2027-01-31T00:00:00.000Z',
      sharedGroups: ['ALL-WORKERS'],
      myDocumentsHide: true,
    }),
  ]);
  const book = world.book('documents', 'A10071');
  const request = book.documents.find(({ reqTitle }) => reqTitle === 'Vaccination card')!;
  const hers = book.find(`${request.id}-asked-of-${marisol}`)!;
  book.keep({
    ...hers,
    reqPending: false,
    updatedOn: '2026-12-24T12:00:00Z',
    file: 'scan',
    fileExtension: 'pdf',
  });
  await page.getByRole('searchbox').fill('Vaccination');
  await button('Actions for Vaccination card').click();
  await menuitem('Recipients').click();
  await drawer.getByRole('button', { name: /^Alvarez/ }).click();
  await drawer.getByRole('searchbox').fill('vacc');
  await expect.element(drawer.getByRole('button', { name: /^Vaccination card/ })).toBeVisible();
});

test('The due date of a request can’t be moved to a day in the past', async () => {
  const { bodiesSentTo } = await documentsOfMarisol();
  await chooseAction('Edit');
  await page.getByLabelText('Due on').fill('2026-01-05');
  await button('Save').click();
  await expect.element(page.getByLabelText('Due on')).toBeInvalid();
  expect(bodiesSentTo(`documents/metadata`)).toEqual([]);
});

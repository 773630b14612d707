import { today } from '@vandrel/core/day';
import { recordOf, recordsOf } from '@vandrel/framework/answers';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject, provide } from '@vandrel/framework/injector';
import { WorkertasksNotificationFactory } from '@vandrel/framework/notices';
import { INotificationService } from '@vandrel/framework/notifications';
import { pageVariables } from '@vandrel/framework/page';
import { quon } from '@vandrel/quon/quon';
import { askAs } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { signedLetter } from '../../sandbox/first-signatures';
import {
  confirmation,
  contentOf,
  image as signatureImage,
  signature as signatureRecord,
} from '../../sandbox/request-sender';
import { ackSignersOf } from '../../sandbox/signers';
import { tellChange } from '../data/changes';
import { switches } from '../data/codes';
import { ownDocuments } from '../data/documents-service';
import type { AppliedSignature, WorkerDocumentRecord } from '../data/records';
import { manifest } from '../manifest';
import type { ESignDrawerContext } from './form-signing';
import { typefaceFor } from './typeface';

beforeEach(() => provide('VandrelQuon', quon));

type Visitor = Awaited<ReturnType<typeof openApplication>>;

const agreement = 'Confidentiality agreement';
const agreementInList = () => page.getByRole('listitem').filter({ hasText: agreement });
const dialog = page.getByRole('heading', { name: 'Your signature' });
const confirm = () => button('Confirm and save').click();
/** The tax form is shown, and not only the list of forms. */
const firstPageOfForm = page.getByText('1 of 2', { exact: true });
/**
 * Leaves the page as the browser's back button does. The dialog covers the link, so the test can't
 * click it in the normal way.
 */
const leave = () =>
  (
    page.getByRole('link', { name: 'My documents', includeHidden: true }).element() as HTMLElement
  ).click();

async function openAgreement(): Promise<Visitor> {
  const visitor = await openApplication(manifest, 'MY_DOCS', 'employee');
  await agreementInList().getByRole('button').click();
  await button('Sign').click();
  await button('Type it instead').click();
  return visitor;
}
/** The service may leave out the file type of a form. */
function sendFormsWithoutFileType({ fetch }: Visitor) {
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation(async (address, init) => {
    const response = await answer(address, init);
    const isForm = /partytax-rem.*\/documents\/[^/]+$/.test(`${address}`);
    if (!response.ok || !isForm) return response;
    return new Response(await response.arrayBuffer(), {
      headers: { 'content-type': 'application/octet-stream' },
    });
  });
}
const openForm = async () => {
  const visitor = await openApplication(manifest, 'ONBOARDING', 'hygienist');
  sendFormsWithoutFileType(visitor);
  await button('Start Federal tax form (W-4)').click();
  await button('Next').click();
  await button('Sign').click();
  await button('Type it instead').click();
  return visitor;
};
/** Stores a document that Luca has signed and that Marisol has to sign next. Returns its id. */
function addKeyHandoverSignedByLuca({ world }: Visitor): string {
  const company = world.companies.find(({ caid }) => caid === 'A10071')!;
  const book = world.book('documents', company);
  const luca = company.people.find(({ weid }) => weid === 'W1007')!;
  const marisolsId = 'W1000';
  // Any document that needs a signature will do. Its name and content are replaced.
  const document = book.giveCopy(book.documentNamed(agreement), luca);
  Object.assign(document, signedLetter('Key handover', luca, world.now()), {
    baseName: 'Key handover',
    ackSigners: ackSignersOf(luca.weid, marisolsId),
  });
  return document.id;
}
/** Opens the signature dialog for a document that Luca has already signed. */
async function openAfterLuca() {
  const visitor = await openApplication(manifest, 'MY_DOCS', 'employee');
  const keyHandoverId = addKeyHandoverSignedByLuca(visitor);
  // The list is already open, so it has to be told of the new document.
  const documents = await ownDocuments('A10071');
  tellChange('NEEDS_ATTENTION', { add: documents.filter(({ id }) => id === keyHandoverId) });
  await page.getByRole('listitem').filter({ hasText: 'Key handover' }).getByRole('button').click();
  await button('Next').click();
  await button('Sign').click();
  await button('Type it instead').click();
  return visitor;
}
const type = (name = 'Marisol Alvarez') =>
  page.getByRole('textbox', { name: 'Your name' }).fill(name);

/** Returns the number of signatures that the service has stored. */
async function signatures(visitor: Visitor): Promise<number> {
  const answer = await askAs(visitor, 'employee', 'GET /docmgmt/api/people/documents/A10071/W1000');
  const documents = recordsOf<WorkerDocumentRecord>(await answer.json());
  const signed = documents.find(({ baseName }) => baseName === agreement);
  return signed?.signatureRecords?.length ?? 0;
}

const hygienist = { caid: 'A10150', weid: 'W1032' };
const formsOfHygienist = `/partytax-rem/companies/${hygienist.caid}/workers/${hygienist.weid}`;

/** Has the service generate a tax form for the hygienist, and returns the id of the form. */
async function generateForm(
  visitor: Visitor,
  template: { templateLanguage: 'en' | 'es'; templateStartDate: string },
): Promise<string> {
  const wanted = { templateType: 'W4', allowMerge: true, ...template };
  const answer = await askAs(
    visitor,
    'hygienist',
    `POST ${formsOfHygienist}/generate-document`,
    wanted,
  );
  return recordOf<{ docId: string }>(await answer.json())!.docId;
}

/** Signs the hygienist's Spanish tax form without the page. */
async function signSpanishFormInAnotherWindow(visitor: Visitor) {
  const docId = await generateForm(visitor, { templateLanguage: 'es', templateStartDate: today() });
  const form = `${formsOfHygienist}/documents/${docId}`;
  const applied = await askAs(visitor, 'hygienist', `POST ${form}/sign-document`, signatureImage);
  const { claimTicket } = recordOf<AppliedSignature>(await applied.json())!;
  const confirmed = {
    caId: hygienist.caid,
    weId: hygienist.weid,
    currentTemplateType: 'W4',
    ...signatureRecord,
  };
  await askAs(visitor, 'hygienist', `PATCH ${form}/confirm-signature/${claimTicket}`, confirmed);
}

/** Signs Marisol's document without the page, as its first or second signer. */
async function signInAnotherWindow(visitor: Visitor, documentId: string, signerOrder: 1 | 2) {
  const esign = '/docmgmt/api/esign';
  const [applied] = await contentOf<AppliedSignature>(
    askAs(visitor, 'employee', `POST ${esign}/apply/${documentId}?caid=A10071`, signatureImage),
  );
  const { claimTicket, signedDocId } = applied!;
  const confirmed = confirmation('A10071', 'W1000', signerOrder);
  const confirmAddress = `${esign}/confirm/${signedDocId || documentId}/${claimTicket}`;
  await askAs(visitor, 'employee', `POST ${confirmAddress}?caid=A10071`, confirmed);
}

const documentAddresses = { applyAddress: 'esign/apply', confirmAddress: 'esign/confirm' };
const formAddresses = { applyAddress: 'sign-document', confirmAddress: 'confirm-signature' };
test.each([
  { title: 'a document', open: openAgreement, ...documentAddresses },
  { title: 'a document with an earlier signature', open: openAfterLuca, ...documentAddresses },
  { title: 'a tax form', open: openForm, ...formAddresses },
])(
  'After a lost response, the signature of $title is checked and not sent twice',
  async ({ open, applyAddress, confirmAddress }) => {
    const visitor = await open();
    await type('  ');
    await expect.element(button('Confirm and save')).toBeDisabled();
    await type();
    // The page confirms the signature again by itself. Only after that does it ask the user.
    visitor.loseNextAnswer(confirmAddress);
    visitor.loseNextAnswer(confirmAddress);
    await confirm();
    await expect
      .element(page.getByText('We’re not sure whether your signature was saved'))
      .toBeVisible();
    await expect.element(page.getByText('The document is signed.')).not.toBeInTheDocument();
    await button('Check again').click();
    await expect.element(page.getByText('The document is signed.').first()).toBeVisible();
    await expect.element(dialog).not.toBeInTheDocument();
    expect(visitor.bodiesSentTo(applyAddress)).toHaveLength(1);
  },
);

test('A signature that couldn’t be applied signs nothing, and can be sent again as typed', async () => {
  const visitor = await openAgreement();
  await type();
  visitor.conditions.add({ address: 'esign/apply', status: 503, times: 1 });
  await confirm();
  await expect.element(page.getByText('Nothing is signed yet.')).toBeVisible();
  expect(await signatures(visitor)).toBe(0);
  await confirm();
  await expect.element(dialog).not.toBeInTheDocument();
  expect(await signatures(visitor)).toBe(1);
});

test('A user who left while the signature was being saved is told that it wasn’t saved', async () => {
  const visitor = await openAgreement();
  await type();
  const letGo = visitor.holdNextAnswer('esign/apply');
  visitor.conditions.add({ address: 'esign/apply', status: 503, times: 1 });
  await confirm();
  await expect.poll(() => visitor.bodiesSentTo('esign/apply')).toHaveLength(1);
  leave();
  await expect.element(dialog).not.toBeInTheDocument();
  letGo();
  await expect.element(page.getByText('Your signature wasn’t saved').first()).toBeVisible();
});

test('A user who returns while the signature is being saved is only told that it was saved', async () => {
  const visitor = await openAgreement();
  await type();
  const letGo = visitor.holdNextAnswer('esign/apply');
  await confirm();
  await expect.poll(() => visitor.bodiesSentTo('esign/apply')).toHaveLength(1);
  leave();
  await expect.element(dialog).not.toBeInTheDocument();
  await agreementInList().getByRole('button').click();
  await button('Sign').click();
  await expect.element(dialog).toBeVisible();
  const tell = vi.spyOn(inject(INotificationService), 'displaySingleMessage');
  letGo();
  await expect.element(page.getByText('The document is signed.').first()).toBeVisible();
  expect(tell).not.toHaveBeenCalled();
});

test('If a signed copy is deleted, the employee can sign the document again', async () => {
  const visitor = await openAgreement();
  await type();
  await confirm();
  await expect.element(dialog).not.toBeInTheDocument();
  const book = visitor.world.book('documents', 'A10071');
  const signedCopy = book.documents.find(({ baseName, weId }) => baseName === agreement && weId)!;
  book.delete(signedCopy.id);
  await page.getByRole('link', { name: 'My documents' }).click();
  await agreementInList().getByRole('button').click();
  await button('Sign').click();
  await button('Type it instead').click();
  await type();
  await confirm();
  await expect.element(dialog).not.toBeInTheDocument();
  expect(await signatures(visitor)).toBe(1);
});

test('Closing the dialog signs nothing, and the dialog can’t be closed while a signature is being saved', async () => {
  const visitor = await openAgreement();
  await type();
  await userEvent.keyboard('{Escape}');
  await expect.element(dialog).not.toBeInTheDocument();
  expect(visitor.bodiesSentTo('esign')).toEqual([]);
  await button('Sign').click();
  await button('Type it instead').click();
  await type();
  const letGo = visitor.holdNextAnswer('esign/confirm');
  await confirm();
  await expect.poll(() => visitor.bodiesSentTo('esign/confirm')).toHaveLength(1);
  await userEvent.keyboard('{Escape}');
  await button('Close').click({ force: true });
  await expect.element(dialog).toBeVisible();
  letGo();
  await expect.element(page.getByText('The document is signed.').first()).toBeVisible();
});

test('A user who has already signed in another window can’t sign again', async () => {
  const { conditions } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await agreementInList().getByRole('button').click();
  conditions.add({
    address: 'documents/metadata',
    body: { content: [{ ackDate: '2026-12-01T00:00:00.000Z' }] },
  });
  await button('Sign').click();
  await button('OK').click();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(button('Sign')).not.toBeInTheDocument();
});

test.each([
  {
    cause: 'the document was deleted',
    answer: { status: 410 },
    message: 'This document no longer exists',
  },
  {
    cause: 'the service refuses the signature',
    answer: { status: 400 },
    message: 'Your signature wasn’t saved',
  },
  {
    cause: 'a successful response contains an error',
    answer: { body: { errors: [{ description: 'Not today.' }] } },
    message: 'Your signature wasn’t saved',
  },
])('Nothing is signed, and an error is shown, if $cause', async ({ answer, message }) => {
  const visitor = await openAgreement();
  await type();
  visitor.conditions.add({ address: 'esign/confirm', ...answer, times: 1 });
  await confirm();
  await expect.element(page.getByText(message).first()).toBeVisible();
  expect(await signatures(visitor)).toBe(0);
});

test('A tax form doesn’t count as signed if the service refuses it without a reason', async () => {
  const { conditions } = await openForm();
  await type();
  conditions.add({ address: 'confirm-signature', body: { errors: [] }, times: 1 });
  await confirm();
  await expect.element(page.getByText('Your signature wasn’t saved').first()).toBeVisible();
  await expect.element(page.getByText('This form is signed')).not.toBeInTheDocument();
});

test.each([
  ['done', 'View'],
  ['still open', 'Start'],
])(
  'If the task is %s, opening its form on a later day shows the signed form',
  async (task, verb) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    const { conditions } = await openForm();
    if (task === 'still open') conditions.add({ address: '/complete', status: 503, times: 1 });
    await type('Ida Castellan');
    await confirm();
    await button('Finish').click();
    vi.setSystemTime(Date.now() + 3 * 86_400_000);
    await button(`${verb} Federal tax form (W-4)`).click();
    await expect.element(page.getByText('This form is signed')).toBeVisible();
    await button('Close').click();
    await button('View Federal tax form (W-4)').click();
    await expect.element(page.getByText('This form is signed')).toBeVisible();
  },
);

test('A form signed in another window and language is shown, and isn’t signed a second time', async () => {
  const visitor = await openForm();
  await signSpanishFormInAnotherWindow(visitor);
  await type('Ida Castellan');
  await confirm();
  await expect.element(page.getByText('This form is signed')).toBeVisible();
  await expect.element(firstPageOfForm).toBeVisible();
  // The only signature was sent from the other window.
  expect(visitor.bodiesSentTo('sign-document')).toHaveLength(1);
});

test.each([
  {
    signer: 'the first signer',
    open: openAgreement,
    documentName: agreement,
    signerOrder: 1,
    signatureCount: 1,
  },
  {
    signer: 'the second signer',
    open: openAfterLuca,
    documentName: 'Key handover',
    signerOrder: 2,
    signatureCount: 2,
  },
] as const)(
  'If $signer signs in another window while the dialog is open, no second signature is saved',
  async ({ open, documentName, signerOrder, signatureCount }) => {
    const visitor = await open();
    const book = visitor.world.book('documents', 'A10071');
    await signInAnotherWindow(visitor, book.documentNamed(documentName).id, signerOrder);
    await type();
    await confirm();
    await expect.element(page.getByText('has already been signed').first()).toBeVisible();
    const signed = book.documents.findLast(({ baseName }) => baseName === documentName)!;
    expect(signed.signatureRecords).toHaveLength(signatureCount);
  },
);

test('Opening a form by its id shows it without creating a new one', async () => {
  const visitor = await openApplication(manifest, 'ONBOARDING', 'hygienist');
  const docId = await generateForm(visitor, {
    templateLanguage: 'en',
    templateStartDate: '2026-12-24',
  });
  const context: ESignDrawerContext = {
    ...hygienist,
    docId,
    currentTemplateType: 'W4',
    templateLanguage: 'en',
    previewOnly: true,
    modalTitle: 'documents.form.W4',
  };
  await inject(DrawerManager).pushDrawer(
    'vandrel.app.docmanagement.drawers.eSignModalDrawer',
    'appDrawer',
    {
      incomingDrawerContext: context,
    },
  );
  await expect.element(firstPageOfForm).toBeVisible();
  // The only request is the one with which this test created the form.
  expect(visitor.bodiesSentTo('generate-document')).toHaveLength(1);
});

test('A typed signature uses the handwriting font only if it has every letter of the name', async () => {
  const handwriting = await typefaceFor('Łukasz');
  expect(handwriting(40)).toBe('40px "Mr Dafoe"');
  const another = await typefaceFor('Nguyễn');
  expect(another(40)).toContain('Georgia');
});

test.each([
  { isOn: false, expectedStatuses: [] },
  { isOn: true, expectedStatuses: ['in progress', 'completed'] },
])(
  'With the feature switch $isOn, the form task reports $expectedStatuses, and is completed in any case',
  async ({ isOn, expectedStatuses }) => {
    pageVariables.publish({
      vandrelDynamic: { landing: { featureSwitches: { [switches.formTasks]: isOn } } },
    });
    const reportedStatuses: string[] = [];
    const items = inject(WorkertasksNotificationFactory).workertasksItemObservable();
    const listening = items.subscribe(({ item }) =>
      reportedStatuses.push(item!['taskCompleted'] ? 'completed' : 'in progress'),
    );
    onTestFinished(() => listening.unsubscribe());
    await openForm();
    await type('Ida Castellan');
    await confirm();
    await button('Finish').click();
    await expect.element(button('View Federal tax form (W-4)')).toBeVisible();
    expect(reportedStatuses).toEqual(expectedStatuses);
  },
);

test('A signature is drawn in black on white, even if the user has forced other colors', async () => {
  const emulate = async (features: { name: string; value: string }[]) => {
    await cdp().send('Emulation.setEmulatedMedia', { features });
  };
  await openAgreement();
  await emulate([
    { name: 'forced-colors', value: 'active' },
    { name: 'prefers-color-scheme', value: 'dark' },
  ]);
  onTestFinished(() => emulate([]));
  await button('Draw it instead').click();
  const paper = page.getByRole('img', { name: 'Place for your signature' }).element()
    .parentElement!;
  expect(getComputedStyle(paper).backgroundColor).toBe('rgb(255, 255, 255)');
});

test('On a phone in landscape, the buttons are beside the signature field', async () => {
  await openAgreement();
  await page.viewport(844, 390);
  const place = page
    .getByRole('textbox', { name: 'Your name' })
    .element()
    .parentElement!.getBoundingClientRect();
  expect(button('Draw it instead').element().getBoundingClientRect().left).toBeGreaterThan(
    place.right,
  );
});

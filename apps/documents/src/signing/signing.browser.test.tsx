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
import { confirmation, contentOf, image, requestSender, signature } from '../../sandbox/request-sender';
import { ackSignersOf } from '../../sandbox/signers';
import { tellChange } from '../data/changes';
import { switches } from '../data/codes';
import { ownDocuments } from '../data/documents-service';
import type { AppliedSignature, WorkerDocumentRecord } from '../data/records';
import { manifest } from '../manifest';
import { typefaceFor } from './typeface';

beforeEach(() => provide('VandrelQuon', quon));

type Visitor = Awaited<ReturnType<typeof openApplication>>;

const agreement = 'Confidentiality agreement';
const waiting = () => page.getByRole('listitem').filter({ hasText: agreement });
const dialog = page.getByRole('heading', { name: 'Your signature' });
const confirm = () => button('Confirm and save').click();
/** Leaves the page as the browser's back button does. The dialog covers the link, so the test can't click it in the normal way. */
const leave = () => (page.getByRole('link', { name: 'My documents', includeHidden: true }).element() as HTMLElement).click();

async function openAgreement(): Promise<Visitor> {
  const visitor = await openApplication(manifest, 'MY_DOCS', 'employee');
  await waiting().getByRole('button').click();
  await button('Sign').click();
  await button('Type it instead').click();
  return visitor;
}
const openForm = async () => {
  const visitor = await openApplication(manifest, 'ONBOARDING', 'hygienist');
  const answer = visitor.fetch.getMockImplementation()!;
  // The service may leave out the file type of a form.
  visitor.fetch.mockImplementation(async (address, init) => {
    const response = await answer(address, init);
    if (!response.ok || !/partytax-rem.*\/documents\/[^/]+$/.test(`${address}`)) return response;
    return new Response(await response.arrayBuffer(), { headers: { 'content-type': 'application/octet-stream' } });
  });
  await button('Start Federal tax form (W-4)').click();
  await button('Next').click();
  await button('Sign').click();
  await button('Type it instead').click();
  return visitor;
};
/** Opens a document that Luca has signed and that Marisol has to sign next. */
async function openAfterLuca() {
  const visitor = await openApplication(manifest, 'MY_DOCS', 'employee');
  const { world } = visitor;
  const company = world.companies.find(({ caid }) => caid === 'A10071')!;
  const book = world.book('documents', company);
  const luca = company.people.find(({ weid }) => weid === 'W1007')!;
  const copy = book.giveCopy(book.documentNamed(agreement), luca);
  const ackSigners = ackSignersOf(luca.weid, 'W1000');
  Object.assign(copy, signedLetter('Key handover', luca, world.now()), { baseName: 'Key handover', ackSigners });
  const all = await ownDocuments('A10071');
  tellChange('NEEDS_ATTENTION', { add: all.filter(({ id }) => id === copy.id) });
  await page.getByRole('listitem').filter({ hasText: 'Key handover' }).getByRole('button').click();
  await button('Next').click();
  await button('Sign').click();
  await button('Type it instead').click();
  return visitor;
}
const type = (name = 'Marisol Alvarez') => page.getByRole('textbox', { name: 'Your name' }).fill(name);

/** Returns the number of signatures that the service has stored. */
async function signatures(visitor: Visitor): Promise<number> {
  const answer = await askAs(visitor, 'employee', 'GET /docmgmt/api/people/documents/A10071/W1000');
  const all = recordsOf<WorkerDocumentRecord>(await answer.json());
  return all.find(({ baseName }) => baseName === agreement)?.signatureRecords?.length ?? 0;
}

test.each([
  ['a document', openAgreement, 'esign/apply', 'esign/confirm'],
  ['what somebody else has signed before', openAfterLuca, 'esign/apply', 'esign/confirm'],
  ['a tax form', openForm, 'sign-document', 'confirm-signature'],
])('of %s, a signature whose answer is lost is asked about, and goes out once', async (_what, open, apply, confirming) => {
  const visitor = await open();
  await type('  ');
  await expect.element(button('Confirm and save')).toBeDisabled();
  await type();
  visitor.loseNextAnswer(confirming);
  visitor.conditions.add({ address: confirming, status: 503, isDone: true, times: 2 });
  await confirm();
  await expect.element(page.getByText('We’re not sure whether your signature was saved')).toBeVisible();
  await expect.element(page.getByText('The document is signed.')).not.toBeInTheDocument();
  await button('Check again').click();
  await expect.element(page.getByText('The document is signed.').first()).toBeVisible();
  await expect.element(dialog).not.toBeInTheDocument();
  expect(visitor.bodiesSentTo(apply)).toHaveLength(1);
});

test('where no ticket has come nothing is signed, and what was typed goes out again', async () => {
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

test('whoever has left while their signature was on its way hears that it was not taken', async () => {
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

test('whoever comes back to their signature while it is on its way hears only that it was taken', async () => {
  const visitor = await openAgreement();
  await type();
  const letGo = visitor.holdNextAnswer('esign/apply');
  await confirm();
  await expect.poll(() => visitor.bodiesSentTo('esign/apply')).toHaveLength(1);
  leave();
  await expect.element(dialog).not.toBeInTheDocument();
  await waiting().getByRole('button').click();
  await button('Sign').click();
  await expect.element(dialog).toBeVisible();
  const tell = vi.spyOn(inject(INotificationService), 'displaySingleMessage');
  letGo();
  await expect.element(page.getByText('The document is signed.').first()).toBeVisible();
  expect(tell).not.toHaveBeenCalled();
});

test('where what somebody has signed is taken away again, they sign anew', async () => {
  const visitor = await openAgreement();
  await type();
  await confirm();
  await expect.element(dialog).not.toBeInTheDocument();
  const book = visitor.world.book('documents', 'A10071');
  book.delete(book.documents.find(({ baseName, weId }) => baseName === agreement && weId)!.id);
  await page.getByRole('link', { name: 'My documents' }).click();
  await waiting().getByRole('button').click();
  await button('Sign').click();
  await button('Type it instead').click();
  await type();
  await confirm();
  await expect.element(dialog).not.toBeInTheDocument();
  expect(await signatures(visitor)).toBe(1);
});

test('the cross and Escape sign nothing, and wait once it is confirmed', async () => {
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

test('whoever has signed in another window gets no place to sign again', async () => {
  const { conditions } = await openApplication(manifest, 'MY_DOCS', 'employee');
  await waiting().getByRole('button').click();
  conditions.add({ address: 'documents/metadata', body: { content: [{ ackDate: '2026-12-01T00:00:00.000Z' }] } });
  await button('Sign').click();
  await button('OK').click();
  await expect.element(dialog).not.toBeInTheDocument();
  await expect.element(button('Sign')).not.toBeInTheDocument();
});

test.each([
  ['withdrawn', { status: 410 }, 'This document no longer exists'],
  ['refused', { status: 400 }, 'Your signature wasn’t saved'],
  ['refused in an answer', { body: { errors: [{ description: 'Not today.' }] } }, 'Your signature wasn’t saved'],
])('a document that is %s says so', async (_what, condition, said) => {
  const visitor = await openAgreement();
  await type();
  visitor.conditions.add({ address: 'esign/confirm', ...condition, times: 1 });
  await confirm();
  await expect.element(page.getByText(said).first()).toBeVisible();
  expect(await signatures(visitor)).toBe(0);
});

test('a tax form is not signed where the service refuses without a word', async () => {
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
])('where the task is %s, whoever opens its form on a later day finds the one that they have signed', async (_task, verb) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { conditions } = await openForm();
  if (verb === 'Start') conditions.add({ address: '/complete', status: 503, times: 1 });
  await type('Ida Castellan');
  await confirm();
  await button('Finish').click();
  vi.setSystemTime(Date.now() + 3 * 86_400_000);
  await button(`${verb} Federal tax form (W-4)`).click();
  await expect.element(page.getByText('This form is signed')).toBeVisible();
  await button('Close').click();
  await button('View Federal tax form (W-4)').click();
  await expect.element(page.getByText('This form is signed')).toBeVisible();
});

test('whoever has signed a form in another window, in the other language, sees that one, and signs no second', async () => {
  const visitor = await openForm();
  const ask = async (address: string, sent: object) => {
    const answer = await askAs(visitor, 'hygienist', address.replace(' ', ' /partytax-rem/companies/A10150/workers/W1032/'), sent);
    return recordOf<{ docId: string; claimTicket: string }>(await answer.json())!;
  };
  const wanted = { templateType: 'W4', templateLanguage: 'es', allowMerge: true, templateStartDate: today() };
  const { docId } = await ask('POST generate-document', wanted);
  const { claimTicket } = await ask(`POST documents/${docId}/sign-document`, image);
  const whose = { caId: 'A10150', weId: 'W1032', currentTemplateType: 'W4' };
  await ask(`PATCH documents/${docId}/confirm-signature/${claimTicket}`, { ...whose, ...signature });

  await type('Ida Castellan');
  await confirm();
  await expect.element(page.getByText('This form is signed')).toBeVisible();
  await expect.element(page.getByText('1 of 2', { exact: true })).toBeVisible();
  // The only signature was sent from the other window.
  expect(visitor.bodiesSentTo('sign-document')).toHaveLength(1);
});

test.each([
  ['what is signed', openAgreement, agreement, 1],
  ['what somebody signs after somebody else', openAfterLuca, 'Key handover', 2],
] as const)('%s in another window while the dialog is open is not signed again', async (_what, open, name, order) => {
  const visitor = await open();
  const ask = requestSender(visitor)('employee');
  const book = visitor.world.book('documents', 'A10071');
  const { id } = book.documentNamed(name);
  const [applied] = await contentOf<AppliedSignature>(ask(`POST esign/apply/${id}?caid=A10071`, image));
  const { claimTicket, signedDocId } = applied!;
  await ask(`POST esign/confirm/${signedDocId || id}/${claimTicket}?caid=A10071`, confirmation('A10071', 'W1000', order));
  await type();
  await confirm();
  await expect.element(page.getByText('has already been signed').first()).toBeVisible();
  const signed = book.documents.findLast(({ baseName }) => baseName === name)!;
  expect(signed.signatureRecords).toHaveLength(order);
});

test('a form that its opener names is shown, and none is made', async () => {
  const visitor = await openApplication(manifest, 'ONBOARDING', 'hygienist');
  const whose = { caid: 'A10150', weid: 'W1032' };
  const template = { templateType: 'W4', templateLanguage: 'en', allowMerge: true, templateStartDate: '2026-12-24' };
  const made = await askAs(visitor, 'hygienist', 'POST /partytax-rem/companies/A10150/workers/W1032/generate-document', template);
  const { docId } = recordOf<{ docId: string }>(await made.json())!;
  const form = { currentTemplateType: 'W4', templateLanguage: 'en', previewOnly: true, modalTitle: 'documents.form.W4', docId } as const;
  await inject(DrawerManager).pushDrawer('vandrel.app.docmanagement.drawers.eSignModalDrawer', 'appDrawer', {
    incomingDrawerContext: { ...whose, ...form },
  });
  await expect.element(page.getByText('1 of 2', { exact: true })).toBeVisible();
  expect(visitor.bodiesSentTo('generate-document')).toHaveLength(1);
});

test('a name stands in one typeface: in handwriting, unless that lacks one of its letters', async () => {
  const fonts = await Promise.all(['Łukasz', 'Nguyễn'].map(async (name) => (await typefaceFor(name))(40)));
  expect(fonts).toEqual(['40px "Mr Dafoe"', expect.stringContaining('Georgia')]);
});

test.each([
  [false, []],
  [true, ['in progress', 'completed']],
])('where the switch for it is %s, the task of a form hears %j; the task is done all the same', async (isOn, heard) => {
  pageVariables.publish({ vandrelDynamic: { landing: { featureSwitches: { [switches.formTasks]: isOn } } } });
  const told: string[] = [];
  const items = inject(WorkertasksNotificationFactory).workertasksItemObservable();
  const listening = items.subscribe(({ item }) => told.push(item!['taskCompleted'] ? 'completed' : 'in progress'));
  onTestFinished(() => listening.unsubscribe());
  await openForm();
  await type('Ida Castellan');
  await confirm();
  await button('Finish').click();
  await expect.element(button('View Federal tax form (W-4)')).toBeVisible();
  expect(told).toEqual(heard);
});

test('a signature is drawn in black on white, also where the user’s own colors replace ours', async () => {
  const media = async (features: { name: string; value: string }[]) => {
    await cdp().send('Emulation.setEmulatedMedia', { features });
  };
  await openAgreement();
  await media([
    { name: 'forced-colors', value: 'active' },
    { name: 'prefers-color-scheme', value: 'dark' },
  ]);
  onTestFinished(() => media([]));
  await button('Draw it instead').click();
  const paper = page.getByRole('img', { name: 'Place for your signature' }).element().parentElement!;
  expect(getComputedStyle(paper).backgroundColor).toBe('rgb(255, 255, 255)');
});

test('on a phone on its side the buttons stand beside the place to sign, not out of sight below it', async () => {
  await openAgreement();
  await page.viewport(844, 390);
  const place = page.getByRole('textbox', { name: 'Your name' }).element().parentElement!.getBoundingClientRect();
  expect(button('Draw it instead').element().getBoundingClientRect().left).toBeGreaterThan(place.right);
});

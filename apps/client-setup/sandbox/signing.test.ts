import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { taskNames } from '../src/codes';
import type { DocumentTask } from '../src/signing/signing-service';
import { answerWithMessageIds } from './answer-with-message-ids';

const sandbox = sandboxPerTest('owner');

const pass = (seconds: number) => sandbox.world.advanceClock(seconds * 1000);
const ask = (address: string, sent?: object, username = 'owner') =>
  answerWithMessageIds(sandbox.ask(username, address, sent));
/**
 * Ends the signing on the signing service's page. Anyone with the link can open that page, so the
 * cookie doesn't matter.
 */
async function signerEnds(address: string, event: string): Promise<string | null> {
  const body = new FormData();
  body.set('event', event);
  const answer = await sandbox.fetch(address, {
    method: 'POST',
    body,
    headers: { cookie: 'SMSESSION=nobody' },
  });
  return answer.headers.get('location');
}

const caid = 'A10172';
const copl = `/onboarding-rem/copl/onboarding-clients/${caid}`;
const documents = `${copl}/document-tasks`;
const groups = '/user-registration-rem/user-registration-groups';
const submission = `/onboarding-rem/submission/${caid}`;
const account = '?cltAcctNbr=0172%206035';

const purchaser = { caid, authorizedSignatory: true, title: 'Owner', contactId: '10172-P1' };
const sam = {
  caid,
  authorizedSignatory: true,
  title: 'Partner',
  firstName: 'Sam',
  lastName: 'Rye',
  emailAddress: 'sam@example.com',
  phoneNumber: '6145550100',
};
const returnTo = 'https://portal.example/?lang=es#?app=CsoMsaApp';

/** The client accepts the terms and confirms its legal data. */
async function acceptTerms() {
  const { content } = await ask(`GET ${groups}/${caid}`);
  await ask(`PATCH ${groups}/${caid}/tou-ack/${content.id}`, { touAck: true });
  const address = {
    addressLine1: '4 Canyon Road',
    city: 'Boulder',
    countrySubdivision: 'CO',
    countryCodeISO: 'US',
    poBoxIndicator: false,
  };
  await ask(`PATCH ${groups}/${caid}/legal-information`, {
    caid,
    legalName: 'Copperleaf Studio',
    dbaName: '',
    address,
  });
  await ask(`PATCH ${groups}/groups/legal-information-complete`, { caid });
}
const statusesOf = (tasks: DocumentTask[]) =>
  tasks.map(({ details }) => details?.documentTaskDetails?.envelopeStatus);
async function loadStatuses() {
  const { content } = await ask(`GET ${documents}`);
  return statusesOf(content);
}
async function agreementStatus() {
  const [status] = await loadStatuses();
  return status;
}
const addressOf = async (id: string, username?: string) =>
  ask(`POST ${documents}/${id}/signing-address`, { returnTo }, username);
/** The signatory opens the agreement from the portal, and signs it or does something else. */
async function signAgreement(event = 'signing_complete') {
  const { content } = await addressOf('10172-D0');
  return signerEnds(content.url, event);
}
/** Returns the links in each email to this address. */
function linksTo(emailAddress: string): string[][] {
  const emails = sandbox.world.outbox.filter(({ to }) => to === emailAddress);
  return emails.map(({ text = '' }) => text.match(/\/sandbox\S+/g) ?? []);
}

async function loadTask(name: string) {
  const { content } = await ask(`GET ${copl}/progress`);
  const activities = content.templates.flatMap((template: any) => template.activities);
  const tasks = activities.flatMap((activity: any) => activity.tasks);
  return tasks.find((task: any) => task.name === name);
}
async function complete(name: string) {
  const { companyTaskId } = await loadTask(name);
  return ask(`PATCH ${copl}/company-tasks`, [
    { companyTaskId, patches: [{ op: 'replace', path: '/status', value: 'COMPLETED' }] },
  ]);
}

test('The client accepts the service agreement step by step, and staff can’t accept it for them', async () => {
  const loadGroup = async () => (await ask(`GET ${groups}/${caid}`)).content;
  const { id } = await loadGroup();
  expect(await ask(`POST ${copl}/signatory`, purchaser)).toMatchObject({
    status: 409,
    ids: ['SETUP331'],
  });
  expect(await ask(`PATCH ${groups}/groups/legal-information-complete`, { caid })).toMatchObject({
    status: 409,
  });
  expect(
    await ask(`PATCH ${groups}/${caid}/tou-ack/${id}`, { touAck: true }, 'staff'),
  ).toMatchObject({ status: 403 });
  expect(await loadGroup()).toMatchObject({ touAck: false });
  await acceptTerms();
  await ask(`POST ${copl}/signatory`, purchaser);
  expect(await loadGroup()).toMatchObject({
    signatorySelectionComplete: true,
    msaSigningComplete: false,
  });
  await ask(`PUT ${documents}`);
  expect(await signAgreement()).toMatch(
    /^\/\?lang=es&envelopeId=.+&signingEvent=signing_complete#\?app=CsoMsaApp$/,
  );
  expect(await loadGroup()).toMatchObject({ msaSigningComplete: false });
  pass(4);
  expect(await loadGroup()).toMatchObject({ msaSigningComplete: true });
  expect(await ask(`GET ${groups}/A10170`)).toMatchObject({ status: 404 });
});

test('The owner signs the agreement, her partner signs the rest by email, and staff resend what failed', async () => {
  await acceptTerms();
  await ask(`POST ${copl}/signatory`, purchaser);
  await ask(`PUT ${documents}`);
  await signAgreement();
  // The signatory can be changed right after signing, because the service hasn't been notified of
  // the signature yet.
  expect(await ask(`POST ${copl}/signatory`, sam)).toMatchObject({ status: 204 });
  await complete(taskNames.signatory);
  const taskIds = ['10172-D1', '10172-D2'];
  expect(await ask(`PATCH ${documents}`, { taskIds })).toMatchObject({ status: 200 });
  await complete(taskNames.documents);
  await Promise.all([1, 2, 3].map(() => ask(`PUT ${documents}`)));
  pass(4);
  expect(await loadStatuses()).toEqual(['COMPLETED', 'SENT', 'SENT', undefined]);
  expect(await addressOf('10172-D1')).toMatchObject({ status: 403 });
  expect(await complete(taskNames.serviceAgreement)).toMatchObject({
    status: 409,
    ids: ['SETUP334'],
  });

  const emails = linksTo('sam@example.com');
  expect(emails).toHaveLength(1);
  const links = emails[0]!;
  expect(links).toHaveLength(2);
  for (const link of links) await signerEnds(link, 'signing_complete');
  expect(await ask(`POST ${submission}${account}`, {})).toMatchObject({ status: 409 });
  pass(4);
  for (const name of [taskNames.serviceAgreement, taskNames.recommended])
    expect(await complete(name)).toMatchObject({ status: 204 });
  expect(await complete(taskNames.submit)).toMatchObject({ status: 409 });

  expect(await ask(`POST ${submission}${account}`, {}, 'staff')).toMatchObject({ status: 403 });
  expect(await ask(`POST ${submission}${account}`, { hasPriorWages: true })).toMatchObject({
    overallStatus: 'PENDING',
  });
  expect(await loadTask(taskNames.submit)).toMatchObject({
    isOnHold: true,
    onHoldDescription: 'SUBMIT_SUCCESS',
  });
  pass(6);
  const failed = {
    overallStatus: 'FAILED',
    errors: [{ errorCode: 'SETUP341' }],
    hasPriorWages: true,
  };
  expect(await ask(`GET ${submission}${account}`)).toMatchObject(failed);
  expect(await loadTask(taskNames.submit)).toMatchObject({ onHoldDescription: 'SUBMIT_FAIL' });
  expect(await ask(`POST ${submission}/completion`, {}, 'staff')).toMatchObject({ status: 409 });
  const repeated = await ask(`POST ${submission}${account}`, { hasPriorWages: true }, 'staff');
  expect(repeated).toEqual({
    status: 200,
    ids: [],
    overallStatus: 'SUCCESS',
    hasPriorWages: true,
    isCompletionDue: true,
  });
  await ask(`POST ${submission}/completion`, {}, 'staff');
  expect((await ask(`GET ${copl}/progress`)).content.templates.at(-1).status).toBe('COMPLETED');
  const filed = sandbox.world.book('documents', caid).documents.map(({ baseName }) => baseName);
  expect(filed).toEqual(['Service agreement', 'Colorado: tax payments', 'Colorado: paper checks']);
});

test('A signer who fails the identity check can’t sign until the firm has resolved it', async () => {
  await acceptTerms();
  await ask(`POST ${copl}/signatory`, purchaser);
  await ask(`PUT ${documents}`);
  const loadMessages = async () =>
    (await ask(`GET ${copl}/support-messages?type=SIGN_DOCUMENTS_KBA_FAILURE`)).content;
  expect(await loadMessages()).toEqual([]);
  await signAgreement('id_check_failed');
  pass(4);
  expect(await loadStatuses()).toContain('AUTHENTICATION_FAILED');
  expect(await loadMessages()).toMatchObject([{ status: 'ACTIVE' }]);
  expect(await loadTask(taskNames.serviceAgreement)).toMatchObject({
    onHoldDescription: 'KBA_PAUSE',
  });
  await ask(`POST ${documents}/invitations`, { taskIds: ['10172-D0'] });
  expect(await addressOf('10172-D0')).toMatchObject({ status: 409, ids: ['SETUP335'] });
  pass(120);
  expect(await loadMessages()).not.toContainEqual(expect.objectContaining({ status: 'ACTIVE' }));
  expect(await loadTask(taskNames.serviceAgreement)).toMatchObject({ isOnHold: false });
  await signAgreement();
  pass(4);
  expect(await loadStatuses()).toContain('COMPLETED');
});

test('A signing link expires when the signatory changes, and a signer who declined is asked again', async () => {
  await acceptTerms();
  await ask(`POST ${copl}/signatory`, { ...purchaser, contactId: '10172-C1' });
  await ask(`PUT ${documents}`);
  const [[formerLink] = []] = linksTo('ilse.vandermeer@example.com');
  await ask(`POST ${copl}/signatory`, sam);
  await ask(`PUT ${documents}`);
  await signerEnds(formerLink!, 'signing_complete');
  pass(4);
  expect(await agreementStatus()).toBe('SENT');

  const [[firstLink] = []] = linksTo('sam@example.com');
  await signerEnds(firstLink!, 'decline');
  pass(4);
  await ask(`PUT ${documents}`);
  expect(await agreementStatus()).toBe('DECLINED');
  await ask(`POST ${documents}/invitations`, { taskIds: ['10172-D0'] });
  const [, [secondLink] = []] = linksTo('sam@example.com');
  await signerEnds(secondLink!, 'signing_complete');
  pass(4);
  expect(await agreementStatus()).toBe('COMPLETED');
});

test.each<
  [what: string, address: string, sent: object | undefined, username: string, refused: object]
>([
  ['another’s company', `GET ${documents}`, undefined, 'admin', { status: 403 }],
  ['an employee', `GET ${copl}/signatory`, undefined, 'employee', { status: 403 }],
  [
    'an unknown document',
    `PATCH ${documents}`,
    { taskIds: ['10170-D1'] },
    'owner',
    { status: 400 },
  ],
  [
    'another company’s signatory',
    `POST ${copl}/signatory`,
    { ...purchaser, caid: 'A10170' },
    'owner',
    { status: 400 },
  ],
  [
    'an unknown contact',
    `POST ${copl}/signatory`,
    { ...purchaser, contactId: '10170-P1' },
    'owner',
    { status: 400 },
  ],
  [
    'no email address',
    `POST ${copl}/signatory`,
    { ...sam, emailAddress: 'sam' },
    'owner',
    { status: 422, ids: ['SETUP333'] },
  ],
  ['nobody to sign', `PUT ${documents}`, undefined, 'owner', { status: 409, ids: ['SETUP332'] }],
  [
    'another’s account',
    `GET ${submission}?cltAcctNbr=0170%206013`,
    undefined,
    'owner',
    { status: 400 },
  ],
  [
    'coverage from no day',
    `POST ${copl}/policy-coverage`,
    { state: 'Colorado', isAccepted: true },
    'owner',
    { status: 400 },
  ],
])('The service refuses a signing request: %s', async (_what, address, sent, username, refused) => {
  await acceptTerms();
  expect(await ask(address, sent, username)).toMatchObject(refused);
});

test('A company with people in many states gets 40 kinds of documents to sign', async () => {
  const { content } = await ask(
    'GET /onboarding-rem/copl/onboarding-clients/A10171/document-tasks?onlySelected=false',
  );
  expect(new Set(content.map(({ type }: DocumentTask) => type)).size).toBe(40);
});

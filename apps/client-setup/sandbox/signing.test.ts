import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { taskNames } from '../src/codes';
import type { DocumentTask } from '../src/signing/signing-service';
import { answerWithMessageIds } from './answer-with-message-ids';

const sandbox = sandboxPerTest('owner');

const later = (seconds: number) => sandbox.world.advanceClock(seconds * 1000);
const ask = (address: string, sent?: object, username = 'owner') =>
  answerWithMessageIds(sandbox.ask(username, address, sent));
/**
 * Ends the signing on the signing service's page. Anyone with the link can open that page, so the
 * cookie doesn't matter.
 */
async function end(address: string, event: string): Promise<string | null> {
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
const ofClient = '?cltAcctNbr=0172%206035';

const purchaser = { caid, authorizedSignatory: true, title: 'Owner', contactId: '10172-P1' };
const { contactId: _contactId, ...anybody } = purchaser;
const sam = {
  ...anybody,
  title: 'Partner',
  firstName: 'Sam',
  lastName: 'Rye',
  emailAddress: 'sam@example.com',
  phoneNumber: '6145550100',
};
const returnTo = 'https://portal.example/?lang=es#?app=CsoMsaApp';

async function agree() {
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
const statuses = (all: DocumentTask[]) =>
  all.map(({ details }) => details?.documentTaskDetails?.envelopeStatus);
const current = async () => statuses((await ask(`GET ${documents}`)).content);
const addressOf = async (id: string, username?: string) =>
  ask(`POST ${documents}/${id}/signing-address`, { returnTo }, username);
const sign = async (event = 'signing_complete') =>
  end((await addressOf('10172-D0')).content.url, event);
const linksTo = (email: string) =>
  sandbox.world.outbox
    .filter(({ to }) => to === email)
    .map(({ text = '' }) => text.match(/\/sandbox\S+/g) ?? []);

const taskCalled = async (name: string) => {
  const { content } = await ask(`GET ${copl}/progress`);
  return content.templates
    .flatMap((one: any) => one.activities.flatMap((activity: any) => activity.tasks))
    .find((one: any) => one.name === name);
};
async function complete(name: string) {
  const { companyTaskId } = await taskCalled(name);
  return ask(`PATCH ${copl}/company-tasks`, [
    { companyTaskId, patches: [{ op: 'replace', path: '/status', value: 'COMPLETED' }] },
  ]);
}

test('The client accepts the service agreement step by step, and staff can’t accept it for them', async () => {
  const group = async () => (await ask(`GET ${groups}/${caid}`)).content;
  const { id } = await group();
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
  expect((await group()).touAck).toBe(false);
  await agree();
  await ask(`POST ${copl}/signatory`, purchaser);
  expect(await group()).toMatchObject({
    signatorySelectionComplete: true,
    msaSigningComplete: false,
  });
  await ask(`PUT ${documents}`);
  expect(await sign()).toMatch(
    /^\/\?lang=es&envelopeId=.+&signingEvent=signing_complete#\?app=CsoMsaApp$/,
  );
  expect((await group()).msaSigningComplete).toBe(false);
  later(4);
  expect((await group()).msaSigningComplete).toBe(true);
  expect(await ask(`GET ${groups}/A10170`)).toMatchObject({ status: 404 });
});

test('The owner signs the agreement, her partner signs the rest by email, and staff resend what failed', async () => {
  await agree();
  await ask(`POST ${copl}/signatory`, purchaser);
  await ask(`PUT ${documents}`);
  await sign();
  // The signatory can be changed right after signing, because the service hasn't been notified of
  // the signature yet.
  expect(await ask(`POST ${copl}/signatory`, sam)).toMatchObject({ status: 204 });
  await complete(taskNames.signatory);
  const { content: all } = await ask(`GET ${documents}`);
  expect(
    await ask(`PATCH ${documents}`, {
      taskIds: all.slice(1, 3).map((one: DocumentTask) => one.id),
    }),
  ).toMatchObject({ status: 200 });
  await complete(taskNames.documents);
  await Promise.all([1, 2, 3].map(() => ask(`PUT ${documents}`)));
  later(4);
  expect(await current()).toEqual(['COMPLETED', 'SENT', 'SENT', undefined]);
  expect(await addressOf('10172-D1')).toMatchObject({ status: 403 });
  expect(await complete(taskNames.serviceAgreement)).toMatchObject({
    status: 409,
    ids: ['SETUP334'],
  });

  const [links = [], ...more] = linksTo('sam@example.com');
  expect(links).toHaveLength(2);
  expect(more).toEqual([]);
  for (const link of links) await end(link, 'signing_complete');
  expect(await ask(`POST ${submission}${ofClient}`, {})).toMatchObject({ status: 409 });
  later(4);
  for (const name of [taskNames.serviceAgreement, taskNames.recommended])
    expect(await complete(name)).toMatchObject({ status: 204 });
  expect(await complete(taskNames.submit)).toMatchObject({ status: 409 });

  expect(await ask(`POST ${submission}${ofClient}`, {}, 'staff')).toMatchObject({ status: 403 });
  expect(await ask(`POST ${submission}${ofClient}`, { hasPriorWages: true })).toMatchObject({
    overallStatus: 'PENDING',
  });
  expect(await taskCalled(taskNames.submit)).toMatchObject({
    isOnHold: true,
    onHoldDescription: 'SUBMIT_SUCCESS',
  });
  later(6);
  const failed = {
    overallStatus: 'FAILED',
    errors: [{ errorCode: 'SETUP341' }],
    hasPriorWages: true,
  };
  expect(await ask(`GET ${submission}${ofClient}`)).toMatchObject(failed);
  expect(await taskCalled(taskNames.submit)).toMatchObject({ onHoldDescription: 'SUBMIT_FAIL' });
  expect(await ask(`POST ${submission}/completion`, {}, 'staff')).toMatchObject({ status: 409 });
  const repeated = await ask(`POST ${submission}${ofClient}`, { hasPriorWages: true }, 'staff');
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
  await agree();
  await ask(`POST ${copl}/signatory`, purchaser);
  await ask(`PUT ${documents}`);
  const messages = async () =>
    (await ask(`GET ${copl}/support-messages?type=SIGN_DOCUMENTS_KBA_FAILURE`)).content;
  expect(await messages()).toEqual([]);
  await sign('id_check_failed');
  later(4);
  expect(await current()).toContain('AUTHENTICATION_FAILED');
  expect(await messages()).toMatchObject([{ status: 'ACTIVE' }]);
  expect(await taskCalled(taskNames.serviceAgreement)).toMatchObject({
    onHoldDescription: 'KBA_PAUSE',
  });
  await ask(`POST ${documents}/invitations`, { taskIds: ['10172-D0'] });
  expect(await addressOf('10172-D0')).toMatchObject({ status: 409, ids: ['SETUP335'] });
  later(120);
  expect(await messages()).not.toContainEqual(expect.objectContaining({ status: 'ACTIVE' }));
  expect(await taskCalled(taskNames.serviceAgreement)).toMatchObject({ isOnHold: false });
  await sign();
  later(4);
  expect(await current()).toContain('COMPLETED');
});

test('A signing link expires when the signatory changes, and a signer who declined is asked again', async () => {
  await agree();
  await ask(`POST ${copl}/signatory`, { ...anybody, contactId: '10172-C1' });
  await ask(`PUT ${documents}`);
  const [[first] = []] = linksTo('ilse.vandermeer@example.com');
  await ask(`POST ${copl}/signatory`, sam);
  await ask(`PUT ${documents}`);
  await end(first, 'signing_complete');
  later(4);
  expect((await current())[0]).toBe('SENT');

  await end(linksTo('sam@example.com')[0]![0], 'decline');
  later(4);
  await ask(`PUT ${documents}`);
  expect((await current())[0]).toBe('DECLINED');
  await ask(`POST ${documents}/invitations`, { taskIds: ['10172-D0'] });
  await end(linksTo('sam@example.com')[1]![0], 'signing_complete');
  later(4);
  expect((await current())[0]).toBe('COMPLETED');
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
  await agree();
  expect(await ask(address, sent, username)).toMatchObject(refused);
});

test('A company with people in many states gets 40 kinds of documents to sign', async () => {
  const { content } = await ask(
    'GET /onboarding-rem/copl/onboarding-clients/A10171/document-tasks?onlySelected=false',
  );
  expect(new Set(content.map(({ type }: DocumentTask) => type)).size).toBe(40);
});

import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { taskNames } from '../src/codes';
import type { DocumentTask } from '../src/signing/signing-service';
import { answerWithMessageIds } from './answer-with-message-ids';

const sandbox = sandboxPerTest('owner');

const passSeconds = (seconds: number) => sandbox.world.advanceClock(seconds * 1000);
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
const clientPath = `/onboarding-rem/copl/onboarding-clients/${caid}`;
const documentsPath = `${clientPath}/document-tasks`;
const groupsPath = '/user-registration-rem/user-registration-groups';
const submissionPath = `/onboarding-rem/submission/${caid}`;
const accountQuery = '?cltAcctNbr=0172%206035';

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
  const { content } = await ask(`GET ${groupsPath}/${caid}`);
  await ask(`PATCH ${groupsPath}/${caid}/tou-ack/${content.id}`, { touAck: true });
  const address = {
    addressLine1: '4 Canyon Road',
    city: 'Boulder',
    countrySubdivision: 'CO',
    countryCodeISO: 'US',
    poBoxIndicator: false,
  };
  await ask(`PATCH ${groupsPath}/${caid}/legal-information`, {
    caid,
    legalName: 'Copperleaf Studio',
    dbaName: '',
    address,
  });
  await ask(`PATCH ${groupsPath}/groups/legal-information-complete`, { caid });
}
const statusesOf = (tasks: DocumentTask[]) =>
  tasks.map(({ details }) => details?.documentTaskDetails?.envelopeStatus);
async function loadStatuses() {
  const { content } = await ask(`GET ${documentsPath}`);
  return statusesOf(content);
}
async function agreementStatus() {
  const [status] = await loadStatuses();
  return status;
}
const askForSigningAddress = async (id: string, username?: string) =>
  ask(`POST ${documentsPath}/${id}/signing-address`, { returnTo }, username);
/** The signatory opens the agreement from the portal, and signs it or does something else. */
async function signAgreement(event = 'signing_complete') {
  const { content } = await askForSigningAddress('10172-D0');
  return signerEnds(content.url, event);
}
/** Returns the links in each email to this address. */
function linksTo(emailAddress: string): string[][] {
  const emails = sandbox.world.outbox.filter(({ to }) => to === emailAddress);
  return emails.map(({ text = '' }) => text.match(/\/sandbox\S+/g) ?? []);
}

async function loadTask(name: string) {
  const { content } = await ask(`GET ${clientPath}/progress`);
  const activities = content.templates.flatMap((template: any) => template.activities);
  const tasks = activities.flatMap((activity: any) => activity.tasks);
  return tasks.find((task: any) => task.name === name);
}
async function complete(name: string) {
  const { companyTaskId } = await loadTask(name);
  return ask(`PATCH ${clientPath}/company-tasks`, [
    { companyTaskId, patches: [{ op: 'replace', path: '/status', value: 'COMPLETED' }] },
  ]);
}

test('The client accepts the service agreement step by step, and staff can’t accept it for them', async () => {
  const loadGroup = async () => (await ask(`GET ${groupsPath}/${caid}`)).content;
  const { id } = await loadGroup();
  expect(await ask(`POST ${clientPath}/signatory`, purchaser)).toMatchObject({
    status: 409,
    ids: ['SETUP331'],
  });
  expect(
    await ask(`PATCH ${groupsPath}/groups/legal-information-complete`, { caid }),
  ).toMatchObject({
    status: 409,
  });
  expect(
    await ask(`PATCH ${groupsPath}/${caid}/tou-ack/${id}`, { touAck: true }, 'staff'),
  ).toMatchObject({ status: 403 });
  expect(await loadGroup()).toMatchObject({ touAck: false });
  await acceptTerms();
  await ask(`POST ${clientPath}/signatory`, purchaser);
  expect(await loadGroup()).toMatchObject({
    signatorySelectionComplete: true,
    msaSigningComplete: false,
  });
  await ask(`PUT ${documentsPath}`);
  expect(await signAgreement()).toMatch(
    /^\/\?lang=es&envelopeId=.+&signingEvent=signing_complete#\?app=CsoMsaApp$/,
  );
  expect(await loadGroup()).toMatchObject({ msaSigningComplete: false });
  passSeconds(4);
  expect(await loadGroup()).toMatchObject({ msaSigningComplete: true });
  expect(await ask(`GET ${groupsPath}/A10170`)).toMatchObject({ status: 404 });
});

test('The owner signs the agreement, her partner signs the rest by email, and staff resend what failed', async () => {
  await acceptTerms();
  await ask(`POST ${clientPath}/signatory`, purchaser);
  await ask(`PUT ${documentsPath}`);
  await signAgreement();
  // The signatory can be changed right after signing, because the service hasn't been notified of
  // the signature yet.
  expect(await ask(`POST ${clientPath}/signatory`, sam)).toMatchObject({ status: 204 });
  await complete(taskNames.signatory);
  const taskIds = ['10172-D1', '10172-D2'];
  expect(await ask(`PATCH ${documentsPath}`, { taskIds })).toMatchObject({ status: 200 });
  await complete(taskNames.documents);
  await Promise.all([1, 2, 3].map(() => ask(`PUT ${documentsPath}`)));
  passSeconds(4);
  expect(await loadStatuses()).toEqual(['COMPLETED', 'SENT', 'SENT', undefined]);
  expect(await askForSigningAddress('10172-D1')).toMatchObject({ status: 403 });
  expect(await complete(taskNames.serviceAgreement)).toMatchObject({
    status: 409,
    ids: ['SETUP334'],
  });

  const emails = linksTo('sam@example.com');
  expect(emails).toHaveLength(1);
  const links = emails[0]!;
  expect(links).toHaveLength(2);
  for (const link of links) await signerEnds(link, 'signing_complete');
  expect(await ask(`POST ${submissionPath}${accountQuery}`, {})).toMatchObject({ status: 409 });
  passSeconds(4);
  for (const name of [taskNames.serviceAgreement, taskNames.recommended])
    expect(await complete(name)).toMatchObject({ status: 204 });
  expect(await complete(taskNames.submit)).toMatchObject({ status: 409 });

  expect(await ask(`POST ${submissionPath}${accountQuery}`, {}, 'staff')).toMatchObject({
    status: 403,
  });
  expect(await ask(`POST ${submissionPath}${accountQuery}`, { hasPriorWages: true })).toMatchObject(
    {
      overallStatus: 'PENDING',
    },
  );
  expect(await loadTask(taskNames.submit)).toMatchObject({
    isOnHold: true,
    onHoldDescription: 'SUBMIT_SUCCESS',
  });
  passSeconds(6);
  const failed = {
    overallStatus: 'FAILED',
    errors: [{ errorCode: 'SETUP341' }],
    hasPriorWages: true,
  };
  expect(await ask(`GET ${submissionPath}${accountQuery}`)).toMatchObject(failed);
  expect(await loadTask(taskNames.submit)).toMatchObject({ onHoldDescription: 'SUBMIT_FAIL' });
  expect(await ask(`POST ${submissionPath}/completion`, {}, 'staff')).toMatchObject({
    status: 409,
  });
  const repeated = await ask(
    `POST ${submissionPath}${accountQuery}`,
    { hasPriorWages: true },
    'staff',
  );
  expect(repeated).toEqual({
    status: 200,
    ids: [],
    overallStatus: 'SUCCESS',
    hasPriorWages: true,
    isCompletionDue: true,
  });
  await ask(`POST ${submissionPath}/completion`, {}, 'staff');
  expect((await ask(`GET ${clientPath}/progress`)).content.templates.at(-1).status).toBe(
    'COMPLETED',
  );
  const filed = sandbox.world.book('documents', caid).documents.map(({ baseName }) => baseName);
  expect(filed).toEqual(['Service agreement', 'Colorado: tax payments', 'Colorado: paper checks']);
});

test('A signer who fails the identity check can’t sign until the firm has resolved it', async () => {
  await acceptTerms();
  await ask(`POST ${clientPath}/signatory`, purchaser);
  await ask(`PUT ${documentsPath}`);
  const loadMessages = async () =>
    (await ask(`GET ${clientPath}/support-messages?type=SIGN_DOCUMENTS_KBA_FAILURE`)).content;
  expect(await loadMessages()).toEqual([]);
  await signAgreement('id_check_failed');
  passSeconds(4);
  expect(await loadStatuses()).toContain('AUTHENTICATION_FAILED');
  expect(await loadMessages()).toMatchObject([{ status: 'ACTIVE' }]);
  expect(await loadTask(taskNames.serviceAgreement)).toMatchObject({
    onHoldDescription: 'KBA_PAUSE',
  });
  await ask(`POST ${documentsPath}/invitations`, { taskIds: ['10172-D0'] });
  expect(await askForSigningAddress('10172-D0')).toMatchObject({ status: 409, ids: ['SETUP335'] });
  passSeconds(120);
  expect(await loadMessages()).not.toContainEqual(expect.objectContaining({ status: 'ACTIVE' }));
  expect(await loadTask(taskNames.serviceAgreement)).toMatchObject({ isOnHold: false });
  await signAgreement();
  passSeconds(4);
  expect(await loadStatuses()).toContain('COMPLETED');
});

test('A signing link expires when the signatory changes, and a signer who declined is asked again', async () => {
  await acceptTerms();
  await ask(`POST ${clientPath}/signatory`, { ...purchaser, contactId: '10172-C1' });
  await ask(`PUT ${documentsPath}`);
  const [[formerLink] = []] = linksTo('ilse.vandermeer@example.com');
  await ask(`POST ${clientPath}/signatory`, sam);
  await ask(`PUT ${documentsPath}`);
  await signerEnds(formerLink!, 'signing_complete');
  passSeconds(4);
  expect(await agreementStatus()).toBe('SENT');

  const [[firstLink] = []] = linksTo('sam@example.com');
  await signerEnds(firstLink!, 'decline');
  passSeconds(4);
  await ask(`PUT ${documentsPath}`);
  expect(await agreementStatus()).toBe('DECLINED');
  await ask(`POST ${documentsPath}/invitations`, { taskIds: ['10172-D0'] });
  const [, [secondLink] = []] = linksTo('sam@example.com');
  await signerEnds(secondLink!, 'signing_complete');
  passSeconds(4);
  expect(await agreementStatus()).toBe('COMPLETED');
});

test.each<{
  reason: string;
  address: string;
  body: object | undefined;
  username: string;
  refusal: object;
}>([
  {
    reason: 'the user belongs to another company',
    address: `GET ${documentsPath}`,
    body: undefined,
    username: 'admin',
    refusal: { status: 403 },
  },
  {
    reason: 'the user is an employee',
    address: `GET ${clientPath}/signatory`,
    body: undefined,
    username: 'employee',
    refusal: { status: 403 },
  },
  {
    reason: 'the document is unknown',
    address: `PATCH ${documentsPath}`,
    body: { taskIds: ['10170-D1'] },
    username: 'owner',
    refusal: { status: 400 },
  },
  {
    reason: 'the signatory is sent for another company',
    address: `POST ${clientPath}/signatory`,
    body: { ...purchaser, caid: 'A10170' },
    username: 'owner',
    refusal: { status: 400 },
  },
  {
    reason: 'the contact is unknown',
    address: `POST ${clientPath}/signatory`,
    body: { ...purchaser, contactId: '10170-P1' },
    username: 'owner',
    refusal: { status: 400 },
  },
  {
    reason: 'the email address is invalid',
    address: `POST ${clientPath}/signatory`,
    body: { ...sam, emailAddress: 'sam' },
    username: 'owner',
    refusal: { status: 422, ids: ['SETUP333'] },
  },
  {
    reason: 'there is no signatory yet',
    address: `PUT ${documentsPath}`,
    body: undefined,
    username: 'owner',
    refusal: { status: 409, ids: ['SETUP332'] },
  },
  {
    reason: 'the account number belongs to another company',
    address: `GET ${submissionPath}?cltAcctNbr=0170%206013`,
    body: undefined,
    username: 'owner',
    refusal: { status: 400 },
  },
  {
    reason: 'the coverage has no start date',
    address: `POST ${clientPath}/policy-coverage`,
    body: { state: 'Colorado', isAccepted: true },
    username: 'owner',
    refusal: { status: 400 },
  },
])(
  'The service refuses a signing request if $reason',
  async ({ address, body, username, refusal }) => {
    await acceptTerms();
    expect(await ask(address, body, username)).toMatchObject(refusal);
  },
);

test('A company with people in many states gets 40 kinds of documents to sign', async () => {
  const { content } = await ask(
    'GET /onboarding-rem/copl/onboarding-clients/A10171/document-tasks?onlySelected=false',
  );
  expect(new Set(content.map(({ type }: DocumentTask) => type)).size).toBe(40);
});

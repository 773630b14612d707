import { type Envelope, envelopeStateOf } from '@vandrel/company/envelopes';
import { taxService } from '@vandrel/company/taxes';
import { recordsOf } from '@vandrel/framework/answers';
import { httpStatusOf } from '@vandrel/framework/errors';
import { askAs, signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { taxAgencies } from '../src/shared/agency-client';
import { enrolmentStatuses, enrolmentSteps } from '../src/shared/agency-records';

const caid = 'A10071';
const ohio = { caid, agencyId: 'OH-TAX' };
const newYork = { caid, agencyId: 'NY-TAX' };
const labor = { caid, agencyId: 'NY-UI' };
const cole = { contactId: '10071-C2', ueid: 'guid-cbennett-bennett' };
const edith = { contactId: '10071-C3', name: 'Edith Finch', email: 'edith.finch@example.com' };
const returnTo = 'https://portal.example/?qel=taxes#step';

/** Returns the error's status and the id of its message. Both are `undefined` after a success. */
const refusalOf = async (answer: PromiseLike<unknown>) => {
  const error: any = await answer.then(
    () => undefined,
    (cause) => cause,
  );
  const status = httpStatusOf(error);
  return { status, messageId: error?.causedBy?.data?.messages?.[0]?.messageId };
};
const statesOf = (envelopes: readonly Envelope[] = []) =>
  envelopes.map((envelope) => envelopeStateOf(envelope));
const idsOf = (envelopes: readonly Envelope[]) => envelopes.map(({ envelopeId }) => envelopeId);

function openSandbox() {
  const page = signInToSandbox('admin');
  const { world } = page;
  return {
    ...page,
    waitSeconds: (seconds: number) => world.advanceClock(seconds * 1000),
    sendAs: async (username: string, address: string, sent?: object) => {
      const answer = await askAs(
        page,
        username,
        address.replace(' ', ` /companytaxes-rem/company/${caid}/agencies`),
        sent,
      );
      return { status: answer.status, data: await answer.json().catch(() => undefined) };
    },
    /** Posts an event to the page of the signing service, as a user does by clicking. */
    sign: async (address: string, event: string) => {
      const body = new FormData();
      body.set('event', event);
      return page.fetch(address, { method: 'POST', body });
    },
    linkTo: (email: string) => {
      const { text = '' } = world.outbox.findLast(({ to }) => to === email)!;
      return /\/sandbox\S+/.exec(text)?.[0] ?? '';
    },
  };
}
const enrol = async (agency: typeof ohio, number: string) => {
  await taxAgencies.saveNumber(agency, { taxpayerIdNumber: number });
  await taxAgencies.enrol(agency, { currentStep: enrolmentSteps.signatory, isAuthorized: true });
};

test('A tax ID has to match the agency’s format, and also changes in the company settings', async () => {
  openSandbox();
  const inSettings = async () => {
    const { stateAndLocalTaxes = [] } = await taxService.loadClientTaxSummaryData(
      { caid },
      { asOfDate: null },
    );
    const taxes = stateAndLocalTaxes.flatMap(({ state }) => state?.taxList ?? []);
    return Object.fromEntries(taxes.map(({ taxId, taxpayerId }) => [taxId, taxpayerId?.number]));
  };
  for (const taxpayerIdNumber of ['', '12-34567', '12-345678A', '123-456789']) {
    const refusal = await refusalOf(taxAgencies.saveNumber(ohio, { taxpayerIdNumber }));
    expect(refusal).toEqual({ status: 422, messageId: 'TAXES306' });
  }
  await taxAgencies.saveNumber(ohio, { taxpayerIdNumber: ' 12-3456789 ' });
  expect(await taxAgencies.one(ohio)).toMatchObject({ taxpayerIdNumber: '12-3456789' });
  expect(await inSettings()).toMatchObject({ 'OH-1': '12-3456789' });

  const taxInfoGroup = (await taxService.loadClientTaxDetailData({ caid }, { pkList: ['OH-1'] }))!;
  const [incomeTax] = [taxInfoGroup.stateTaxInfoGroup!['stateIncomeTax']!].flat();
  incomeTax!.taxpayerId = { number: '987654321' };
  await taxService.saveClientTaxes({ caid }, { taxInfoGroup });
  expect(await taxAgencies.one(ohio)).toMatchObject({ taxpayerIdNumber: '987654321' });
  await taxAgencies.deleteNumber(ohio);
  expect(await taxAgencies.one(ohio)).not.toHaveProperty('taxpayerIdNumber');
  expect(await inSettings()).toMatchObject({ 'OH-1': 'Missing' });

  expect(await inSettings()).not.toHaveProperty('NY-2');
  await taxAgencies.applied(labor, { appliedFor: 'PENDING_MID_DESK' });
  expect(await taxAgencies.one(labor)).toMatchObject({ appliedFor: 'PENDING_MID_DESK' });
  await taxAgencies.saveNumber(labor, { taxpayerIdNumber: 'K-104-556677' });
  expect(await taxAgencies.one(labor)).not.toHaveProperty('appliedFor');
  expect(await inSettings()).toMatchObject({ 'NY-1': 'Missing', 'NY-2': 'K-104-556677' });
});

test('An agency is paid only after authorization, and after the named signer has signed', async () => {
  const { sendAs, waitSeconds, sign, world } = openSandbox();
  const status = async () => {
    const { fiskon } = await taxAgencies.one(newYork);
    return fiskon?.status;
  };
  expect(await status()).toBeUndefined();
  const enrolling = taxAgencies.enrol(newYork, { currentStep: enrolmentSteps.authorization });
  expect(await refusalOf(enrolling)).toEqual({ status: 422, messageId: 'TAXES308' });
  await enrol(newYork, '21-0455667');
  expect(await status()).toBe('USER_ADMIN_ACTION_REQUIRED');

  await Promise.all([1, 2, 3].map(() => taxAgencies.makeDocuments(newYork, { signatory: cole })));
  const envelopes = await taxAgencies.envelopes(newYork);
  expect(statesOf(envelopes)).toEqual(['unsigned', 'unsigned']);
  expect(world.outbox.filter(({ to }) => to === 'cole.bennett@example.com')).toHaveLength(2);

  const signingRequest = { envelopeIds: idsOf(envelopes), returnTo };
  expect(await refusalOf(taxAgencies.signingUrls(newYork, signingRequest))).toMatchObject({
    status: 403,
  });
  const { data } = await sendAs('cbennett', 'POST /NY-TAX/envelopes/signingUrls', signingRequest);
  const [first, second] = recordsOf<any>(data);
  const back = await sign(first.signingUrl, 'signing_complete');
  expect(back.status).toBe(303);
  expect(back.headers.get('location')).toEqual(
    `/?qel=taxes&envelopeId=${first.envelopeId}&signingEvent=signing_complete#step`,
  );
  expect(statesOf(await taxAgencies.envelopes(newYork))).toEqual(['unsigned', 'unsigned']);
  waitSeconds(4);
  expect(statesOf(await taxAgencies.envelopes(newYork))).toEqual(['signed', 'unsigned']);
  expect(await status()).toBe('USER_ADMIN_ACTION_REQUIRED');
  // A signed document can't be declined any more.
  await sign(first.signingUrl, 'decline');
  await sign(second.signingUrl, 'signing_complete');
  waitSeconds(4);
  expect(await status()).toBe('VANDREL_APPROVAL_NEEDED');
  await taxAgencies.makeDocuments(newYork, { signatory: cole });
  expect(idsOf(await taxAgencies.envelopes(newYork))).toEqual(signingRequest.envelopeIds);
  waitSeconds(24 * 60 * 60);
  expect(await status()).toBe('ACTIVE');
  await taxAgencies.decline(newYork, { envelopeIds: signingRequest.envelopeIds });
  const declined = await taxAgencies.one(newYork);
  expect(declined.fiskon).toMatchObject({
    status: 'DECLINED',
    envelopes: [],
    isAuthorized: false,
  });
  await taxAgencies.enrol(newYork, { currentStep: enrolmentSteps.authorization });
  expect(await status()).toBe('USER_ADMIN_ACTION_REQUIRED');
});

test('The return address after signing never leads to another site', async () => {
  const { sendAs, sign } = openSandbox();
  await enrol(newYork, '21-0455667');
  await taxAgencies.makeDocuments(newYork, { signatory: cole });
  const envelopeIds = idsOf(await taxAgencies.envelopes(newYork)).slice(0, 1);
  const askForAddress = (wayBack: string) =>
    sendAs('cbennett', 'POST /NY-TAX/envelopes/signingUrls', { envelopeIds, returnTo: wayBack });
  expect(await askForAddress('javascript:alert(1)')).toMatchObject({ status: 400 });
  for (const wayBack of [
    'https://evil.example/a',
    'https://portal.example//evil.example/a',
    'https://portal.example/\\evil.example/a',
  ]) {
    const { data } = await askForAddress(wayBack);
    const [{ signingUrl }] = recordsOf<any>(data);
    const answer = await sign(signingUrl, 'cancel');
    const location = new URL(answer.headers.get('location')!, 'https://portal.example');
    expect(location.origin).toBe('https://portal.example');
  }
  expect(statesOf(await taxAgencies.envelopes(newYork))).toEqual(['unsigned', 'unsigned']);
});

test('A signer without an account signs by a link of their own, which expires with the documents', async () => {
  const { waitSeconds, sign, linkTo, fetch } = openSandbox();
  await enrol(labor, 'K-104-556677');
  const choose = (signatory: object) => taxAgencies.makeDocuments(labor, { signatory });
  const withoutEmail = { contactId: '10071-C4', name: 'Walter Bright' };
  expect(await refusalOf(choose(withoutEmail))).toEqual({ status: 422, messageId: 'TAXES312' });
  await choose(edith);
  expect(await taxAgencies.envelopes(labor)).toEqual([]);
  const street = { addressLine1: '12 Canal Street', city: 'Albany', state: 'NY', zipCode: '12207' };
  const postOfficeBox = { ...street, addressLine1: 'P.O. Box 12' };
  const savingBox = taxAgencies.enrol(labor, { address: postOfficeBox });
  expect(await refusalOf(savingBox)).toEqual({ status: 422, messageId: 'TAXES313' });
  await taxAgencies.enrol(labor, { address: street });
  const { fiskon } = await taxAgencies.one(labor);
  const [{ envelopeId, signingMethod }] = fiskon!.envelopes as [Envelope];
  expect(signingMethod).toBe('EMAIL');

  const state = async () => statesOf(await taxAgencies.envelopes(labor))[0];
  for (const [event, expectedState] of [
    ['decline', 'declined'],
    ['id_check_failed', 'unverified'],
  ] as const) {
    const formerLink = linkTo(edith.email);
    const signingPage = await sign(formerLink, event);
    expect(await signingPage.text()).toContain('role="status"');
    waitSeconds(4);
    expect(await state()).toBe(expectedState);
    for (const _ of [1, 2]) await taxAgencies.sendAgain(labor, { envelopeId });
    expect(await state()).toBe('unsigned');
    expect(await sign(formerLink, 'signing_complete')).toMatchObject({ status: 404 });
  }
  waitSeconds(31 * 24 * 60 * 60);
  expect(await state()).toBe('expired');

  await choose(cole);
  expect(await state()).toBe('unsigned');
  expect(await fetch(linkTo(edith.email))).toMatchObject({ status: 404 });
  const sendingAgain = taxAgencies.sendAgain(labor, { envelopeId });
  expect(await refusalOf(sendingAgain)).toEqual({ status: 422, messageId: 'TAXES311' });
});

test('The sample data contains agencies with every status, in fifty states', async () => {
  const page = signInToSandbox('group');
  const inFiftyStates = await taxAgencies.all({ caid: 'A10120' });
  const withUnreachableSigner = await taxAgencies.all({ caid: 'A10140' });
  const withPeo = await taxAgencies.all({ caid: 'A10150' });
  expect(inFiftyStates).toHaveLength(50);
  const agencies = [...inFiftyStates, ...withUnreachableSigner, ...withPeo];
  const statuses = new Set(agencies.map(({ fiskon }) => fiskon?.status));
  expect(statuses).toEqual(new Set([...enrolmentStatuses, undefined]));
  const envelopes = withUnreachableSigner.flatMap(({ fiskon }) => fiskon?.envelopes ?? []);
  expect(statesOf(envelopes)).toContain('undelivered');
  const newYorkAgency = inFiftyStates.find(({ agencyId }) => agencyId === 'NY-TAX')!;
  expect(newYorkAgency.fiskon!.merged).toHaveLength(1);

  const { agencyId } = withPeo.find(({ peoFriendlyStatus }) => peoFriendlyStatus)!;
  const deleting = taxAgencies.deleteNumber({ caid: 'A10150', agencyId });
  expect(await refusalOf(deleting)).toEqual({ status: 422, messageId: 'TAXES307' });
  expect(page.world.outbox).toEqual([]);
});

test.each([
  { username: 'supervisor', readingStatus: 403, changingStatus: 403, number: undefined },
  { username: 'bookkeeper', readingStatus: undefined, changingStatus: 403, number: '•••• 8922' },
  { username: 'admin', readingStatus: undefined, changingStatus: undefined, number: '314478922' },
])(
  'For the user $username, reading agencies returns the error $readingStatus and changing them $changingStatus',
  async ({ username, readingStatus, changingStatus, number }) => {
    signInToSandbox(username);
    const agency = await taxAgencies.one(ohio).catch(() => undefined);
    expect(agency?.taxpayerIdNumber).toBe(number);
    const reading = { status: readingStatus };
    expect(await refusalOf(taxAgencies.all({ caid }))).toMatchObject(reading);
    expect(await refusalOf(taxAgencies.envelopes(ohio))).toMatchObject(reading);
    const applying = taxAgencies.applied(labor, { appliedFor: 'PENDING_APPLICATION' });
    expect(await refusalOf(applying)).toMatchObject({ status: changingStatus });
  },
);

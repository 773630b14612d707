import { type Envelope, envelopeStateOf } from '@vandrel/company/envelopes';
import { taxService } from '@vandrel/company/taxes';
import { recordsOf } from '@vandrel/framework/answers';
import { httpStatusOf } from '@vandrel/framework/errors';
import { askAs, signInToSandbox } from '@vandrel/sandbox/for-tests';
import { countBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { taxAgencies } from '../src/shared/agency-client';
import { enrolmentStatuses, enrolmentSteps, type TaxAgency } from '../src/shared/agency-records';

const caid = 'A10071';
const [ohio, newYork, labor] = ['OH-TAX', 'NY-TAX', 'NY-UI'].map((agencyId) => ({
  caid,
  agencyId,
})) as [any, any, any];
const cole = { contactId: '10071-C2', ueid: 'guid-cbennett-bennett' };
const edith = { contactId: '10071-C3', name: 'Edith Finch', email: 'edith.finch@example.com' };
const returnTo = 'https://portal.example/?qel=taxes#step';

const refusalOf = async (answer: PromiseLike<unknown>) => {
  const error: any = await answer.then(
    () => undefined,
    (one) => one,
  );
  return [httpStatusOf(error), error?.causedBy?.data?.messages?.[0]?.messageId];
};
const statesOf = (all: readonly Envelope[] = []) => all.map((one) => envelopeStateOf(one));
const idsOf = (all: readonly Envelope[]) => all.map(({ envelopeId }) => envelopeId);

function begin() {
  const page = signInToSandbox('admin');
  const { world } = page;
  return {
    ...page,
    later: (seconds: number) => world.advanceClock(seconds * 1000),
    as: async (username: string, address: string, sent?: object) => {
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
const enrolled = async (agency: any, number: string) => {
  await taxAgencies.saveNumber(agency, { taxpayerIdNumber: number });
  await taxAgencies.enrol(agency, { currentStep: enrolmentSteps.signatory, isAuthorized: true });
};

test('A tax ID has to match the agency’s format, and also changes in the company settings', async () => {
  begin();
  const inSettings = async () => {
    const { stateAndLocalTaxes = [] } = await taxService.loadClientTaxSummaryData(
      { caid },
      { asOfDate: null },
    );
    const taxes = stateAndLocalTaxes.flatMap(({ state }) => state?.taxList ?? []);
    return Object.fromEntries(taxes.map(({ taxId, taxpayerId }) => [taxId, taxpayerId?.number]));
  };
  for (const taxpayerIdNumber of ['', '12-34567', '12-345678A', '123-456789'])
    expect(await refusalOf(taxAgencies.saveNumber(ohio, { taxpayerIdNumber }))).toEqual([
      422,
      'TAXES306',
    ]);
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
  const { as, later, sign, world } = begin();
  const status = async () => (await taxAgencies.one(newYork)).fiskon?.status;
  expect(await status()).toBeUndefined();
  expect(
    await refusalOf(taxAgencies.enrol(newYork, { currentStep: enrolmentSteps.authorization })),
  ).toEqual([422, 'TAXES308']);
  await enrolled(newYork, '21-0455667');
  expect(await status()).toBe('USER_ADMIN_ACTION_REQUIRED');

  await Promise.all([1, 2, 3].map(() => taxAgencies.makeDocuments(newYork, { signatory: cole })));
  const made = await taxAgencies.envelopes(newYork);
  expect(statesOf(made)).toEqual(['unsigned', 'unsigned']);
  expect(world.outbox.filter(({ to }) => to === 'cole.bennett@example.com')).toHaveLength(2);

  const asked = { envelopeIds: idsOf(made), returnTo };
  expect(await refusalOf(taxAgencies.signingUrls(newYork, asked))).toEqual([403, undefined]);
  const { data } = await as('cbennett', 'POST /NY-TAX/envelopes/signingUrls', asked);
  const [first, second] = recordsOf<any>(data);
  const back = await sign(first.signingUrl, 'signing_complete');
  expect(back.status).toBe(303);
  expect(back.headers.get('location')).toEqual(
    `/?qel=taxes&envelopeId=${first.envelopeId}&signingEvent=signing_complete#step`,
  );
  expect(statesOf(await taxAgencies.envelopes(newYork))).toEqual(['unsigned', 'unsigned']);
  later(4);
  expect(statesOf(await taxAgencies.envelopes(newYork))).toEqual(['signed', 'unsigned']);
  expect(await status()).toBe('USER_ADMIN_ACTION_REQUIRED');
  // A signed document can't be declined any more.
  await sign(first.signingUrl, 'decline');
  await sign(second.signingUrl, 'signing_complete');
  later(4);
  expect(await status()).toBe('VANDREL_APPROVAL_NEEDED');
  await taxAgencies.makeDocuments(newYork, { signatory: cole });
  expect(idsOf(await taxAgencies.envelopes(newYork))).toEqual(asked.envelopeIds);
  later(24 * 60 * 60);
  expect(await status()).toBe('ACTIVE');
  await taxAgencies.decline(newYork, { envelopeIds: asked.envelopeIds });
  expect((await taxAgencies.one(newYork)).fiskon).toMatchObject({
    status: 'DECLINED',
    envelopes: [],
    isAuthorized: false,
  });
  await taxAgencies.enrol(newYork, { currentStep: enrolmentSteps.authorization });
  expect(await status()).toBe('USER_ADMIN_ACTION_REQUIRED');
});

test('The return address after signing never leads to another site', async () => {
  const { as, sign } = begin();
  await enrolled(newYork, '21-0455667');
  await taxAgencies.makeDocuments(newYork, { signatory: cole });
  const envelopeIds = idsOf(await taxAgencies.envelopes(newYork)).slice(0, 1);
  const ask = (wayBack: string) =>
    as('cbennett', 'POST /NY-TAX/envelopes/signingUrls', { envelopeIds, returnTo: wayBack });
  expect((await ask('javascript:alert(1)')).status).toBe(400);
  for (const wayBack of [
    'https://evil.example/a',
    'https://portal.example//evil.example/a',
    'https://portal.example/\\evil.example/a',
  ]) {
    const answer = await sign(recordsOf<any>((await ask(wayBack)).data)[0].signingUrl, 'cancel');
    expect(new URL(answer.headers.get('location')!, 'https://portal.example').origin).toBe(
      'https://portal.example',
    );
  }
  expect(statesOf(await taxAgencies.envelopes(newYork))).toEqual(['unsigned', 'unsigned']);
});

test('A signer without an account signs by a link of their own, which expires with the documents', async () => {
  const { later, sign, linkTo, fetch } = begin();
  await enrolled(labor, 'K-104-556677');
  const choose = (signatory: object) => taxAgencies.makeDocuments(labor, { signatory });
  expect(await refusalOf(choose({ contactId: '10071-C4', name: 'Walter Bright' }))).toEqual([
    422,
    'TAXES312',
  ]);
  await choose(edith);
  expect(await taxAgencies.envelopes(labor)).toEqual([]);
  const street = { addressLine1: '12 Canal Street', city: 'Albany', state: 'NY', zipCode: '12207' };
  expect(
    await refusalOf(
      taxAgencies.enrol(labor, { address: { ...street, addressLine1: 'P.O. Box 12' } }),
    ),
  ).toEqual([422, 'TAXES313']);
  await taxAgencies.enrol(labor, { address: street });
  const { fiskon } = await taxAgencies.one(labor);
  const [{ envelopeId, signingMethod }] = fiskon!.envelopes as [Envelope];
  expect(signingMethod).toBe('EMAIL');

  const state = async () => statesOf(await taxAgencies.envelopes(labor))[0];
  for (const [event, seen] of [
    ['decline', 'declined'],
    ['id_check_failed', 'unverified'],
  ] as const) {
    const former = linkTo(edith.email);
    expect(await (await sign(former, event)).text()).toContain('role="status"');
    later(4);
    expect(await state()).toBe(seen);
    for (const _ of [1, 2]) await taxAgencies.sendAgain(labor, { envelopeId });
    expect(await state()).toBe('unsigned');
    expect((await sign(former, 'signing_complete')).status).toBe(404);
  }
  later(31 * 24 * 60 * 60);
  expect(await state()).toBe('expired');

  await choose(cole);
  expect(await state()).toBe('unsigned');
  expect((await fetch(linkTo(edith.email))).status).toBe(404);
  expect(await refusalOf(taxAgencies.sendAgain(labor, { envelopeId }))).toEqual([422, 'TAXES311']);
});

test('The sample data contains agencies with every status, in fifty states', async () => {
  const page = signInToSandbox('group');
  const all = (await Promise.all(
    ['A10120', 'A10140', 'A10150'].map((one) => taxAgencies.all({ caid: one })),
  )) as TaxAgency[][];
  expect(all[0]).toHaveLength(50);
  expect(Object.keys(countBy(all.flat(), ({ fiskon }) => `${fiskon?.status}`)).sort()).toEqual(
    [...enrolmentStatuses, 'undefined'].sort(),
  );
  expect(all[1]!.flatMap(({ fiskon }) => statesOf(fiskon?.envelopes))).toContain('undelivered');
  expect(all[0]!.find(({ agencyId }) => agencyId === 'NY-TAX')!.fiskon!.merged).toHaveLength(1);
  const managed = {
    caid: 'A10150',
    agencyId: all[2]!.find(({ peoFriendlyStatus }) => peoFriendlyStatus)!.agencyId,
  };
  expect(await refusalOf(taxAgencies.deleteNumber(managed))).toEqual([422, 'TAXES307']);
  expect(page.world.outbox).toEqual([]);
});

test.each([
  ['supervisor', 403, 403, undefined],
  ['bookkeeper', undefined, 403, '•••• 8922'],
  ['admin', undefined, undefined, '314478922'],
])(
  'For the user %s, reading agencies returns the error %s and changing them %s',
  async (username, look, change, number) => {
    signInToSandbox(username);
    expect((await taxAgencies.one(ohio).catch(() => undefined))?.taxpayerIdNumber).toBe(number);
    const statusFor = async (answer: PromiseLike<unknown>) => (await refusalOf(answer))[0];
    expect(await statusFor(taxAgencies.all({ caid }))).toEqual(look);
    expect(await statusFor(taxAgencies.envelopes(ohio))).toEqual(look);
    expect(await statusFor(taxAgencies.applied(labor, { appliedFor: 'PENDING_APPLICATION' }))).toBe(
      change,
    );
  },
);

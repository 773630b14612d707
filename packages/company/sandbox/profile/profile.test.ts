import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { userRecord } from '@vandrel/sandbox/services/landing';
import { expect, test } from 'vitest';
import { contactTypes } from '../../src/codes/codes';

const sandbox = sandboxPerTest('owner');

/** Sends a request about Quince & Rye, a new company without any data. */
async function ask(address: string, sent?: object): Promise<Record<string, any>> {
  const answer = await sandbox.ask('owner', address.replace(' ', ' /company-rem/A10170/'), sent);
  const { messages = [], ...body } = await answer.json().catch(() => ({}));
  return {
    ...body,
    status: answer.status,
    messages,
    ids: messages.map(({ messageId }: { messageId: string }) => messageId),
  };
}
const patchDemographics = (jsonPatch: object[], ceid = 'E0170') =>
  ask('PATCH clientdemographics/client', [{ ceid, jsonPatch }]);

test('The portal shows a company’s display name, or its legal name if it has none', async () => {
  const owner = sandbox.world.users.find(({ username }) => username === 'owner')!;
  const nameInPortal = () => userRecord(sandbox.world, owner).clients[0]!.displayName;
  const path = '/clientAccounts/0170 6013/names/DISPLAY/0/name';
  await patchDemographics([{ op: 'replace', path: '/legalName', value: 'Quince & Rye LLC' }]);
  expect(nameInPortal()).toBe('Quince & Rye LLC');
  // This fails because there is no display name to replace yet.
  expect(await patchDemographics([{ op: 'replace', path, value: 'Quince' }])).toMatchObject({
    status: 400,
  });
  expect(await patchDemographics([{ op: 'add', path, value: 'Quince' }], 'E0171')).toMatchObject({
    status: 400,
  });
  expect(await patchDemographics([{ op: 'add', path, value: 'Quince' }])).toMatchObject({
    content: { companyName: 'Quince & Rye LLC', displayName: 'Quince' },
  });
  expect(nameInPortal()).toBe('Quince');
  expect(
    await patchDemographics([{ op: 'replace', path: '/legalName', value: ' ' }]),
  ).toMatchObject({
    ids: ['PROFILE223'],
  });
});

test('Mail keeps going to the former address until a user changes the delivery address', async () => {
  const mailAddressIds = async () => {
    const { content } = await ask('GET deliveryaddresses');
    return content.map(({ deliveryAddress }: any) => deliveryAddress.entUuid);
  };
  const { content: former } = await ask('GET legaladdress');
  const replace = (part: string, value: unknown) => ({
    op: 'replace',
    path: `/postalAddresses/0/${part}`,
    value,
  });
  expect(await patchDemographics([replace('countrySubdivision', 'ZZ')])).toMatchObject({
    status: 422,
    ids: ['ADDRESS220'],
  });
  // The former address was a PO box.
  await patchDemographics([
    replace('poBoxIndicator', false),
    replace('addressLine1', '9 Canal Street'),
    replace('usPostalCodeComponents', { zip: '43215', plus4: '1200' }),
  ]);
  const { content: legal } = await ask('GET legaladdress');
  expect(legal).toMatchObject({
    clientPostalAddress: {
      addressLine1: '9 Canal Street',
      usPostalCodeComponents: { zip: '43215', plus4: '1200' },
    },
  });
  expect(await mailAddressIds()).toEqual([former.id, former.id]);
  const sendMailTo = (deliveryAddress: object, ids = ['13', '14']) =>
    ask(
      'PUT deliveryaddresses',
      ids.map((deliveryPackageId) => ({ deliveryPackageId, deliveryAddress })),
    );
  await sendMailTo({ existingEntAcctAddrId: legal.id });
  expect(await mailAddressIds()).toEqual([legal.id, legal.id]);

  const box = {
    postalAddressType: 'PO_BOX_ADDRESS',
    poBoxNumber: '88',
    address1: null,
    address2: null,
  };
  const { deliveryEntAcctAddrId } = await sendMailTo(
    {
      postalAddress: { ...box, city: 'Toronto', state: 'ON', country: 'CA', postalCode: 'M5V 2T6' },
      deliveryMethodCode: 'USPS.USMFC',
    },
    ['13'],
  );
  await sendMailTo({ existingEntAcctAddrId: deliveryEntAcctAddrId }, ['14']);
  const [, yearlyForms] = (await ask('GET deliveryaddresses')).content;
  expect(yearlyForms.deliveryAddress.postalAddress).toMatchObject({
    poBoxNumber: '88',
    stateName: 'Ontario',
    countryName: 'Canada',
  });
  // These packages belong to payroll, so they can't be changed here.
  expect(await sendMailTo({ existingEntAcctAddrId: legal.id }, ['13', '12'])).toMatchObject({
    status: 400,
  });
});

test.each([
  [
    'one in a form',
    {
      address1: '9 Canal Street',
      city: 'Columbus',
      state: 'OHIO',
      country: 'US',
      postalCode: '43215',
    },
    [],
  ],
  [
    'a legal one',
    {
      addressLine1: '9 Canal St',
      city: 'Erie',
      countrySubdivision: 'PA',
      countryCodeISO: 'US',
      postalCode: '16501',
    },
    [],
  ],
  [
    'a code of another state',
    {
      address1: '9 Canal Street',
      city: 'Columbus',
      state: 'OH',
      country: 'US',
      postalCode: '98402',
    },
    ['ADDRESS221'],
  ],
  [
    'a code of another province',
    {
      address1: '9 King Street',
      city: 'Toronto',
      state: 'ON',
      country: 'CA',
      postalCode: 'V5K 0A1',
    },
    ['ADDRESS221'],
  ],
  [
    'a street alone',
    { address1: 'Canal Street', city: 'Columbus', state: 'OH', country: 'US', postalCode: '43215' },
    ['ADDRESS222'],
  ],
  [
    'a box',
    {
      postalAddressType: 'PO_BOX_ADDRESS',
      poBoxNumber: 'A',
      city: 'Columbus',
      state: 'OH',
      country: 'US',
      postalCode: '43215',
    },
    [],
  ],
  [
    'another country',
    { address1: 'Hof', city: 'Graz', state: '', country: 'AT', postalCode: '8010' },
    [],
  ],
  ['nothing', {}, ['ADDRESS220']],
])('Validates a postal address: %s', async (_, address, ids) => {
  expect(await ask('POST postaladdresses/validate', address)).toMatchObject({ status: 200, ids });
});

test('A bank account needs a valid routing number, and its account number is masked', async () => {
  const account = {
    routingNumber: '011000015',
    bankAccountNumber: '123456789',
    nextCheckNumber: '501',
    internationalACHTrans: true,
  };
  for (const routingNumber of ['011000016', '11000015', ''])
    expect(await ask('POST clientbankaccounts', { ...account, routingNumber })).toMatchObject({
      ids: ['BANK225'],
    });
  expect((await ask('GET clientbankaccounts')).content).toEqual([]);
  await ask('POST clientbankaccounts', account);
  // The service stores an account twice if it is sent twice. Pages have to prevent that themselves.
  await ask('POST clientbankaccounts', account);
  const stored = {
    bankAccountNumber: '•••• 6789',
    internationalACHTrans: true,
    banks: [{ bankName: 'Harbor Savings' }],
  };
  expect((await ask('GET clientbankaccounts')).content).toMatchObject([stored, stored]);
});

test('A company can replace its main contact with another person', async () => {
  const { main, general } = contactTypes;
  const contact = {
    caid: 'A10170',
    companyContactType: { type: main.type },
    firstName: 'Wanda',
    lastName: 'Sorrel',
    communication: {
      telecom: { telecomid1: { cityCode: '614', subscriber: '5550199' } },
      email: { emailid1: { emailAddress: 'wanda@example.com' } },
    },
  };
  const [{ contactId }] = (await ask('GET contacts')).content;
  const jsonPatch = Object.entries(general).map(([part, value]) => ({
    op: 'replace',
    path: `/companyContactType/${part}`,
    value,
  }));
  await ask('PATCH contacts', [{ id: { caid: 'A10170', contactId }, jsonPatch }]);
  expect(await ask('POST contacts', [{ ...contact, communication: {} }])).toMatchObject({
    ids: ['CONTACT228'],
  });
  await ask('POST contacts', [contact]);
  expect((await ask('GET contacts')).content).toMatchObject([
    { companyContactType: general },
    { companyContactType: main, communication: { telecom: [{ cityCode: '614' }] } },
  ]);
});

import { noAddress } from '@vandrel/company/address';
import { companyProfile } from '@vandrel/company/profile';
import { maskTaxId } from '@vandrel/company/tax-id';
import { objection } from '@vandrel/framework/errors';
import { answerDialogsWith, signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { BankAccountEditor } from './bank/bank-account';
import { MainContactEditor } from './contact/main-contact-editor';
import { GeneralInformationEditor } from './general/general-information-editor';
import { LegalInformationEditor } from './legal/legal-information-editor';

const newCompany = 'A10170';
const finishedCompany = 'A10172';

function owner(caid = newCompany) {
  const { fetch, user, alter, bodiesSentTo } = signInToSandbox('owner');
  const { displayId: cltAcctNbr } = user.clients.find((one) => one.caid === caid)!;
  let service = fetch.getMockImplementation()!;
  return {
    company: { caid, cltAcctNbr, userGuid: user.guid },
    alter,
    bodiesSentTo,
    /** Returns the requests that have changed something since the last call. */
    changes() {
      const calls = fetch.mock.calls.filter(([, init]) => (init?.method ?? 'GET') !== 'GET');
      fetch.mockClear();
      return calls.map(
        ([address, init]) =>
          `${init!.method} ${`${address}`.replace(/^.*company-rem\/\w+\/|\?.*$/g, '')}`,
      );
    },
    /** Removes these members from all responses. */
    keepBack(...members: string[]) {
      const whole = service;
      service = async (address, init) => {
        const answer = await whole(address, init);
        const shown = JSON.stringify(await answer.json(), (name, value) =>
          members.includes(name) ? undefined : value,
        );
        return new Response(shown, answer);
      };
      fetch.mockImplementation(service);
    },
    /**
     * Loses the response to the next matching request. If `isDone` is true, the service still does
     * its work.
     */
    lose(method: string, part: string, isDone: boolean) {
      let isLost = false;
      fetch.mockImplementation(async (address, init) => {
        if (isLost || init?.method !== method || !`${address}`.includes(part))
          return service(address, init);
        isLost = true;
        if (isDone) await service(address, init);
        throw new TypeError('Failed to fetch');
      });
    },
  };
}
const missing = (text: string) => ({
  messageGroup: {
    messages: [expect.objectContaining({ text: 'setup.parts.missing', messageArgs: [text] })],
  },
});

test('An error names the parts that weren’t saved, and the retry sends only those', async () => {
  const { company, lose, changes } = owner();
  const information = new GeneralInformationEditor(company, { isCompleted: false });
  const start = await information.read();
  const [industry] = await companyProfile.topIndustries(company);
  const value = {
    ...start,
    industry: information.choose(industry!),
    businessEntityType: 'LLC',
    displayName: 'Quince',
  };
  lose('PUT', 'clientbusinessentities', false);
  await expect(information.save(value)).rejects.toMatchObject(
    missing('setup.part.companyType and setup.part.displayName'),
  );
  expect(changes()).toEqual([
    'POST clientindustrytypes',
    expect.stringContaining('PUT clientbusinessentities'),
  ]);
  lose('PATCH', 'clientdemographics', true);
  await information.save(value);
  expect(changes()).toEqual([
    expect.stringContaining('PUT clientbusinessentities'),
    'PATCH clientdemographics/client',
  ]);
  expect(await new GeneralInformationEditor(company, { isCompleted: false }).read()).toEqual(value);
});

test('A change contains the company’s account number even if the loaded record lacks it', async () => {
  const { company, keepBack, bodiesSentTo } = owner();
  keepBack('accountNumber', 'ceid');
  const information = new GeneralInformationEditor(
    { ...company, ceid: 'E0170' },
    { isCompleted: false },
  );
  const start = await information.read();
  const [industry] = await companyProfile.topIndustries(company);
  await information.save({
    ...start,
    industry: information.choose(industry!),
    businessEntityType: 'LLC',
    displayName: 'Quince',
  });
  const path = `/clientAccounts/${company.cltAcctNbr}/names/DISPLAY/0/name`;
  expect(bodiesSentTo('clientdemographics/client')).toEqual([
    [{ ceid: 'E0170', jsonPatch: [expect.objectContaining({ path })] }],
  ]);
});

test('Changing details used in documents needs confirmation, and the retry deletes documents that remain', async () => {
  const { company, lose, changes } = owner(finishedCompany);
  const information = new GeneralInformationEditor(company, { isCompleted: true });
  const value = { ...(await information.read()), businessEntityType: 'LLC' };
  const asked = answerDialogsWith('CANCEL');
  await expect(information.save(value)).rejects.toThrow('The documents stay.');
  expect(changes()).toEqual([]);

  answerDialogsWith('CONFIRM');
  lose('POST', 'cleanup', false);
  await expect(information.save(value)).rejects.toMatchObject(missing('setup.part.documents'));
  expect(changes()).toEqual([
    expect.stringContaining('PUT clientbusinessentities'),
    'POST documents/cleanup',
  ]);
  await information.save(value);
  expect(changes()).toEqual(['POST documents/cleanup']);
  expect(asked).toHaveBeenCalledOnce();

  const again = answerDialogsWith('CANCEL');
  await information.save({ ...value, displayName: 'Copperleaf' });
  expect(changes()).toEqual(['PATCH clientdemographics/client']);
  expect(again.mock.calls).toEqual([]);
});

test('Mail follows the legal address when it moves, even to a PO box', async () => {
  const { company, changes } = owner();
  const information = new LegalInformationEditor(company, false);
  const start = await information.read();
  const address = {
    ...start.address,
    postalAddressType: 'PO_BOX_ADDRESS',
    poBoxNumber: '77',
    city: 'Dublin',
    postalCode: '43016',
  } as const;
  await information.save({
    ...start,
    legalName: 'Quince & Rye LLC',
    dba: 'Quince',
    address,
    mailsToLegal: true,
  });
  expect(changes()).toEqual([
    'POST postaladdresses/validate',
    'PATCH clientdemographics/client',
    'PATCH clientdemographics/dba',
    'PUT deliveryaddresses',
    'PUT deliveryaddresses',
  ]);
  const { id } = (await companyProfile.legalAddress(company))!;
  const mail = await companyProfile.deliveries(company);
  expect(mail.map(({ deliveryAddress }) => deliveryAddress?.entUuid)).toEqual([id, id]);
  expect(await new LegalInformationEditor(company, false).read()).toMatchObject({
    legalName: 'Quince & Rye LLC',
    dba: 'Quince',
    address: { poBoxNumber: '77', address1: '', city: 'Dublin' },
    mailsToLegal: true,
  });
});

test('Mail still goes to the legal address if updating the mailing address has failed', async () => {
  const { company, lose } = owner();
  const information = new LegalInformationEditor(company, false);
  const start = await information.read();
  const address = {
    ...start.address,
    postalAddressType: 'STREET_ADDRESS',
    address1: '18 King Street',
  } as const;
  const value = { ...start, dba: 'Quince', address };
  lose('PATCH', 'clientdemographics/dba', false);
  await expect(information.save(value)).rejects.toMatchObject(
    missing('setup.part.dba and setup.part.mail'),
  );
  expect(await information.read()).toEqual({ ...value, dba: start.dba });
  await information.save(value);
  expect(await new LegalInformationEditor(company, false).read()).toMatchObject({
    dba: 'Quince',
    mailsToLegal: true,
  });
});

test('A legal address with missing fields can still be completed', async () => {
  const { company, keepBack } = owner();
  keepBack('addressLine1', 'countryCodeISO');
  const { address } = await new LegalInformationEditor(company, false).read();
  expect(address).toMatchObject({
    postalAddressType: 'PO_BOX_ADDRESS',
    poBoxNumber: '',
    country: 'US',
  });
});

test('Saving a foreign legal address keeps a region that the form doesn’t offer', async () => {
  const { company, alter, bodiesSentTo } = owner();
  const abroad = {
    addressLine1: 'Rua Augusta 27',
    poBoxIndicator: false,
    countryCodeISO: 'BR',
    countrySubdivision: 'SP',
  };
  alter('/legaladdress', ({ content, ...bare }) =>
    Object.assign((content ?? bare).clientPostalAddress, abroad),
  );
  const information = new LegalInformationEditor(company, false);
  const start = await information.read();
  await information
    .save({ ...start, address: { ...start.address, city: 'Santos' } })
    .catch(() => undefined);
  expect(bodiesSentTo('clientdemographics/client')[0][0].jsonPatch).toEqual([
    { op: 'replace', path: '/postalAddresses/0/city', value: 'Santos' },
  ]);
});

test('An invalid mailing address stops the whole save, and later only the mailing address can change', async () => {
  const { company, changes } = owner();
  const information = new LegalInformationEditor(company, true);
  const start = await information.read();
  const mailing = {
    ...noAddress,
    address1: '8 King Street',
    city: 'Toronto',
    country: 'CA',
    state: 'ONTARIO',
    postalCode: 'V5K 0A1',
  };
  const value = { ...start, legalName: 'Another', mailsToLegal: false, mailing };
  await expect(information.save(value)).rejects.toMatchObject({
    messageGroup: { messages: [{ text: expect.stringContaining('setup.legal.mailing: V5K 0A1') }] },
  });
  expect(changes()).toEqual(['POST postaladdresses/validate']);
  await information.save({ ...value, mailing: { ...mailing, postalCode: 'M5H 1A1' } });
  expect(changes()).toEqual(['POST postaladdresses/validate', 'PUT deliveryaddresses']);
  expect(await information.read()).toMatchObject({
    legalName: start.legalName,
    mailing: { ...mailing, postalCode: 'M5H 1A1' },
  });
});

const account = {
  routingNumber: '021000021',
  bankAccountNumber: '44001234',
  nextCheckNumber: '100',
  isInternational: 'no',
};

test('Only one bank account is created, despite a lost response or a second window', async () => {
  const { company, lose, changes } = owner();
  const editor = new BankAccountEditor(company);
  const second = new BankAccountEditor(company);
  lose('POST', 'clientbankaccounts', false);
  await expect(editor.save(account)).rejects.toThrow();
  lose('POST', 'clientbankaccounts', true);
  expect(await editor.save(account)).toEqual({ isOurs: true });
  expect(changes()).toHaveLength(2);
  expect(await second.save(account)).toEqual({ isOurs: true });
  expect(await second.save({ ...account, bankAccountNumber: '99999' })).toEqual({ isOurs: false });
  expect(changes()).toEqual([]);
});

test('An account number corrected after a lost response isn’t reported as saved', async () => {
  const { company, lose, keepBack } = owner();
  const editor = new BankAccountEditor(company);
  keepBack('routingNumber', 'bankAccountNumber');
  lose('POST', 'clientbankaccounts', true);
  const asked = vi
    .spyOn(companyProfile, 'bankAccounts')
    .mockResolvedValueOnce([])
    .mockRejectedValueOnce(objection('Not now.'));
  await expect(editor.save(account)).rejects.toThrow();
  asked.mockRestore();
  expect(await editor.save({ ...account, bankAccountNumber: '99999' })).toEqual({ isOurs: false });
  expect(await editor.save(account)).toEqual({ isOurs: true });
});

const ana = {
  firstName: 'Ana',
  lastName: 'Rye',
  email: 'ana@example.com',
  phone: '+1 (614) 555-0188',
};
async function contactOf(company: { caid: string; userGuid: string }) {
  const contact = new MainContactEditor(company, { isCompleted: false });
  await contact.present();
  return contact;
}
const mainContacts = async (company: { caid: string }) => {
  const contacts = await companyProfile.contacts(company);
  return contacts.filter(({ companyContactType }) => companyContactType?.type === 'MAIN_CONTACT');
};

test('The previous main contact stays until the new one is saved, even if requests fail', async () => {
  const { company, lose, changes } = owner();
  const contact = await contactOf(company);
  const [former] = await mainContacts(company);
  lose('POST', 'contacts', false);
  await expect(contact.nameContact(ana)).rejects.toThrow();
  expect(await mainContacts(company)).toEqual([former]);
  await expect(contact.nameContact({ ...ana, email: 'ana' })).rejects.toMatchObject({
    messageGroup: { messages: [{ messageId: 'CONTACT228' }] },
  });
  expect(await mainContacts(company)).toEqual([former]);

  lose('POST', 'contacts', true);
  await contact.nameContact(ana);
  expect(await mainContacts(company)).toEqual([
    expect.objectContaining({
      firstName: 'Ana',
      communication: expect.objectContaining({
        telecom: [expect.objectContaining({ cityCode: '614', subscriber: '5550188' })],
      }),
    }),
  ]);
  changes();
  await (await contactOf(company)).nameContact(ana);
  expect(changes()).toEqual([]);
});

test('A main contact chosen by a colleague is replaced only after a warning', async () => {
  const { company } = owner();
  const contact = await contactOf(company);
  await (await contactOf(company)).nameContact({ ...ana, firstName: 'Bo' });
  await expect(contact.nameContact(ana)).rejects.toThrow();
  expect(await mainContacts(company)).toEqual([expect.objectContaining({ firstName: 'Bo' })]);
  await contact.nameContact(ana);
  expect(await mainContacts(company)).toEqual([expect.objectContaining({ firstName: 'Ana' })]);
});

test('A lost response creates no second record, even if the service hides names and account numbers', async () => {
  const { company, lose, changes, keepBack } = owner();
  keepBack('routingNumber', 'bankAccountNumber', 'firstName', 'lastName');
  lose('POST', 'clientbankaccounts', true);
  expect(await new BankAccountEditor(company).save(account)).toEqual({ isOurs: true });
  expect(await new BankAccountEditor(company).save(account)).toEqual({ isOurs: false });
  lose('POST', 'contacts', true);
  await (await contactOf(company)).nameContact(ana);
  expect(await mainContacts(company)).toHaveLength(1);
  changes();
  await (await contactOf(company)).nameContact(ana);
  expect(changes()).toEqual([]);
});

test('The original main contact can be chosen again, with a warning if a colleague has named another', async () => {
  const { company } = owner();
  const contact = await contactOf(company);
  const before = await mainContacts(company);
  await contact.nameContact(ana);
  await contact.nameContact();
  expect(await mainContacts(company)).toEqual(before);
  for (const chosenBefore of [ana, undefined]) {
    await contact.nameContact(chosenBefore);
    await (await contactOf(company)).nameContact({ ...ana, firstName: 'Bo' });
    await expect(contact.nameContact()).rejects.toMatchObject({
      messageGroup: { messages: [{ text: 'qel.core.edit.changedMeanwhile' }] },
    });
    await contact.nameContact();
    expect(await mainContacts(company)).toEqual(before);
  }
});

test('Only the last four digits of a tax number are shown', () => {
  expect(maskTaxId('123456789', 'EIN')).toBe('●●-●●●6789');
  expect(maskTaxId('123456789', 'SSN')).toBe('●●● ●● 6789');
});

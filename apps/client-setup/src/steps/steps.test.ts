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
      return calls.map(([address, init]) => {
        const path = `${address}`.replace(/^.*company-rem\/\w+\/|\?.*$/g, '');
        return `${init!.method} ${path}`;
      });
    },
    /** Removes these members from all responses. */
    leaveOutOfResponses(...members: string[]) {
      const wholeService = service;
      service = async (address, init) => {
        const answer = await wholeService(address, init);
        const shown = JSON.stringify(await answer.json(), (name, value) =>
          members.includes(name) ? undefined : value,
        );
        return new Response(shown, answer);
      };
      fetch.mockImplementation(service);
    },
    /** The next request to this address doesn't reach the service. */
    loseRequest: (method: string, address: string) => failOnce(method, address, async () => {}),
    /** The service does the work of the next request to this address, but its response is lost. */
    loseAnswer: (method: string, address: string) => failOnce(method, address, service),
  };

  function failOnce(method: string, partOfAddress: string, work: (...sent: any[]) => unknown) {
    let hasFailed = false;
    fetch.mockImplementation(async (address, init) => {
      const isMeant = init?.method === method && `${address}`.includes(partOfAddress);
      if (hasFailed || !isMeant) return service(address, init);
      hasFailed = true;
      await work(address, init);
      throw new TypeError('Failed to fetch');
    });
  }
}
const missingParts = (text: string) => ({
  messageGroup: {
    messages: [expect.objectContaining({ text: 'setup.parts.missing', messageArgs: [text] })],
  },
});

test('An error names the parts that weren’t saved, and the retry sends only those', async () => {
  const { company, loseRequest, loseAnswer, changes } = owner();
  const editor = new GeneralInformationEditor(company, { isCompleted: false });
  const start = await editor.read();
  const [industry] = await companyProfile.topIndustries(company);
  const value = {
    ...start,
    industry: editor.rememberIndustry(industry!),
    businessEntityType: 'LLC',
    displayName: 'Quince',
  };
  loseRequest('PUT', 'clientbusinessentities');
  await expect(editor.save(value)).rejects.toMatchObject(
    missingParts('setup.part.companyType and setup.part.displayName'),
  );
  expect(changes()).toEqual([
    'POST clientindustrytypes',
    expect.stringContaining('PUT clientbusinessentities'),
  ]);
  loseAnswer('PATCH', 'clientdemographics');
  await editor.save(value);
  expect(changes()).toEqual([
    expect.stringContaining('PUT clientbusinessentities'),
    'PATCH clientdemographics/client',
  ]);
  expect(await new GeneralInformationEditor(company, { isCompleted: false }).read()).toEqual(value);
});

test('A change contains the company’s account number even if the loaded record lacks it', async () => {
  const { company, leaveOutOfResponses, bodiesSentTo } = owner();
  leaveOutOfResponses('accountNumber', 'ceid');
  const editor = new GeneralInformationEditor(
    { ...company, ceid: 'E0170' },
    { isCompleted: false },
  );
  const start = await editor.read();
  const [industry] = await companyProfile.topIndustries(company);
  await editor.save({
    ...start,
    industry: editor.rememberIndustry(industry!),
    businessEntityType: 'LLC',
    displayName: 'Quince',
  });
  const path = `/clientAccounts/${company.cltAcctNbr}/names/DISPLAY/0/name`;
  expect(bodiesSentTo('clientdemographics/client')).toEqual([
    [{ ceid: 'E0170', jsonPatch: [expect.objectContaining({ path })] }],
  ]);
});

test('Changing details used in documents needs confirmation, and the retry deletes documents that remain', async () => {
  const { company, loseRequest, changes } = owner(finishedCompany);
  const editor = new GeneralInformationEditor(company, { isCompleted: true });
  const value = { ...(await editor.read()), businessEntityType: 'LLC' };
  const question = answerDialogsWith('CANCEL');
  await expect(editor.save(value)).rejects.toThrow('The documents stay.');
  expect(changes()).toEqual([]);

  answerDialogsWith('CONFIRM');
  loseRequest('POST', 'cleanup');
  await expect(editor.save(value)).rejects.toMatchObject(missingParts('setup.part.documents'));
  expect(changes()).toEqual([
    expect.stringContaining('PUT clientbusinessentities'),
    'POST documents/cleanup',
  ]);
  await editor.save(value);
  expect(changes()).toEqual(['POST documents/cleanup']);
  expect(question).toHaveBeenCalledOnce();

  const laterQuestion = answerDialogsWith('CANCEL');
  await editor.save({ ...value, displayName: 'Copperleaf' });
  expect(changes()).toEqual(['PATCH clientdemographics/client']);
  expect(laterQuestion.mock.calls).toEqual([]);
});

test('Mail follows the legal address when it moves, even to a PO box', async () => {
  const { company, changes } = owner();
  const editor = new LegalInformationEditor(company, { isCompleted: false });
  const start = await editor.read();
  const address = {
    ...start.address,
    postalAddressType: 'PO_BOX_ADDRESS',
    poBoxNumber: '77',
    city: 'Dublin',
    postalCode: '43016',
  } as const;
  await editor.save({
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
  expect(await new LegalInformationEditor(company, { isCompleted: false }).read()).toMatchObject({
    legalName: 'Quince & Rye LLC',
    dba: 'Quince',
    address: { poBoxNumber: '77', address1: '', city: 'Dublin' },
    mailsToLegal: true,
  });
});

test('Mail still goes to the legal address if updating the mailing address has failed', async () => {
  const { company, loseRequest } = owner();
  const editor = new LegalInformationEditor(company, { isCompleted: false });
  const start = await editor.read();
  const address = {
    ...start.address,
    postalAddressType: 'STREET_ADDRESS',
    address1: '18 King Street',
  } as const;
  const value = { ...start, dba: 'Quince', address };
  loseRequest('PATCH', 'clientdemographics/dba');
  await expect(editor.save(value)).rejects.toMatchObject(
    missingParts('setup.part.dba and setup.part.mail'),
  );
  expect(await editor.read()).toEqual({ ...value, dba: start.dba });
  await editor.save(value);
  expect(await new LegalInformationEditor(company, { isCompleted: false }).read()).toMatchObject({
    dba: 'Quince',
    mailsToLegal: true,
  });
});

test('A legal address with missing fields can still be completed', async () => {
  const { company, leaveOutOfResponses } = owner();
  leaveOutOfResponses('addressLine1', 'countryCodeISO');
  const { address } = await new LegalInformationEditor(company, { isCompleted: false }).read();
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
  const editor = new LegalInformationEditor(company, { isCompleted: false });
  const start = await editor.read();
  await editor
    .save({ ...start, address: { ...start.address, city: 'Santos' } })
    .catch(() => undefined);
  expect(bodiesSentTo('clientdemographics/client')[0][0].jsonPatch).toEqual([
    { op: 'replace', path: '/postalAddresses/0/city', value: 'Santos' },
  ]);
});

test('An invalid mailing address stops the whole save, and later only the mailing address can change', async () => {
  const { company, changes } = owner();
  const editor = new LegalInformationEditor(company, { isCompleted: true });
  const start = await editor.read();
  const mailing = {
    ...noAddress,
    address1: '8 King Street',
    city: 'Toronto',
    country: 'CA',
    state: 'ONTARIO',
    postalCode: 'V5K 0A1',
  };
  const value = { ...start, legalName: 'Another', mailsToLegal: false, mailing };
  await expect(editor.save(value)).rejects.toMatchObject({
    messageGroup: { messages: [{ text: expect.stringContaining('setup.legal.mailing: V5K 0A1') }] },
  });
  expect(changes()).toEqual(['POST postaladdresses/validate']);
  await editor.save({ ...value, mailing: { ...mailing, postalCode: 'M5H 1A1' } });
  expect(changes()).toEqual(['POST postaladdresses/validate', 'PUT deliveryaddresses']);
  expect(await editor.read()).toMatchObject({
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
  const { company, loseRequest, loseAnswer, changes } = owner();
  const editor = new BankAccountEditor(company);
  const secondWindow = new BankAccountEditor(company);
  loseRequest('POST', 'clientbankaccounts');
  await expect(editor.save(account)).rejects.toThrow();
  loseAnswer('POST', 'clientbankaccounts');
  expect(await editor.save(account)).toEqual({ isOurs: true });
  expect(changes()).toHaveLength(2);
  expect(await secondWindow.save(account)).toEqual({ isOurs: true });
  expect(await secondWindow.save({ ...account, bankAccountNumber: '99999' })).toEqual({
    isOurs: false,
  });
  expect(changes()).toEqual([]);
});

test('An account number corrected after a lost response isn’t reported as saved', async () => {
  const { company, loseAnswer, leaveOutOfResponses } = owner();
  const editor = new BankAccountEditor(company);
  leaveOutOfResponses('routingNumber', 'bankAccountNumber');
  loseAnswer('POST', 'clientbankaccounts');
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
async function openContactEditor(company: { caid: string; userGuid: string }) {
  const editor = new MainContactEditor(company, { isCompleted: false });
  await editor.load();
  return editor;
}
/** Saves the main contact in a form that is opened just now, as a colleague may do. */
async function saveInNewForm(company: { caid: string; userGuid: string }, person: typeof ana) {
  const editor = await openContactEditor(company);
  await editor.save(person);
}
const mainContacts = async (company: { caid: string }) => {
  const contacts = await companyProfile.contacts(company);
  return contacts.filter(({ companyContactType }) => companyContactType?.type === 'MAIN_CONTACT');
};

test('The previous main contact stays until the new one is saved, even if requests fail', async () => {
  const { company, loseRequest, loseAnswer, changes } = owner();
  const editor = await openContactEditor(company);
  const [formerContact] = await mainContacts(company);
  loseRequest('POST', 'contacts');
  await expect(editor.save(ana)).rejects.toThrow();
  expect(await mainContacts(company)).toEqual([formerContact]);
  await expect(editor.save({ ...ana, email: 'ana' })).rejects.toMatchObject({
    messageGroup: { messages: [{ messageId: 'CONTACT228' }] },
  });
  expect(await mainContacts(company)).toEqual([formerContact]);

  loseAnswer('POST', 'contacts');
  await editor.save(ana);
  expect(await mainContacts(company)).toEqual([
    expect.objectContaining({
      firstName: 'Ana',
      communication: expect.objectContaining({
        telecom: [expect.objectContaining({ cityCode: '614', subscriber: '5550188' })],
      }),
    }),
  ]);
  changes();
  await saveInNewForm(company, ana);
  expect(changes()).toEqual([]);
});

test('A main contact chosen by a colleague is replaced only after a warning', async () => {
  const { company } = owner();
  const editor = await openContactEditor(company);
  await saveInNewForm(company, { ...ana, firstName: 'Bo' });
  await expect(editor.save(ana)).rejects.toThrow();
  expect(await mainContacts(company)).toEqual([expect.objectContaining({ firstName: 'Bo' })]);
  await editor.save(ana);
  expect(await mainContacts(company)).toEqual([expect.objectContaining({ firstName: 'Ana' })]);
});

test('A lost response creates no second record, even if the service hides names and account numbers', async () => {
  const { company, loseAnswer, changes, leaveOutOfResponses } = owner();
  leaveOutOfResponses('routingNumber', 'bankAccountNumber', 'firstName', 'lastName');
  loseAnswer('POST', 'clientbankaccounts');
  expect(await new BankAccountEditor(company).save(account)).toEqual({ isOurs: true });
  expect(await new BankAccountEditor(company).save(account)).toEqual({ isOurs: false });
  loseAnswer('POST', 'contacts');
  await saveInNewForm(company, ana);
  expect(await mainContacts(company)).toHaveLength(1);
  changes();
  await saveInNewForm(company, ana);
  expect(changes()).toEqual([]);
});

test('The original main contact can be chosen again, with a warning if a colleague has named another', async () => {
  const { company } = owner();
  const editor = await openContactEditor(company);
  const contactsBefore = await mainContacts(company);
  await editor.save(ana);
  await editor.save();
  expect(await mainContacts(company)).toEqual(contactsBefore);
  for (const chosenBefore of [ana, undefined]) {
    await editor.save(chosenBefore);
    await saveInNewForm(company, { ...ana, firstName: 'Bo' });
    await expect(editor.save()).rejects.toMatchObject({
      messageGroup: { messages: [{ text: 'qel.core.edit.changedMeanwhile' }] },
    });
    await editor.save();
    expect(await mainContacts(company)).toEqual(contactsBefore);
  }
});

test('Only the last four digits of a tax number are shown', () => {
  expect(maskTaxId('123456789', 'EIN')).toBe('●●-●●●6789');
  expect(maskTaxId('123456789', 'SSN')).toBe('●●● ●● 6789');
});

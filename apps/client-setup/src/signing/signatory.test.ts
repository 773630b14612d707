import { expect, test } from 'vitest';
import { areOnePerson, formOf, payloadOf } from './signatory';
import type { SignatoryAnswer } from './signing-service';

const contacts = {
  purchaser: { contactId: 'P' },
  mainContact: { contactId: 'M', firstName: 'Cleo' },
};
const sam = {
  firstName: ' Sam ',
  lastName: 'Rye',
  emailAddress: 'sam@example.com',
  title: 'Partner',
  phoneNumber: '6145550100',
};

test.each<[SignatoryAnswer['current'], object]>([
  [
    { purchasingAuthority: true, title: 'Owner' },
    { contactId: 'P', title: 'Owner' },
  ],
  [
    { companyContactType: 'MAIN_CONTACT', title: 'Partner' },
    { contactId: 'M', title: 'Partner' },
  ],
  [sam, { ...sam, firstName: 'Sam' }],
  [
    { ...sam, phoneNumber: '16145550100' },
    { ...sam, firstName: 'Sam' },
  ],
])('The signatory %j fills the form, and is sent in the format of the service', (current, sent) => {
  const answer = { current, contacts };
  expect(payloadOf('A1', formOf(answer), contacts)).toEqual({
    caid: 'A1',
    authorizedSignatory: true,
    ...sent,
  });
});

test('A signatory who is no longer the main contact has to be entered again', () => {
  const form = formOf({
    current: { companyContactType: 'MAIN_CONTACT', firstName: 'Cleo' },
    contacts: { purchaser: { contactId: 'P' } },
  });
  expect(form).toMatchObject({ who: 'other', firstName: 'Cleo', emailAddress: '' });
});

test('The purchaser and the main contact with the same name are one person, whatever their email addresses', () => {
  const odile = {
    contactId: 'P',
    firstName: 'Odile',
    lastName: 'Quince',
    emailAddress: 'odile@quince.example',
  };
  const odileElsewhere = { ...odile, contactId: 'M', emailAddress: 'odile@marmite.example' };
  expect(areOnePerson({ purchaser: odile, mainContact: odileElsewhere })).toBe(true);
  const otherPerson = { ...odile, contactId: 'M', firstName: 'Sam' };
  expect(areOnePerson({ purchaser: odile, mainContact: otherPerson })).toBe(false);
  // Two contacts without a name don't count as one person.
  const withoutNames = { purchaser: { contactId: 'P' }, mainContact: { contactId: 'M' } };
  expect(areOnePerson(withoutNames)).toBe(false);
});

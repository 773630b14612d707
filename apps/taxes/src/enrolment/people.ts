import { loadContactPerson } from '@vandrel/company/contacts';
import { type CompanyContact, companyProfile } from '@vandrel/company/profile';
import { standardFormatName } from '@vandrel/core/person-name';
import { uniqBy } from 'es-toolkit';
import type { Signatory } from '../shared/agency-records';

export const keyOf = ({ ueid, contactId, email, name }: Signatory): string =>
  ueid || contactId || email || name || '';

async function signatoryFrom(
  caid: string,
  contact: CompanyContact,
): Promise<Signatory | undefined> {
  const { contactId, ueid } = contact;
  const person = await loadContactPerson(caid, contact);
  if (!person) return undefined;
  const { firstName, lastName, email, phone } = person;
  return {
    contactId,
    ueid,
    name: standardFormatName(firstName, lastName),
    email: email || undefined,
    phone: phone || undefined,
  };
}

/** Returns the company's contacts, who may sign for it. Contacts without a name are left out. */
export async function loadSignatories(caid: string): Promise<readonly Signatory[]> {
  const contacts = await companyProfile.contacts({ caid });
  const people = await Promise.all(contacts.map((contact) => signatoryFrom(caid, contact)));
  const named = people.filter((person): person is Signatory => Boolean(person?.name));
  return uniqBy(named, keyOf);
}

import { type CompanyContact, companyProfile } from '@vandrel/company/profile';
import { standardFormatName } from '@vandrel/core/person-name';
import { contentOf, rowsOf } from '@vandrel/framework/answers';
import { statusOf } from '@vandrel/framework/errors';
import { uniqBy } from 'es-toolkit';
import type { Signatory } from '../shared/agency-records';

/** Who is the same person, whatever else is known. */
export const keyOf = ({ ueid, contactId, email, name }: Signatory): string => ueid ?? contactId ?? email ?? name ?? '';

async function personOf(caid: string, contact: CompanyContact): Promise<Signatory | undefined> {
  const { contactId, ueid, firstName, lastName, communication: { telecom = [], email = [] } = {} } = contact;
  if (!ueid) {
    const [number] = telecom;
    const phone = number && [number.cityCode, number.subscriber].join('');
    return { contactId, name: standardFormatName(firstName, lastName), email: email[0]?.emailAddress, phone };
  }
  const user = await companyProfile.contactUser({ caid, contactId: ueid }).catch((error) => {
    // Somebody has left.
    if (statusOf(error) !== 404) throw error;
  });
  if (!user) return undefined;
  const { firstName: first, lastName: last, emailAddress, primaryTelephone } = contentOf(user);
  const phone = primaryTelephone && [primaryTelephone.areaCode, primaryTelephone.number].join('');
  return { contactId, ueid, name: standardFormatName(first, last), email: emailAddress, phone };
}

/** Who speaks for a company, and so may sign for it. Without a name nobody can. */
export async function peopleOf(caid: string): Promise<readonly Signatory[]> {
  const contacts = rowsOf(await companyProfile.contacts({ caid }));
  const people = await Promise.all(contacts.map((contact) => personOf(caid, contact)));
  return uniqBy(
    people.filter((one): one is Signatory => Boolean(one?.name)),
    keyOf,
  );
}

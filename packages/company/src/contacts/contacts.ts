import { httpStatusOf } from '@vandrel/framework/errors';
import { type CompanyContact, companyProfile } from '../profile/profile';

/** Who speaks for a company. What nobody knows is empty. */
export interface ContactPerson {
  firstName: string;
  lastName: string;
  email: string;
  /** Digits only. */
  phone: string;
}

/** As the contact itself tells: of a user of the portal that may be nothing. */
export const contactPersonIn = ({
  firstName = '',
  lastName = '',
  communication: { telecom = [], email = [] } = {},
}: CompanyContact): ContactPerson => ({
  firstName,
  lastName,
  email: email[0]?.emailAddress ?? '',
  phone: `${telecom[0]?.cityCode ?? ''}${telecom[0]?.subscriber ?? ''}`,
});

/** The person behind a contact. None once that user has left the portal. */
export async function personBehind(caid: string, contact: CompanyContact): Promise<ContactPerson | undefined> {
  const { ueid } = contact;
  if (!ueid) return contactPersonIn(contact);
  const user = await companyProfile.contactUser({ caid, contactId: ueid }).catch((error) => {
    if (httpStatusOf(error) !== 404) throw error;
  });
  if (!user) return undefined;
  const { firstName = '', lastName = '', emailAddress: email = '', primaryTelephone } = user;
  return { firstName, lastName, email, phone: `${primaryTelephone?.areaCode ?? ''}${primaryTelephone?.number ?? ''}` };
}

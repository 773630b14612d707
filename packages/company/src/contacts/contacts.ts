import { httpStatusOf } from '@vandrel/framework/errors';
import { type CompanyContact, companyProfile } from '../profile/profile';

/** The person whom the firm contacts at a company. Unknown values are empty strings. */
export interface ContactPerson {
  firstName: string;
  lastName: string;
  email: string;
  /** Only digits. */
  phone: string;
}

/** Returns the data that the contact itself contains. For a user of the portal, it may be empty. */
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

/** Loads the person for a contact. Returns undefined if it is a user who no longer exists. */
export async function loadContactPerson(
  caid: string,
  contact: CompanyContact,
): Promise<ContactPerson | undefined> {
  const { ueid } = contact;
  if (!ueid) return contactPersonIn(contact);
  const user = await companyProfile.contactUser({ caid, contactId: ueid }).catch((error) => {
    if (httpStatusOf(error) !== 404) throw error;
  });
  if (!user) return undefined;
  const { firstName = '', lastName = '', emailAddress: email = '', primaryTelephone } = user;
  return {
    firstName,
    lastName,
    email,
    phone: `${primaryTelephone?.areaCode ?? ''}${primaryTelephone?.number ?? ''}`,
  };
}

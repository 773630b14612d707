import { contactTypes } from '@vandrel/company/codes';
import { asSearchText } from '@vandrel/core/search-text';
import { formats } from '@vandrel/quon/formats';
import { compact } from 'es-toolkit';
import type { NewSignatory, SignatoryAnswer, SignatoryContact } from './signing-service';

export interface SignatoryForm {
  /**
   * The person who bought the firm's services, the company's main contact, or another person who is
   * invited by email.
   */
  who: 'purchaser' | 'main' | 'other' | '';
  title: string;
  firstName: string;
  lastName: string;
  emailAddress: string;
  emailConfirm: string;
  phoneNumber: string;
}
type Contacts = NonNullable<SignatoryAnswer['contacts']>;

export const otherSignatoryForm: SignatoryForm = {
  who: 'other',
  title: '',
  firstName: '',
  lastName: '',
  emailAddress: '',
  emailConfirm: '',
  phoneNumber: '',
};

export function formOf({ current, contacts = {} }: SignatoryAnswer): SignatoryForm {
  if (!current) {
    const hasChoice = contacts.purchaser || contacts.mainContact;
    return { ...otherSignatoryForm, who: hasChoice ? '' : 'other' };
  }
  const {
    title = '',
    firstName = '',
    lastName = '',
    emailAddress = '',
    phoneNumber = '',
  } = current;
  if (current.purchasingAuthority) return { ...otherSignatoryForm, who: 'purchaser', title };
  if (current.companyContactType === contactTypes.main.type && contacts.mainContact)
    return { ...otherSignatoryForm, who: 'main', title };
  return {
    who: 'other',
    title,
    firstName,
    lastName,
    emailAddress,
    emailConfirm: emailAddress,
    phoneNumber: formats.phone.display(phoneNumber),
  };
}

/** Returns the chosen contact. Undefined for another person. */
export function contactOf(
  { who }: Pick<SignatoryForm, 'who'>,
  { purchaser, mainContact }: Contacts,
): SignatoryContact | undefined {
  if (who === 'purchaser') return purchaser;
  return who === 'main' ? mainContact : undefined;
}

export const contactNameOf = ({ firstName, lastName }: SignatoryContact): string =>
  compact([firstName, lastName]).join(' ');

/**
 * True if the purchaser is also the main contact, perhaps with another email address. The form then
 * shows them as one choice.
 */
export function areOnePerson({ purchaser, mainContact }: Contacts): boolean {
  if (!purchaser || !mainContact) return false;
  const name = asSearchText(contactNameOf(purchaser));
  return name !== '' && name === asSearchText(contactNameOf(mainContact));
}

/**
 * Returns the signatory as the service expects it. Different spellings of a phone number give the
 * same value.
 */
export function payloadOf(caid: string, form: SignatoryForm, contacts: Contacts): NewSignatory {
  const { title, firstName, lastName, emailAddress, phoneNumber } = form;
  const contact = contactOf(form, contacts);
  if (contact) return { caid, authorizedSignatory: true, contactId: contact.contactId, title };
  // Removes the leading 1, the country code of the USA.
  const phone = formats.phone.save(phoneNumber).slice(-10);
  return {
    caid,
    authorizedSignatory: true,
    firstName: firstName.trim(),
    lastName: lastName.trim(),
    emailAddress,
    title,
    ...(phone && { phoneNumber: phone }),
  };
}

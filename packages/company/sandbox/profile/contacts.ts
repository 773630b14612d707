import { withJsonPatch } from '@vandrel/sandbox/json-patch';
import type { Company, World } from '@vandrel/sandbox/world';
import { contactTypes } from '../../src/codes/codes';
import type { CompanyContact } from '../../src/profile/records';
import type { Refusal } from '../messages';

/**
 * A contact as the page sends it. The page chooses the keys of the phone numbers and email
 * addresses.
 */
interface NewContact
  extends Pick<CompanyContact, 'companyContactType' | 'firstName' | 'lastName' | 'ueid'> {
  communication?: {
    telecom?: Record<string, { cityCode: string; subscriber: string }>;
    email?: Record<string, { emailAddress: string }>;
  };
}

/** The people whom the firm can contact at a company. */
export class Contacts {
  contacts: readonly CompanyContact[];
  private lastNumber: number;

  constructor(
    private readonly company: Company,
    world: World,
  ) {
    const { caid, clientId } = company;
    const user = world.users.find(({ kind, caids }) => kind === 'admin' && caids.includes(caid));
    const administrator: CompanyContact = {
      contactId: `${clientId}-C1`,
      ueid: user?.guid,
      companyContactType: contactTypes.main,
    };
    const outsider: CompanyContact = {
      contactId: administrator.contactId,
      companyContactType: contactTypes.main,
      firstName: 'Ilse',
      lastName: 'Vandermeer',
      communication: {
        telecom: [{ cityCode: '303', subscriber: '5550172' }],
        email: [{ emailAddress: 'ilse.vandermeer@example.com' }],
      },
    };
    const manager = world.users.find(({ username }) => username === 'cbennett')!;
    const ofBakery: CompanyContact[] = [
      administrator,
      { contactId: `${clientId}-C2`, ueid: manager.guid, companyContactType: contactTypes.general },
      {
        contactId: `${clientId}-C3`,
        companyContactType: contactTypes.general,
        firstName: 'Edith',
        lastName: 'Finch',
        communication: {
          telecom: [{ cityCode: '614', subscriber: '5550119' }],
          email: [{ emailAddress: 'edith.finch@example.com' }],
        },
      },
      {
        contactId: `${clientId}-C4`,
        companyContactType: contactTypes.general,
        firstName: 'Walter',
        lastName: 'Bright',
        communication: { telecom: [{ cityCode: '614', subscriber: '5550163' }] },
      },
    ];
    // The main contact of the second company has left.
    const contactsByCompany: Record<string, CompanyContact[]> = {
      A10071: ofBakery,
      A10171: [{ ...administrator, companyContactType: contactTypes.general }],
      A10172: [outsider],
    };
    this.contacts = contactsByCompany[caid] ?? [administrator];
    this.lastNumber = this.contacts.length;
  }

  /** Applies all changes or none. Returns undefined if one of the patches isn't valid. */
  change(
    sent: readonly { id: { caid: string; contactId: string }; jsonPatch: unknown }[],
  ): readonly CompanyContact[] | undefined {
    let contacts = this.contacts;
    for (const { id, jsonPatch } of sent) {
      if (id?.caid !== this.company.caid) return undefined;
      const former = contacts.find(({ contactId }) => contactId === id.contactId);
      const changed = former && withJsonPatch(former, jsonPatch);
      if (!changed) return undefined;
      contacts = contacts.map((contact) => (contact === former ? changed : contact));
    }
    this.contacts = contacts;
    return contacts;
  }

  add(sent: readonly NewContact[]): readonly CompanyContact[] | Refusal {
    const addedContacts: CompanyContact[] = [];
    for (const { companyContactType, firstName, lastName, ueid, communication } of sent) {
      const telecom = Object.values(communication?.telecom ?? {});
      const email = Object.values(communication?.email ?? {});
      const hasPhone = telecom.some(
        ({ cityCode, subscriber }) => /^\d{3}$/.test(cityCode) && /^\d{7}$/.test(subscriber),
      );
      const hasEmail = email.some(({ emailAddress }) =>
        /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(emailAddress),
      );
      if (!firstName?.trim() || !lastName?.trim() || !hasPhone || !hasEmail)
        return { id: 'CONTACT228' };
      this.lastNumber += 1;
      const type =
        Object.values(contactTypes).find((one) => one.type === companyContactType?.type) ??
        contactTypes.general;
      addedContacts.push({
        contactId: `${this.company.clientId}-C${this.lastNumber}`,
        companyContactType: type,
        firstName,
        lastName,
        ...(ueid && { ueid }),
        communication: { telecom, email },
      });
    }
    this.contacts = [...this.contacts, ...addedContacts];
    return addedContacts;
  }
}

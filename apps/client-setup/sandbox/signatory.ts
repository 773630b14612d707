import { contactTypes } from '@vandrel/company/codes';
import type { CompanyContact } from '@vandrel/company/profile';
import type { Company, User, World } from '@vandrel/sandbox/world';
import type { NewSignatory, Signatory, SignatoryContact } from '../src/signing/signing-service';
import type { RefusalReason } from './messages';

export class Signatories {
  current: Signatory | undefined;

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {}

  get purchaser(): SignatoryContact | undefined {
    const [user] = this.users;
    return user && { contactId: `${this.company.clientId}-P1`, ...detailsOf(user) };
  }
  /** Undefined if the main contact is also the purchaser. */
  get mainContact(): SignatoryContact | undefined {
    const { contacts } = this.world.book('company', this.company);
    const contact = contacts.contacts.find(
      ({ companyContactType }) => companyContactType?.type === contactTypes.main.type,
    );
    if (!contact) return undefined;
    const user = this.users.find(({ guid }) => guid === contact.ueid);
    const person = {
      contactId: contact.contactId,
      ...(user ? detailsOf(user) : contactDetailsOf(contact)),
    };
    return person.emailAddress === this.purchaser?.emailAddress ? undefined : person;
  }

  /** Returns undefined if there is no such person. */
  findChosen(newSignatory: NewSignatory): Signatory | RefusalReason | undefined {
    const { purchaser, mainContact } = this;
    const title = newSignatory.title?.trim();
    if (!('contactId' in newSignatory)) return this.newSignatory(newSignatory, title);
    const person = [purchaser, mainContact].find(
      (one) => one?.contactId === newSignatory.contactId,
    );
    if (!person) return undefined;
    const { contactId: _contactId, ...details } = person;
    if (!title || !details.emailAddress) return { id: 'SETUP333' };
    return {
      ...details,
      title,
      ...(person === purchaser
        ? { purchasingAuthority: true }
        : { companyContactType: contactTypes.main.type }),
    };
  }

  private newSignatory(
    sent: Partial<SignatoryContact>,
    title: string | undefined,
  ): Signatory | RefusalReason {
    const firstName = sent.firstName?.trim();
    const lastName = sent.lastName?.trim();
    const emailAddress = sent.emailAddress?.trim();
    const { phoneNumber } = sent;
    const isReachable =
      /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(emailAddress ?? '') &&
      /^(\d{10})?$/.test(phoneNumber ?? '');
    if (!title || !firstName || !lastName || !isReachable) return { id: 'SETUP333' };
    const user = this.users.find(({ email }) => email === emailAddress!.toLowerCase());
    return {
      title,
      firstName,
      lastName,
      emailAddress,
      ...(phoneNumber && { phoneNumber }),
      ...(user && { ueid: user.guid }),
    };
  }
  private get users(): User[] {
    return this.world.users.filter(
      ({ kind, caids }) => kind === 'admin' && caids.includes(this.company.caid),
    );
  }
}

const detailsOf = ({ guid, firstName, lastName, email, phone }: User) => ({
  ueid: guid,
  firstName,
  lastName,
  emailAddress: email,
  ...(phone && { phoneNumber: phone.areaCode + phone.number }),
});
function contactDetailsOf({ firstName, lastName, communication }: CompanyContact) {
  const { telecom: [phone] = [], email: [email] = [] } = communication ?? {};
  return {
    firstName,
    lastName,
    emailAddress: email?.emailAddress,
    ...(phone && { phoneNumber: phone.cityCode + phone.subscriber }),
  };
}

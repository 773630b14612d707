import { contactTypes, onboardingResponsibility } from '@vandrel/company/codes';
import { type ContactPerson, personBehind, toldOf } from '@vandrel/company/contacts';
import type { WorkingCompany } from '@vandrel/company/identity';
import { phoneDigits } from '@vandrel/company/phone';
import { type CompanyContact, companyProfile, type Operation } from '@vandrel/company/profile';
import { objection, type RemoteOperationError } from '@vandrel/framework/errors';
import { changedMeanwhile } from '@vandrel/framework/known';
import { isRefusal } from '@vandrel/framework/sent-once';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual, uniqBy } from 'es-toolkit';
import type { Task } from '../../frame/task';
import { CleanUp } from '../storing/clean-up';
import { storedParts } from '../storing/parts';
import type { Key } from './texts/en';

const { main, general } = contactTypes;
const isMain = ({ companyContactType }: CompanyContact) => companyContactType?.type === main.type;

const plain = ({ firstName, lastName, email, phone }: ContactPerson) => [
  ...[firstName, lastName, email].map((one) => one.trim().toLowerCase()),
  phoneDigits(phone),
];
/** The service may tell how to reach a contact, but not the name. */
const isIt = (contact: CompanyContact, person: ContactPerson) => {
  const told = toldOf(contact);
  const isNamed = Boolean(told.firstName || told.lastName);
  return isEqual(plain(told), plain(isNamed ? person : { ...person, firstName: '', lastName: '' }));
};

const factsOf = (contact: CompanyContact | undefined) => contact && [contact.contactId, ...plain(toldOf(contact))];

/** Who speaks for a company: one person, whatever becomes of an answer. */
export class MainContact {
  private contacts: readonly CompanyContact[] = [];
  /** Who it was when the user was told. */
  private shown: { main: CompanyContact | undefined } | undefined = undefined;
  private first: CompanyContact | undefined = undefined;
  private named: ContactPerson | undefined = undefined;
  private readonly cleanUp: CleanUp;
  private readonly parts = storedParts(() => this.read());

  constructor(
    private readonly company: Pick<WorkingCompany, 'caid' | 'userGuid'>,
    /** Once somebody has named one, documents may have been made from it: perhaps while this form was open. */
    private readonly task: Pick<Task, 'isCompleted'>,
  ) {
    this.cleanUp = new CleanUp(company.caid);
  }

  /** None where nobody speaks for it, or nobody any more. */
  async present(): Promise<(ContactPerson & { isUser: boolean }) | undefined> {
    await this.read();
    const contact = this.contacts.find(isMain);
    this.shown = { main: contact };
    this.first = contact;
    const { caid, userGuid } = this.company;
    const person = contact && (await personBehind(caid, contact));
    return person && { ...person, isUser: contact.ueid === userGuid };
  }

  /** Makes somebody else the main contact. Whom a colleague has named meanwhile nobody replaces unasked. */
  async name(person: ContactPerson): Promise<void> {
    await this.read();
    const isNamed = () => this.contacts.some((one) => isMain(one) && isIt(one, person));
    const main = this.contacts.find(isMain);
    const isStrange = this.shown && main && !isNamed() && !isEqual(factsOf(main), factsOf(this.shown.main));
    this.shown &&= { main };
    if (isStrange) throw changedMeanwhile();
    if (this.task.isCompleted && !isNamed()) await this.cleanUp.ask();
    await this.parts.store([
      { text: 'setup.part.contact', isStored: isNamed, store: () => this.cleanUp.after(this.replace(person, isNamed)) },
      this.cleanUp.part,
    ]);
  }

  /** It is who it was at first. Somebody may have named another one since, and changed their mind. */
  async keep(): Promise<void> {
    await this.read();
    const { first, shown, named } = this;
    const main = this.contacts.find(isMain);
    const isKept = () => this.contacts.some((one) => isMain(one) && one.contactId === first?.contactId);
    const isOurs = main && named && isIt(main, named);
    const isStrange = main && !isKept() && !isOurs && !isEqual(factsOf(main), factsOf(shown?.main));
    this.shown = { main };
    if (isStrange) throw changedMeanwhile();
    const restore = async () => {
      if (main) await this.change(main, this.steppingBack(main));
      await this.restore(first!);
    };
    await this.parts.store([
      { text: 'setup.part.contact', isStored: isKept, store: () => this.cleanUp.after(restore()) },
      this.cleanUp.part,
    ]);
  }

  /** There can only be one: the former steps back first, and returns where the new one isn’t taken. */
  private async replace(person: ContactPerson, isNamed: () => boolean): Promise<void> {
    const former = this.contacts.find(isMain);
    this.named = person;
    try {
      if (former) await this.change(former, this.steppingBack(former));
      await companyProfile.addContacts({ caid: this.company.caid }, [this.newContact(person)]);
    } catch (error) {
      const isKnown = await this.read().then(() => true, Tracker.errors.log);
      if (isKnown && !isRefusal(error) && isNamed()) return;
      if (former && !(isKnown && this.contacts.some(isMain))) await this.putBack(former, error as RemoteOperationError);
      throw error;
    }
  }

  private restore(former: CompanyContact) {
    const { companyContactType, responsibilities } = former;
    return this.change(former, [
      ...typeChange({ ...main, ...companyContactType }),
      responsibilities
        ? { op: 'replace', path: '/responsibilities', value: responsibilities }
        : { op: 'remove', path: '/responsibilities' },
    ]);
  }

  private async putBack(former: CompanyContact, cause: RemoteOperationError) {
    try {
      await this.restore(former);
    } catch (error) {
      Tracker.errors.log(error);
      throw objection(['setup.contact.none' satisfies Key, ...(cause.messageGroup?.messages ?? [])]);
    }
  }

  private steppingBack({ responsibilities = [] }: CompanyContact): Operation[] {
    const value = uniqBy([...responsibilities, onboardingResponsibility], ({ id }) => id);
    return [...typeChange(general), { op: 'add', path: '/responsibilities', value }];
  }

  private newContact({ firstName, lastName, email, phone }: ContactPerson) {
    const digits = phoneDigits(phone);
    const atWork = { usageType: 'WORK', primary: true };
    const number = { type: 'MOBILE', countryCode: '1', cityCode: digits.slice(0, 3), subscriber: digits.slice(3) };
    return {
      caid: this.company.caid,
      companyContactType: { type: main.type },
      firstName: firstName.trim(),
      lastName: lastName.trim(),
      communication: {
        telecom: { telecomid1: { ...number, ...atWork } },
        email: { emailid1: { emailAddress: email.trim(), ...atWork } },
      },
    };
  }

  private change({ contactId }: CompanyContact, jsonPatch: Operation[]) {
    const { caid } = this.company;
    return companyProfile.changeContacts({ caid }, [{ id: { caid, contactId }, jsonPatch }]);
  }
  private async read() {
    this.contacts = await companyProfile.contacts({ caid: this.company.caid });
  }
}

const typeChange = ({ type, name }: { type: string; name: string }): Operation[] => [
  { op: 'replace', path: '/companyContactType/type', value: type },
  { op: 'replace', path: '/companyContactType/name', value: name },
];

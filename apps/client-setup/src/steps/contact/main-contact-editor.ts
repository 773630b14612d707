import { contactTypes, onboardingResponsibility } from '@vandrel/company/codes';
import { type ContactPerson, contactPersonIn, loadContactPerson } from '@vandrel/company/contacts';
import type { WorkingCompany } from '@vandrel/company/identity';
import {
  type CompanyContact,
  companyProfile,
  type JsonPatchOperation,
} from '@vandrel/company/profile';
import { phoneDigits } from '@vandrel/core/phone';
import { isRefusal, objection, type RemoteOperationError } from '@vandrel/framework/errors';
import {
  changedMeanwhileError,
  KnownRecord,
  markAsPartlySaved,
} from '@vandrel/framework/known-record';
import { Tracker } from '@vandrel/framework/tracking';
import { isEqual, uniqBy } from 'es-toolkit';
import type { Task } from '../../frame/task';
import { DocumentCleanUp } from '../storing/document-clean-up';
import { setupMultiPartSave } from '../storing/setup-multi-part-save';

const { main, general } = contactTypes;
const isMain = ({ companyContactType }: CompanyContact) => companyContactType?.type === main.type;

const plain = ({ firstName, lastName, email, phone }: ContactPerson) => [
  ...[firstName, lastName, email].map((one) => one.trim().toLowerCase()),
  phoneDigits(phone),
];
/** The service may return the phone number and email address of a contact, but not the name. */
const isIt = (contact: CompanyContact, person: ContactPerson) => {
  const told = contactPersonIn(contact);
  const isNamed = Boolean(told.firstName || told.lastName);
  return isEqual(plain(told), plain(isNamed ? person : { ...person, firstName: '', lastName: '' }));
};

/** If the contact is a user of the portal, the service may return nothing but the user id. */
const factsOf = (contact: CompanyContact | undefined) => ({
  main: contact && (contact.ueid ?? plain(contactPersonIn(contact))),
});

/**
 * Changes the main contact of a company. There is never more than one, even if a response is lost.
 */
export class MainContactEditor {
  private contacts: readonly CompanyContact[] = [];
  /** The main contact at the time when the form was opened. */
  private first: CompanyContact | undefined = undefined;
  private known!: KnownRecord<{ main: unknown }>;
  private readonly cleanUp: DocumentCleanUp;
  private readonly parts = setupMultiPartSave(() => this.read());

  constructor(
    private readonly company: Pick<WorkingCompany, 'caid' | 'userGuid'>,
    /**
     * Once the task is completed, documents may exist that contain the main contact. A colleague
     * may complete it while this form is open.
     */
    private readonly task: Pick<Task, 'isCompleted'>,
  ) {
    this.cleanUp = new DocumentCleanUp(company.caid);
  }

  /** Returns undefined if the company has no main contact. */
  async present(): Promise<(ContactPerson & { isUser: boolean }) | undefined> {
    await this.read();
    const contact = this.contacts.find(isMain);
    this.first = contact;
    this.known = new KnownRecord(factsOf(contact));
    const { caid, userGuid } = this.company;
    const person = contact && (await loadContactPerson(caid, contact));
    return person && { ...person, isUser: contact.ueid === userGuid };
  }

  /**
   * Makes another person the main contact, or the first one again. Throws an error if a colleague
   * has chosen someone else in the meantime.
   */
  async nameContact(another?: ContactPerson): Promise<void> {
    const named = another ? { main: plain(another) } : factsOf(this.first);
    const isAsKnown = this.known.has(named);
    await this.read();
    const main = this.contacts.find(isMain);
    const isChosen = (one: CompanyContact) =>
      another ? isIt(one, another) : one.contactId === this.first!.contactId;
    const isNamed = () => this.contacts.some((one) => isMain(one) && isChosen(one));
    if (isAsKnown && isNamed()) return;
    if (main && !isNamed() && (this.known.catchUp(factsOf(main), named).isDisputed || isAsKnown))
      throw changedMeanwhileError();
    if (this.task.isCompleted && !isNamed()) await this.cleanUp.requireConsent();
    await this.known.send(named, () =>
      this.parts.store([
        {
          text: 'setup.part.contact',
          isStored: isNamed,
          store: () => this.cleanUp.runChange(this.replace(another, isNamed)),
        },
        this.cleanUp.part,
      ]),
    );
  }

  /**
   * There can only be one main contact. The previous one is removed first, and restored if the
   * service refuses the new one.
   */
  private async replace(another: ContactPerson | undefined, isNamed: () => boolean): Promise<void> {
    const former = this.contacts.find(isMain);
    try {
      if (former) await this.change(former, this.steppingBack(former));
      if (another)
        await companyProfile.addContacts({ caid: this.company.caid }, [this.newContact(another)]);
      else await this.restore(this.first!);
    } catch (error) {
      const isKnown = await this.read().then(() => true, Tracker.errors.log);
      if (isKnown && !isRefusal(error) && isNamed()) return;
      if (former && !(isKnown && this.contacts.some(isMain)))
        await this.putBack(former, error as RemoteOperationError);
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
      throw markAsPartlySaved(
        objection(['setup.contact.none', ...(cause.messageGroup?.messages ?? [])]),
      );
    }
  }

  private steppingBack({ responsibilities = [] }: CompanyContact): JsonPatchOperation[] {
    const value = uniqBy([...responsibilities, onboardingResponsibility], ({ id }) => id);
    return [...typeChange(general), { op: 'add', path: '/responsibilities', value }];
  }

  private newContact({ firstName, lastName, email, phone }: ContactPerson) {
    const digits = phoneDigits(phone);
    const atWork = { usageType: 'WORK', primary: true };
    const number = {
      type: 'MOBILE',
      countryCode: '1',
      cityCode: digits.slice(0, 3),
      subscriber: digits.slice(3),
    };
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

  private change({ contactId }: CompanyContact, jsonPatch: JsonPatchOperation[]) {
    const { caid } = this.company;
    return companyProfile.changeContacts({ caid }, [{ id: { caid, contactId }, jsonPatch }]);
  }
  private async read() {
    this.contacts = await companyProfile.contacts({ caid: this.company.caid });
  }
}

const typeChange = ({ type, name }: { type: string; name: string }): JsonPatchOperation[] => [
  { op: 'replace', path: '/companyContactType/type', value: type },
  { op: 'replace', path: '/companyContactType/name', value: name },
];

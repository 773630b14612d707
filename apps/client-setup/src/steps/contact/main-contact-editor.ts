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

/** Returns the details in a form in which different spellings are equal. */
const comparable = ({ firstName, lastName, email, phone }: ContactPerson) => [
  ...[firstName, lastName, email].map((detail) => detail.trim().toLowerCase()),
  phoneDigits(phone),
];
/** The service may return the phone number and email address of a contact, but not the name. */
function isSamePerson(contact: CompanyContact, person: ContactPerson): boolean {
  const stored = contactPersonIn(contact);
  const hasName = Boolean(stored.firstName || stored.lastName);
  const expected = hasName ? person : { ...person, firstName: '', lastName: '' };
  return isEqual(comparable(stored), comparable(expected));
}

/** If the contact is a user of the portal, the service may return nothing but the user id. */
const factsOf = (contact: CompanyContact | undefined) => ({
  main: contact && (contact.ueid ?? comparable(contactPersonIn(contact))),
});

/**
 * Changes the main contact of a company. There is never more than one, even if a response is lost.
 */
export class MainContactEditor {
  private contacts: readonly CompanyContact[] = [];
  /** The main contact at the time when the form was opened. */
  private originalContact: CompanyContact | undefined = undefined;
  private knownContact!: KnownRecord<{ main: unknown }>;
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
  async load(): Promise<(ContactPerson & { isUser: boolean }) | undefined> {
    await this.read();
    const contact = this.contacts.find(isMain);
    this.originalContact = contact;
    this.knownContact = new KnownRecord(factsOf(contact));
    const { caid, userGuid } = this.company;
    const person = contact && (await loadContactPerson(caid, contact));
    return person && { ...person, isUser: contact.ueid === userGuid };
  }

  /**
   * Makes a new person the main contact, or the original one if there is no new person. Throws an
   * error if a colleague has chosen someone else in the meantime.
   */
  async save(newPerson?: ContactPerson): Promise<void> {
    const chosenContact = newPerson
      ? { main: comparable(newPerson) }
      : factsOf(this.originalContact);
    const isKnown = this.knownContact.has(chosenContact);
    await this.read();
    const isChosen = (contact: CompanyContact) =>
      newPerson
        ? isSamePerson(contact, newPerson)
        : contact.contactId === this.originalContact!.contactId;
    const isStored = () => this.contacts.some((contact) => isMain(contact) && isChosen(contact));
    if (isKnown && isStored()) return;
    const presentContact = this.contacts.find(isMain);
    if (presentContact && !isStored()) {
      const { isDisputed } = this.knownContact.catchUp(factsOf(presentContact), chosenContact);
      if (isDisputed || isKnown) throw changedMeanwhileError();
    }
    if (this.task.isCompleted && !isStored()) await this.cleanUp.requireConsent();
    await this.knownContact.send(chosenContact, () =>
      this.parts.store([
        {
          text: 'setup.part.contact',
          isStored,
          store: () => this.cleanUp.runChange(this.replace(newPerson, isStored)),
        },
        this.cleanUp.part,
      ]),
    );
  }

  /**
   * There can only be one main contact. The previous one is removed first, and restored if the
   * service refuses the new one.
   */
  private async replace(
    newPerson: ContactPerson | undefined,
    isStored: () => boolean,
  ): Promise<void> {
    const formerContact = this.contacts.find(isMain);
    try {
      if (formerContact)
        await this.change(formerContact, this.changesToOrdinaryContact(formerContact));
      if (newPerson)
        await companyProfile.addContacts({ caid: this.company.caid }, [this.newContact(newPerson)]);
      else await this.restore(this.originalContact!);
    } catch (error) {
      const isReloaded = await this.read().then(() => true, Tracker.errors.log);
      if (isReloaded && !isRefusal(error) && isStored()) return;
      const hasMainContact = isReloaded && this.contacts.some(isMain);
      if (formerContact && !hasMainContact)
        await this.restoreAfterError(formerContact, error as RemoteOperationError);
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

  private async restoreAfterError(former: CompanyContact, cause: RemoteOperationError) {
    try {
      await this.restore(former);
    } catch (error) {
      Tracker.errors.log(error);
      throw markAsPartlySaved(
        objection(['setup.contact.none', ...(cause.messageGroup?.messages ?? [])]),
      );
    }
  }

  private changesToOrdinaryContact({
    responsibilities = [],
  }: CompanyContact): JsonPatchOperation[] {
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

import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { omit } from 'es-toolkit';
import type { NotificationMethod } from '../src/data/records';
import { type Category, firstCustomCategories, standardCategories } from './categories';
import { CustomFieldBook } from './custom-fields';
import { firstDocuments } from './first-documents';
import { addSampleSignatures } from './first-signatures';
import { Groups } from './groups';
import {
  hasAccount,
  isDocumentFor,
  isVisible,
  type KeptDocument,
  reminderDayOf,
  sharingMembers,
  statusOf,
  todayOf,
} from './kept-document';
import { Newcomers } from './newcomers';
import { isSecondSigner, needsTwo, signersFor } from './signers';

/**
 * Separates the two parts of a request's id: the id of the document that caused it, and the id of
 * the person.
 */
const requestSeparator = '-asked-of-';

/**
 * The documents of one company. Deleted documents are remembered, so that a user who still has one
 * in a list learns that it was deleted.
 */
export class DocumentBook {
  readonly categories: Category[];
  /** The last numbers that were used for ids. The id of a deleted document is never used again. */
  private readonly lastNumbers = { document: 0, category: firstCustomCategories.length };
  readonly groups: Groups;
  readonly newcomers: Newcomers;
  readonly customFields: CustomFieldBook;
  /** When each person was last reminded of each document. */
  private readonly reminders = new Map<string, string>();
  /** When a document was shared with a person, if others had it before. */
  private readonly lateSharings = new Map<string, string>();
  private readonly documentsById = new Map<string, KeptDocument>();
  private readonly deletedIds = new Set<string>();

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    const customCategories = company.isNew ? [] : firstCustomCategories;
    // Each company can change its own categories.
    this.categories = structuredClone([...standardCategories, ...customCategories]);
    this.customFields = new CustomFieldBook(company);
    this.groups = new Groups(company, world);
    this.newcomers = new Newcomers(this, company, world);
    for (const document of firstDocuments(company, world)) this.add(document);
    for (const document of this.documents.filter(needsTwo)) addSampleSignatures(this, document);
    const toAcknowledge = this.documents.filter(({ weId, acknowledge }) => acknowledge && !weId);
    for (const document of toAcknowledge)
      for (const person of this.everySecondReaderOf(document)) {
        const copy = this.giveCopy(document, person);
        copy.ackDate = world.now().toISOString();
      }
    const requests = this.documents.filter(({ companyDocumentRequest }) => companyDocumentRequest);
    for (const request of requests)
      for (const person of this.everySecondReaderOf(request))
        this.answer(this.requestFrom(request, person)!);
  }
  /** Returns the readers who have already done what a sample document asks for. */
  private everySecondReaderOf = (document: KeptDocument): Person[] =>
    this.readersOf(document).filter((_, index) => index % 2 === 1);

  get documents(): KeptDocument[] {
    return [...this.documentsById.values()];
  }
  find(id: string): KeptDocument | undefined {
    const document = this.documentsById.get(id);
    if (document) return document;
    const separatorIndex = id.lastIndexOf(requestSeparator);
    const cause = this.documentsById.get(id.slice(0, separatorIndex));
    const person = this.personOf(id.slice(separatorIndex + requestSeparator.length));
    return cause && person && this.requestFrom(cause, person);
  }
  documentNamed(name: string): KeptDocument {
    return this.documents.find(({ baseName }) => baseName === name)!;
  }
  isDeleted(id: string): boolean {
    return this.deletedIds.has(id) || id.includes(requestSeparator);
  }

  nextId(): string {
    this.lastNumbers.document += 1;
    return `${this.company.clientId}-${this.lastNumbers.document}`;
  }
  add(document: Omit<KeptDocument, 'id'>): KeptDocument {
    return this.keep({ ...document, id: this.nextId() });
  }
  addCategory(info: Pick<Category, 'name' | 'types'>): Category {
    this.lastNumbers.category += 1;
    const category = { ...info, id: `C-${this.lastNumbers.category}`, isCustom: true };
    this.categories.push(category);
    return category;
  }

  /**
   * Stores a document. A person's request is normally derived from the document that caused it.
   * Once it is stored here, it is independent of that document.
   */
  keep(document: KeptDocument): KeptDocument {
    this.documentsById.set(document.id, document);
    return document;
  }
  /**
   * Deletes a document together with its open requests. Files that were already sent for it stay.
   */
  delete(id: string): void {
    // If an answer is deleted because it was the wrong file, the person is asked again, as long as
    // the original request exists.
    const isAnswer = this.documentsById.get(id)?.reqPending === false;
    const isAskedAgain = isAnswer && id.includes(requestSeparator);
    const openRequests = this.documents.filter(
      ({ reqPending, parentId }) => reqPending && parentId === id,
    );
    this.documentsById.delete(id);
    for (const request of openRequests) this.documentsById.delete(request.id);
    if (!isAskedAgain) this.deletedIds.add(id);
  }

  /**
   * Returns the people whom a document is for. This includes people who join one of its groups
   * later, but not those whose own request was cancelled.
   */
  readersOf(document: KeptDocument): Person[] {
    const isAsked = ({ weid }: Person) =>
      !document.companyDocumentRequest ||
      !this.deletedIds.has(`${document.id}${requestSeparator}${weid}`);
    return peopleAndStartersOf(this.company).filter(
      (person) => isDocumentFor(document, person, this.groupsOf(person)) && isAsked(person),
    );
  }
  /**
   * The people with whom something can be shared. New employees are included as soon as their first
   * day is known.
   */
  get people(): readonly Person[] {
    const { people, inactivePeople } = this.company;
    return [
      ...people,
      ...inactivePeople.filter(({ status, firstDay }) => status === 'to begin' && firstDay),
    ];
  }
  /**
   * New employees are in no group before their first day. Until then they only get documents that
   * are shared with them by name.
   */
  private groupsOf = (person: Person): Set<string> =>
    person.status === 'to begin' ? new Set() : this.groups.groupIdsOf(person);

  /**
   * Returns the documents that a person finds in their own list. A shared document is left out if
   * the person has a copy of it.
   */
  documentsFor(weid: string, { isForAdministrator = false } = {}): KeptDocument[] {
    const { documents, today } = this;
    const person = this.personOf(weid);
    const own = documents.filter(({ weId }) => weId === weid);
    const visibleOwn = own.filter((document) => isForAdministrator || isVisible(document, today));
    if (!person) return visibleOwn;
    const othersToSign = isForAdministrator
      ? []
      : documents.filter((document) => isSecondSigner(document, weid));
    const copied = new Set(own.map(({ parentId }) => parentId));
    const groups = this.groupsOf(person);
    const shared = documents.filter(
      (document) =>
        !document.weId &&
        !document.myDocumentsHide &&
        !document.companyDocumentRequest &&
        !copied.has(document.id) &&
        isDocumentFor(document, person, groups) &&
        statusOf(document, today) === 'ACTIVE',
    );
    const requests = documents.flatMap((cause) => this.requestFrom(cause, person, groups) ?? []);
    return [
      ...visibleOwn,
      ...othersToSign,
      ...shared,
      // Requests that are stored are among the person's own documents.
      ...requests.filter(({ id }) => !this.documentsById.has(id)),
    ];
  }

  /**
   * Returns the day from which the person has to act on the document. It is never before their
   * first day, nor before the document was shared with them.
   */
  askedSince({ id, ackRequestDate }: KeptDocument, person: Person): string | undefined {
    const { hireDate = '' } = this.world.book('people', this.company).factsOf(person);
    const since =
      ackRequestDate && (this.lateSharings.get(`${id} ${person.weid}`) ?? ackRequestDate);
    return since && hireDate > since ? `${hireDate}T00:00:00.000Z` : since;
  }
  /**
   * Records when these people got a document that others already had, as their due dates are
   * counted from then.
   */
  recordLateReaders({ id }: KeptDocument, people: readonly Person[]): void {
    for (const { weid } of people)
      this.lateSharings.set(`${id} ${weid}`, this.world.now().toISOString());
  }

  /** Returns the readers' own copies of a shared document, by the reader's `weid`. */
  copiesOf({ id }: KeptDocument): Map<string, KeptDocument> {
    return new Map(
      this.documents.flatMap((one) =>
        one.parentId === id && one.weId ? [[one.weId, one] as const] : [],
      ),
    );
  }
  copyFor(weid: string, document: KeptDocument): KeptDocument | undefined {
    return this.copiesOf(document).get(weid);
  }

  giveCopy(document: KeptDocument, person: Person, id = this.nextId()): KeptDocument {
    const copied = omit(document, sharingMembers);
    const ackSigners = signersFor(this, document, person);
    return this.keep({
      ...copied,
      id,
      type: 'WORKER',
      weId: person.weid,
      parentId: document.id,
      sharedWorkers: [],
      ackSigners,
    });
  }

  acknowledge(document: KeptDocument, weid: string): KeptDocument {
    const own = document.weId
      ? document
      : (this.copyFor(weid, document) ?? this.giveCopy(document, this.newcomers.find(weid)!));
    return Object.assign(own, { ackDate: this.world.now().toISOString() });
  }

  private answer(request: KeptDocument): void {
    const updatedOn = this.world.now().toISOString();
    this.keep({
      ...request,
      file: 'scan',
      fileExtension: 'pdf',
      reqPending: false,
      createdOn: updatedOn,
      updatedOn,
    });
  }

  /**
   * Returns a person's own request. It either belongs to a request to many people, or asks for the
   * successor of a document that expires.
   */
  requestFrom(
    cause: KeptDocument,
    person: Person,
    groups?: ReadonlySet<string>,
  ): KeptDocument | undefined {
    const { weid } = person;
    const id = `${cause.id}${requestSeparator}${weid}`;
    if (this.deletedIds.has(id)) return undefined;
    const { category, createdOn, createdBySSOGuid, expirationDate } = cause;
    const request = {
      id,
      type: 'WORKER' as const,
      category,
      createdBySSOGuid,
      weId: weid,
      sharedWorkers: [],
      isRequest: true,
      reqPending: true,
    };
    const isForPerson = () =>
      isDocumentFor(cause, person, groups ?? this.groups.groupIdsOf(person));
    const isActive = statusOf(cause, this.today) === 'ACTIVE';
    if (cause.companyDocumentRequest && isActive && isForPerson()) {
      const { reqTitle, reqMessage, endDate, baseName } = cause;
      return {
        ...request,
        createdOn,
        parentId: cause.id,
        baseName: reqTitle ?? baseName,
        reqTitle,
        reqMessage,
        reqDueDate: endDate ?? undefined,
      };
    }
    const reminderDay = cause.weId === weid ? reminderDayOf(cause) : undefined;
    if (!reminderDay || reminderDay > this.today) return undefined;
    const { baseName, reqTitle = baseName } = cause;
    return {
      ...request,
      createdOn: `${reminderDay}T00:00:00.000Z`,
      reqParent: cause.id,
      baseName: reqTitle,
      reqTitle,
      reqDueDate: expirationDate!,
    };
  }

  /** Reminds people of a document. People without an account get no reminder. */
  remind(
    { id }: KeptDocument,
    people: readonly Person[],
    subject: string,
    methods?: readonly NotificationMethod[],
  ): void {
    this.notify(people, subject, methods);
    for (const person of people)
      if (hasAccount(person))
        this.reminders.set(`${id} ${person.weid}`, this.world.now().toISOString());
  }
  remindedOn = ({ id }: KeptDocument, { weid }: Person): string | undefined =>
    this.reminders.get(`${id} ${weid}`);

  /** Sends a notification by the given methods, or by e-mail if there are none. */
  notify(
    people: readonly Person[],
    subject: string,
    methods: readonly NotificationMethod[] = [],
  ): void {
    for (const person of people.filter(hasAccount))
      for (const by of methods.length > 0 ? methods : (['email'] as const))
        this.world.send({ to: person.email, by, subject });
  }

  private personOf = (weid?: string) => this.people.find((one) => one.weid === weid);
  private get today(): string {
    return todayOf(this.world);
  }
}

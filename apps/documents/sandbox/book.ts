import { peopleAndStartersOf } from '@vandrel/sandbox/companies';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { omit } from 'es-toolkit';
import type { NotificationMethod } from '../src/data/records';
import { type Category, firstCustomCategories, standardCategories } from './categories';
import { CustomFieldBook } from './custom-fields';
import { firstDocuments } from './first-documents';
import { addSampleSignatures } from './first-signatures';
import { Groups } from './groups';
import { hasAccount, isFor, isVisible, type KeptDocument, ofSharing, reminderDayOf, statusOf, todayOf } from './kept-document';
import { Newcomers } from './newcomers';
import { isSecondSigner, needsTwo, signersFor } from './signers';

/** In the id of a request that follows from a document: between that document's and the person's. */
const askedOf = '-asked-of-';

/** Deleted documents are remembered as such: whoever still has them in a list learns that they are gone. */
export class DocumentBook {
  readonly categories: Category[];
  /** Nothing gets the id of what has been deleted. */
  private readonly last = { document: 0, category: firstCustomCategories.length };
  readonly groups: Groups;
  readonly newcomers: Newcomers;
  readonly customFields: CustomFieldBook;
  /** When each was last reminded of what. */
  private readonly reminders = new Map<string, string>();
  /** When somebody was given what others had already. */
  private readonly later = new Map<string, string>();
  private readonly kept = new Map<string, KeptDocument>();
  private readonly deleted = new Set<string>();

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.categories = [...standardCategories, ...(company.isNew ? [] : firstCustomCategories)].map((category) => ({ ...category }));
    this.customFields = new CustomFieldBook(company);
    this.groups = new Groups(company, world);
    this.newcomers = new Newcomers(this, company, world);
    for (const document of firstDocuments(company, world)) this.add(document);
    for (const document of this.documents.filter(needsTwo)) addSampleSignatures(this, document);
    // Every other reader has done by now what they are asked for.
    for (const document of this.documents.filter(({ weId, acknowledge }) => acknowledge && !weId))
      for (const [at, person] of this.readersOf(document).entries())
        if (at % 2 === 1) Object.assign(this.giveCopy(document, person), { ackDate: world.now().toISOString() });
    for (const request of this.documents.filter(({ companyDocumentRequest }) => companyDocumentRequest))
      for (const [at, person] of this.readersOf(request).entries()) if (at % 2 === 1) this.answer(this.requestFrom(request, person)!);
  }

  get documents(): KeptDocument[] {
    return [...this.kept.values()];
  }
  find(id: string): KeptDocument | undefined {
    const end = id.lastIndexOf(askedOf);
    const cause = this.kept.get(id.slice(0, end));
    const person = this.personOf(id.slice(end + askedOf.length));
    return this.kept.get(id) ?? (cause && person && this.requestFrom(cause, person));
  }
  /** The first of that name. */
  documentNamed(name: string): KeptDocument {
    return this.documents.find(({ baseName }) => baseName === name)!;
  }
  isDeleted(id: string): boolean {
    return this.deleted.has(id) || id.includes(askedOf);
  }

  nextId(): string {
    this.last.document += 1;
    return `${this.company.clientId}-${this.last.document}`;
  }
  add(document: Omit<KeptDocument, 'id'>): KeptDocument {
    return this.keep({ ...document, id: this.nextId() });
  }
  addCategory(info: Pick<Category, 'name' | 'types'>): Category {
    this.last.category += 1;
    const category = { ...info, id: `C-${this.last.category}`, isCustom: true };
    this.categories.push(category);
    return category;
  }

  /** From now on a request that only followed from something else stands for itself. */
  keep(document: KeptDocument): KeptDocument {
    this.kept.set(document.id, document);
    return document;
  }
  /** With what waits for an answer to it. The answers stay. */
  delete(id: string): void {
    // Whoever has sent the wrong thing is asked for the right one, for as long as what they were asked by is there.
    const isAskedAnew = id.includes(askedOf) && this.kept.get(id)?.reqPending === false;
    for (const one of this.documents) if (one.id === id || (one.reqPending && one.parentId === id)) this.kept.delete(one.id);
    if (!isAskedAnew) this.deleted.add(id);
  }

  /** Those whom it is for. Who joins a group later is among them, and nobody whose own request was cancelled. */
  readersOf(document: KeptDocument): Person[] {
    const isAsked = ({ weid }: Person) => !(document.companyDocumentRequest && this.deleted.has(`${document.id}${askedOf}${weid}`));
    return peopleAndStartersOf(this.company).filter((person) => isFor(document, person, this.groupsOf(person)) && isAsked(person));
  }
  /** Whom something can be shared with: also who is still to begin, as soon as somebody has said when. */
  get people(): readonly Person[] {
    const { people, inactivePeople } = this.company;
    return [...people, ...inactivePeople.filter(({ status, firstDay }) => status === 'to begin' && firstDay)];
  }
  /** Before their first day they get only what is meant for them alone. */
  private groupsOf = (person: Person): Set<string> => (person.status === 'to begin' ? new Set() : this.groups.groupIdsOf(person));

  /** What somebody finds among their own documents. What they have a copy of is not there twice. */
  documentsFor(weid: string, isAdministrator = false): KeptDocument[] {
    const { documents, today } = this;
    const person = this.personOf(weid);
    const own = documents.filter(({ weId }) => weId === weid);
    if (!person) return own.filter((document) => isAdministrator || isVisible(document, today));
    const othersToSign = isAdministrator ? [] : documents.filter((document) => isSecondSigner(document, weid));
    const copied = new Set(own.map(({ parentId }) => parentId));
    const groups = this.groupsOf(person);
    const shared = documents.filter(
      (document) =>
        !document.weId &&
        !document.myDocumentsHide &&
        !document.companyDocumentRequest &&
        !copied.has(document.id) &&
        isFor(document, person, groups) &&
        statusOf(document, today) === 'ACTIVE',
    );
    const asked = documents.flatMap((cause) => this.requestFrom(cause, person, groups) ?? []).filter(({ id }) => !this.kept.has(id));
    return [...own.filter((document) => isAdministrator || isVisible(document, today)), ...othersToSign, ...shared, ...asked];
  }

  /** Since when somebody is to do what it asks for: nobody before their first day, nor before it was shared with them. */
  askedSince({ id, ackRequestDate }: KeptDocument, person: Person): string | undefined {
    const { hireDate = '' } = this.world.book('people', this.company).factsOf(person);
    const since = ackRequestDate && (this.later.get(`${id} ${person.weid}`) ?? ackRequestDate);
    return since && hireDate > since ? `${hireDate}T00:00:00.000Z` : since;
  }
  /** Others have had it for some time. */
  recordLateReaders({ id }: KeptDocument, people: readonly Person[]): void {
    for (const { weid } of people) this.later.set(`${id} ${weid}`, this.world.now().toISOString());
  }

  /** What people have made of a document that is for them, by their ids. */
  copiesOf({ id }: KeptDocument): Map<string, KeptDocument> {
    return new Map(this.documents.flatMap((one) => (one.parentId === id && one.weId ? [[one.weId, one] as const] : [])));
  }
  copyFor(weid: string, document: KeptDocument): KeptDocument | undefined {
    return this.copiesOf(document).get(weid);
  }

  /** Their own, of a document that they share with others. */
  giveCopy(document: KeptDocument, person: Person, id = this.nextId()): KeptDocument {
    const copied = omit(document, ofSharing);
    const ackSigners = signersFor(this, document, person);
    return this.keep({ ...copied, id, type: 'WORKER', weId: person.weid, parentId: document.id, sharedWorkers: [], ackSigners });
  }

  acknowledge(document: KeptDocument, weid: string): KeptDocument {
    const own = document.weId ? document : (this.copyFor(weid, document) ?? this.giveCopy(document, this.newcomers.find(weid)!));
    return Object.assign(own, { ackDate: this.world.now().toISOString() });
  }

  private answer(request: KeptDocument): void {
    const updatedOn = this.world.now().toISOString();
    this.keep({ ...request, file: 'scan', fileExtension: 'pdf', reqPending: false, createdOn: updatedOn, updatedOn });
  }

  /** A person's own request: to answer what many are asked for, or to bring what takes the place of a document that expires. */
  requestFrom(cause: KeptDocument, person: Person, groups?: ReadonlySet<string>): KeptDocument | undefined {
    const { weid } = person;
    const id = `${cause.id}${askedOf}${weid}`;
    if (this.deleted.has(id)) return undefined;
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
    if (
      cause.companyDocumentRequest &&
      statusOf(cause, this.today) === 'ACTIVE' &&
      isFor(cause, person, groups ?? this.groups.groupIdsOf(person))
    ) {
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

  /** Reminds those who have an account to be reminded in. */
  remind({ id }: KeptDocument, people: readonly Person[], subject: string, methods?: readonly NotificationMethod[]): void {
    this.tell(people, subject, methods);
    for (const person of people) if (hasAccount(person)) this.reminders.set(`${id} ${person.weid}`, this.world.now().toISOString());
  }
  remindedOn = ({ id }: KeptDocument, { weid }: Person): string | undefined => this.reminders.get(`${id} ${weid}`);

  /** As they prefer, which is an e-mail, unless somebody has chosen other ways for them. */
  tell(people: readonly Person[], subject: string, methods: readonly NotificationMethod[] = []): void {
    for (const person of people.filter(hasAccount))
      for (const by of methods.length > 0 ? methods : (['email'] as const)) this.world.send({ to: person.email, by, subject });
  }

  private personOf = (weid?: string) => this.people.find((one) => one.weid === weid);
  private get today(): string {
    return todayOf(this.world);
  }
}

import type { Company, Person, World } from '@vandrel/sandbox/world';
import { everyone } from '../src/data/codes';
import type { DocumentRecord, WorkerDocumentRecord } from '../src/data/records';
import { type Category, firstCustomCategories, standardCategories } from './categories';
import type { SampleFile } from './files';
import { firstDocuments } from './first-documents';

type Reckoned = 'fullName' | 'status' | 'isNeedsAttn' | 'weId';

/** A document as it is kept. What follows from the day, or from who asks, is worked out for each answer. */
export interface Kept extends Omit<WorkerDocumentRecord, Reckoned> {
  file?: SampleFile;
  /** Whose it is; the company's own are nobody's. */
  weId?: string;
  sharedWorkers: readonly string[];
}

/** Deleted documents are remembered as such: whoever still has them in a list learns that they are gone. */
export class DocumentBook {
  readonly categories: Category[] = [...standardCategories, ...firstCustomCategories];
  private readonly kept = new Map<string, Kept>();
  private readonly deleted = new Set<string>();

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    for (const document of firstDocuments(company, world)) this.add(document);
    // Every other reader has done so by now.
    for (const document of this.documents.filter(({ weId, acknowledge }) => acknowledge && !weId))
      for (const [at, { weid }] of this.readersOf(document).entries()) if (at % 2 === 1) this.acknowledge(document, weid);
  }

  get documents(): Kept[] {
    return [...this.kept.values()];
  }
  find(id: string): Kept | undefined {
    return this.kept.get(id);
  }
  isDeleted(id: string): boolean {
    return this.deleted.has(id);
  }

  add(document: Omit<Kept, 'id'>): Kept {
    const id = `${this.company.clientId}-${this.kept.size + this.deleted.size + 1}`;
    const added = { ...document, id };
    this.kept.set(id, added);
    return added;
  }
  delete(id: string): void {
    if (this.kept.delete(id)) this.deleted.add(id);
  }

  /** Those whom it is for. Who joins a group later is among them. */
  readersOf(document: Kept): Person[] {
    return this.company.people.filter((person) => isFor(document, person));
  }

  /** What somebody finds among their own documents. What they have a copy of is not there twice. */
  documentsFor(weid: string, isAdministrator = false): Kept[] {
    const { documents, today } = this;
    const person = this.company.people.find((one) => one.weid === weid);
    const own = documents.filter(({ weId }) => weId === weid);
    const copied = new Set(own.map(({ parentId }) => parentId));
    const shared = documents.filter(
      (document) =>
        !document.weId && !copied.has(document.id) && person && isFor(document, person) && statusOf(document, today) === 'ACTIVE',
    );
    return [...own.filter(({ workerVisible }) => isAdministrator || workerVisible !== false), ...shared];
  }

  copyFor(weid: string, { id }: Kept): Kept | undefined {
    return this.documents.find(({ parentId, weId }) => parentId === id && weId === weid);
  }

  /** The same however often somebody does it. */
  acknowledge(document: Kept, weid: string): Kept {
    const ackDate = this.world.now().toISOString();
    if (document.weId) return Object.assign(document, { ackDate: document.ackDate ?? ackDate });
    const { id: parentId, sharedGroups: _groups, ...copied } = document;
    return this.copyFor(weid, document) ?? this.add({ ...copied, type: 'WORKER', weId: weid, parentId, sharedWorkers: [], ackDate });
  }

  private get today(): string {
    return todayOf(this.world);
  }
}

/** As everybody reckons who deals with documents: in UTC. */
export const todayOf = (world: World) => world.now().toISOString().slice(0, 10);

export function recordOf({ file: _file, sharedWorkers: _workers, weId: _weId, ...document }: Kept, today: string): DocumentRecord {
  return { ...document, fullName: fullNameOf(document), status: statusOf(document, today), isNeedsAttn: false };
}

/** The same as one of a person's documents. */
export function workerRecordOf(document: Kept, weId: string, today: string): WorkerDocumentRecord {
  const { sharedGroups: _groups, ...record } = recordOf(document, today);
  return { ...record, weId, isNeedsAttn: document.reqPending ?? (isAsked(document) && !document.ackDate) };
}

const isFor = ({ weId, sharedGroups = [], sharedWorkers }: Kept, person: Person) =>
  weId ? person.weid === weId : sharedWorkers.includes(person.weid) || groupsOf(person).some((group) => sharedGroups.includes(group));

const isAsked = ({ eSign, isFillable, acknowledge, companyDocumentRequest }: Kept) =>
  Boolean(eSign || isFillable || acknowledge || companyDocumentRequest);

export const fullNameOf = ({ baseName, fileExtension }: Pick<Kept, 'baseName' | 'fileExtension'>) =>
  fileExtension ? `${baseName}.${fileExtension}` : baseName;

function statusOf({ type, startDate, endDate, expirationDate }: Partial<Kept>, today: string): DocumentRecord['status'] {
  const isOver = (last?: string | null) => Boolean(last && last.slice(0, 10) < today);
  if (type === 'WORKER') return isOver(expirationDate) ? 'EXPIRED' : 'ACTIVE';
  if (startDate && startDate.slice(0, 10) > today) return 'UPCOMING';
  return isOver(endDate) ? 'ENDED' : 'ACTIVE';
}

/** Everybody’s, and one for each unit that somebody works in. */
function groupsOf({ unit }: Person): string[] {
  const groups = [everyone];
  for (let at: Person['unit'] | undefined = unit; at; at = at.above) groups.push(`${at.id}`);
  return groups;
}

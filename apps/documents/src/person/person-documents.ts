import { DrawerBase } from '@vandrel/framework/drawer-base';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { type Right, type Rights, rightsOf } from '@vandrel/framework/rights';
import { Tracker } from '@vandrel/framework/tracking';
import { isEmptyObject, partition } from 'es-toolkit';
import { type DocumentChange, onDocumentChange } from '../data/changes';
import { documentAdministrationRight } from '../data/codes';
import { documentsOf, type PersonShelf } from '../data/documents-service';
import { documentOwner, weidOf } from '../data/person-service';
import type { DocumentRecord, PersonRecord, WorkerDocumentRecord } from '../data/records';
import { DocumentListPair } from '../lists/own-documents';

/** Whose documents somebody wants to see. Who is only known to the people's directory has a `workerId`. */
export type PersonDocumentsDrawerContext = { ssoCaid: string; clientId?: string } & (
  | { weid: string; workerId?: string }
  | { weid?: undefined; workerId: string }
);

export interface OwnerAccess {
  shelf: PersonShelf;
  /** Left out where nobody could say who it is. */
  owner?: PersonRecord;
  right: Right;
}

/** One of a company's people with their documents. */
export class PersonDocuments {
  readonly drawer = new DrawerBase<PersonDocumentsDrawerContext>();
  readonly load = new Load(find);

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: () => void this.load.run(this.drawer.context!) });
    return this.load.end;
  }
}

async function find({ ssoCaid: caid, weid: known, workerId }: PersonDocumentsDrawerContext): Promise<OwnerAccess> {
  const weid = known ?? (await weidOf(workerId));
  const [{ documents }, owner] = await Promise.all([
    rightsOf(caid, { documents: documentAdministrationRight }),
    // The documents can be found without it.
    documentOwner(weid).catch(Tracker.errors.log),
  ]);
  return { shelf: { view: 'PEOPLE', caid, weid }, owner: owner ?? undefined, right: documents };
}

export const personDocumentsMessageArea = 'docmanagement-PEOPLE-list-error';

/** Their documents, of which those open that the user may see the data of: none before that is known. */
export class PaperListPair extends DocumentListPair {
  private rights: Rights<string> = {};

  constructor(private readonly shelf: PersonShelf) {
    super({
      caid: shelf.caid,
      messageArea: personDocumentsMessageArea,
      read: () => this.readAll(),
      onChange: (isNeedsAttn, take) => onDocumentChange('PEOPLE', (change) => take(partOf(change, shelf, isNeedsAttn)), shelf.caid),
      canSelect: (document) => this.mayRead(document),
    });
    this.mayRead = this.mayRead.bind(this);
  }

  mayRead({ securityGuids = [] }: WorkerDocumentRecord | (DocumentRecord & { securityGuids?: string[] })): boolean {
    return securityGuids.every((code) => this.rights[code]?.visible && !this.rights[code].isMasked);
  }

  private async readAll(): Promise<DocumentRecord[]> {
    const documents = (await documentsOf(this.shelf)).map(withoutSigned);
    const codes = documents.flatMap(({ securityGuids = [] }) => securityGuids);
    this.rights = codes.length > 0 ? await rightsOf(this.shelf.caid, Object.fromEntries(codes.map((code) => [code, code]))) : {};
    return documents;
  }
}

/** What is signed in part no longer waits for them, but for somebody else. */
const withoutSigned = <D extends DocumentRecord>(document: D): D =>
  document.signatureStatus === 'PARTIAL' ? { ...document, isNeedsAttn: false } : document;

/** Of a change, what concerns one of the two lists. What comes into one leaves the other. */
function partOf(change: DocumentChange, { weid }: PersonShelf, isNeedsAttn: boolean): DocumentChange {
  if (isEmptyObject(change)) return change;
  const { add = [], edit = [], remove = [] } = change;
  const theirs = [...add, ...edit].filter((document) => (document as WorkerDocumentRecord).weId === weid);
  // What has just been saved may come without a word on that.
  const waits = ({ isNeedsAttn: isSaid, isRequest, reqPending }: DocumentRecord) => isSaid ?? (isRequest === true && reqPending === true);
  const [here, elsewhere] = partition(theirs, (document) => waits(document) === isNeedsAttn);
  return { add: here, remove: [...remove, ...elsewhere.map(({ id }) => id)] };
}

import { DrawerBase } from '@vandrel/framework/drawer-base';
import { Load } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { loadRights, type Right, type Rights } from '@vandrel/framework/rights';
import { Tracker } from '@vandrel/framework/tracking';
import { isEmptyObject, partition } from 'es-toolkit';
import { type DocumentChange, onDocumentChange } from '../data/changes';
import { documentAdministrationRight } from '../data/codes';
import { documentsOf, type PersonShelf } from '../data/documents-service';
import { documentOwner, loadWorkerId } from '../data/person-service';
import type { DocumentRecord, PersonRecord, WorkerDocumentRecord } from '../data/records';
import { DocumentListPair, type ListPart } from '../lists/own-documents';

/**
 * The person whose documents are shown. People who are only known from the people directory have a
 * `workerId` instead of a `weid`.
 */
export type PersonDocumentsDrawerContext = { ssoCaid: string; clientId?: string } & (
  | { weid: string; workerId?: string }
  | { weid?: undefined; workerId: string }
);

export interface OwnerAccess {
  shelf: PersonShelf;
  /** Missing if the person couldn't be loaded. */
  owner?: PersonRecord;
  right: Right;
}

/** Loads an employee and the user's rights to their documents. */
export class PersonDocuments {
  readonly drawer = new DrawerBase<PersonDocumentsDrawerContext>();
  readonly load = new Load(loadOwnerAccess);

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => void this.load.clearAndLoad(this.drawer.context!),
    });
    return this.load.end;
  }
}

async function loadOwnerAccess({
  ssoCaid: caid,
  weid: knownWeid,
  workerId,
}: PersonDocumentsDrawerContext): Promise<OwnerAccess> {
  const weid = knownWeid ?? (await loadWorkerId(workerId));
  const [{ documents }, owner] = await Promise.all([
    loadRights(caid, { documents: documentAdministrationRight }),
    // The documents can be shown without the person's name, so an error is only logged.
    documentOwner(weid).catch(Tracker.errors.log),
  ]);
  return { shelf: { view: 'PEOPLE', caid, weid }, owner: owner ?? undefined, right: documents };
}

export const personDocumentsMessageArea = 'docmanagement-PEOPLE-list-error';

/**
 * The documents of an employee. The user can open those whose protected data they may see. Until
 * the rights are loaded, documents with protected data can't be opened.
 */
export class PersonDocumentListPair extends DocumentListPair {
  private rights: Rights<string> = {};

  constructor(private readonly shelf: PersonShelf) {
    super({
      caid: shelf.caid,
      messageArea: personDocumentsMessageArea,
      load: () => this.loadAll(),
      onChange: (part, applyChange) =>
        onDocumentChange(
          'PEOPLE',
          (change) => applyChange(changeFor(part, change, shelf)),
          shelf.caid,
        ),
      canSelect: (document) => this.mayRead(document),
    });
    this.mayRead = this.mayRead.bind(this);
  }

  mayRead({
    securityGuids = [],
  }: WorkerDocumentRecord | (DocumentRecord & { securityGuids?: string[] })): boolean {
    return securityGuids.every((code) => this.rights[code]?.visible && !this.rights[code].isMasked);
  }

  private async loadAll(): Promise<DocumentRecord[]> {
    const allDocuments = await documentsOf(this.shelf);
    const documents = allDocuments.map(withCurrentAttention);
    const codes = documents.flatMap(({ securityGuids = [] }) => securityGuids);
    const codesByName = Object.fromEntries(codes.map((code) => [code, code]));
    this.rights = codes.length > 0 ? await loadRights(this.shelf.caid, codesByName) : {};
    return documents;
  }
}

/**
 * Returns the document as one that needs no attention, if the person has signed it and only the
 * second signature is missing.
 */
const withCurrentAttention = <D extends DocumentRecord>(document: D): D =>
  document.signatureStatus === 'PARTIAL' ? { ...document, isNeedsAttn: false } : document;

/**
 * Returns the part of a change that concerns one of the two lists. A document that moves to one
 * list is removed from the other.
 */
function changeFor(part: ListPart, change: DocumentChange, { weid }: PersonShelf): DocumentChange {
  if (isEmptyObject(change)) return change;
  const { add = [], edit = [], remove = [] } = change;
  const ofPerson = [...add, ...edit].filter(
    (document) => (document as WorkerDocumentRecord).weId === weid,
  );
  // The response to a save may lack `isNeedsAttn`. Then only open requests need attention.
  const needsAttention = ({ isNeedsAttn, isRequest, reqPending }: DocumentRecord) =>
    isNeedsAttn ?? (isRequest === true && reqPending === true);
  const [inPart, inOtherPart] = partition(
    ofPerson,
    (document) => needsAttention(document) === (part === 'attention'),
  );
  return { add: inPart, remove: [...remove, ...inOtherPart.map(({ id }) => id)] };
}

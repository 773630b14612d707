import { done, optionalRecord, page, rows } from '@vandrel/framework/answers';
import {
  DataError,
  isRefusal,
  type NativeError,
  type RestOperationError,
} from '@vandrel/framework/errors';
import { serviceBase } from '@vandrel/framework/page';
import { del, get, post, restService } from '@vandrel/framework/rest-service';
import { saveFile, saveFrom } from '@vandrel/framework/save-file';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { administratorFilterType, readerFilterType, switches } from './codes';
import type {
  CategoryRecord,
  CategoryType,
  DocumentDetails,
  DocumentMetadata,
  DocumentRecord,
  DocumentType,
  DocumentUpdate,
  Instant,
  LibraryAccess,
  ListQuery,
  WorkerDocumentRecord,
  WorkerIdentity,
} from './records';
import {
  documentsRemote,
  documentsServiceAddress,
  documentsServiceOptions,
  formDataOf,
  measureDimensions,
  normalizedDocument,
} from './remote';

/**
 * The lists of documents: the company's, the library for all clients, the user's own, and those of
 * one employee.
 */
export type ViewType = 'COMPANY' | 'LIBRARY' | 'MY_DOCS' | 'PEOPLE';

/** A list of documents, and the company whose documents it shows. */
export interface Shelf {
  view: ViewType;
  caid: string;
}
/**
 * The documents of one person, as that person sees them (`MY_DOCS`) or as an administrator does
 * (`PEOPLE`).
 */
export interface PersonShelf extends Shelf {
  view: 'MY_DOCS' | 'PEOPLE';
  weid: string;
}

export interface DocumentDrawerContext {
  document: DocumentRecord;
  shelf: Shelf;
}

const typeOf: Record<ViewType, DocumentType> = {
  COMPANY: 'COMPANY',
  LIBRARY: 'LIBRARY',
  MY_DOCS: 'WORKER',
  PEOPLE: 'WORKER',
};
/** Returns the type of the categories in which documents of this list are filed. */
export const categoryTypeOf = ({ view }: Shelf): CategoryType => typeOf[view];

const common = '/docmgmt/api/common/documents';

const remote = documentsRemote({
  ofCompany: page(
    get<DocumentRecord>()(
      '/docmgmt/api/company/documents/:caid?offset=:offset&limit=:limit&sortAsc=:sortAsc&search=:search?&category=:category?&action=:action?&fileType=:fileType?&status=:status?&onboardingOnly=:onboardingOnly?',
    ),
  ),
  ofLibrary: rows(get<DocumentRecord>()('/docmgmt/api/library/documents')),
  libraryAccess: optionalRecord(
    get<LibraryAccess>()('/docmgmt/api/library/documents/v2/authorizedForAdminAccess'),
  ),
  ofPerson: rows(
    get<WorkerDocumentRecord>()('/docmgmt/api/people/documents/:caid/:weid?filterType=:filterType'),
  ),
  identities: rows(get<WorkerIdentity>()('/docmgmt/api/quonWorker/getUserInfo/forUser/')),
  standardCategories: rows(get<CategoryRecord>()('/docmgmt/api/categories/standard/:type')),
  contents: get<Blob>()(`${common}/contents/:id?caid=:caid&filterType=:filterType`, {
    responseType: 'blob',
  }),
  availability: done(get()(`${common}/availability/:id?caid=:caid&filterType=:filterType`)),
  metadata: optionalRecord(
    get<DocumentMetadata>()(`${common}/metadata/:id?caid=:caid&filterType=:filterType`),
  ),
  details: optionalRecord(
    get<DocumentDetails>()(
      `${common}/detailsInfo/v2/:caid/:id/:view?createdBySsoGuid=:createdBySSOGuid?`,
    ),
  ),
  update: optionalRecord(
    post<DocumentRecord, DocumentUpdate>()(
      `${common}/metadata/:id?caid=:caid&filterType=:filterType&notificationToggle=:notificationToggle`,
    ),
  ),
  remove: done(del()(`${common}/:id?caid=:caid&reqPending=:reqPending?`)),
  archive: post<Blob, FormData>()(`${common}/zip?caid=:caid`, { responseType: 'blob' }),
});

/** Sent when the user may have changed a company's categories, or the documents in them. */
export const CATEGORIES = 'vandrel.app.documents.categories.changed';
const categoriesMeasureName = 'Documents: categories';
const categories = restService(
  documentsServiceAddress,
  {
    of: rows(
      get<CategoryRecord>()('/docmgmt/api/categories/company/:caid/:type', {
        cache: 60_000,
        follows: CATEGORIES,
        measure: [
          categoriesMeasureName,
          (answer) => ({
            ...measureDimensions(categoriesMeasureName),
            dimension93: answer?.data?.content?.length,
          }),
        ],
      }),
    ),
  },
  documentsServiceOptions,
);

/**
 * Returns the parameters of calls about one document. Users see their own documents as an employee,
 * and all others as an administrator.
 */
const accessParamsOf = ({ view, caid }: Shelf) => ({
  caid,
  filterType: view === 'MY_DOCS' ? readerFilterType : administratorFilterType,
});

/**
 * Leaves out documents without a category, as no list would show them. Some services set
 * `isNeedsAttn` only to true. Others also set it to false; there, a document without the member
 * belongs to no list.
 */
function onlyListed<D extends DocumentRecord>(documents: readonly D[]): D[] {
  const hasFalse = documents.some(({ isNeedsAttn }) => isNeedsAttn === false);
  const isListed = ({ category, isNeedsAttn }: Partial<D>) =>
    Boolean(category) && !(hasFalse && isNeedsAttn === undefined);
  return documents
    .filter(isListed)
    .map((document) =>
      normalizedDocument({ ...document, isNeedsAttn: document.isNeedsAttn === true }),
    );
}

export async function companyDocuments(caid: string, { onboardingOnly, ...query }: ListQuery) {
  const { rows: documents, total } = await remote.ofCompany({
    caid,
    ...query,
    onboardingOnly: onboardingOnly?.map(String),
  });
  return { rows: onlyListed(documents), total };
}

export const libraryDocuments = async () => onlyListed(await remote.ofLibrary());

/** True if the user may change the library for all clients. */
export async function mayManageLibrary(): Promise<boolean> {
  const access = await remote.libraryAccess();
  return access?.authorized === true;
}

/** Returns the user's `weid` in a company. Returns undefined if they don't work there. */
export async function ownWeid(caid: string): Promise<string | undefined> {
  const identities = await remote.identities();
  return identities.find((identity) => [identity.caid].flat().includes(caid))?.weid;
}

/** Returns the user's own documents. The list is empty if they don't work for the company. */
export async function ownDocuments(caid: string): Promise<WorkerDocumentRecord[]> {
  const weid = await ownWeid(caid);
  if (weid === undefined) return [];
  const documents = await remote.ofPerson({ caid, weid, filterType: readerFilterType });
  // The service may send no `weId` for shared documents. For documents that the user signs second,
  // it may send the first signer's. So it is set here.
  return onlyListed(documents).map((document) => ({ ...document, weId: weid }));
}

/**
 * Returns all documents of a person. Documents that the company shares with them can't be changed
 * or deleted in this list.
 */
export async function documentsOf({ caid, weid }: PersonShelf): Promise<WorkerDocumentRecord[]> {
  const documents = await remote.ofPerson({ caid, weid, filterType: administratorFilterType });
  return onlyListed(documents).map((document) =>
    document.type === 'COMPANY' ? { ...document, isDeletable: false } : document,
  );
}

/**
 * Loads a document again, as colleagues may have changed it. Returns the given record if it isn't
 * found.
 */
export async function reloadDocument(
  shelf: Shelf,
  document: DocumentRecord,
): Promise<DocumentRecord> {
  const { view, caid } = shelf;
  const findIn = (documents: readonly DocumentRecord[]) =>
    documents.find(({ id }) => id === document.id);
  if (view === 'LIBRARY') return findIn(await libraryDocuments()) ?? document;
  if (view === 'MY_DOCS') return findIn(await ownDocuments(caid)) ?? document;
  if (view === 'PEOPLE') return findIn(await documentsOf(shelf as PersonShelf)) ?? document;
  const findInCompany = async (filter: Partial<ListQuery>) => {
    const query = { offset: 0, limit: 100, sortAsc: true, ...filter };
    const { rows: documents } = await companyDocuments(caid, query);
    return findIn(documents);
  };
  // There may be thousands of documents, so this searches by name. If the document was renamed, it
  // is still found in its category.
  return (
    (await findInCompany({ search: document.fullName })) ??
    (await findInCompany({ category: [document.category] })) ??
    document
  );
}

export const categoryRecordsIn = (caid: string, type: CategoryType) =>
  categories.of({ caid, type });
export const standardCategoriesIn = (type: CategoryType) => remote.standardCategories({ type });

/**
 * Returns the document's file. The known type is used, and otherwise the one that the service
 * sends.
 */
export async function loadFileContents(
  shelf: Shelf,
  { id, mimeType }: DocumentRecord,
): Promise<Blob> {
  const file = await remote.contents({ ...accessParamsOf(shelf), id });
  return mimeType ? file.slice(0, file.size, mimeType) : file;
}

export const detailsOf = (
  { view, caid }: Shelf,
  { id, createdBySSOGuid }: DocumentRecord,
): Promise<DocumentDetails | undefined> => remote.details({ caid, id, view, createdBySSOGuid });

/** Returns the address of the document's file, after checking that it exists. */
export async function contentsAddress(shelf: Shelf, { id }: DocumentRecord): Promise<string> {
  const params = { ...accessParamsOf(shelf), id };
  await remote.availability(params);
  const address = `${serviceBase(documentsServiceAddress)}${common}/contents/:id`;
  return UrlMapper.buildUrl(address, params);
}

export async function downloadDocument(shelf: Shelf, document: DocumentRecord): Promise<void> {
  const address = await contentsAddress(shelf, document);
  await saveFrom(document.fullName, address, () => loadFileContents(shelf, document));
}

export async function downloadArchive(
  { caid }: Shelf,
  documents: readonly DocumentRecord[],
): Promise<void> {
  const docIds = documents.map(({ id }) => id);
  const archive = await remote.archive({ caid }, formDataOf({ docIds }));
  await saveFile('DocumentDownload.zip', archive.slice(0, archive.size, 'application/zip'));
}

/** Returns the documents that were deleted meanwhile. */
export async function goneAmong(
  shelf: Shelf,
  documents: readonly DocumentRecord[],
): Promise<readonly DocumentRecord[]> {
  const isDeleted = ({ id }: DocumentRecord) =>
    remote.availability({ ...accessParamsOf(shelf), id }).then(() => false, isGone);
  const areGone = await Promise.all(documents.map(isDeleted));
  return documents.filter((_, index) => areGone[index]);
}

/**
 * Returns the updated document, which may have a new id. If the service sends no document, the sent
 * values are used.
 */
export async function updateDocument(
  shelf: Shelf,
  document: DocumentRecord,
  update: Omit<DocumentUpdate, 'type'>,
): Promise<DocumentRecord> {
  const notificationToggle = isSwitchedOn(switches.notifications);
  const params = { ...accessParamsOf(shelf), id: document.id, notificationToggle };
  const updated = await remote.update(params, { ...update, type: typeOf[shelf.view] });
  if (updated) return normalizedDocument(updated);
  const { name, ...changed } = update;
  const names = name && { fullName: name, baseName: undefined };
  return normalizedDocument({ ...document, ...changed, ...names } as DocumentRecord);
}

/** Returns when the user acknowledged or signed the document, or undefined. */
export async function loadAckDate(shelf: Shelf, id: string): Promise<Instant | undefined> {
  const metadata = await remote.metadata({ ...accessParamsOf(shelf), id });
  return metadata?.ackDate;
}

/**
 * Returns the document if it was signed or filled in meanwhile, and otherwise undefined. This can
 * happen in another window, or by an earlier try whose response was lost.
 */
export async function findDocumentDoneMeanwhile<D extends DocumentRecord>(
  shelf: Shelf,
  document: D,
): Promise<D | undefined> {
  const ackDate = await loadAckDate(shelf, document.id);
  return ackDate ? { ...document, ackDate } : undefined;
}

/** Loads a request with all members that can be edited, as a list may leave some out. */
export async function loadWholeRequest(
  shelf: Shelf,
  document: DocumentRecord,
): Promise<DocumentRecord> {
  const metadata = await remote.metadata({ ...accessParamsOf(shelf), id: document.id });
  if (!metadata) throw new DataError('The documents service has not answered with the request.');
  return normalizedDocument({ ...document, ...metadata } as DocumentRecord);
}

/**
 * Deletes a document. If a colleague has deleted it already, that counts as success. If the
 * response is lost, this checks whether the document still exists.
 */
export async function deleteDocument(shelf: Shelf, document: DocumentRecord): Promise<void> {
  const { id, reqPending } = document;
  try {
    await remote.remove({ caid: shelf.caid, id, reqPending: reqPending || undefined });
  } catch (error) {
    if (isGone(error)) return;
    if (isRefusal(error)) throw error;
    const gone = await goneAmong(shelf, [document]);
    if (gone.length === 0) throw error;
  }
}

/** True if the document was deleted. The mobile apps have their own error codes. */
export const isGone = (error: unknown) =>
  (error as RestOperationError).causedBy?.status === 410 ||
  /^ERROR_HTTP_(404|410)$/.test((error as NativeError).code);

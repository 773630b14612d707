import { done, optionalRecord, page, rows } from '@vandrel/framework/answers';
import { DataError, isRefusal, type NativeError, type RestOperationError } from '@vandrel/framework/errors';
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
  LibraryAccess,
  ListQuery,
  WorkerDocumentRecord,
  WorkerIdentity,
} from './records';
import { documentsRemote, documentsServiceAddress, documentsServiceOptions, formDataOf, normalizedDocument, timing } from './remote';

/** The lists that documents stand in: the company's, the library that the firm has for all, one's own, and those of one of the company's people. */
export type ViewType = 'COMPANY' | 'LIBRARY' | 'MY_DOCS' | 'PEOPLE';

/** A list of documents, and for which company it is read. */
export interface Shelf {
  view: ViewType;
  caid: string;
}
/** Somebody's own documents, as they see them, or as those who run the company do. */
export interface PersonShelf extends Shelf {
  view: 'MY_DOCS' | 'PEOPLE';
  weid: string;
}

/** What a drawer is opened with that is about one document. */
export interface DocumentDrawerContext {
  document: DocumentRecord;
  /** The list that it stands in. */
  shelf: Shelf;
}

const typeOf: Record<ViewType, DocumentType> = { COMPANY: 'COMPANY', LIBRARY: 'LIBRARY', MY_DOCS: 'WORKER', PEOPLE: 'WORKER' };
/** By which categories something is filed there. */
export const categoryTypeOf = ({ view }: Shelf): CategoryType => typeOf[view];

const common = '/docmgmt/api/common/documents';

const remote = documentsRemote({
  ofCompany: page(
    get<DocumentRecord>()(
      '/docmgmt/api/company/documents/:caid?offset=:offset&limit=:limit&sortAsc=:sortAsc&search=:search?&category=:category?&action=:action?&fileType=:fileType?&status=:status?&onboardingOnly=:onboardingOnly?',
    ),
  ),
  ofLibrary: rows(get<DocumentRecord>()('/docmgmt/api/library/documents')),
  libraryAccess: optionalRecord(get<LibraryAccess>()('/docmgmt/api/library/documents/v2/authorizedForAdminAccess')),
  ofPerson: rows(get<WorkerDocumentRecord>()('/docmgmt/api/people/documents/:caid/:weid?filterType=:filterType')),
  identities: rows(get<WorkerIdentity>()('/docmgmt/api/quonWorker/getUserInfo/forUser/')),
  standardCategories: rows(get<CategoryRecord>()('/docmgmt/api/categories/standard/:type')),
  contents: get<Blob>()(`${common}/contents/:id?caid=:caid&filterType=:filterType`, { responseType: 'blob' }),
  availability: done(get()(`${common}/availability/:id?caid=:caid&filterType=:filterType`)),
  metadata: optionalRecord(get<DocumentMetadata>()(`${common}/metadata/:id?caid=:caid&filterType=:filterType`)),
  details: optionalRecord(get<DocumentDetails>()(`${common}/detailsInfo/v2/:caid/:id/:view?createdBySsoGuid=:createdBySSOGuid?`)),
  update: optionalRecord(
    post<DocumentRecord, DocumentUpdate>()(
      `${common}/metadata/:id?caid=:caid&filterType=:filterType&notificationToggle=:notificationToggle`,
    ),
  ),
  remove: done(del()(`${common}/:id?caid=:caid&reqPending=:reqPending?`)),
  archive: post<Blob, FormData>()(`${common}/zip?caid=:caid`, { responseType: 'blob' }),
});

/** Somebody may have changed a company's categories, or what is in them. */
export const CATEGORIES = 'vandrel.app.documents.categories.changed';
const named = 'Documents: categories';
const categories = restService(
  documentsServiceAddress,
  {
    of: rows(
      get<CategoryRecord>()('/docmgmt/api/categories/company/:caid/:type', {
        cache: 60_000,
        follows: CATEGORIES,
        measure: [named, (answer) => ({ ...timing(named), dimension93: answer?.data?.content?.length })],
      }),
    ),
  },
  documentsServiceOptions,
);

/** A person's own documents are read as that person sees them. */
const asked = ({ view, caid }: Shelf) => ({ caid, filterType: view === 'MY_DOCS' ? readerFilterType : administratorFilterType });

/**
 * Without a category nobody would find it. Some services only mark what needs attention; where they mark the others, too, one without a
 * mark belongs nowhere.
 */
function listed<D extends DocumentRecord>(documents: readonly D[]): D[] {
  const areMarked = documents.some(({ isNeedsAttn }) => isNeedsAttn === false);
  const isListed = ({ category, isNeedsAttn }: Partial<D>) => Boolean(category) && !(areMarked && isNeedsAttn === undefined);
  return documents.filter(isListed).map((document) => normalizedDocument({ ...document, isNeedsAttn: document.isNeedsAttn === true }));
}

export async function companyDocuments(caid: string, { onboardingOnly, ...query }: ListQuery) {
  const found = await remote.ofCompany({ caid, ...query, onboardingOnly: onboardingOnly?.map(String) });
  return { rows: listed(found.rows), total: found.total };
}

export const libraryDocuments = async () => listed(await remote.ofLibrary());

/** Whether the user fills the library that the firm has for all. */
export const looksAfterLibrary = async () => (await remote.libraryAccess())?.authorized === true;

/** The signed-in user, as somebody who works for the company; undefined of who doesn't. */
export async function ownWeid(caid: string): Promise<string | undefined> {
  const all = await remote.identities();
  return all.find((identity) => [identity.caid].flat().includes(caid))?.weid;
}

/** Those of the signed-in user; none of who doesn't work for the company. */
export async function ownDocuments(caid: string): Promise<WorkerDocumentRecord[]> {
  const weid = await ownWeid(caid);
  if (weid === undefined) return [];
  // The company's own, which are shared with them, may be nobody's; what they sign after somebody else may be that person's.
  return listed(await remote.ofPerson({ caid, weid, filterType: readerFilterType })).map((document) => ({ ...document, weId: weid }));
}

/** All of somebody's. What the company shares with everybody is neither changed nor deleted there. */
export async function documentsOf({ caid, weid }: PersonShelf): Promise<WorkerDocumentRecord[]> {
  const documents = listed(await remote.ofPerson({ caid, weid, filterType: administratorFilterType }));
  return documents.map((document) => (document.type === 'COMPANY' ? { ...document, isDeletable: false } : document));
}

/** One that somebody has found there, as it is by now: colleagues change it, too. What nobody finds any more is as it was. */
export async function documentNow(shelf: Shelf, document: DocumentRecord): Promise<DocumentRecord> {
  const { view, caid } = shelf;
  const among = (found: readonly DocumentRecord[]) => found.find(({ id }) => id === document.id);
  const look = async (narrowed: Partial<ListQuery>) =>
    among((await companyDocuments(caid, { offset: 0, limit: 100, sortAsc: true, ...narrowed })).rows);
  if (view === 'LIBRARY') return among(await libraryDocuments()) ?? document;
  if (view === 'MY_DOCS') return among(await ownDocuments(caid)) ?? document;
  if (view !== 'COMPANY') return among(await documentsOf(shelf as PersonShelf)) ?? document;
  // There may be thousands. One that has another name since stands among the others of its category.
  return (await look({ search: document.fullName })) ?? (await look({ category: [document.category] })) ?? document;
}

export const categoryRecordsIn = (caid: string, type: CategoryType) => categories.of({ caid, type });
export const standardCategoriesIn = (type: CategoryType) => remote.standardCategories({ type });

/** With the type that the document is known by, or else the one that the service names. */
export async function contentsOf(shelf: Shelf, { id, mimeType }: DocumentRecord): Promise<Blob> {
  const file = await remote.contents({ ...asked(shelf), id });
  return mimeType ? file.slice(0, file.size, mimeType) : file;
}

export const detailsOf = ({ view, caid }: Shelf, { id, createdBySSOGuid }: DocumentRecord): Promise<DocumentDetails | undefined> =>
  remote.details({ caid, id, view, createdBySSOGuid });

/** Where its contents are, once it is known that they are there. */
export async function contentsAddress(shelf: Shelf, { id }: DocumentRecord): Promise<string> {
  await remote.availability({ ...asked(shelf), id });
  return UrlMapper.buildUrl(`${serviceBase(documentsServiceAddress)}${common}/contents/:id`, { ...asked(shelf), id });
}

export async function downloadDocument(shelf: Shelf, document: DocumentRecord): Promise<void> {
  await saveFrom(document.fullName, await contentsAddress(shelf, document), () => contentsOf(shelf, document));
}

/** Several in one archive. */
export async function downloadArchive({ caid }: Shelf, documents: readonly DocumentRecord[]): Promise<void> {
  const archive = await remote.archive({ caid }, formDataOf({ docIds: documents.map(({ id }) => id) }));
  await saveFile('DocumentDownload.zip', archive.slice(0, archive.size, 'application/zip'));
}

/** Those that somebody has deleted meanwhile. */
export async function goneAmong(shelf: Shelf, documents: readonly DocumentRecord[]): Promise<readonly DocumentRecord[]> {
  const find = ({ id }: DocumentRecord) => remote.availability({ ...asked(shelf), id }).then(() => false, isGone);
  const areGone = await Promise.all(documents.map(find));
  return documents.filter((_, at) => areGone[at]);
}

/** The document as it is now, which may have another id. Where the service doesn't say, it is as it was sent. */
export async function updateDocument(
  shelf: Shelf,
  document: DocumentRecord,
  update: Omit<DocumentUpdate, 'type'>,
): Promise<DocumentRecord> {
  const notificationToggle = isSwitchedOn(switches.notifications);
  const at = { ...asked(shelf), id: document.id, notificationToggle };
  const updated = await remote.update(at, { ...update, type: typeOf[shelf.view] });
  const { name, ...changed } = update;
  const names = name && { fullName: name, baseName: undefined };
  return normalizedDocument(updated ?? ({ ...document, ...changed, ...names } as DocumentRecord));
}

/** When the user has acknowledged or signed it, if they have. */
export const acknowledgedOn = async (shelf: Shelf, id: string) => (await remote.metadata({ ...asked(shelf), id }))?.ackDate;
/** Undefined while it is still to be signed or filled in: that may happen in another window, or by a try whose answer was lost. */
export async function findDocumentDoneMeanwhile<D extends DocumentRecord>(shelf: Shelf, document: D): Promise<D | undefined> {
  const ackDate = await acknowledgedOn(shelf, document.id);
  return ackDate ? { ...document, ackDate } : undefined;
}

/** A request with all that can be changed of it: a list may leave out what it doesn't show. */
export async function wholeRequest(shelf: Shelf, document: DocumentRecord): Promise<DocumentRecord> {
  const found = await remote.metadata({ ...asked(shelf), id: document.id });
  if (!found) throw new DataError('The documents service has not answered with the request.');
  return normalizedDocument({ ...document, ...found } as DocumentRecord);
}

/** What somebody else has deleted meanwhile is as good as deleted. Where the answer is lost, it may be gone, too. */
export async function deleteDocument(shelf: Shelf, document: DocumentRecord): Promise<void> {
  const { id, reqPending } = document;
  try {
    await remote.remove({ caid: shelf.caid, id, reqPending: reqPending || undefined });
  } catch (error) {
    const isThere = !isGone(error) && (isRefusal(error) || (await goneAmong(shelf, [document])).length === 0);
    if (isThere) throw error;
  }
}

/** Phones have codes of their own. */
export const isGone = (error: unknown) =>
  (error as RestOperationError).causedBy?.status === 410 || /^ERROR_HTTP_(404|410)$/.test((error as NativeError).code);

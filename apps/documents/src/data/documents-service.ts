import type { OperationResponse } from '@vandrel/framework/data-operations';
import { DeviceProfile } from '@vandrel/framework/device';
import { DataError, type RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { measured } from '@vandrel/framework/measured';
import { serviceBase } from '@vandrel/framework/page';
import { del, get, post, restService } from '@vandrel/framework/rest-service';
import { type FileOnPhone, openOnPhone, saveFile } from '@vandrel/framework/save-file';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { mapValues } from 'es-toolkit';
import { asAdministrator, switches } from './codes';
import type {
  Answer,
  CategoryRecord,
  CategoryType,
  DocumentDetails,
  DocumentMetadata,
  DocumentRecord,
  DocumentType,
  DocumentUpdate,
  ListQuery,
  WorkerDocumentRecord,
  WorkerIdentity,
} from './records';

/** The lists that documents stand in: the company's, the library that the firm has for all, and one's own. */
export type ViewType = 'COMPANY' | 'LIBRARY' | 'MY_DOCS';

/** A list of documents, and for which company it is read. */
export interface Shelf {
  view: ViewType;
  caid: string;
}

const typeOf: Record<ViewType, DocumentType> = { COMPANY: 'COMPANY', LIBRARY: 'LIBRARY', MY_DOCS: 'WORKER' };

/** It can say what went wrong with a status that says that all went well, also where a file was asked for: no document is of such a type. */
function read({ data, metadata }: OperationResponse<Answer<unknown> | Blob | undefined>): unknown {
  const type = metadata['content-type'] ?? '';
  // A sign-in, say: somebody else has answered, and nothing has been found or done.
  if (/^text\/html\b/i.test(type)) throw new DataError('A page has come in place of an answer.');
  if (data instanceof Blob) {
    if (/^application\/json\b/i.test(type)) throw new DataError('No file has come.', { type });
    return data;
  }
  if (data?.errors?.length) throw new DataError('The documents service refused.', { errors: data.errors });
  return data && { ...data, content: (data.content ?? []).filter((one) => one !== null) };
}

const entry = 'quon.docmanagement.remote.url';
const common = '/docmgmt/api/common/documents';

const service = restService(
  entry,
  {
    ofCompany: get<Answer<DocumentRecord>>()(
      '/docmgmt/api/company/documents/:caid?offset=:offset&limit=:limit&sortAsc=:sortAsc&search=:search?&category=:category?&action=:action?&fileType=:fileType?&status=:status?&onboardingOnly=:onboardingOnly?',
    ),
    ofLibrary: get<Answer<DocumentRecord>>()('/docmgmt/api/library/documents'),
    ofPerson: get<Answer<WorkerDocumentRecord>>()('/docmgmt/api/people/documents/:caid/:weid'),
    identities: get<Answer<WorkerIdentity>>()('/docmgmt/api/quonWorker/getUserInfo/forUser/'),
    categories: get<Answer<CategoryRecord>>()('/docmgmt/api/categories/company/:caid/:type'),
    contents: get<Blob>()(`${common}/contents/:id?caid=:caid&filterType=:filterType?`, { responseType: 'blob' }),
    availability: get<unknown>()(`${common}/availability/:id?caid=:caid&filterType=:filterType?`),
    metadata: get<Answer<DocumentMetadata>>()(`${common}/metadata/:id?caid=:caid&filterType=:filterType?`),
    details: get<Answer<DocumentDetails>>()(`${common}/detailsInfo/v2/:caid/:id/:view?createdBySsoGuid=:createdBySSOGuid?`),
    update: post<Answer<DocumentRecord>, DocumentUpdate>()(
      `${common}/metadata/:id?caid=:caid&filterType=:filterType?&notificationToggle=:notificationToggle`,
    ),
    remove: del<unknown>()(`${common}/:id?caid=:caid&reqPending=:reqPending?`),
    archive: post<Blob, FormData>()(`${common}/zip?caid=:caid`, { responseType: 'blob' }),
  },
  { read },
);

/** The firm watches how long each of them takes. */
const remote = mapValues(
  service,
  (call: (...given: any[]) => Promise<unknown>, name) =>
    (...given: unknown[]) =>
      measured(`Documents: ${name}`, { category: 'Critical Transaction' }, () => call(...given)),
) as typeof service;

/** A person's own documents are read as that person sees them. */
const asked = ({ view, caid }: Shelf) => ({ caid, filterType: view === 'MY_DOCS' ? undefined : asAdministrator });

/** Without a category nobody would find it, and one that nobody says anything of needs no attention. */
const isListed = ({ category, isNeedsAttn }: DocumentRecord) => Boolean(category) && typeof isNeedsAttn === 'boolean';

/** What a document lacks may come as null, and a moment as a number. */
function recordIn<D extends DocumentRecord>(sent: D): D {
  const isMoment = (name: string, value: unknown) => typeof value === 'number' && /(Date|On)$/.test(name);
  const known = Object.entries(sent).filter(([, value]) => value !== null);
  return Object.fromEntries(known.map(([name, value]) => [name, isMoment(name, value) ? new Date(value).toISOString() : value])) as D;
}

const documentsIn = <D extends DocumentRecord>({ content }: Answer<D>): D[] => (content ?? []).filter(isListed).map(recordIn);

export async function companyDocuments(caid: string, { onboardingOnly, ...query }: ListQuery) {
  const answer = await remote.ofCompany({ caid, ...query, onboardingOnly: onboardingOnly?.map(String) });
  return { rows: documentsIn(answer), total: answer.metadata?.pagination?.total };
}

export const libraryDocuments = async () => documentsIn(await remote.ofLibrary());

/** Those of the signed-in user, as somebody who works for the company; none of who doesn't. */
export async function ownDocuments(caid: string): Promise<WorkerDocumentRecord[]> {
  const { content } = await remote.identities();
  const weid = content?.find((identity) => [identity.caid].flat().includes(caid))?.weid;
  return weid === undefined ? [] : documentsIn(await remote.ofPerson({ caid, weid }));
}

export async function categoriesIn(caid: string, type: CategoryType): Promise<CategoryRecord[]> {
  const { content = [] } = await remote.categories({ caid, type });
  if (content.length === 0) throw new DataError('The list of categories returned was empty');
  return content;
}

/** With the type that the document is known by, or else the one that the service names. */
export async function contentsOf(shelf: Shelf, { id, mimeType }: DocumentRecord): Promise<Blob> {
  const file = await remote.contents({ ...asked(shelf), id });
  return mimeType ? file.slice(0, file.size, mimeType) : file;
}

export async function detailsOf({ view, caid }: Shelf, { id, createdBySSOGuid }: DocumentRecord): Promise<DocumentDetails | undefined> {
  const { content = [] } = await remote.details({ caid, id, view, createdBySSOGuid });
  return content[0];
}

/** Hands the file over to the user. A phone tells where it has put it. */
export async function downloadDocument(shelf: Shelf, document: DocumentRecord): Promise<FileOnPhone | undefined> {
  const { id, fullName } = document;
  await remote.availability({ ...asked(shelf), id });
  if (DeviceProfile.isNative)
    return openOnPhone(fullName, UrlMapper.buildUrl(`${serviceBase(entry)}${common}/contents/:id`, { ...asked(shelf), id }));
  await saveFile(fullName, await contentsOf(shelf, document));
  return undefined;
}

/** Several in one archive. */
export async function downloadArchive({ caid }: Shelf, documents: readonly DocumentRecord[], name = 'DocumentDownload'): Promise<void> {
  const archive = await remote.archive({ caid }, formOf({ docIds: documents.map(({ id }) => id) }));
  await saveFile(`${name}.zip`, archive.slice(0, archive.size, 'application/zip'));
}

/** Those that somebody has deleted meanwhile. */
export async function goneAmong(shelf: Shelf, documents: readonly DocumentRecord[]): Promise<readonly DocumentRecord[]> {
  const find = ({ id }: DocumentRecord) => remote.availability({ ...asked(shelf), id }).then(() => false, isGone);
  const areGone = await Promise.all(documents.map(find));
  return documents.filter((_, at) => areGone[at]);
}

/** The document as it is now, which may have another id. */
export async function updateDocument(shelf: Shelf, id: string, update: Omit<DocumentUpdate, 'type'>): Promise<DocumentRecord> {
  const notificationToggle = inject(FeatureSwitchService).isActive(switches.notifications);
  const { content = [] } = await remote.update({ ...asked(shelf), id, notificationToggle }, { ...update, type: typeOf[shelf.view] });
  if (!content[0]) throw new DataError('The documents service has not answered with the document.');
  return recordIn(content[0]);
}

/** When the user has acknowledged or signed it, if they have. */
export async function acknowledgedOn(shelf: Shelf, id: string) {
  const { content = [] } = await remote.metadata({ ...asked(shelf), id });
  return content[0]?.ackDate;
}

/** What somebody else has deleted meanwhile is as good as deleted. */
export async function deleteDocument({ caid }: Shelf, { id, reqPending }: DocumentRecord): Promise<void> {
  try {
    await remote.remove({ caid, id, reqPending: reqPending || undefined });
  } catch (error) {
    if (!isGone(error)) throw error;
  }
}

export const isGone = (error: unknown) => (error as RestOperationError).causedBy?.status === 410;

/** Each part as JSON of its own. */
function formOf(parts: Record<string, unknown>): FormData {
  const form = new FormData();
  for (const [name, value] of Object.entries(parts)) form.set(name, new Blob([JSON.stringify(value)], { type: 'application/json' }));
  return form;
}

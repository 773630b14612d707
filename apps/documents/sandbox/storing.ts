import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { Person, World } from '@vandrel/sandbox/world';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { intersectionBy, isNil, omitBy, pick } from 'es-toolkit';
import { categoryGoneText } from '../src/data/codes';
import type { DocumentType } from '../src/data/records';
import {
  answer,
  canManageDocumentsOf,
  notAllowed,
  type RequestContext,
  recordFor,
  refuse,
  refuseAsDeleted,
} from './asked';
import { isOffered, mayUse } from './categories';
import { everyoneGroupId } from './groups';
import { isVisible, type KeptDocument, statusOf, todayOf } from './kept-document';

const maxFileSize = 25 * 1024 * 1024;

export function checkFile(
  file: File,
  { isToBeSigned = false }: { isToBeSigned?: boolean } = {},
): void {
  if (file.size === 0) refuse(400, 'The file is empty.');
  if (file.size > maxFileSize) refuse(413, 'The file is too large.');
  if (isToBeSigned && extensionOf(file.name) !== 'pdf')
    refuse(400, 'Only PDF files can be signed.');
  refuseInfectedFile(file);
}

export function checkCategory(
  { user, book }: RequestContext,
  type: DocumentType,
  id: string,
): void {
  const category =
    book.categories.find((one) => one.id === id && isOffered(one, type)) ??
    refuse(400, `${categoryGoneText}.`);
  if (!mayUse(user, category)) notAllowed();
}

/** Refuses to share with people outside the user's own access group. */
export function checkSharing(
  place: RequestContext,
  groups: readonly string[],
  people: readonly string[],
): void {
  if (!groups.every((id) => place.book.groups.has(id))) refuse(400, 'There is no such group.');
  if (place.user.kind === 'supervisor' && groups.includes(everyoneGroupId)) notAllowed();
  if (!people.every((weid) => canManageDocumentsOf(place, weid))) notAllowed();
}

/** Splits a file's name into base name and extension. Links have no extension. */
export function fileNamePartsOf(
  name: string,
  isFile: boolean,
): Pick<KeptDocument, 'baseName' | 'fileExtension'> {
  const fileExtension = isFile ? extensionOf(name) : '';
  return fileExtension
    ? { baseName: name.slice(0, -fileExtension.length - 1), fileExtension }
    : { baseName: name };
}

export type Contents = Pick<KeptDocument, 'baseName' | 'fileExtension' | 'file' | 'mimeType'>;
export const contentsOf = async (file: File | undefined, name: string): Promise<Contents> => ({
  ...fileNamePartsOf(name, file !== undefined),
  ...(file && { file: new Uint8Array(await file.arrayBuffer()), mimeType: file.type || undefined }),
});

/** Picks members that aren't null. The page sends null for members without a value. */
export function pickNonNull<T extends object, K extends keyof T>(sent: T, ...names: K[]) {
  return omitBy(pick(sent, names), isNil) as { [Name in K]?: NonNullable<T[Name]> };
}

/**
 * Stores an upload once. If the same `uploadId` comes again, the stored documents are returned,
 * even if their category was deleted since.
 */
export function storeOnce(
  {
    world,
    owner,
    find,
  }: { world: World; owner: string; find(id: string): KeptDocument | undefined },
  uploadId: string | undefined,
  store: () => KeptDocument[],
): KeptDocument[] {
  if (!uploadId) return store();
  const idsByUpload = world.sharedBook(
    'stored documents',
    () => new Map<string, readonly string[]>(),
  );
  const key = `${owner} ${uploadId}`;
  const before = idsByUpload.get(key)?.map(find);
  if (before)
    return before.every((document) => document !== undefined) ? before : refuseAsDeleted();
  const stored = store();
  const ids = stored.map(({ id }) => id);
  idsByUpload.set(key, ids);
  return stored;
}
export const storeFor = (
  { world, company, book }: RequestContext,
  uploadId: string | undefined,
  store: () => KeptDocument[],
) => storeOnce({ world, owner: company.caid, find: (id) => book.find(id) }, uploadId, store);

/**
 * True if the sample service pretends that it could store the document, but not notify anybody.
 * Such documents have "undelivered" in their names.
 */
const hasFailedNotification = ({ baseName }: Pick<KeptDocument, 'baseName'>) =>
  /undelivered/i.test(baseName);

/** Returns the answer with status 424 if the documents are stored, but nobody could be notified. */
export function answerAbout<A extends object>(
  documents: readonly KeptDocument[],
  body: A,
): A | Response {
  return documents.some(hasFailedNotification) ? Response.json(body, { status: 424 }) : body;
}
export const answerStored = (stored: readonly KeptDocument[], world: World) =>
  answerAbout(stored, answer(stored.map((document) => recordFor(world, document))));

/**
 * Notifies readers who can see the document now. If it starts later, they are notified on its first
 * day, provided that it is still for them.
 */
export function notifyReaders(
  place: RequestContext,
  document: KeptDocument,
  readers: readonly Person[],
): void {
  const { book, world } = place;
  const {
    baseName,
    isRequest,
    companyDocumentRequest,
    myDocumentsHide,
    notificationOverrides,
    startDate,
  } = document;
  const isRequested = isRequest || companyDocumentRequest;
  if (hasFailedNotification(document) || (myDocumentsHide && !isRequested)) return;
  const status = statusOf(document, todayOf(world));
  if (status === 'UPCOMING') {
    const notifyLater = () => {
      if (!book.find(document.id)) return;
      const currentReaders = book.readersOf(document);
      const remaining = intersectionBy(readers, currentReaders, ({ weid }) => weid);
      notifyReaders(place, document, remaining);
    };
    world.schedule(new Date(startDate!), notifyLater);
  }
  if (status !== 'ACTIVE') return;
  book.notify(
    readers,
    isRequested ? `Please send a document: ${baseName}` : `You have a new document: ${baseName}`,
    notificationOverrides,
  );
}

/**
 * Notifies the owner of a document on the day from which they can see it. Nobody is notified of a
 * hidden document.
 */
export function notifyOwner(place: RequestContext, document: KeptDocument): void {
  const { book, world } = place;
  if (document.workerVisible === false) return;
  if (isVisible(document, todayOf(world))) notifyReaders(place, document, book.readersOf(document));
  else
    world.schedule(
      new Date(document.workerVisibleDate!),
      () => book.find(document.id) && notifyOwner(place, document),
    );
}

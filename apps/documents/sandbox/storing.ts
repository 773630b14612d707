import { refuseInfectedFile } from '@vandrel/sandbox/uploads';
import type { Person, World } from '@vandrel/sandbox/world';
import { extensionOf } from '@vandrel/zarnet/file-types';
import { intersectionBy, isNil, omitBy, pick } from 'es-toolkit';
import { categoryGoneText } from '../src/data/codes';
import type { DocumentType } from '../src/data/records';
import { answer, canManageDocumentsOf, notAllowed, type RequestContext, recordFor, refuse, refuseAsDeleted } from './asked';
import { isOffered, mayUse } from './categories';
import { everyoneGroupId } from './groups';
import { isVisible, type KeptDocument, statusOf, todayOf } from './kept-document';

const largest = 25 * 1024 * 1024;

export function checkFile(file: File, isToBeSigned?: boolean): void {
  if (file.size === 0) refuse(400, 'The file is empty.');
  if (file.size > largest) refuse(413, 'The file is too large.');
  if (isToBeSigned && extensionOf(file.name) !== 'pdf') refuse(400, 'Only PDF files can be signed.');
  refuseInfectedFile(file);
}

export function checkCategory({ user, book }: RequestContext, type: DocumentType, id: string): void {
  const category = book.categories.find((one) => one.id === id && isOffered(one, type)) ?? refuse(400, `${categoryGoneText}.`);
  if (!mayUse(user, category)) notAllowed();
}

/** Who deals with some people only shares with nobody else. */
export function checkSharing(place: RequestContext, groups: readonly string[], people: readonly string[]): void {
  if (!groups.every((id) => place.book.groups.has(id))) refuse(400, 'There is no such group.');
  if (place.user.kind === 'supervisor' && groups.includes(everyoneGroupId)) notAllowed();
  if (!people.every((weid) => canManageDocumentsOf(place, weid))) notAllowed();
}

/** A link is known by its name alone. */
export function fileNamePartsOf(name: string, isFile: boolean): Pick<KeptDocument, 'baseName' | 'fileExtension'> {
  const fileExtension = isFile ? extensionOf(name) : '';
  return fileExtension ? { baseName: name.slice(0, -fileExtension.length - 1), fileExtension } : { baseName: name };
}

export type Contents = Pick<KeptDocument, 'baseName' | 'fileExtension' | 'file' | 'mimeType'>;
export const contentsOf = async (file: File | undefined, name: string): Promise<Contents> => ({
  ...fileNamePartsOf(name, file !== undefined),
  ...(file && { file: new Uint8Array(await file.arrayBuffer()), mimeType: file.type || undefined }),
});

/** Of some members, those that are there: the page sends null for what it has none of. */
export function pickNonNull<T extends object, K extends keyof T>(sent: T, ...names: K[]) {
  return omitBy(pick(sent, names), isNil) as { [Name in K]?: NonNullable<T[Name]> };
}

/** What comes again under the page's own id is not stored again, whatever has become of its category meanwhile. */
export function storeOnce(
  { world, owner, find }: { world: World; owner: string; find(id: string): KeptDocument | undefined },
  uploadId: string | undefined,
  store: () => KeptDocument[],
): KeptDocument[] {
  const all = world.sharedBook('stored documents', () => new Map<string, readonly string[]>());
  const key = `${owner} ${uploadId}`;
  const before = uploadId ? all.get(key)?.map(find) : undefined;
  if (before) return before.every((document) => document !== undefined) ? before : refuseAsDeleted();
  const stored = store();
  if (uploadId)
    all.set(
      key,
      stored.map(({ id }) => id),
    );
  return stored;
}
export const storeFor = ({ world, company, book }: RequestContext, uploadId: string | undefined, store: () => KeptDocument[]) =>
  storeOnce({ world, owner: company.caid, find: (id) => book.find(id) }, uploadId, store);

/** Nobody hears of what is called so, though it is stored. */
const isUntold = ({ baseName }: Pick<KeptDocument, 'baseName'>) => /undelivered/i.test(baseName);

/** With a status of its own where nobody could be told of it. */
export function answerAbout<A extends object>(documents: readonly KeptDocument[], said: A): A | Response {
  return documents.some(isUntold) ? Response.json(said, { status: 424 }) : said;
}
export const answerStored = (stored: readonly KeptDocument[], world: World) =>
  answerAbout(stored, answer(stored.map((document) => recordFor(world, document))));

/** Those who find it now. What begins later they hear of on its first day, if it is still for them. */
export function tellReaders(place: RequestContext, document: KeptDocument, readers: readonly Person[]): void {
  const { book, world } = place;
  const { baseName, isRequest, companyDocumentRequest, myDocumentsHide, notificationOverrides, startDate } = document;
  const isRequested = isRequest || companyDocumentRequest;
  if (isUntold(document) || (myDocumentsHide && !isRequested)) return;
  const status = statusOf(document, todayOf(world));
  if (status === 'UPCOMING') {
    const stillTheirs = () => (book.find(document.id) ? intersectionBy(readers, book.readersOf(document), ({ weid }) => weid) : []);
    world.schedule(new Date(startDate!), () => tellReaders(place, document, stillTheirs()));
  }
  if (status !== 'ACTIVE') return;
  book.tell(readers, isRequested ? `Please send a document: ${baseName}` : `You have a new document: ${baseName}`, notificationOverrides);
}

/** Whose paper it is hears of it on the day from which they see it; of what is kept from them, never. */
export function tellOwner(place: RequestContext, document: KeptDocument): void {
  const { book, world } = place;
  if (document.workerVisible === false) return;
  if (isVisible(document, todayOf(world))) tellReaders(place, document, book.readersOf(document));
  else world.schedule(new Date(document.workerVisibleDate!), () => book.find(document.id) && tellOwner(place, document));
}

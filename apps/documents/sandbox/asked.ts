import { customFieldsRight } from '@vandrel/pdf/fields';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import type { SandboxRequest, SandboxUserRequest } from '@vandrel/sandbox/area';
import { canSeeAll } from '@vandrel/sandbox/services/landing';
import { jsonPartOf } from '@vandrel/sandbox/uploads';
import type { Person, World } from '@vandrel/sandbox/world';
import type { ListAnswer } from '../src/data/records';
import type { DocumentBook } from './book';
import { mayUse } from './categories';
import { isVisible, type KeptDocument, recordOf, todayOf, workerRecordOf } from './kept-document';
import { libraryOf } from './library';
import { permissionsOf } from './rights';
import { isSecondSigner } from './signers';

declare module '@vandrel/sandbox/world' {
  interface Books {
    documents: DocumentBook;
  }
}

export type AreaRequest = SandboxRequest<'documents'>;
/** The part of a request that decides what the user may do. */
export type RequestContext = Pick<AreaRequest, 'world' | 'user' | 'company' | 'book'>;

/** The real service also leaves out `content` when the list is empty. */
export const answer = <T>(content: T[], total?: number): ListAnswer<T> => ({
  ...(content.length > 0 && { content }),
  ...(total !== undefined && { metadata: { pagination: { total } } }),
});
export const refusal = (status: number, description: string) =>
  Response.json({ errors: [{ description }] } satisfies ListAnswer<never>, { status });
export function refuse(status: number, description: string): never {
  throw refusal(status, description);
}
export const notAllowed = () => refuse(403, 'You have no right to this.');
export const refuseAsDeleted = () => refuse(410, 'The document has been deleted.');

/**
 * Returns the document's record in the form that the user gets: as a person's document, or as one
 * of the company's.
 */
export const recordFor = (world: World, document: KeptDocument) =>
  document.weId
    ? workerRecordOf(document, document.weId, todayOf(world))
    : recordOf(document, todayOf(world));

/** True if the document is among the user's own documents, or was until they got a copy of it. */
export function isOwnDocument(
  { user: { weid }, book, world }: RequestContext,
  document: KeptDocument,
): boolean {
  if (weid === undefined) return false;
  if (document.weId) {
    const isVisibleOwner = document.weId === weid && isVisible(document, todayOf(world));
    return isVisibleOwner || isSecondSigner(document, weid);
  }
  const isInOwnList = book.documentsFor(weid).some(({ id }) => id === document.id);
  return isInOwnList || book.copyFor(weid, document) !== undefined;
}

function maySee(place: RequestContext, document: KeptDocument): boolean {
  const { user, book } = place;
  if (isOwnDocument(place, document)) return true;
  if (document.weId) {
    // A person's document that was hidden from them stays hidden, even if they become an
    // administrator later.
    if (document.weId === user.weid) return false;
    return canManageDocumentsOf(place, document.weId) && mayRead(place, document);
  }
  const category = book.categories.find(({ id }) => id === document.category);
  const mayUseCategory = !category || mayUse(user, category);
  return permissionsOf(user).visible && mayUseCategory;
}

/**
 * True if the user may manage this person's documents. Administrators may manage those of all
 * employees whom they have access to.
 */
export function canManageDocumentsOf({ user, company }: RequestContext, weid: string): boolean {
  const person = company.everybody.find((one) => one.weid === weid);
  return (
    person !== undefined && permissionsOf(user).visible && isInAccessGroup(user, company, person)
  );
}

/** A document that contains protected data needs the same rights as the data itself. */
const mayRead = (
  { world, user, company }: RequestContext,
  { securityGuids = [] }: Pick<KeptDocument, 'securityGuids'>,
): boolean => canSeeAll(world, user, company.caid, securityGuids);

/**
 * True if the user may see all data that is filled in for the readers of a form. A company's custom
 * fields are open to everybody who creates forms.
 */
export const mayReadForm = (
  place: RequestContext,
  { securityGuids = [] }: Pick<KeptDocument, 'securityGuids'>,
): boolean =>
  mayRead(place, { securityGuids: securityGuids.filter((code) => code !== customFieldsRight) });

/** Returns those of the people whom the user has access to. */
export const peopleVisibleTo = ({ user, company }: RequestContext, people: readonly Person[]) =>
  people.filter((person) => isInAccessGroup(user, company, person));

/** Returns the document with this id, or refuses if the user may not see it. */
export function requireDocument(asked: AreaRequest, id: string): KeptDocument {
  const { book, world, user } = asked;
  const inLibrary = libraryOf(world).find((document) => document.id === id);
  if (inLibrary) return permissionsOf(user).visible ? inLibrary : notAllowed();
  const document = book.find(id);
  if (!document)
    return book.isDeleted(id) ? refuseAsDeleted() : refuse(404, 'There is no such document.');
  return maySee(asked, document) ? document : notAllowed();
}

/** Wraps the handler of a route whose address contains a document's id. */
export const aboutDocument =
  (handle: (asked: AreaRequest, document: KeptDocument) => unknown) =>
  (asked: AreaRequest): unknown =>
    handle(asked, requireDocument(asked, asked.parameters['id']!));

/** Returns the parts of a form that was sent to store or to request documents. */
export async function sentPartsOf<T>({ request }: SandboxUserRequest) {
  const form = await request.formData();
  const file = form.get('file');
  return {
    metadata: ((await jsonPartOf(form, 'metadata')) ?? {}) as T,
    additionalWeids: ((await jsonPartOf(form, 'additionalWeids')) ?? []) as string[],
    mustNotify: (await jsonPartOf(form, 'notificationToggle')) === true,
    file: file instanceof File ? file : undefined,
  };
}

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
/** What decides who may do something. */
export type RequestContext = Pick<AreaRequest, 'world' | 'user' | 'company' | 'book'>;

/** The real service, too, leaves out the list when there is nothing in it. */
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

/** As whoever deals with it gets to see it. */
export const recordFor = (world: World, document: KeptDocument) =>
  document.weId ? workerRecordOf(document, document.weId, todayOf(world)) : recordOf(document, todayOf(world));

/** It is among their own documents, or was until they got a copy. */
export function isTheirs({ user: { weid }, book, world }: RequestContext, document: KeptDocument): boolean {
  if (weid === undefined) return false;
  if (document.weId) return (document.weId === weid && isVisible(document, todayOf(world))) || isSecondSigner(document, weid);
  return book.documentsFor(weid).some(({ id }) => id === document.id) || book.copyFor(weid, document) !== undefined;
}

function maySee(place: RequestContext, document: KeptDocument): boolean {
  const { user, book } = place;
  // What was kept from them stays so once they run the company, too.
  if (document.weId)
    return (
      isTheirs(place, document) || (document.weId !== user.weid && canManageDocumentsOf(place, document.weId) && mayRead(place, document))
    );
  const category = book.categories.find(({ id }) => id === document.category);
  return isTheirs(place, document) || (permissionsOf(user).visible && !(category && !mayUse(user, category)));
}

/** Who runs the company deals with the papers of its people, too. */
export function canManageDocumentsOf({ user, company }: RequestContext, weid: string): boolean {
  const person = company.everybody.find((one) => one.weid === weid);
  return person !== undefined && permissionsOf(user).visible && isInAccessGroup(user, company, person);
}

/** What guards a person's data guards the documents that it stands in. */
const mayRead = ({ world, user, company }: RequestContext, { securityGuids = [] }: Pick<KeptDocument, 'securityGuids'>): boolean =>
  canSeeAll(world, user, company.caid, securityGuids);

/** Whether they may see all that is filled in for the readers of a form. What a company keeps of its own is told to everybody who makes forms. */
export const mayReadForm = (place: RequestContext, { securityGuids = [] }: Pick<KeptDocument, 'securityGuids'>): boolean =>
  mayRead(place, { securityGuids: securityGuids.filter((code) => code !== customFieldsRight) });

/** Of those whom something is for, the ones that the user deals with. */
export const peopleVisibleTo = ({ user, company }: RequestContext, people: readonly Person[]) =>
  people.filter((person) => isInAccessGroup(user, company, person));

/** The document that an address names, for whoever may have it. */
export function requireDocument(asked: AreaRequest, id: string): KeptDocument {
  const { book, world, user } = asked;
  const inLibrary = libraryOf(world).find((document) => document.id === id);
  if (inLibrary) return permissionsOf(user).visible ? inLibrary : notAllowed();
  const document = book.find(id);
  if (!document) return book.isDeleted(id) ? refuseAsDeleted() : refuse(404, 'There is no such document.');
  return maySee(asked, document) ? document : notAllowed();
}

/** For addresses about one document. */
export const aboutDocument =
  (handle: (asked: AreaRequest, document: KeptDocument) => unknown) =>
  (asked: AreaRequest): unknown =>
    handle(asked, requireDocument(asked, asked.parameters['id']!));

/** What is to be stored, or asked for. */
export async function sentPartsOf<T>({ request }: SandboxUserRequest) {
  const form = await request.formData();
  const file = form.get('file');
  return {
    metadata: ((await jsonPartOf(form, 'metadata')) ?? {}) as T,
    additionalWeids: ((await jsonPartOf(form, 'additionalWeids')) ?? []) as string[],
    isToBeTold: (await jsonPartOf(form, 'notificationToggle')) === true,
    file: file instanceof File ? file : undefined,
  };
}

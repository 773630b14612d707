import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import { type Asked, area, forUser, ours, type Routes } from '@vandrel/sandbox/area';
import { countBy } from 'es-toolkit';
import { asAdministrator, categoryIsGone, configurations, switches } from '../src/data/codes';
import type { Answer, DocumentDetails, DocumentMetadata, DocumentUpdate, LibraryAccess, WorkerIdentity } from '../src/data/records';
import { DocumentBook, fullNameOf, type Kept, recordOf, todayOf, workerRecordOf } from './book';
import { categoryRecord, isOffered, mayUse, standardCategories } from './categories';
import { pageOf } from './company-list';
import { answerWith, archive, fileOf } from './files';
import { libraryOf } from './library';
import { editionOf, permissionsOf, rights } from './rights';

declare module '@vandrel/sandbox/world' {
  interface Books {
    documents: DocumentBook;
  }
}

type AskedHere = Asked<'documents'>;

/** The real service, too, leaves out the list when there is nothing in it. */
const answer = <T>(content: T[], total?: number): Answer<T> => ({
  ...(content.length > 0 && { content }),
  ...(total !== undefined && { metadata: { pagination: { total } } }),
});

const refuse = (status: number, description: string) => Response.json({ errors: [{ description }] } satisfies Answer<never>, { status });
const notAllowed = () => refuse(403, 'You have no right to this.');

/** It is among their own documents, or was until they got a copy. */
const isTheirs = ({ user: { weid }, book }: AskedHere, document: Kept) =>
  weid !== undefined && (book.documentsFor(weid).includes(document) || book.copyFor(weid, document) !== undefined);

function maySee(asked: AskedHere, document: Kept): boolean {
  const { user, book } = asked;
  if (document.weId) return isTheirs(asked, document) || mayHelp(asked, document.weId);
  const category = book.categories.find(({ id }) => id === document.category);
  return isTheirs(asked, document) || (permissionsOf(user).visible && !(category && !mayUse(user, category)));
}

/** Who runs the company deals with the papers of its people, too. */
function mayHelp({ user, company }: AskedHere, weId: string): boolean {
  const person = [...company.people, ...company.others].find(({ weid }) => weid === weId);
  return permissionsOf(user).visible && isInAccessGroup(user, company, person);
}

/** The document that an address names, or the answer to somebody who may not have it. */
function find(asked: AskedHere, id: string): Kept | Response {
  const { book, world, user } = asked;
  const inLibrary = libraryOf(world).find((document) => document.id === id);
  if (inLibrary) return permissionsOf(user).visible ? inLibrary : notAllowed();
  if (book.isDeleted(id)) return refuse(410, 'The document has been deleted.');
  const document = book.find(id);
  if (!document) return refuse(404, 'There is no such document.');
  return maySee(asked, document) ? document : notAllowed();
}

/** For addresses about one document. */
const about =
  (handle: (asked: AskedHere, document: Kept) => unknown) =>
  (asked: AskedHere): unknown => {
    const document = find(asked, asked.parameters['id']!);
    return document instanceof Response ? document : handle(asked, document);
  };

const lists: Routes<'documents'> = {
  'GET /docmgmt/api/company/documents/:caid': ({ user, book, world, request }) => {
    if (!permissionsOf(user).visible) return notAllowed();
    const hidden = book.categories.filter((category) => !mayUse(user, category)).map(({ id }) => id);
    const documents = book.documents.filter(({ weId, category }) => !weId && !hidden.includes(category));
    const today = todayOf(world);
    const { page, total } = pageOf(
      documents.map((document) => recordOf(document, today)),
      new URL(request.url).searchParams,
    );
    return answer(page, total);
  },
  'GET /docmgmt/api/library/documents': forUser(({ world, user, companies }) => {
    if (!permissionsOf(user).visible || companies.length === 0) return notAllowed();
    return answer(libraryOf(world).map((document) => recordOf(document, todayOf(world))));
  }),
  'GET /docmgmt/api/library/documents/v2/authorizedForAdminAccess': forUser(({ user }) =>
    answer<Partial<LibraryAccess>>([ours({ authorized: user.kind === 'staff' && permissionsOf(user).enableFull })]),
  ),
  'GET /docmgmt/api/people/documents/:caid/:weid': (asked) => {
    const { book, world, user, parameters } = asked;
    const weid = parameters['weid']!;
    const isAdministrator = parameters['filterType'] === asAdministrator;
    if (isAdministrator ? !mayHelp(asked, weid) : weid !== user.weid) return notAllowed();
    return answer(book.documentsFor(weid, isAdministrator).map((document) => workerRecordOf(document, weid, todayOf(world))));
  },
  'GET /docmgmt/api/quonWorker/getUserInfo/forUser/': forUser(({ user: { weid, caids } }) =>
    answer<WorkerIdentity>(weid ? [{ caid: caids[0]!, weid }] : []),
  ),
};

const contents: Routes<'documents'> = {
  'GET /docmgmt/api/common/documents/availability/:id': about(() => undefined),
  'GET /docmgmt/api/common/documents/contents/:id': about(async (_, document) =>
    document.file ? answerWith(await fileOf(document.file, document.baseName), fullNameOf(document)) : refuse(404, 'It has no contents.'),
  ),
  /** Links may be among what somebody has chosen: there is nothing of them to pack. */
  'POST /docmgmt/api/common/documents/zip': async (asked) => {
    const ids = (await asked.request.formData()).get('docIds');
    const found = (JSON.parse(ids instanceof Blob ? await ids.text() : `${ids}`) as string[]).map((id) => find(asked, id));
    const refusal = found.find((document) => document instanceof Response);
    if (refusal) return refusal;
    const files = (found as Kept[]).flatMap((document) => (document.file ? [{ ...document, file: document.file }] : []));
    if (files.length === 0) return refuse(400, 'There is nothing to pack.');
    const packed = files.map(async (document) => ({
      name: fullNameOf(document),
      content: await fileOf(document.file, document.baseName),
    }));
    return answerWith(archive(await Promise.all(packed)), 'documents.zip');
  },
};

/** What the page changes of a document, each with what the service makes of it. */
const updates = {
  ackDate: (asked: AskedHere, document: Kept) => {
    const { acknowledge, eSign, isFillable } = document;
    if (!isTheirs(asked, document)) return notAllowed();
    // Where a signature is asked for, no less will do.
    if (!acknowledge || (eSign && !isFillable)) return refuse(400, 'The document asks for no acknowledgement.');
    return asked.book.acknowledge(document, asked.user.weid!);
  },
  category: ({ user, book, world }: AskedHere, document: Kept, id: string) => {
    if (!permissionsOf(user).enabled) return notAllowed();
    const category = book.categories.find((one) => one.id === id && isOffered(one, document.type));
    if (!category) return refuse(400, `${categoryIsGone}.`);
    return mayUse(user, category) ? Object.assign(document, { category: id, updatedOn: world.now().toISOString() }) : notAllowed();
  },
};

const documentsOfOne: Routes<'documents'> = {
  'GET /docmgmt/api/common/documents/metadata/:id': about(({ user, book }, document) => {
    const { startDate, endDate, ackDaysUntilDue, reqTitle, category } = document;
    const { ackDate } = (user.weid && book.copyFor(user.weid, document)) || document;
    return answer<DocumentMetadata>([{ ackDate, startDate, endDate, ackDaysUntilDue, requestTitle: reqTitle, category }]);
  }),
  'GET /docmgmt/api/common/documents/detailsInfo/v2/:caid/:id/:view': about(({ user, book, world }, document) => {
    if (!permissionsOf(user).visible) return notAllowed();
    const creator = world.users.find(({ guid }) => guid === document.createdBySSOGuid);
    const readers = book.readersOf(document);
    const isOfThis = ({ id, parentId, ackDate }: Kept) => ackDate !== undefined && (parentId ?? id) === document.id;
    const done = new Set(book.documents.filter(isOfThis).map(({ weId }) => weId));
    return answer<DocumentDetails>([
      {
        createdByUser: creator && { name: { givenName: creator.firstName, familyName: creator.lastName } },
        shareInfo: { shareCount: readers.length, actionCount: readers.filter(({ weid }) => done.has(weid)).length },
      },
    ]);
  }),
  'POST /docmgmt/api/common/documents/metadata/:id': about((asked, document) => {
    const { ackDate, category } = asked.body as DocumentUpdate;
    if (document.type === 'LIBRARY') return notAllowed();
    if (!ackDate && !category) return refuse(400, 'There is nothing to change.');
    const changed = ackDate ? updates.ackDate(asked, document) : updates.category(asked, document, category!);
    if (changed instanceof Response) return changed;
    const today = todayOf(asked.world);
    return answer([changed.weId ? workerRecordOf(changed, changed.weId, today) : recordOf(changed, today)]);
  }),
  'DELETE /docmgmt/api/common/documents/:id': about(({ user, book }, { id, type, isDeletable }) => {
    if (!permissionsOf(user).enableFull || type === 'LIBRARY' || isDeletable === false) return notAllowed();
    return book.delete(id);
  }),
};

const categories: Routes<'documents'> = {
  'GET /docmgmt/api/categories/company/:caid/:type': ({ user, book, parameters }) => {
    const counts: Record<string, number> = countBy(book.documents, ({ type, category }) => `${type} ${category}`);
    const offered = book.categories.filter((category) => isOffered(category, parameters['type']!));
    return answer(offered.map((category) => categoryRecord(category, user, (type) => counts[`${type} ${category.id}`] ?? 0)));
  },
  'GET /docmgmt/api/categories/standard/:type': forUser(({ user, parameters }) =>
    answer(
      standardCategories
        .filter((category) => isOffered(category, parameters['type']!))
        .map((category) => categoryRecord(category, user, () => 0)),
    ),
  ),
};

const application = { displaySequence: 80, icon: 'documents', filters: { configurations: Object.values(configurations) } } as const;

/** A company's documents, and those of its people. */
export const documents = area('documents', {
  for: (_, company) => editionOf(company) !== undefined,
  book: (company, world) => new DocumentBook(company, world),
  routes: { ...lists, ...contents, ...documentsOfOne, ...categories },
  refuse: (reason) => refuse(422, reason),
  configurations: (company) => {
    const edition = editionOf(company);
    return edition ? [configurations[edition]] : [];
  },
  rights,
  switches: Object.values(switches),
  applications: [
    {
      ...application,
      id: 'COMPANY_DOCS',
      name: 'Documents',
      es: 'Documentos',
      modes: ['admin', 'applications', 'support'],
      systemAppCode: 'DOC',
      multiSelect: 'CLIENT_SEARCH',
      for: ['admin', 'supervisor', 'bookkeeper', 'advisor', 'staff'],
    },
    {
      ...application,
      id: 'MY_DOCS',
      name: 'My documents',
      es: 'Mis documentos',
      modes: ['employee'],
      for: ['employee', 'supervisor', 'bookkeeper', 'admin'],
    },
    {
      ...application,
      id: 'MY_DOCS_ONBOARDING',
      name: 'My documents',
      es: 'Mis documentos',
      modes: ['employee'],
      isHidden: true,
      for: ['employee', 'supervisor', 'bookkeeper', 'admin'],
    },
  ],
});

import type { Routes } from '@vandrel/sandbox/area';
import { mapValues, pick } from 'es-toolkit';
import type { DocumentDetails, DocumentMetadata, DocumentUpdate } from '../src/data/records';
import {
  type AreaRequest,
  aboutDocument,
  answer,
  isOwnDocument,
  notAllowed,
  recordFor,
  refuse,
} from './asked';
import { isDone, type KeptDocument } from './kept-document';
import { libraryOf } from './library';
import { mayManageLibrary, permissionsOf } from './rights';
import { checkCategory, fileNamePartsOf } from './storing';

function acknowledge(asked: AreaRequest, document: KeptDocument): KeptDocument {
  const { acknowledge: isToBeAcknowledged, eSign, isFillable } = document;
  if (!isOwnDocument(asked, document)) return notAllowed();
  // A document that has to be signed can't just be acknowledged.
  if (!isToBeAcknowledged || (eSign && !isFillable))
    return refuse(400, 'The document asks for no acknowledgement.');
  return asked.book.acknowledge(document, asked.user.weid!);
}

const requestMembers = ['reqTitle', 'reqMessage', 'reqDueDate'] as const;
const changeableMembers = {
  COMPANY: ['category', 'startDate', 'endDate'],
  LIBRARY: ['category', 'startDate', 'endDate'],
  WORKER: [
    'category',
    'workerVisible',
    'workerVisibleDate',
    'expirationDate',
    'expirationReminderDays',
  ],
} as const satisfies Record<string, readonly (keyof DocumentUpdate)[]>;

function change(asked: AreaRequest, document: KeptDocument, update: DocumentUpdate): KeptDocument {
  const { user, book, world } = asked;
  const { type, isRequest, companyDocumentRequest, fileExtension, webLink } = document;
  const mayChange = type === 'LIBRARY' ? mayManageLibrary(user) : permissionsOf(user).enabled;
  if (!mayChange) return notAllowed();
  const isAskedFor = isRequest || companyDocumentRequest;
  const changes: Partial<DocumentUpdate> = pick(update, [
    ...changeableMembers[type],
    ...(isAskedFor ? requestMembers : []),
    ...(webLink ? (['webLink'] as const) : []),
  ]);
  const name = isAskedFor ? changes.reqTitle : update.name;
  if (Object.keys(changes).length === 0 && !name) return refuse(400, 'There is nothing to change.');
  if (changes.category !== undefined) checkCategory(asked, type, changes.category);
  const isFile = fileExtension !== undefined;
  const known = mapValues(changes, (value) => value ?? undefined);
  Object.assign(document, known, name && fileNamePartsOf(name, isFile), {
    updatedOn: world.now().toISOString(),
  });
  return type === 'LIBRARY' ? document : book.keep(document);
}

export const changingRoutes: Routes<'documents'> = {
  'GET /docmgmt/api/common/documents/metadata/:id': aboutDocument(({ user, book }, document) => {
    const { startDate, endDate, ackDaysUntilDue, reqTitle, reqMessage, category } = document;
    const { ackDate } = (user.weid && book.copyFor(user.weid, document)) || document;
    return answer<DocumentMetadata>([
      {
        ackDate,
        startDate,
        endDate,
        ackDaysUntilDue,
        requestTitle: reqTitle,
        reqMessage,
        category,
      },
    ]);
  }),

  'GET /docmgmt/api/common/documents/detailsInfo/v2/:caid/:id/:view': aboutDocument(
    ({ user, book, world }, document) => {
      if (!permissionsOf(user).visible) return notAllowed();
      const creator = world.users.find(({ guid }) => guid === document.createdBySSOGuid);
      const readers = book.readersOf(document);
      const copies = book.copiesOf(document);
      return answer<DocumentDetails>([
        {
          createdByUser: creator && {
            name: { givenName: creator.firstName, familyName: creator.lastName },
          },
          shareInfo: {
            shareCount: readers.length,
            actionCount: readers.filter(({ weid }) => isDone(copies.get(weid) ?? document)).length,
          },
        },
      ]);
    },
  ),

  'POST /docmgmt/api/common/documents/metadata/:id': aboutDocument((asked, document) => {
    const update = asked.body as DocumentUpdate;
    const changed = update.ackDate ? acknowledge(asked, document) : change(asked, document, update);
    return answer([recordFor(asked.world, changed)]);
  }),

  'DELETE /docmgmt/api/common/documents/:id': aboutDocument((asked, document) => {
    const { user, book, world } = asked;
    const { id, type, isDeletable, reqPending, reqParent } = document;
    if (type === 'LIBRARY') {
      if (!mayManageLibrary(user)) return notAllowed();
      const library = libraryOf(world);
      library.splice(library.indexOf(document), 1);
      return book.delete(id);
    }
    const { enabled, enableFull } = permissionsOf(user);
    const mayDismiss = () => reqParent !== undefined && isOwnDocument(asked, document);
    const mayDelete = reqPending ? enabled || mayDismiss() : enableFull;
    return mayDelete && isDeletable !== false ? book.delete(id) : notAllowed();
  }),
};

import type { Routes } from '@vandrel/sandbox/area';
import { uniq } from 'es-toolkit';
import type {
  FilledForm,
  NewCompanyRequest,
  NewRequest,
  NewWorkerDocument,
  RequestAnswer,
} from '../src/data/records';
import {
  type AreaRequest,
  aboutDocument,
  answer,
  canManageDocumentsOf,
  isOwnDocument,
  notAllowed,
  recordFor,
  refuse,
  sentPartsOf,
} from './asked';
import { storeFilled } from './forms';
import { hasAccount, type KeptDocument } from './kept-document';
import { permissionsOf } from './rights';
import {
  answerStored,
  checkCategory,
  checkFile,
  checkSharing,
  contentsOf,
  notifyOwner,
  notifyReaders,
  pickNonNull,
  storeFor,
} from './storing';

/**
 * Asks each of these people for a document. A call that comes a second time creates no second
 * request.
 */
const storeRequests = (
  asked: AreaRequest,
  metadata: NewRequest,
  weids: readonly string[],
  mustNotify: boolean,
) =>
  storeFor(asked, metadata.uploadId, () => {
    const { user, book, world } = asked;
    checkCategory(asked, 'WORKER', metadata.category);
    return uniq(weids).map((weId) => {
      const request = book.add({
        ...pickNonNull(metadata, 'reqMessage', 'reqDueDate'),
        category: metadata.category,
        reqTitle: metadata.reqTitle,
        type: 'WORKER',
        weId,
        baseName: metadata.reqTitle,
        isRequest: true,
        reqPending: true,
        sharedWorkers: [],
        createdOn: world.now().toISOString(),
        createdBySSOGuid: user.guid,
      });
      if (mustNotify) notifyReaders(asked, request, book.readersOf(request));
      return request;
    });
  });

export const personDocumentRoutes: Routes<'documents'> = {
  'POST /docmgmt/api/people/documents/contents/:caid/:weid': async (asked) => {
    const { world, user, book, parameters } = asked;
    const weId = parameters['weid']!;
    const { metadata, additionalWeids, file, mustNotify } = await sentPartsOf<
      NewWorkerDocument | NewRequest | FilledForm
    >(asked);
    if ('isFillingIn' in metadata) return storeFilled(asked, metadata, file);
    const mayChange =
      permissionsOf(user).enabled &&
      [weId, ...additionalWeids].every((weid) => canManageDocumentsOf(asked, weid));
    if ('request' in metadata) {
      if (!mayChange) return notAllowed();
      const requests = storeRequests(asked, metadata, [weId, ...additionalWeids], mustNotify);
      return answerStored(requests, world);
    }
    // Employees may only store documents of their own.
    if (!mayChange && user.weid !== weId) return notAllowed();
    if (!file && !metadata.webLink) return refuse(400, 'There is nothing to store.');
    if (file) checkFile(file);
    const contents = await contentsOf(file, metadata.name);
    const storedDocuments = storeFor(asked, metadata.uploadId, () => {
      const document: Omit<KeptDocument, 'id'> = {
        ...pickNonNull(
          metadata,
          'webLink',
          'workerVisible',
          'workerVisibleDate',
          'expirationDate',
          'expirationReminderDays',
        ),
        ...((!mayChange || user.weid === weId) && { workerVisible: true }),
        ...contents,
        category: metadata.category,
        type: 'WORKER',
        weId,
        sharedWorkers: [],
        createdOn: world.now().toISOString(),
        createdBySSOGuid: user.guid,
      };
      checkCategory(asked, 'WORKER', metadata.category);
      const added = book.add(document);
      if (mustNotify && user.weid !== weId) notifyOwner(asked, added);
      return [added];
    });
    return answerStored(storedDocuments, world);
  },

  /** Stores the file that answers a request. */
  'POST /docmgmt/api/common/documents/metadata/:id/file': async (asked) => {
    const { metadata, file } = await sentPartsOf<RequestAnswer>(asked);
    checkFile(file ?? refuse(400, 'There is no file.'));
    const contents = await contentsOf(file, metadata.name);
    return aboutDocument((_, document) => {
      const { user, book, world } = asked;
      if (!document.isRequest) return refuse(400, 'Nobody has asked for it.');
      if (!isOwnDocument(asked, document) && !permissionsOf(user).enabled) return notAllowed();
      const storedDocuments = storeFor(asked, metadata.uploadId, () => {
        const now = world.now().toISOString();
        const expiry = pickNonNull(metadata, 'expirationDate', 'expirationReminderDays');
        const uploadedDocument = {
          ...contents,
          ...expiry,
          workerVisible: true,
          reqPending: false,
          createdOn: now,
          updatedOn: now,
          createdBySSOGuid: user.guid,
        };
        return [book.keep(Object.assign(document, uploadedDocument))];
      });
      return answerStored(storedDocuments, world);
    })(asked);
  },

  /** Asks many people at once for a document. Each of them gets a request of their own. */
  'POST /docmgmt/api/company/documents/request/:caid': (asked) => {
    const { user, book, world, parameters } = asked;
    const { uploadId, category, reqTitle, sharedGroups, ...requestSettings } =
      asked.body as NewCompanyRequest;
    if (!permissionsOf(user).enabled || user.kind === 'supervisor') return notAllowed();
    const storedRequests = storeFor(asked, uploadId, () => {
      checkCategory(asked, 'COMPANY', category);
      checkSharing(asked, sharedGroups, []);
      const request = book.add({
        ...pickNonNull(requestSettings, 'reqMessage', 'startDate', 'endDate'),
        type: 'COMPANY',
        category,
        baseName: reqTitle,
        reqTitle,
        companyDocumentRequest: true,
        myDocumentsHide: true,
        sharedGroups,
        sharedWorkers: [],
        createdOn: world.now().toISOString(),
        createdBySSOGuid: user.guid,
      });
      if (parameters['notificationToggle'] === 'true')
        notifyReaders(asked, request, book.readersOf(request));
      return [request];
    });
    return answerStored(storedRequests, world);
  },

  'GET /docmgmt/api/notify/:id/requestReminder': aboutDocument((asked, request) => {
    const { user, company, book } = asked;
    const person = company.people.find(({ weid }) => weid === request.weId);
    if (!permissionsOf(user).enabled || !request.isRequest || !person) return notAllowed();
    if (!request.reqPending)
      return Response.json(answer([recordFor(asked.world, request)]), { status: 409 });
    if (!hasAccount(person)) return refuse(400, 'They have no account.');
    book.remind(request, [person], `Please remember to send: ${request.baseName}`);
    return answer([recordFor(asked.world, request)]);
  }),
};

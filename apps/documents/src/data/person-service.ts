import { done, failureDataOf, optionalRecord, rows } from '@vandrel/framework/answers';
import { DataError, httpStatusOf, RestOperationError } from '@vandrel/framework/errors';
import { get, post } from '@vandrel/framework/rest-service';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { administratorFilterType, switches } from './codes';
import type { PersonShelf } from './documents-service';
import type {
  DocumentRecord,
  FilledForm,
  NewCompanyRequest,
  NewRequest,
  NewWorkerDocument,
  PersonRecord,
  RequestAnswer,
  WorkerDocumentRecord,
  WorkerIdentity,
} from './records';
import {
  answerIfOnlyNotificationFailed,
  documentsRemote,
  normalizedDocument,
  recordsWithStrings,
  requireStoredRecord,
} from './remote';
import { formDataToStore, type StoreResult } from './storing';

const remote = documentsRemote({
  person: optionalRecord(get<PersonRecord>()('/docmgmt/api/quonWorker/:weid')),
  identity: optionalRecord(
    get<WorkerIdentity>()(
      '/docmgmt/api/quonWorker/getUserInfo/forPlatformId/?platformId=:workerId',
    ),
  ),
  store: rows(
    requireStoredRecord(
      post<WorkerDocumentRecord, FormData>()('/docmgmt/api/people/documents/contents/:caid/:weid'),
    ),
  ),
  answer: rows(
    requireStoredRecord(
      post<WorkerDocumentRecord, FormData>()(
        '/docmgmt/api/common/documents/metadata/:id/file?caid=:caid',
      ),
    ),
  ),
  remind: done(
    get()(
      '/docmgmt/api/notify/:id/requestReminder?caid=:caid&filterType=:filterType&notificationToggle=:notificationToggle',
    ),
  ),
  askCompany: rows(
    requireStoredRecord(
      post<DocumentRecord, NewCompanyRequest>()(
        '/docmgmt/api/company/documents/request/:caid?notificationToggle=:notificationToggle',
      ),
    ),
  ),
});

const notificationToggle = () => isSwitchedOn(switches.notifications);

export const documentOwner = (weid: string): Promise<PersonRecord | undefined> =>
  remote.person({ weid });

/**
 * True if the person has an account in which they can be reminded. Also true while the person isn't
 * loaded yet.
 */
export const hasAccount = (owner?: PersonRecord): boolean => !owner || Boolean(owner.userId);

/** Returns the `weid` for a person of whom only the id from the people directory is known. */
export async function loadWorkerId(workerId: string): Promise<string> {
  const found = await remote.identity({ workerId });
  if (!found) throw new DataError('The documents service does not know this person.');
  return found.weid;
}

/**
 * Waits for a request that stores documents, and returns them. `isNobodyNotified` is true if they
 * were stored, but nobody could be notified.
 */
async function storedDocumentsOf<D extends DocumentRecord>(
  sending: Promise<D[]>,
): Promise<{ documents: D[]; isNobodyNotified: boolean }> {
  try {
    const records = await sending;
    return { documents: records.map(normalizedDocument), isNobodyNotified: false };
  } catch (error) {
    const { content } = answerIfOnlyNotificationFailed(error);
    return { documents: content.map(normalizedDocument), isNobodyNotified: true };
  }
}

/** Like `storedDocumentsOf`, for a request that stores one document. */
async function storeResultOf(sending: Promise<DocumentRecord[]>): Promise<StoreResult> {
  const { documents, isNobodyNotified } = await storedDocumentsOf(sending);
  return { document: documents[0], isNobodyNotified, failedCaids: [] };
}

export async function storeForPerson(
  { caid, weid }: PersonShelf,
  metadata: Omit<NewWorkerDocument, 'type' | 'caId' | 'weId'>,
  file?: File,
): Promise<StoreResult> {
  const form = await formDataToStore<NewWorkerDocument>(
    { ...metadata, type: 'WORKER', caId: caid, weId: weid },
    file,
  );
  return storeResultOf(remote.store({ caid, weid }, form));
}

/** Stores a form that the user has filled in. Sending it again doesn't create a second copy. */
export async function storeFilledForm(
  { caid, weid }: PersonShelf,
  metadata: Omit<FilledForm, 'type' | 'caId'>,
  file: File,
): Promise<StoreResult> {
  const form = await formDataToStore<FilledForm>({ ...metadata, type: 'WORKER', caId: caid }, file);
  return storeResultOf(remote.store({ caid, weid }, form));
}

/** Sends the file that answers a request. */
export async function answerRequest(
  { caid }: PersonShelf,
  id: string,
  metadata: RequestAnswer,
  file: File,
): Promise<StoreResult> {
  const form = await formDataToStore(metadata, file);
  return storeResultOf(remote.answer({ caid, id }, form));
}

/**
 * Asks the person and the people `others` for a document. Each of them gets a request of their own.
 */
export async function askPeople(
  { caid, weid }: PersonShelf,
  request: Omit<NewRequest, 'type' | 'caId' | 'weId' | 'request'>,
  others: readonly string[],
) {
  const metadata: NewRequest = {
    ...request,
    type: 'WORKER',
    caId: caid,
    weId: weid,
    request: true,
  };
  const otherParts = others.length > 0 ? { additionalWeids: others } : undefined;
  const form = await formDataToStore(metadata, undefined, otherParts);
  return storedDocumentsOf(remote.store({ caid, weid }, form));
}

/** Asks everybody in the company, or in some of its groups, for a document. */
export const askCompany = (caid: string, request: Omit<NewCompanyRequest, 'myDocumentsHide'>) =>
  storedDocumentsOf(
    remote.askCompany(
      { caid, notificationToggle: notificationToggle() },
      { ...request, myDocumentsHide: true },
    ),
  );

/**
 * Sends a reminder of a request. This call must never be repeated automatically, as each call sends
 * a message.
 */
export async function remindOfRequest(caid: string, id: string): Promise<void> {
  await remote.remind({
    caid,
    id,
    filterType: administratorFilterType,
    notificationToggle: notificationToggle(),
  });
}

/** True if the change was refused because the request was answered meanwhile. */
export const isAnsweredMeanwhile = (error: unknown) => httpStatusOf(error) === 409;

/**
 * Throws the error that a service sends if a colleague was faster. Not all versions of the service
 * check this themselves.
 */
export function throwConflictIfFound(document: DocumentRecord | undefined): void {
  if (!document) return;
  const causedBy = {
    status: 409,
    data: { content: [document] },
    headers: {},
    xhrStatus: 'complete',
  } as const;
  throw new RestOperationError('Somebody has been quicker.', { causedBy });
}

/**
 * Throws if the request was already answered. The answer has the same id, so a change or a deletion
 * would affect the file that was sent.
 */
export const throwIfAnswered = (request: DocumentRecord): void =>
  throwConflictIfFound(request.reqPending ? undefined : request);

/** Returns the document that answered the request, if the error contains it. */
export function answeredDocumentIn(error: unknown): DocumentRecord | undefined {
  const document: DocumentRecord = recordsWithStrings(failureDataOf<DocumentRecord>(error));
  return isAnsweredMeanwhile(error) && document.id ? normalizedDocument(document) : undefined;
}

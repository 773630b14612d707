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
import { answerDespiteUntold, documentsRemote, normalizedDocument, recordsWithStrings, requireStoredRecord } from './remote';
import { formDataToStore, type StoreResult } from './storing';

const remote = documentsRemote({
  person: optionalRecord(get<PersonRecord>()('/docmgmt/api/quonWorker/:weid')),
  identity: optionalRecord(get<WorkerIdentity>()('/docmgmt/api/quonWorker/getUserInfo/forPlatformId/?platformId=:workerId')),
  store: rows(requireStoredRecord(post<WorkerDocumentRecord, FormData>()('/docmgmt/api/people/documents/contents/:caid/:weid'))),
  answer: rows(requireStoredRecord(post<WorkerDocumentRecord, FormData>()('/docmgmt/api/common/documents/metadata/:id/file?caid=:caid'))),
  remind: done(get()('/docmgmt/api/notify/:id/requestReminder?caid=:caid&filterType=:filterType&notificationToggle=:notificationToggle')),
  askCompany: rows(
    requireStoredRecord(
      post<DocumentRecord, NewCompanyRequest>()('/docmgmt/api/company/documents/request/:caid?notificationToggle=:notificationToggle'),
    ),
  ),
});

const notificationToggle = () => isSwitchedOn(switches.notifications);

/** Whose documents they are. */
export const documentOwner = (weid: string): Promise<PersonRecord | undefined> => remote.person({ weid });

/** Whether they can be reminded in the portal, as far as anybody knows. */
export const hasAccount = (owner?: PersonRecord): boolean => !owner || Boolean(owner.userId);

/** For whoever is only known by the id that the people's directory has for them. */
export async function weidOf(workerId: string): Promise<string> {
  const found = await remote.identity({ workerId });
  if (!found) throw new DataError('The documents service does not know this person.');
  return found.weid;
}

/** What has been stored, also where nobody could be told of it. */
async function storedBy<D extends DocumentRecord>(sending: Promise<D[]>): Promise<{ documents: D[]; isUntold: boolean }> {
  try {
    return { documents: (await sending).map(normalizedDocument), isUntold: false };
  } catch (error) {
    return { documents: answerDespiteUntold(error).content.map(normalizedDocument), isUntold: true };
  }
}

const asOne = ({ documents, isUntold }: Awaited<ReturnType<typeof storedBy>>): StoreResult => ({
  document: documents[0],
  isUntold,
  failedCaids: [],
});

/** A document of one's own. */
export async function storeForPerson(
  { caid, weid }: PersonShelf,
  metadata: Omit<NewWorkerDocument, 'type' | 'caId' | 'weId'>,
  file?: File,
): Promise<StoreResult> {
  const form = await formDataToStore<NewWorkerDocument>({ ...metadata, type: 'WORKER', caId: caid, weId: weid }, file);
  return asOne(await storedBy(remote.store({ caid, weid }, form)));
}

/** What somebody has entered in a form: however often it is sent, they have one copy. */
export async function storeFilledForm(
  { caid, weid }: PersonShelf,
  metadata: Omit<FilledForm, 'type' | 'caId'>,
  file: File,
): Promise<StoreResult> {
  const form = await formDataToStore<FilledForm>({ ...metadata, type: 'WORKER', caId: caid }, file);
  return asOne(await storedBy(remote.store({ caid, weid }, form)));
}

/** The document that somebody was asked for. */
export async function answerRequest({ caid }: PersonShelf, id: string, metadata: RequestAnswer, file: File): Promise<StoreResult> {
  return asOne(await storedBy(remote.answer({ caid, id }, await formDataToStore(metadata, file))));
}

/** Everybody who is asked gets a request of their own. */
export async function askPeople(
  { caid, weid }: PersonShelf,
  request: Omit<NewRequest, 'type' | 'caId' | 'weId' | 'request'>,
  others: readonly string[],
) {
  const metadata: NewRequest = { ...request, type: 'WORKER', caId: caid, weId: weid, request: true };
  const parts = others.length > 0 ? { additionalWeids: others } : undefined;
  return storedBy(remote.store({ caid, weid }, await formDataToStore(metadata, undefined, parts)));
}

/** Everybody in the company, or in some of its groups. */
export const askCompany = (caid: string, request: Omit<NewCompanyRequest, 'myDocumentsHide'>) =>
  storedBy(remote.askCompany({ caid, notificationToggle: notificationToggle() }, { ...request, myDocumentsHide: true }));

/** Asking sends the message: it must never be asked again by itself. */
export const remindOfRequest = async (caid: string, id: string): Promise<void> =>
  void (await remote.remind({ caid, id, filterType: administratorFilterType, notificationToggle: notificationToggle() }));

/** Something has been sent for a request meanwhile, which speaks against what somebody wants to do with it. */
export const isAnsweredMeanwhile = (error: unknown) => httpStatusOf(error) === 409;

/** Refuses like a service: not every one of them does when somebody comes second. */
export function throwConflictIfFound(document: DocumentRecord | undefined): void {
  if (!document) return;
  const causedBy = { status: 409, data: { content: [document] }, headers: {}, xhrStatus: 'complete' } as const;
  throw new RestOperationError('Somebody has been quicker.', { causedBy });
}
/** Nothing has been sent for it: that would go by the request’s own id, and whoever cancels or changes the request would hit it. */
export const mustBeOpen = (request: DocumentRecord): void => throwConflictIfFound(request.reqPending ? undefined : request);

/** What has been sent, as far as the service says. */
export function answeredDocumentIn(error: unknown): DocumentRecord | undefined {
  const document: DocumentRecord = recordsWithStrings(failureDataOf<DocumentRecord>(error));
  return isAnsweredMeanwhile(error) && document.id ? normalizedDocument(document) : undefined;
}

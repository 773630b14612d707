import { optionalRecord, record, rows } from '@vandrel/framework/answers';
import { get, post } from '@vandrel/framework/rest-service';
import { readerFilterType } from '../data/codes';
import type { WorkerDocumentRecord } from '../data/records';
import { documentsRemote, normalizedDocument } from '../data/remote';

const ofPeople = '/docmgmt/api/people/documents';

const remote = documentsRemote({
  ofTask: rows(
    get<WorkerDocumentRecord>()(
      `${ofPeople}/onboarding/:caid/:weid?filterType=:filterType&usage=ONBOARDING&taskId=:taskId`,
    ),
  ),
  ofOrganization: rows(
    get<WorkerDocumentRecord>()(
      `${ofPeople}/onboarding/peo/:caid/:weid?filterType=:filterType&ackDateAsOf=:ackDateAsOf`,
    ),
  ),
  assign: record(
    get<WorkerDocumentRecord>()(
      '/docmgmt/api/share/update/onboarding/:caid/:id/:weid?filterType=:filterType',
    ),
  ),
  fromTemplate: record(
    post<WorkerDocumentRecord>()(
      `${ofPeople}/:caid/:weid/fromTemplate/:id?esign=true&prefill=true`,
    ),
  ),
  payableStatus: optionalRecord(get<string>()('/docmgmt/api/caWorker/:weid/payableStatus')),
});

export interface Newcomer {
  caid: string;
  weid: string;
}

export const documentsOfTask = async (
  { caid, weid }: Newcomer,
  taskId: string,
): Promise<WorkerDocumentRecord[]> => {
  const documents = await remote.ofTask({ caid, weid, taskId, filterType: readerFilterType });
  return documents.map(normalizedDocument);
};

/**
 * Returns the documents of the employer organization for a new employee. Signatures from before
 * `ackDateAsOf` don't count.
 */
export const templatesFor = async (
  { caid, weid }: Newcomer,
  ackDateAsOf = '1970-01-01T00:00:00.000Z',
): Promise<WorkerDocumentRecord[]> => {
  const documents = await remote.ofOrganization({
    caid,
    weid,
    ackDateAsOf,
    filterType: readerFilterType,
  });
  return documents.map(normalizedDocument);
};

/**
 * Returns the new employee's own copy of a company document. The service creates it with this call.
 */
export async function assignDocument({ caid, weid }: Newcomer, id: string) {
  const document = await remote.assign({ caid, weid, id, filterType: readerFilterType });
  return normalizedDocument(document);
}
export async function createFromTemplate({ caid, weid }: Newcomer, templateId: string) {
  const document = await remote.fromTemplate({ caid, weid, id: templateId });
  return normalizedDocument(document);
}

/**
 * True if the company hasn't entered all data of the new employee yet. For most people the service
 * sends nothing.
 */
export async function isPartlyEntered({ weid }: Newcomer): Promise<boolean> {
  const status = await remote.payableStatus({ weid });
  return status === 'PARTIAL_WORKER';
}

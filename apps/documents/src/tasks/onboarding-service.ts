import { get, post } from '@vandrel/framework/rest-service';
import type { Answer, WorkerDocumentRecord } from '../data/records';
import { documentsRemote, recordIn } from '../data/remote';
import { firstOf } from '../signing/documents';

const ofPeople = '/docmgmt/api/people/documents';

const remote = documentsRemote({
  ofTask: get<Answer<WorkerDocumentRecord>>()(`${ofPeople}/onboarding/:caid/:weid?usage=ONBOARDING&taskId=:taskId`),
  ofOrganization: get<Answer<WorkerDocumentRecord>>()(`${ofPeople}/onboarding/peo/:caid/:weid?ackDateAsOf=:ackDateAsOf`),
  assign: get<Answer<WorkerDocumentRecord>>()('/docmgmt/api/share/update/onboarding/:caid/:id/:weid'),
  fromTemplate: post<Answer<WorkerDocumentRecord>>()(`${ofPeople}/:caid/:weid/fromTemplate/:id?esign=true&prefill=true`),
  payableStatus: get<Answer<string>>()('/docmgmt/api/caWorker/:weid/payableStatus'),
});

/** Whoever is new somewhere. */
export interface Newcomer {
  caid: string;
  weid: string;
}

export async function documentsOfTask({ caid, weid }: Newcomer, taskId: string): Promise<WorkerDocumentRecord[]> {
  const { content = [] } = await remote.ofTask({ caid, weid, taskId });
  return content.map(recordIn);
}

/** Those that the employer organization has for everybody, as they stand since somebody has begun. */
export async function templatesFor({ caid, weid }: Newcomer, ackDateAsOf = '1970-01-01T00:00:00.000Z'): Promise<WorkerDocumentRecord[]> {
  const { content = [] } = await remote.ofOrganization({ caid, weid, ackDateAsOf });
  return content.map(recordIn);
}

/** A company's document becomes their own: asking for it does that. */
export const assignDocument = async ({ caid, weid }: Newcomer, id: string) => recordIn(firstOf(await remote.assign({ caid, weid, id })));
export const createFromTemplate = async ({ caid, weid }: Newcomer, id: string) =>
  recordIn(firstOf(await remote.fromTemplate({ caid, weid, id })));

/** Whose company has not finished entering them. Of most people nothing is said. */
export const isPartial = async ({ weid }: Newcomer) => (await remote.payableStatus({ weid }))?.content?.[0] === 'PARTIAL_WORKER';

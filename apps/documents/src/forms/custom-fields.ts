import { get, post } from '@vandrel/framework/rest-service';
import type { CustomFields, CustomFieldUpdate, PersonalCustomFields, WorkerDocumentRecord } from '../data/records';
import { documentsRemote } from '../data/remote';

const ofPerson = '/docmgmt/api/customfields/:caid/:weid?docId=:docId&parentDocId=:parentDocId';

const remote = documentsRemote({
  ofCompany: get<CustomFields>()('/docmgmt/api/customfields/:caid'),
  ofPerson: get<PersonalCustomFields>()(ofPerson),
  save: post<PersonalCustomFields, CustomFieldUpdate[]>()(ofPerson),
});

/** What a company keeps of its people in fields of its own. */
export const companyFields = async (caid: string) => (await remote.ofCompany({ caid })).categories ?? [];

const about = (caid: string, { id: docId, weId: weid, parentId }: WorkerDocumentRecord) => ({
  caid,
  weid,
  docId,
  parentDocId: parentId ?? docId,
});

/** Those in a form that its reader enters. */
export const customFieldsOf = (caid: string, document: WorkerDocumentRecord): Promise<PersonalCustomFields> =>
  remote.ofPerson(about(caid, document));

export const saveCustomFields = async (caid: string, document: WorkerDocumentRecord, updates: CustomFieldUpdate[]): Promise<void> =>
  void (await remote.save(about(caid, document), updates));

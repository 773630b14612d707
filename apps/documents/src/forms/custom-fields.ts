import { done, optionalRecord } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { get, post } from '@vandrel/framework/rest-service';
import { sortBy } from 'es-toolkit';
import type { CustomFieldCategory, CustomFields, CustomFieldUpdate, PersonalCustomFields, WorkerDocumentRecord } from '../data/records';
import { documentsRemote } from '../data/remote';

const ofPerson = '/docmgmt/api/customfields/:caid/:weid?docId=:docId&parentDocId=:parentDocId';

const remote = documentsRemote({
  ofCompany: optionalRecord(get<CustomFields>()('/docmgmt/api/customfields/:caid')),
  ofPerson: optionalRecord(get<PersonalCustomFields>()(ofPerson)),
  save: done(post<unknown, CustomFieldUpdate[]>()(ofPerson)),
});

/** Those that have fields. One of no known kind takes any text. */
const filled = <F extends object>(categories: readonly CustomFieldCategory<F>[] = []) =>
  categories
    .map(({ name = '', customFields = [], ...category }) => ({
      ...category,
      name,
      customFields: customFields.map((field) => ({ name: '', dataType: 'Text', ...field })),
    }))
    .filter(({ customFields }) => customFields.length > 0);

const byName = ({ name }: { name: string }) => name.toLowerCase();

/** What a company keeps of its people in fields of its own. */
export async function customFieldCategoriesOf(caid: string) {
  const { categories } = (await remote.ofCompany({ caid })) ?? {};
  // Fields of a form whose custom field is gone are taken away: never because of an answer that says nothing.
  if (!categories) throw new DataError('The documents service has not answered with the custom fields.');
  return sortBy(
    filled(categories).map((category) => ({ ...category, customFields: sortBy(category.customFields, [byName]) })),
    [byName],
  );
}

const about = (caid: string, { id: docId, weId: weid, parentId }: WorkerDocumentRecord) => ({
  caid,
  weid,
  docId,
  parentDocId: parentId ?? docId,
});

/** Those in a form that its reader enters. */
export const customFieldsOf = async (caid: string, document: WorkerDocumentRecord): Promise<PersonalCustomFields> => ({
  categories: filled((await remote.ofPerson(about(caid, document)))?.categories),
});

export const saveCustomFields = async (caid: string, document: WorkerDocumentRecord, updates: CustomFieldUpdate[]): Promise<void> =>
  void (await remote.save(about(caid, document), updates));

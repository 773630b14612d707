import { done, optionalRecord } from '@vandrel/framework/answers';
import { get, post } from '@vandrel/framework/rest-service';
import { sortBy } from 'es-toolkit';
import type {
  CustomFieldCategory,
  CustomFields,
  CustomFieldUpdate,
  PersonalCustomFields,
  WorkerDocumentRecord,
} from '../data/records';
import { documentsRemote } from '../data/remote';

const ofPerson = '/docmgmt/api/customfields/:caid/:weid?docId=:docId&parentDocId=:parentDocId';

const remote = documentsRemote({
  ofCompany: optionalRecord(get<CustomFields>()('/docmgmt/api/customfields/:caid')),
  ofPerson: optionalRecord(get<PersonalCustomFields>()(ofPerson)),
  save: done(post<unknown, CustomFieldUpdate[]>()(ofPerson)),
});

/** Returns the categories that have fields. A field without a type is treated as text. */
function categoriesWithFields<F extends object>(
  categories: readonly CustomFieldCategory<F>[] = [],
) {
  const complete = categories.map(({ name = '', customFields = [], ...category }) => ({
    ...category,
    name,
    customFields: customFields.map((field) => ({ name: '', dataType: 'Text', ...field })),
  }));
  return complete.filter(({ customFields }) => customFields.length > 0);
}

const byName = ({ name }: { name: string }) => name.toLowerCase();

/** Returns undefined if the response is empty. The company may have no custom fields then. */
export async function loadCustomFieldCategories(caid: string) {
  const answer = await remote.ofCompany({ caid });
  if (!answer?.categories) return undefined;
  const categories = categoriesWithFields(answer.categories).map((category) => ({
    ...category,
    customFields: sortBy(category.customFields, [byName]),
  }));
  return sortBy(categories, [byName]);
}

const paramsOf = (caid: string, { id: docId, weId: weid, parentId }: WorkerDocumentRecord) => ({
  caid,
  weid,
  docId,
  parentDocId: parentId ?? docId,
});

/** Returns the custom fields of a form that its reader fills in. */
export async function customFieldsOf(
  caid: string,
  document: WorkerDocumentRecord,
): Promise<PersonalCustomFields> {
  const answer = await remote.ofPerson(paramsOf(caid, document));
  return { categories: categoriesWithFields(answer?.categories) };
}

export async function saveCustomFields(
  caid: string,
  document: WorkerDocumentRecord,
  updates: CustomFieldUpdate[],
): Promise<void> {
  await remote.save(paramsOf(caid, document), updates);
}

import { failureDataOf, mapAnswer, page, rows } from '@vandrel/framework/answers';
import { httpStatusOf } from '@vandrel/framework/errors';
import { post } from '@vandrel/framework/rest-service';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { userInfo } from '@vandrel/framework/user';
import { categoryGoneText, switches } from './codes';
import type { Shelf } from './documents-service';
import type { DocumentRecord, NewDocument, NewForm } from './records';
import { answerDespiteUntold, documentsRemote, formDataOf, normalizedDocument, requireStoredRecord } from './remote';

/** What a service has stored. Of several companies, it also names those that have not taken it. */
interface Told {
  content: readonly (DocumentRecord & { caId?: string })[];
  failed?: readonly string[] | undefined;
}
const withContent = (content: readonly DocumentRecord[]): Told => ({ content });

const remote = documentsRemote({
  storeForCompany: mapAnswer(
    rows(requireStoredRecord(post<DocumentRecord, FormData>()('/docmgmt/api/company/documents/contents/:caid'))),
    withContent,
  ),
  storeForCompanies: mapAnswer(
    page(requireStoredRecord(post<DocumentRecord, FormData>()('/docmgmt/api/companies/documents/contents'))),
    // Where none has taken it, the answer says nothing else, and is read as a record.
    ({ rows: content, envelope }): Told => ({ content, failed: envelope['failed'] ?? (content[0] as Partial<Told> | undefined)?.failed }),
  ),
  storeInLibrary: mapAnswer(
    rows(requireStoredRecord(post<DocumentRecord, FormData>()('/docmgmt/api/library/documents/contents'))),
    withContent,
  ),
  changeForm: mapAnswer(
    rows(requireStoredRecord(post<DocumentRecord, FormData>()('/docmgmt/api/company/documents/update/:caid'))),
    withContent,
  ),
});

/** What has become of something new. */
export interface StoreResult {
  /** As the list has it where it was added; none where that company has not taken it, or the service doesn’t say. */
  document?: DocumentRecord;
  /** It is there, but nobody could be told of it. */
  isUntold: boolean;
  /** The companies that have not taken it. */
  failedCaids: readonly string[];
}

/** With who sends it, and whether people are told of it. */
export async function formDataToStore<M extends { mimeType?: string }>(
  metadata: M,
  file?: File,
  parts?: Record<string, unknown>,
): Promise<FormData> {
  const { guid } = userInfo();
  const form = formDataOf({
    // What is there already stays with whoever has made it.
    metadata: { createdBySSOGuid: guid, ...metadata, lastModifiedBySSOGuid: guid },
    notificationToggle: isSwitchedOn(switches.notifications),
    ...parts,
  });
  // Phones leave out the type of a file, without which nobody could sign it.
  if (file) form.set('file', file.slice(0, file.size, metadata.mimeType ?? file.type), file.name);
  return form;
}

/** A file, or without one a link. */
export async function storeDocument(shelf: Shelf, metadata: Omit<NewDocument, 'type'>, file?: File): Promise<StoreResult> {
  const type = shelf.view === 'LIBRARY' ? 'LIBRARY' : 'COMPANY';
  const form = await formDataToStore<NewDocument>({ ...metadata, type }, file);
  const own = metadata.caIds && shelf.caid;
  try {
    return storedIn(await send(shelf, metadata, form), own);
  } catch (error) {
    return { ...storedIn(answerDespiteUntold(error), own), isUntold: true };
  }
}

/** A form that is there already. What somebody has filled in stays with the form that they have read: then a new one is stored beside it. */
export async function changeForm({ caid }: Shelf, metadata: Omit<NewForm, 'type'>, file: File): Promise<StoreResult> {
  const form = await formDataToStore<NewForm>({ ...metadata, type: 'COMPANY' }, file);
  try {
    return storedIn(await remote.changeForm({ caid }, form));
  } catch (error) {
    return { ...storedIn(answerDespiteUntold(error)), isUntold: true };
  }
}

function send({ view, caid }: Shelf, { caIds }: Omit<NewDocument, 'type'>, form: FormData): Promise<Told> {
  if (view === 'LIBRARY') return remote.storeInLibrary({}, form);
  return caIds ? remote.storeForCompanies({}, form) : remote.storeForCompany({ caid }, form);
}

/** `own`: of several companies, the one whose list it was added in. */
function storedIn({ content, failed = [] }: Told, own?: string): StoreResult {
  const here = content.find(({ id, caId }) => id && (!own || caId === own));
  return { document: here && normalizedDocument(here), isUntold: false, failedCaids: failed };
}

/** Somebody has deleted the category that it was meant for. */
export function isCategoryGone(error: unknown): boolean {
  const { errors = [] } = failureDataOf<{ errors: { description?: string }[] }>(error);
  return httpStatusOf(error) === 400 && errors.some(({ description }) => description?.includes(categoryGoneText));
}

import { failureDataOf, mapAnswer, page, rows } from '@vandrel/framework/answers';
import { httpStatusOf } from '@vandrel/framework/errors';
import { post } from '@vandrel/framework/rest-service';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { userInfo } from '@vandrel/framework/user';
import { categoryGoneText, switches } from './codes';
import type { Shelf } from './documents-service';
import type { DocumentRecord, NewDocument, NewForm } from './records';
import {
  answerIfOnlyNotificationFailed,
  documentsRemote,
  formDataOf,
  normalizedDocument,
  requireStoredRecord,
} from './remote';

/**
 * The response to an upload. For several companies, `failed` has the ids of those that have refused
 * the document.
 */
interface StoreAnswer {
  content: readonly (DocumentRecord & { caId?: string })[];
  failed?: readonly string[] | undefined;
}
const withContent = (content: readonly DocumentRecord[]): StoreAnswer => ({ content });

const remote = documentsRemote({
  storeForCompany: mapAnswer(
    rows(
      requireStoredRecord(
        post<DocumentRecord, FormData>()('/docmgmt/api/company/documents/contents/:caid'),
      ),
    ),
    withContent,
  ),
  storeForCompanies: mapAnswer(
    page(
      requireStoredRecord(
        post<DocumentRecord, FormData>()('/docmgmt/api/companies/documents/contents'),
      ),
    ),
    // If all companies have refused it, the response only has the member `failed`. It is then read
    // as a record.
    ({ rows: content, envelope }): StoreAnswer => ({
      content,
      failed: envelope['failed'] ?? (content[0] as Partial<StoreAnswer> | undefined)?.failed,
    }),
  ),
  storeInLibrary: mapAnswer(
    rows(
      requireStoredRecord(
        post<DocumentRecord, FormData>()('/docmgmt/api/library/documents/contents'),
      ),
    ),
    withContent,
  ),
  changeForm: mapAnswer(
    rows(
      requireStoredRecord(
        post<DocumentRecord, FormData>()('/docmgmt/api/company/documents/update/:caid'),
      ),
    ),
    withContent,
  ),
});

export interface StoreResult {
  /**
   * The stored document, as it appears in the current list. Missing if this company has refused it,
   * or if the response doesn't contain it.
   */
  document?: DocumentRecord;
  /** True if the document is stored, but nobody could be notified. */
  isNobodyNotified: boolean;
  /** The ids of the companies that have refused the document. */
  failedCaids: readonly string[];
}

/**
 * Returns the form data for an upload. It includes the user's id, and whether readers are notified.
 */
export async function formDataToStore<M extends { mimeType?: string }>(
  metadata: M,
  file?: File,
  parts?: Record<string, unknown>,
): Promise<FormData> {
  const { guid } = userInfo();
  const form = formDataOf({
    // The metadata of an existing document contains its creator, who stays the same.
    metadata: { createdBySSOGuid: guid, ...metadata, lastModifiedBySSOGuid: guid },
    notificationToggle: isSwitchedOn(switches.notifications),
    ...parts,
  });
  // Phones leave out the type of a file. Without it, nobody could sign the document.
  if (file) form.set('file', file.slice(0, file.size, metadata.mimeType ?? file.type), file.name);
  return form;
}

/** Stores a file, or a link if there is no file. */
export async function storeDocument(
  shelf: Shelf,
  metadata: Omit<NewDocument, 'type'>,
  file?: File,
): Promise<StoreResult> {
  const type = shelf.view === 'LIBRARY' ? 'LIBRARY' : 'COMPANY';
  const form = await formDataToStore<NewDocument>({ ...metadata, type }, file);
  const openCaid = metadata.caIds && shelf.caid;
  try {
    const answer = await send(shelf, metadata, form);
    return storeResultOf(answer, openCaid);
  } catch (error) {
    const answer = answerIfOnlyNotificationFailed(error);
    return { ...storeResultOf(answer, openCaid), isNobodyNotified: true };
  }
}

/**
 * Replaces a form. If readers have filled in the old version, the service keeps it and stores a new
 * form.
 */
export async function changeForm(
  { caid }: Shelf,
  metadata: Omit<NewForm, 'type'>,
  file: File,
): Promise<StoreResult> {
  const form = await formDataToStore<NewForm>({ ...metadata, type: 'COMPANY' }, file);
  try {
    const answer = await remote.changeForm({ caid }, form);
    return storeResultOf(answer);
  } catch (error) {
    return { ...storeResultOf(answerIfOnlyNotificationFailed(error)), isNobodyNotified: true };
  }
}

function send(
  { view, caid }: Shelf,
  { caIds }: Omit<NewDocument, 'type'>,
  form: FormData,
): Promise<StoreAnswer> {
  if (view === 'LIBRARY') return remote.storeInLibrary({}, form);
  return caIds ? remote.storeForCompanies({}, form) : remote.storeForCompany({ caid }, form);
}

/** For several companies, `openCaid` is the one whose list the user has open. */
function storeResultOf({ content, failed = [] }: StoreAnswer, openCaid?: string): StoreResult {
  const stored = content.find(({ id, caId }) => id && (!openCaid || caId === openCaid));
  return {
    document: stored && normalizedDocument(stored),
    isNobodyNotified: false,
    failedCaids: failed,
  };
}

/** True if the document was refused because its category was deleted. */
export function isCategoryGone(error: unknown): boolean {
  const { errors = [] } = failureDataOf<{ errors: { description?: string }[] }>(error);
  return (
    httpStatusOf(error) === 400 &&
    errors.some(({ description }) => description?.includes(categoryGoneText))
  );
}

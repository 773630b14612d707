import { DataError, type RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { post } from '@vandrel/framework/rest-service';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { UserInfoService } from '@vandrel/framework/user';
import { categoryIsGone, switches } from './codes';
import type { Shelf } from './documents-service';
import type { Answer, DocumentRecord, NewDocument, NewForm, StoredForCompanies } from './records';
import { documentIn, documentsRemote, doneUntold, formOf } from './remote';

const remote = documentsRemote({
  storeForCompany: post<Answer<DocumentRecord>, FormData>()('/docmgmt/api/company/documents/contents/:caid'),
  storeForCompanies: post<StoredForCompanies, FormData>()('/docmgmt/api/companies/documents/contents'),
  storeInLibrary: post<Answer<DocumentRecord>, FormData>()('/docmgmt/api/library/documents/contents'),
  changeForm: post<Answer<DocumentRecord>, FormData>()('/docmgmt/api/company/documents/update/:caid'),
});

/** What has become of something new. */
export interface Stored {
  /** As the list has it where it was added; none where that company is among those that have not taken it. */
  document?: DocumentRecord;
  /** It is there, but nobody could be told of it. */
  isUntold: boolean;
  /** The companies that have not taken it. */
  failed: readonly string[];
}

/** With who sends it, and whether people are told of it. */
export async function formToStore<M extends { mimeType?: string }>(
  metadata: M,
  file?: File,
  parts?: Record<string, unknown>,
): Promise<FormData> {
  const { guid } = await inject(UserInfoService).getUserInfo();
  const form = formOf({
    metadata: { ...metadata, createdBySSOGuid: guid, lastModifiedBySSOGuid: guid },
    notificationToggle: inject(FeatureSwitchService).isActive(switches.notifications),
    ...parts,
  });
  // Phones leave out the type of a file, without which nobody could sign it.
  if (file) form.set('file', file.slice(0, file.size, metadata.mimeType ?? file.type), file.name);
  return form;
}

/** A file, or without one a link. */
export async function storeDocument(shelf: Shelf, metadata: Omit<NewDocument, 'type'>, file?: File): Promise<Stored> {
  const type = shelf.view === 'LIBRARY' ? 'LIBRARY' : 'COMPANY';
  const form = await formToStore<NewDocument>({ ...metadata, type }, file);
  const own = metadata.caIds && shelf.caid;
  try {
    return storedIn(await send(shelf, metadata, form), own);
  } catch (error) {
    return { ...storedIn(doneUntold(error), own), isUntold: true };
  }
}

/** A form that is there already. What somebody has filled in stays with the form that they have read: then a new one is stored beside it. */
export async function changeForm({ caid }: Shelf, metadata: Omit<NewForm, 'type'>, file: File): Promise<Stored> {
  const form = await formToStore<NewForm>({ ...metadata, type: 'COMPANY' }, file);
  try {
    return storedIn(await remote.changeForm({ caid }, form));
  } catch (error) {
    return { ...storedIn(doneUntold(error)), isUntold: true };
  }
}

function send({ view, caid }: Shelf, { caIds }: Omit<NewDocument, 'type'>, form: FormData): Promise<StoredForCompanies> {
  if (view === 'LIBRARY') return remote.storeInLibrary({}, form) as Promise<StoredForCompanies>;
  return caIds ? remote.storeForCompanies({}, form) : (remote.storeForCompany({ caid }, form) as Promise<StoredForCompanies>);
}

/** `own`: of several companies, the one whose list it was added in. */
function storedIn({ content = [], failed = [] }: Answer<DocumentRecord & { caId?: string }> & { failed?: string[] }, own?: string): Stored {
  if (content.length === 0 && failed.length === 0) throw new DataError('The documents service has not answered with the document.');
  const here = own ? content.find(({ caId }) => caId === own) : content[0];
  return { document: here && documentIn(here), isUntold: false, failed };
}

/** Somebody has deleted the category that it was meant for. */
export function isCategoryGone(error: unknown): boolean {
  const { status, data } = (error as RestOperationError | undefined)?.causedBy ?? {};
  const errors: unknown[] = Array.isArray(data?.errors) ? data.errors : [];
  return status === 400 && errors.some((one) => (one as { description?: string } | null)?.description?.includes(categoryIsGone));
}

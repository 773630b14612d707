import type { Bytes } from '@vandrel/sandbox/pdf';
import { administratorFilterType } from '../src/data/codes';
import type { AreaRequest } from './asked';
import { fileOf } from './files';
import { withFilledFields } from './form-files';
import { isDone, type KeptDocument } from './kept-document';
import { personalValues } from './personal-values';

/**
 * Returns the document's file. Until the reader has signed, their personal data is filled in, both
 * in their own copy and in a shared form.
 */
export async function contentsFor(
  { world, company, book, user, parameters }: AreaRequest,
  document: KeptDocument,
): Promise<Bytes | undefined> {
  const isAdministrator = parameters['filterType'] === administratorFilterType;
  const readerWeid = isAdministrator ? undefined : user.weid;
  const copy = readerWeid === undefined ? undefined : book.copyFor(readerWeid, document);
  const shown = copy ?? document;
  if (!shown.file) return undefined;
  const file = await fileOf(shown.file, shown.baseName);
  const reader = book.newcomers.find(shown.weId ?? readerWeid);
  const isForm = shown.isFillable || shown.templateType;
  if (!isForm || isDone(shown) || !reader) return file;
  const values = personalValues(world, company, reader);
  return withFilledFields(file, ({ smartFieldId, customFieldId }) => {
    if (smartFieldId) return values[smartFieldId] ?? '';
    return customFieldId ? book.customFields.textOf(reader.weid, customFieldId) : undefined;
  });
}

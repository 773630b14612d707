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
  const isRead = parameters['filterType'] !== administratorFilterType && user.weid !== undefined;
  const own = (isRead && book.copyFor(user.weid!, document)) || document;
  if (!own.file) return undefined;
  const file = await fileOf(own.file, own.baseName);
  const reader = book.newcomers.find(own.weId ?? (isRead ? user.weid : undefined));
  if (!(own.isFillable || own.templateType) || isDone(own) || !reader) return file;
  const values = personalValues(world, company, reader);
  return withFilledFields(file, ({ smartFieldId, customFieldId }) =>
    smartFieldId
      ? (values[smartFieldId] ?? '')
      : customFieldId
        ? book.customFields.textOf(reader.weid, customFieldId)
        : undefined,
  );
}

import type { OperationResponse } from '../data-operations/data-operations';
import { DataError } from '../errors/errors';

/** The name that a service gives a file, out of the header `content-disposition`. */
export function fileNameIn(disposition = ''): string | undefined {
  const encoded = /filename\*=UTF-8'[^']*'([^;]+)/i.exec(disposition)?.[1];
  try {
    if (encoded) return decodeURIComponent(encoded);
  } catch {
    // The plain one may do.
  }
  const [, quoted, plain] = /filename="([^"]+)"|filename=([^";]+)/i.exec(disposition) ?? [];
  return quoted ?? plain?.trim();
}

/** What has come with the `responseType` "blob": a sign-in, say, or an empty record, is no file that anybody wants to keep. */
export function fileIn({ data, metadata }: OperationResponse): { name: string | undefined; blob: Blob } {
  if (!(data instanceof Blob) || /^(text\/html|application\/json)\b/i.test(metadata['content-type'] ?? ''))
    throw new DataError('No file has come.');
  return { name: fileNameIn(metadata['content-disposition']), blob: data };
}

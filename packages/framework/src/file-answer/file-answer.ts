import type { OperationResponse } from '../data-operations/data-operations';
import { DataError } from '../errors/errors';

/** Returns the file name in the header `content-disposition`. */
export function fileNameIn(disposition = ''): string | undefined {
  const encoded = /filename\*=UTF-8'[^']*'([^;]+)/i.exec(disposition)?.[1];
  try {
    if (encoded) return decodeURIComponent(encoded);
  } catch {
    // The header may also contain the name without encoding.
  }
  const [, quoted, plain] = /filename="([^"]+)"|filename=([^";]+)/i.exec(disposition) ?? [];
  return quoted ?? plain?.trim();
}

/**
 * Returns the file in a response that was requested as a "blob". Throws if the response is a web
 * page or JSON instead, such as a sign-in page.
 */
export function fileIn({ data, metadata }: OperationResponse): {
  name: string | undefined;
  blob: Blob;
} {
  if (
    !(data instanceof Blob) ||
    /^(text\/html|application\/json)\b/i.test(metadata['content-type'] ?? '')
  )
    throw new DataError('No file has come.');
  return { name: fileNameIn(metadata['content-disposition']), blob: data };
}

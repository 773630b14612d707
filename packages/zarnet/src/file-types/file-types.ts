import { escapeRegExp, uniq } from 'es-toolkit';

export const extensionToMimeTypes: Record<string, string> = {
  csv: 'text/csv',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  dot: 'application/msword',
  dotx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.template',
  gif: 'image/gif',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  ofx: 'application/x-ofx',
  pdf: 'application/pdf',
  png: 'image/png',
  pps: 'application/vnd.ms-powerpoint',
  ppsx: 'application/vnd.openxmlformats-officedocument.presentationml.slideshow',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  qif: 'application/x-qif',
  rtf: 'application/rtf',
  txt: 'text/plain',
  url: 'application/internet-shortcut',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  zip: 'application/zip',
};

/** Returns the file extension in lower case, or an empty string if there is none. */
export const extensionOf = (fileName: string) =>
  fileName.match(/\.([^.]+)$/)?.[1]?.toLowerCase() ?? '';

/** Returns whether a MIME type matches another one, which can contain `*`. */
export function isOfType(mimeType: string, pattern: string): boolean {
  if (pattern === '') return false;
  const expression = pattern.split('*').map(escapeRegExp).join('.*');
  return new RegExp(expression, 'i').test(mimeType);
}

/**
 * Returns the file extensions of a MIME type, which can be `image/*`. For an unknown type, a
 * similar one is used: `application/x-zip-encoded` gives "zip".
 */
export function getSupportedExtensions(mimeType: string): string[] {
  const entries = Object.entries(extensionToMimeTypes);
  const exact = entries.filter(([, type]) => isOfType(type, mimeType));
  const [major, minor = ''] = mimeType.toLowerCase().split('/');
  const similar = entries.filter(
    ([, type]) => type.startsWith(`${major}/`) && minor.includes(type.slice(major!.length + 1)),
  );
  return (exact.length > 0 ? exact : similar).map(([extension]) => extension);
}

const typesIn = (accept: string) => accept.split(',').map((type) => type.trim().toLowerCase());

/**
 * Returns the file extensions for the `accept` attribute of a file input, such as ".pdf,image/*".
 */
export const acceptedExtensions = (accept: string): string[] =>
  uniq(
    typesIn(accept).flatMap((type) =>
      type.startsWith('.') ? type.slice(1) : getSupportedExtensions(type),
    ),
  );

/**
 * Returns whether a file input accepts the file. It checks the file extension first, because
 * operating systems use different MIME types for the same file.
 */
export function isAccepted({ name, type }: Pick<File, 'name' | 'type'>, accept: string): boolean {
  const extension = extensionOf(name);
  if (accept.trim() === '' || acceptedExtensions(accept).includes(extension)) return true;
  return (
    !Object.hasOwn(extensionToMimeTypes, extension) &&
    typesIn(accept).some((pattern) => isOfType(type, pattern))
  );
}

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

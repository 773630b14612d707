/** Returns the file's contents as a data URL, such as `data:text/plain;base64,UGF5`. */
export function dataUrlOf(file: Blob): Promise<string> {
  const reader = new FileReader();
  return new Promise((resolve, reject) => {
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

/** Returns the base64 part of a data URL, without the prefix. */
export const base64In = (dataAddress: string): string =>
  dataAddress.slice(dataAddress.indexOf(',') + 1);

export const bytesOf = (base64: string): Uint8Array<ArrayBuffer> =>
  Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));

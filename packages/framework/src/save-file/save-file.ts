import { DeviceProfile } from '../device/device';
import { NativeError } from '../errors/errors';
import { inject } from '../injector/injector';
import { PluginManager } from '../plugins/plugins';

/** In milliseconds: some browsers read a file only a while after the press that saves it. */
const readingTime = 60_000;

/** Hands a file over to the user under this name. The phone app shows it, and offers its own ways to keep it. */
export async function saveFile(name: string, file: Blob): Promise<void> {
  if (DeviceProfile.isNative) {
    const blobString = await dataAddressOf(file);
    await inject(PluginManager).firePluginEvent('fileOpener.base64Open', { blobString, name, type: file.type });
    return;
  }
  const address = URL.createObjectURL(file);
  Object.assign(document.createElement('a'), { href: address, download: name }).click();
  setTimeout(() => URL.revokeObjectURL(address), readingTime);
}

/** What the phone tells of a file that it has fetched. */
export interface FileOnPhone {
  /** False where no app can open it. */
  opened?: boolean;
  downloadedPath?: string;
}

/** The phone app fetches a file itself, keeps it under this name and opens it. */
export async function openOnPhone(name: string, address: string): Promise<FileOnPhone | undefined> {
  const { href } = new URL(address, location.href);
  // Slashes would lead out of the folder for documents.
  const file: { url: string; filename: string; result?: FileOnPhone; errorCode?: string } = {
    url: href,
    filename: name.replace(/[\\/]/g, '-'),
  };
  const { result, errorCode } = await inject(PluginManager).firePluginEvent('file-handler.openFromUrl', file);
  if (errorCode) throw new NativeError('The document could not be opened.', { code: errorCode });
  return result;
}

function dataAddressOf(file: Blob): Promise<string> {
  const reader = new FileReader();
  return new Promise((resolve, reject) => {
    reader.onload = () => resolve(reader.result as string);
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(file);
  });
}

import { isFile } from '@vandrel/core/browser-file';
import { DeviceProfile } from '../device/device';

/** In milliseconds. Some browsers only read the file some time after the click. */
const readingTime = 60_000;

/**
 * Saves a file under this name on the user's device. On a phone, the file opens instead, either in
 * another app or in the portal's own.
 */
export async function saveFile(name: string, file: Blob): Promise<void> {
  if (DeviceProfile.isNative) return (await import('./on-phone')).openBlob(name, file);
  const address = URL.createObjectURL(file);
  Object.assign(document.createElement('a'), { href: address, download: name }).click();
  setTimeout(() => URL.revokeObjectURL(address), readingTime);
}

/**
 * Saves a file from a service. A browser saves `contents`, while the phone app loads the file from
 * `address` itself. If `contents` returns a `File`, its own name is used.
 */
export async function saveFrom(
  name: string,
  address: string,
  contents: () => Promise<Blob>,
): Promise<void> {
  if (DeviceProfile.isNative) await openOnPhone(name, address, contents);
  else {
    const file = await contents();
    await saveFile(isFile(file) ? file.name : name, file);
  }
}

/**
 * Opens a file in the phone app. Only call it there. By default, the contents are loaded from
 * `address`.
 */
export async function openOnPhone(
  name: string,
  address: string,
  contents?: () => Promise<Blob>,
): Promise<void> {
  await (await import('./on-phone')).openFromService(name, address, contents);
}

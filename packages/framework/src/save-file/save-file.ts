import { isFile } from '@vandrel/core/browser-file';
import { DeviceProfile } from '../device/device';

/** In milliseconds: some browsers read a file only a while after the press that saves it. */
const readingTime = 60_000;

/** Hands a file over to the user under this name. On a phone it opens, in one of its apps or in ours. */
export async function saveFile(name: string, file: Blob): Promise<void> {
  if (DeviceProfile.isNative) return (await import('./on-phone')).openHeld(name, file);
  const address = URL.createObjectURL(file);
  Object.assign(document.createElement('a'), { href: address, download: name }).click();
  setTimeout(() => URL.revokeObjectURL(address), readingTime);
}

/**
 * The same with a file that a service keeps at this address: a browser saves its contents, the phone app fetches it itself. Contents
 * that come with a name go by that.
 */
export async function saveFrom(name: string, address: string, contents: () => Promise<Blob>): Promise<void> {
  if (DeviceProfile.isNative) await openOnPhone(name, address, contents);
  else {
    const file = await contents();
    await saveFile(isFile(file) ? file.name : name, file);
  }
}

/** In the phone app only. Left out, the contents are what the address answers. */
export async function openOnPhone(name: string, address: string, contents?: () => Promise<Blob>): Promise<void> {
  await (await import('./on-phone')).openKept(name, address, contents);
}

import { nativeBridge } from '@vandrel/framework/native-bridge';
import { pageVariables } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';

const track = (model: string, manufacturer: string) => {
  Tracker.static.setDimension('Device Model', model);
  Tracker.static.setDimension('Device Manufacturer', manufacturer);
};

/** Returns the version of the app. For tests, the URL can contain another version. */
export async function getAppVersion(
  callback: (version?: string) => void = () => undefined,
): Promise<void> {
  const version =
    new URLSearchParams(location.search).get('appVersion') ||
    (await installedVersion().catch(() => undefined));
  if (version !== undefined) pageVariables.publish({ appVersion: version });
  callback(version);
}

async function installedVersion(): Promise<string | undefined> {
  const plugin = nativeBridge()?.appVersion;
  if (!plugin) return undefined;
  const version = await plugin.getVersionNumber();
  // On iOS, the version code contains the version with dots.
  return version.indexOf('.') > 0 ? version : String(await plugin.getVersionCode());
}

/** For these devices, only the product family is reported. */
const families = ['iPhone', 'iPad'];

export async function nativeDeviceInfo(): Promise<{
  model?: string;
  manufacturer?: string;
} | null> {
  try {
    const device = await nativeBridge()!.deviceInformation!.get();
    const { model, manufacturer } = device;
    const family = families.find((name) => model?.includes(name));
    track(family ?? (model || 'none'), manufacturer || 'none');
    return device;
  } catch {
    track('No Data', 'No Data');
    return null;
  }
}

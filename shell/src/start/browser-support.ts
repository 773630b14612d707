/** The server's reading of the browser. */
export interface DetectedBrowser {
  name?: string;
  versionNumber?: { groups?: string[] };
}

/** By browser family, the highest major version that is refused. */
const refused: Readonly<Record<string, number>> = { IE: 11, CHROME: 108, CHROMIUM: 108, EDGE: 83, FIREFOX: 114, SAFARI: 14 };
const safariFull = 15.4;

const majorVersion = (device?: DetectedBrowser) => Number(device?.versionNumber?.groups?.[0]) || 999;

export function isUnsupported(
  device: DetectedBrowser | undefined,
  browser: { appVersion: string; userAgent: string } = navigator,
): boolean {
  if (browser.appVersion.includes('MSIE')) return true;
  const name = device?.name?.toUpperCase() ?? '';
  const full = browser.userAgent.match(/Version\/(\d+(?:\.\d+)?)/)?.[1];
  if (name === 'SAFARI' && full && Number(full) < safariFull) return true;
  return Object.hasOwn(refused, name) && majorVersion(device) <= refused[name]!;
}

/** The page that a refused browser is sent to names what it is. */
export function unsupportedAddress(device: DetectedBrowser | undefined, platform = navigator.userAgent): string {
  const osFamily = [
    ['IPADOS', /iPad/],
    ['IOS', /iPhone/],
    ['ANDROID', /Android/],
    ['WINDOWS', /Windows/],
    ['MAC_OS_X', /Mac OS X/],
  ].find(([, pattern]) => (pattern as RegExp).test(platform))?.[0];
  const query = new URLSearchParams({
    osFamily: String(osFamily ?? ''),
    browserName: device?.name ?? '',
    browserVersion: device?.versionNumber?.groups?.[0] ?? '',
  });
  return `/unsupported.html?${query}`;
}

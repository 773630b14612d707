export interface DetectedBrowser {
  name?: string;
  versionNumber?: { groups?: string[] };
}

/** The highest major version of each browser that isn't supported. */
const refused: Readonly<Record<string, number>> = {
  IE: 11,
  CHROME: 108,
  CHROMIUM: 108,
  EDGE: 83,
  FIREFOX: 114,
  SAFARI: 14,
};
const safariFull = 15.4;

const majorVersion = (device?: DetectedBrowser) =>
  Number(device?.versionNumber?.groups?.[0]) || 999;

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

/**
 * Returns the URL of the page for unsupported browsers. It contains the browser and the operating
 * system.
 */
export function unsupportedAddress(
  device: DetectedBrowser | undefined,
  platform = navigator.userAgent,
): string {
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

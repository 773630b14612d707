export interface DetectedBrowser {
  name?: string;
  versionNumber?: { groups?: string[] };
}

/** The highest major version of each browser that isn't supported. */
const unsupportedVersions: Readonly<Record<string, number>> = {
  IE: 11,
  CHROME: 108,
  CHROMIUM: 108,
  EDGE: 83,
  FIREFOX: 114,
  SAFARI: 14,
};
const oldestSafari = 15.4;

/** Returns a high number if the version is unknown, so that the browser counts as supported. */
const majorVersion = (device?: DetectedBrowser) =>
  Number(device?.versionNumber?.groups?.[0]) || 999;

export function isUnsupported(
  device: DetectedBrowser | undefined,
  browser: { appVersion: string; userAgent: string } = navigator,
): boolean {
  if (browser.appVersion.includes('MSIE')) return true;
  const name = device?.name?.toUpperCase() ?? '';
  const fullVersion = browser.userAgent.match(/Version\/(\d+(?:\.\d+)?)/)?.[1];
  if (name === 'SAFARI' && fullVersion && Number(fullVersion) < oldestSafari) return true;
  return (
    Object.hasOwn(unsupportedVersions, name) && majorVersion(device) <= unsupportedVersions[name]!
  );
}

/** The operating systems, with patterns for the user agent. The first match counts. */
const systemPatterns: Readonly<Record<string, RegExp>> = {
  IPADOS: /iPad/,
  IOS: /iPhone/,
  ANDROID: /Android/,
  WINDOWS: /Windows/,
  MAC_OS_X: /Mac OS X/,
};

/**
 * Returns the URL of the page for unsupported browsers. It contains the browser and the operating
 * system.
 */
export function unsupportedAddress(
  device: DetectedBrowser | undefined,
  userAgent = navigator.userAgent,
): string {
  const osFamily = Object.keys(systemPatterns).find((name) =>
    systemPatterns[name]!.test(userAgent),
  );
  const query = new URLSearchParams({
    osFamily: osFamily ?? '',
    browserName: device?.name ?? '',
    browserVersion: device?.versionNumber?.groups?.[0] ?? '',
  });
  return `/unsupported.html?${query}`;
}

// @ts-check

/** The domain whose hosts make up the portal, such as "example.com": a setting of the deployment. Left empty, this host alone. */
export const portalDomain = '';

/** @param {string} origin */
export function isOfPortal(origin, domain = portalDomain || location.hostname) {
  try {
    const { hostname } = new URL(origin);
    return hostname === domain || hostname.endsWith(`.${domain}`);
  } catch {
    return false;
  }
}

// @ts-check
import { portalDomain } from './portal-domain.js';

/**
 * Returns whether a URL or an origin belongs to the portal.
 * @param {string} origin
 */
export function isOfPortal(origin, domain = portalDomain || location.hostname) {
  try {
    const { protocol, hostname } = new URL(origin);
    // Without TLS, anyone in the network could have changed the page.
    const isSafe = protocol === 'https:' || protocol === location.protocol;
    return isSafe && (hostname === domain || hostname.endsWith(`.${domain}`));
  } catch {
    return false;
  }
}

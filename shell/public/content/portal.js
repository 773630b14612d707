// @ts-check
import { portalDomain } from './portal-domain.js';

/** @param {string} origin */
export function isOfPortal(origin, domain = portalDomain || location.hostname) {
  try {
    const { protocol, hostname } = new URL(origin);
    // What came without TLS may be anybody's between here and there.
    const isSafe = protocol === 'https:' || protocol === location.protocol;
    return isSafe && (hostname === domain || hostname.endsWith(`.${domain}`));
  } catch {
    return false;
  }
}

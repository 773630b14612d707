// @ts-check
import { portalDomain } from './portal-domain.js';

/** @param {string} origin */
export function isOfPortal(origin, domain = portalDomain || location.hostname) {
  try {
    const { hostname } = new URL(origin);
    return hostname === domain || hostname.endsWith(`.${domain}`);
  } catch {
    return false;
  }
}

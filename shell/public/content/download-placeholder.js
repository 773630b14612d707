// @ts-check
import { isOfPortal } from './portal.js';
import { portalDomain } from './portal-domain.js';

/** Older applications access this window from other hosts of the domain. */
function shareDomain() {
  try {
    document.domain = location.hostname.split('.').slice(-2).join('.');
  } catch {
    if (portalDomain) document.domain = portalDomain;
  }
}

/**
 * Returns the URL of the report. Returns undefined if the message contains no web address.
 * @param {string} text
 */
function reportAddress(text) {
  try {
    const { location: address } = JSON.parse(text);
    if (typeof address !== 'string') return undefined;
    const url = new URL(address, location.href);
    return /^https?:$/.test(url.protocol) ? url.href : undefined;
  } catch {
    return undefined;
  }
}

shareDomain();
addEventListener('message', ({ data, origin }) => {
  if (!isOfPortal(origin) || typeof data !== 'string') return;
  if (data === 'error') {
    close();
    return;
  }
  const address = reportAddress(data);
  if (!address) return;
  // Another site could use `opener` to open a wrong page in the portal's window.
  if (!isOfPortal(address)) window.opener = null;
  location.replace(address);
});
opener?.postMessage('ready', '*');
for (const year of document.querySelectorAll('.year'))
  year.textContent = String(new Date().getFullYear());

// @ts-check
import { portalDomain } from './portal-domain.js';

console.info('Finishing the silent sign-in.');
try {
  if (portalDomain) document.domain = portalDomain;
} catch (error) {
  console.warn('failed in oidc silent redirect', error);
}

// The answer stands in this page's address. Only a page of our own may have it, where the user manager waits for it in this form.
parent.postMessage({ source: 'oidc-client', url: location.href, keepOpen: false }, location.origin);

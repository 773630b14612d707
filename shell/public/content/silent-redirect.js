// @ts-check
import { portalDomain } from './portal-domain.js';

console.info('Finishing the silent sign-in.');
try {
  if (portalDomain) document.domain = portalDomain;
} catch (error) {
  console.warn('failed in oidc silent redirect', error);
}

// The result of the sign-in is part of this page's URL. Only our own pages may get it. Their sign-in
// library expects this format.
parent.postMessage({ source: 'oidc-client', url: location.href, keepOpen: false }, location.origin);

import { resetServices } from '@vandrel/framework/injector';
import { resetManifests } from '@vandrel/framework/manifests';
import { afterAll, afterEach, beforeEach, vi } from 'vitest';

(globalThis as { litIssuedWarnings?: Set<string> }).litIssuedWarnings = new Set(['dev-mode']);

// What a user would see may take its time on a busy machine; a test that passes does not wait for it.
const { waitFor } = vi;
if (waitFor.name !== 'waitPatiently') {
  vi.waitFor = function waitPatiently(callback, options) {
    return waitFor(callback, typeof options === 'number' ? options : { timeout: 5000, ...options });
  };
}

const home = typeof location === 'undefined' ? '' : location.pathname + location.search;

// Keys go to the frame that has the focus, and at first that is the runner's.
beforeEach(() => {
  if (typeof window !== 'undefined') window.focus();
});

// Test files share one context: each leaves it without its manifests and spies, and each test leaves services, page, address and storage as
// it found them.
afterAll(() => {
  resetManifests();
  vi.restoreAllMocks();
});
afterEach(() => {
  resetServices();
  if (typeof document === 'undefined') return;
  document.body.replaceChildren();
  document.body.removeAttribute('class');
  Object.assign(document.documentElement, { lang: 'en', dir: '' });
  history.replaceState(null, '', home);
  localStorage.clear();
  sessionStorage.clear();
});

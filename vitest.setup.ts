import { resetServices } from '@vandrel/framework/injector';
import { afterEach, vi } from 'vitest';

(globalThis as { litIssuedWarnings?: Set<string> }).litIssuedWarnings = new Set(['dev-mode']);

// What a user would see may take its time on a busy machine; a test that passes does not wait for it.
const { waitFor } = vi;
if (waitFor.name !== 'waitPatiently') {
  vi.waitFor = function waitPatiently(callback, options) {
    return waitFor(callback, typeof options === 'number' ? options : { timeout: 5000, ...options });
  };
}

// Test files share one context: each test leaves services, page and storage as it found them.
afterEach(() => {
  resetServices();
  if (typeof document === 'undefined') return;
  document.body.replaceChildren();
  document.body.removeAttribute('class');
  localStorage.clear();
  sessionStorage.clear();
});

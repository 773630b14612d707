import { resetServices } from '@vandrel/framework/injector';
import { afterEach } from 'vitest';

(globalThis as { litIssuedWarnings?: Set<string> }).litIssuedWarnings = new Set(['dev-mode']);

// Test files share one context: each test leaves services, page and storage as it found them.
afterEach(() => {
  resetServices();
  if (typeof document === 'undefined') return;
  document.body.replaceChildren();
  document.body.removeAttribute('class');
  localStorage.clear();
  sessionStorage.clear();
});

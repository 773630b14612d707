import { resetServices } from '@vandrel/framework/injector';
import { resetManifests } from '@vandrel/framework/manifests';
import { fillRegistry } from '@vandrel/framework/page';
import { afterAll, afterEach, beforeAll, beforeEach, vi } from 'vitest';
import { setClockAhead, testStartTime } from './scripts/clock';

(globalThis as { litIssuedWarnings?: Set<string> }).litIssuedWarnings = new Set(['dev-mode']);

// What a user would see may take its time on a busy machine; a test that passes does not wait for
// it.
const { waitFor } = vi;
if (waitFor.name !== 'waitPatiently') {
  vi.waitFor = function waitPatiently(callback, options) {
    return waitFor(
      callback,
      typeof options === 'number' ? options : { timeout: 15_000, ...options },
    );
  };
}

interface Shared {
  ticking?: Set<ReturnType<typeof setInterval>>;
  /** The genuine one, and the one that tests have in its place. */
  clocks?: readonly [Real: DateConstructor, Ours: DateConstructor];
}
const shared = globalThis as Shared;

// What looks again and again ends with its test: a message that waits until nobody types would open
// over the next one.
if (!shared.ticking) {
  const begin = setInterval;
  const ticking = new Set<ReturnType<typeof setInterval>>();
  shared.ticking = ticking;
  globalThis.setInterval = ((...given: Parameters<typeof setInterval>) => {
    const timer = begin(...given);
    ticking.add(timer);
    return timer;
  }) as typeof setInterval;
}
const endInterval = clearInterval;

if (!shared.clocks) {
  const Real = Date;
  setClockAhead(testStartTime - Real.now());
  shared.clocks = [Real, Date];
}
/** Unless a test has one of its own. */
function setClock() {
  const [Real, Ours] = shared.clocks!;
  if (Date === Real) globalThis.Date = Ours;
}
setClock();
beforeEach(setClock);

const home = typeof location === 'undefined' ? '' : location.pathname + location.search;

if (typeof document !== 'undefined') {
  // What stands on the page looks as in the portal, whichever test draws it.
  await import('@vandrel/zarnet/styles/base.css');
  const { page, server } = await import('vitest/browser');
  const { width, height } = server.config.browser.viewport;
  // A test may have narrowed the page.
  beforeEach(async () => {
    if (innerWidth !== width || innerHeight !== height) await page.viewport(width, height);
  });
}

// Keys go to the frame that has the focus, and at first that is the runner's.
beforeEach(() => {
  if (typeof window !== 'undefined') window.focus();
});

// The browser keeps 50 steps of the history. Those of former files go: once it is full, a step more
// looks like none.
beforeAll(async () => {
  if (typeof document === 'undefined' || !('navigation' in window)) return;
  const { navigation } = window;
  const first = navigation.entries().find(({ sameDocument }) => sameDocument)!;
  if (first.key !== navigation.currentEntry!.key) await navigation.traverseTo(first.key).finished;
  history.pushState(null, '', home);
});

// Test files share one context: each leaves it without its manifests, services’ addresses, spies
// and stubs, and each test leaves the clock, services, page, address and storage as it found them.
afterAll(() => {
  resetManifests();
  fillRegistry({});
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});
afterEach(() => {
  vi.useRealTimers();
  for (const timer of shared.ticking!) endInterval(timer);
  shared.ticking!.clear();
  resetServices();
  if (typeof document === 'undefined') return;
  document.body.replaceChildren();
  document.body.removeAttribute('class');
  Object.assign(document.documentElement, { lang: 'en', dir: '' });
  history.replaceState(null, '', home);
  localStorage.clear();
  sessionStorage.clear();
});

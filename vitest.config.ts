import { playwright } from '@vitest/browser-playwright';
import { defineConfig, type TestProjectInlineConfiguration } from 'vitest/config';
import { cssOptions } from './scripts/css.ts';
import { libraries } from './scripts/libraries.ts';
import { findChromium } from './scripts/ready.mjs';

/** In Node and in the page: what a test stubs or spies on is gone before the next one begins. */
const shared = {
  isolate: false,
  restoreMocks: true,
  unstubGlobals: true,
  unstubEnvs: true,
  // Beside the browsers a module may take seconds to load.
  testTimeout: 30_000,
  expect: { poll: { timeout: 15_000 } },
  setupFiles: ['./vitest.setup.ts'],
};
/**
 * All libraries, named: the scan that would find them fails while somebody has a half-written file,
 * and a late find reloads the page.
 */
const optimized = [
  ...libraries,
  'hono/cookie',
  'es-toolkit/compat',
  'lit/decorators.js',
  'lit/directives/keyed.js',
  'pdfjs-dist/legacy/build/pdf.mjs',
  'react-dom/client',
  'read-excel-file/universal',
];
/**
 * A real browser on a busy machine may lose the focus or a moment; what fails twice is broken. The
 * report names each second try.
 */
const secondTries = 1;
const browserTests = '**/*.browser.test.{ts,tsx}';

/** What a company couldn't do without. */
const mainJourneys = [
  ...[
    'sign-in',
    'submit-payroll',
    'punch-clock',
    'time-card',
    'schedule',
    'reviews',
    'signing',
    'structure',
    'client-setup',
  ],
  ...['retirement-payroll', 'reports', 'todos'],
];
/** Most sample companies' own, so that a test's today is theirs at any hour. */
const zone = { TZ: 'America/New_York' };
const journeys = (
  name: string,
  files: string,
  env: Record<string, string> = {},
): TestProjectInlineConfiguration => ({
  test: {
    name,
    include: [`journeys/src/${files}.test.ts`],
    // Its browsers take the zone over.
    env: { ...zone, ...env },
    globalSetup: ['./journeys/src/portal.ts'],
    setupFiles: ['./journeys/src/clock.ts'],
    retry: secondTries,
    testTimeout: 90_000,
    expect: { poll: { timeout: 10_000 } },
    // Each drives browsers of its own: more of them only wait for one another.
    maxWorkers: 5,
    sequence: { groupOrder: 1 },
    hookTimeout: 60_000,
  },
});

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          ...shared,
          name: 'node',
          include: ['{packages,apps,shell,sandbox,gallery,scripts}/**/*.test.ts'],
          exclude: [browserTests, '**/node_modules/**'],
          // Wherever the machine stands, and however it writes figures.
          env: { ...zone, LC_ALL: 'en_US.UTF-8' },
        },
      },
      {
        css: cssOptions,
        // What can't be imported in one test would cover the page of all others. Vitest has a
        // `server` of its own.
        plugins: [{ name: 'no-overlay', config: () => ({ server: { hmr: { overlay: false } } }) }],
        optimizeDeps: {
          entries: ['{packages,apps,shell,sandbox,gallery}/**/*.{ts,tsx}'],
          include: optimized,
        },
        test: {
          ...shared,
          name: 'browser',
          retry: secondTries,
          include: [`{packages,apps,shell,sandbox,gallery}/${browserTests}`],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            viewport: { width: 1440, height: 900 },
            provider: playwright({
              launchOptions: { executablePath: findChromium(), args: ['--disable-gpu'] },
              actionTimeout: 15_000,
            }),
            instances: [{ browser: 'chromium' }],
          },
        },
      },
      journeys('journeys', '**'),
      // Real services may say the same in other forms than ours: see `sandbox/src/other-forms.ts`.
      journeys('journeys in other forms', `{${mainJourneys.join()}}`, { OTHER_FORMS: '1' }),
    ],
  },
});

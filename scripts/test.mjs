// npm test              checks types and lint, builds the portal, and runs all tests
// npm test apps/tasks   the same for one folder. Only journeys need the build.
import { relative } from 'node:path';
import { buildPortal, ensureChromium, ensurePackages, root, runTool } from './ready.mjs';

const folders = process.argv
  .slice(2)
  .filter((word) => !word.startsWith('-'))
  .map((folder) => relative(root, folder).replaceAll('\\', '/') || '.');
const isEverything = folders.length === 0;
const hasJourneys = isEverything || folders.some((folder) => folder.startsWith('journeys'));

ensurePackages();
process.env.CHROMIUM = ensureChromium();

const failedSteps = [];
/** Remembers the step if it has failed. */
function step(name, hasPassed) {
  if (!hasPassed) failedSteps.push(name);
}

step('types', checkTypes());
const lintedFolders = isEverything ? ['.'] : folders;
step('lint', runTool('biome', ['check', '--error-on-warnings', ...lintedFolders]));
// Finds exports that nothing uses, and packages that are missing in a `package.json`.
if (isEverything) step('exports and packages', runTool('knip', []));
if (hasJourneys) step('build', buildPortal());
const test = (...projects) =>
  runTool('vitest', [
    'run',
    '--passWithNoTests',
    ...projects.map((name) => `--project=${name}`),
    ...folders,
  ]);
step('tests', test('node', 'browser'));
// Journeys run after the other tests, not at the same time. Both use browsers, which lose the focus
// and become slow on a busy machine.
if ((hasJourneys || folders.includes('.')) && failedSteps.length === 0)
  step('journeys', test('journeys*'));

if (failedSteps.length > 0) {
  console.error(`\nFailed: ${failedSteps.join(', ')}`);
  process.exit(1);
}

/**
 * Checks the types of the whole repository, as a change in one folder can break another. Files that
 * haven't changed since the last time are skipped.
 */
function checkTypes() {
  return runTool('tsc', [
    '--pretty',
    'false',
    '--incremental',
    '--tsBuildInfoFile',
    'node_modules/.cache/types.json',
  ]);
}

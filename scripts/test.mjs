// npm test types, lint, build, and every test with the journeys through the built portal npm test
// apps/tasks the same for one folder, without the build unless it is the journeys'
import { relative } from 'node:path';
import { buildPortal, ensureChromium, ensurePackages, root, runTool } from './ready.mjs';

const folders = process.argv
  .slice(2)
  .filter((word) => !word.startsWith('-'))
  .map((folder) => relative(root, folder).replaceAll('\\', '/') || '.');
const whole = folders.length === 0;

ensurePackages();
process.env.CHROMIUM = ensureChromium();

const failed = [];
const step = (name, ok) => ok || failed.push(name);

step('types', typesHold());
step('lint', runTool('biome', ['check', '--error-on-warnings', ...(whole ? ['.'] : folders)]));
// What a folder offers is what others use, and each names the packages that it needs.
if (whole) step('exports and packages', runTool('knip', []));
if (whole || folders.some((folder) => folder.startsWith('journeys'))) step('build', buildPortal());
const test = (...projects) =>
  runTool('vitest', [
    'run',
    '--passWithNoTests',
    ...projects.map((name) => `--project=${name}`),
    ...folders,
  ]);
step('tests', test('node', 'browser'));
// After the others, not beside them: both drive browsers, which lose focus and time on a busy
// machine. What has failed stands last.
const walks = whole || folders.some((folder) => folder === '.' || folder.startsWith('journeys'));
if (walks && failed.length === 0) step('journeys', test('journeys*'));

if (failed.length > 0) {
  console.error(`\nFailed: ${failed.join(', ')}`);
  process.exit(1);
}

/**
 * The whole repository: types cross folders, and a change of one may break another. What was
 * checked before and is the same is not checked anew.
 */
function typesHold() {
  return runTool('tsc', [
    '--pretty',
    'false',
    '--incremental',
    '--tsBuildInfoFile',
    'node_modules/.cache/types.json',
  ]);
}

// What several commands need: the packages, a browser, a build.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));
/** Where the portal is served. */
export const port = Number(process.env.PORT ?? 4200);
const manifestIn = (folder) => JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));

/** Runs a command in the repository and returns whether it succeeded. */
function run(command, args, options = {}) {
  const { status, error } = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (error) console.error(error.message);
  return status === 0;
}

const packages = { biome: '@biomejs/biome', tsc: 'typescript' };
/**
 * The script of an installed tool, for Node to run: what stands in `.bin` needs a shell on Windows.
 */
export function toolPath(name) {
  const folder = join(root, 'node_modules', packages[name] ?? name);
  return join(folder, manifestIn(folder).bin[name]);
}
export const runTool = (name, args, options) =>
  run(process.execPath, [toolPath(name), ...args], options);

/** The sample world has outside services, too. */
const outside = {
  VITE_LIVE_CHAT: '/sandbox/outside/live-chat',
  VITE_MAP_SERVICE: '/sandbox/outside/map-service',
  VITE_TAX_NOTICE_FORM: '/sandbox/outside/tax-notice',
  VITE_TAX_NOTICE_EMAIL: 'penalties@example.com',
  VITE_NEW_YORK_TAX_RULES: '/sandbox/outside/new-york-tax-rules',
  VITE_MIDDESK: '/sandbox/outside/middesk',
  VITE_MIDDESK_PEO: '/sandbox/outside/middesk',
  VITE_FILING_SITE: '/sandbox/outside/return-filing',
  VITE_FILING_CREDENTIALS: '/sandbox/outside/signer-help',
  VITE_ROUTING_NUMBERS: '/sandbox/outside/routing-numbers',
};
const hasServices = Boolean(process.env.SERVICES);
const sampleSettings = hasServices ? {} : outside;
/**
 * Where the page is built, and served from. With other services it is another one, so that both can
 * run at a time.
 */
export const outDirOptions = ['--outDir', hasServices ? '.cache/with-services' : 'dist'];

/** Builds the page and returns whether that succeeded. */
export const buildPortal = () =>
  runTool('vite', ['build', '--logLevel', 'warn', ...outDirOptions], {
    env: { ...sampleSettings, ...process.env },
  });

/** Installs the packages when they are missing or the lock file has changed since. */
export function ensurePackages() {
  const oldest = manifestIn(root).engines.node.replace('>=', '');
  if (process.versions.node.localeCompare(oldest, 'en', { numeric: true }) < 0) {
    console.error(`The portal needs Node ${oldest} or later. This is ${process.version}.`);
    process.exit(1);
  }
  const lock = readFileSync(join(root, 'package-lock.json'), 'utf8');
  const mark = join(root, 'node_modules', '.installed-lock');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return;
  console.log('Installing packages …');
  if (
    !run('npm', ['ci', '--include=dev', '--no-audit', '--no-fund'], {
      shell: process.platform === 'win32',
    })
  )
    process.exit(1);
  writeFileSync(mark, lock);
}

export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter);
  const known = [
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  ];
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
  return [...names.flatMap((name) => folders.map((folder) => join(folder, name))), ...known].find(
    (path) => existsSync(path),
  );
}

/** Finds a Chromium, or installs the system's where this user may. */
export function ensureChromium() {
  let path = findChromium();
  if (!path && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium …');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    run('apt-get', ['update', '-qq'], { env });
    run('apt-get', ['install', '-y', '-qq', 'chromium'], {
      env,
      stdio: ['ignore', 'ignore', 'inherit'],
    });
    path = findChromium();
  }
  if (!path) {
    console.error(
      'The tests need a Chromium: install one, or name it in the environment variable CHROMIUM.',
    );
    process.exit(1);
  }
  return path;
}

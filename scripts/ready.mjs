// Prepares what several commands need: the packages, a browser, and a build of the portal.
import { spawnSync } from 'node:child_process';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));
/** The port on which the portal is served. */
export const port = Number(process.env.PORT ?? 4200);
const packageFileOf = (folder) => JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));

/** Runs a command in the repository and returns whether it succeeded. */
function run(command, args, options = {}) {
  const { status, error } = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (error) console.error(error.message);
  return status === 0;
}

/** The packages of tools that have another name than their package. */
const toolPackages = { biome: '@biomejs/biome', tsc: 'typescript' };
/**
 * Returns the path of an installed tool's script, which Node can run. The files in
 * `node_modules/.bin` would need a shell on Windows.
 */
export function toolPath(name) {
  const folder = join(root, 'node_modules', toolPackages[name] ?? name);
  return join(folder, packageFileOf(folder).bin[name]);
}
export const runTool = (name, args, options) =>
  run(process.execPath, [toolPath(name), ...args], options);

/** The sandbox also replaces the services and pages of other companies. */
const sandboxSettings = {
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
/**
 * The folder in which the portal is built, and from which it is served. With other services, it is
 * another folder, so that both can run at the same time.
 */
export const outDirOptions = ['--outDir', hasServices ? '.cache/with-services' : 'dist'];

/** Builds the portal and returns whether this succeeded. */
export const buildPortal = () =>
  runTool('vite', ['build', '--logLevel', 'warn', ...outDirOptions], {
    env: { ...(hasServices ? {} : sandboxSettings), ...process.env },
  });

/** Installs the packages if they are missing, or if the lock file has changed since then. */
export function ensurePackages() {
  const oldestNode = packageFileOf(root).engines.node.replace('>=', '');
  if (process.versions.node.localeCompare(oldestNode, 'en', { numeric: true }) < 0) {
    console.error(`The portal needs Node ${oldestNode} or later. This is ${process.version}.`);
    process.exit(1);
  }
  const lock = readFileSync(join(root, 'package-lock.json'), 'utf8');
  const installedLock = join(root, 'node_modules', '.installed-lock');
  if (existsSync(installedLock) && readFileSync(installedLock, 'utf8') === lock) return;
  console.log('Installing packages …');
  const isInstalled = run('npm', ['ci', '--include=dev', '--no-audit', '--no-fund'], {
    shell: process.platform === 'win32',
  });
  if (!isInstalled) process.exit(1);
  writeFileSync(installedLock, lock);
}

export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const folders = (process.env.PATH ?? '').split(delimiter);
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];
  const paths = [
    ...names.flatMap((name) => folders.map((folder) => join(folder, name))),
    '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
    'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
  ];
  return paths.find((path) => existsSync(path));
}

/** Returns the path of Chromium. If it is missing, and the user has the rights, it is installed. */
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

// npm run bench             builds the portal and measures it in a real browser; fails where a bound no longer holds
// npm run bench -- --sizes  only what does not depend on the machine's mood
import { gzipSync } from 'node:zlib';
import { buildPortal, readyChromium, readyPackages, root } from './ready.mjs';

readyPackages();
const executablePath = readyChromium();
const onlySizes = process.argv.includes('--sizes');
if (!buildPortal()) process.exit(1);

const { build, preview } = await import('vite');
const { chromium } = await import('playwright-core');
const serve = async (options = {}) => {
  const server = await preview({ logLevel: 'silent', preview: { port: 0, strictPort: false }, ...options });
  return { address: server.resolvedUrls.local[0], close: () => server.close() };
};
process.chdir(root);
const portal = await serve();
const browser = await chromium.launch({ executablePath });
// What a browser compiles for speed grows with use, and would hide what is never let go: this one compiles nothing.
const slowBrowser = await chromium.launch({ executablePath, args: ['--js-flags=--no-opt --no-maglev --no-sparkplug'] });

let held = true;
function report(what, value, bound, unit = '') {
  const ok = value <= bound;
  held &&= ok;
  console.log(`${ok ? '✓' : '✗'} ${what}: ${Number(value.toFixed(2))}${unit} (at most ${bound}${unit})`);
}
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];

/** A visitor with a sandbox of their own; `scripts` counts what had been asked for by then, compressed. */
async function visitor(by = browser) {
  const context = await by.newContext({ viewport: { width: 1440, height: 900 } });
  const page = await context.newPage();
  const fetched = [];
  page.on('response', (answer) => {
    if (answer.request().resourceType() !== 'script') return;
    const size = answer.body().then(
      (body) => gzipSync(body).length,
      () => 0,
    );
    fetched.push({ start: answer.request().timing().startTime, size });
  });
  const scripts = async (end = Date.now()) => {
    const sizes = await Promise.all(fetched.filter(({ start }) => start < end).map(({ size }) => size));
    return { count: sizes.length, kilobytes: sizes.reduce((sum, size) => sum + size, 0) / 1000 };
  };
  return { context, page, scripts };
}
const open = (page, name) => page.getByRole('navigation').getByText(name, { exact: true }).click();
const atHome = (page) => page.getByRole('heading', { name: /Nora/ }).waitFor();
const atTasks = (page) => page.getByRole('heading', { name: 'Tasks', level: 1 }).waitFor();
async function signIn(page) {
  await page.locator('#username').fill('admin');
  await page.locator('#password').fill('sandbox');
  await page.locator('form zrt-button').click();
  await atHome(page);
}
async function switchTwice(page) {
  await open(page, 'Dashboard');
  await atHome(page);
  await open(page, 'Tasks');
  await atTasks(page);
}

// Whatever is fetched while the form stands there idle comes after it can be used.
const { context, page, scripts } = await visitor();
await page.addInitScript(() => {
  globalThis.requestIdleCallback = () => 0;
});
await page.goto(portal.address);
await page.locator('#username').waitFor();
report('Scripts before the sign-in can be used', (await scripts()).kilobytes, 120, ' KB');

// The dashboard's tiles come into a frame that can be used.
const frameDrawn = page.evaluate(
  () =>
    new Promise((resolve) => {
      const look = () => document.querySelector('.qel-tiles') && resolve(Date.now());
      new MutationObserver(look).observe(document.body, { childList: true, subtree: true });
    }),
);
await signIn(page);
report('Scripts before the frame can be used', (await scripts(await frameDrawn)).kilobytes, 250, ' KB');
await page.locator('.qel-tile[aria-busy=true]').first().waitFor({ state: 'detached' });
const beforeTasks = await scripts();
await open(page, 'Tasks');
await atTasks(page);
report('Scripts when an application first opens', (await scripts()).count - beforeTasks.count, 20);

if (!onlySizes) {
  const session = await context.newCDPSession(page);
  await session.send('Performance.enable');
  const busy = async () => (await session.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'TaskDuration').value;
  const work = [];
  for (let round = 0; round < 5; round += 1) {
    const before = await busy();
    await switchTwice(page);
    work.push(((await busy()) - before) * 500);
  }
  report('Main-thread work of a switch between two applications', median(work), 100, ' ms');
}

const long = await visitor(slowBrowser);
await long.page.goto(portal.address);
await signIn(long.page);
const heap = await long.context.newCDPSession(long.page);
const memory = async () => {
  await heap.send('HeapProfiler.collectGarbage');
  return (await heap.send('Runtime.getHeapUsage')).usedSize;
};
for (let round = 0; round < 3; round += 1) await switchTwice(long.page);
const early = await memory();
for (let round = 0; round < 23; round += 1) await switchTwice(long.page);
report('Memory after fifty switches, against after five', (await memory()) / early, 1.1, ' ×');
await slowBrowser.close();

if (!onlySizes) {
  const bareRoot = new URL('bare', import.meta.url).pathname;
  const outDir = `${root}node_modules/.cache/bare`;
  await build({ root: bareRoot, configFile: false, logLevel: 'silent', build: { outDir, emptyOutDir: true } });
  const bare = await serve({ root: bareRoot, configFile: false, build: { outDir } });
  const time = async (address, ready) => {
    const start = performance.now();
    await page.goto(address);
    await ready();
    return performance.now() - start;
  };
  const ratios = [];
  for (let round = 0; round < 21; round += 1) {
    const bareTime = await time(bare.address, () => page.getByText('Ready').waitFor());
    ratios.push((await time(portal.address, () => atHome(page))) / bareTime);
  }
  report('Time to a usable frame, against a bare React page', median(ratios), 2, ' ×');
  await bare.close();
}

await browser.close();
await portal.close();
process.exit(held ? 0 : 1);

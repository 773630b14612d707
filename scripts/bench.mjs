// npm run bench             builds the portal and measures it in a real browser; fails where a bound no longer holds
// npm run bench -- --sizes  only what does not depend on the machine's mood
import { gzipSync } from 'node:zlib';
import { readyChromium, readyPackages, root, run, tool } from './ready.mjs';

readyPackages();
const executablePath = readyChromium();
const onlySizes = process.argv.includes('--sizes');
if (!run(tool('vite'), ['build', '--configLoader', 'runner', '--logLevel', 'warn'])) process.exit(1);

const { build, preview } = await import('vite');
const { chromium } = await import('playwright-core');
const serve = async (options) => {
  const server = await preview({ logLevel: 'silent', preview: { port: 0, strictPort: false }, ...options });
  return { address: server.resolvedUrls.local[0], close: () => server.close() };
};
process.chdir(root);
const portal = await serve({ configLoader: 'runner' });
const browser = await chromium.launch({ executablePath });

let held = true;
function report(what, value, bound, unit = '') {
  const ok = value <= bound;
  held &&= ok;
  console.log(`${ok ? '✓' : '✗'} ${what}: ${Number(value.toFixed(2))}${unit} (at most ${bound}${unit})`);
}
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];

/** A visitor with a sandbox of their own; `scripts` counts what has been fetched so far, compressed. */
async function visitor() {
  const context = await browser.newContext({ viewport: { width: 1440, height: 900 } });
  const page = await context.newPage();
  const fetched = [];
  page.on('response', (answer) => {
    if (answer.request().resourceType() !== 'script') return;
    fetched.push(
      answer.body().then(
        (body) => gzipSync(body).length,
        () => 0,
      ),
    );
  });
  const scripts = async () => {
    const sizes = await Promise.all(fetched);
    return { count: sizes.length, kilobytes: sizes.reduce((sum, size) => sum + size, 0) / 1000 };
  };
  return { context, page, scripts };
}
const open = (page, name) => page.getByRole('navigation').getByText(name, { exact: true }).click();
const atHome = (page) => page.getByRole('heading', { name: /Nora/ }).waitFor();
const atTasks = (page) => page.getByRole('heading', { name: 'Tasks', level: 1 }).waitFor();

// Whatever is fetched while the form stands there idle comes after it can be used.
const { context, page, scripts } = await visitor();
await page.addInitScript(() => {
  globalThis.requestIdleCallback = () => 0;
});
await page.goto(portal.address);
await page.locator('#username').waitFor();
report('Scripts before the sign-in can be used', (await scripts()).kilobytes, 120, ' KB');

await page.locator('#username').fill('admin');
await page.locator('#password').fill('sandbox');
await page.locator('form zrt-button').click();
await atHome(page);
const beforeTasks = await scripts();
report('Scripts before the frame can be used', beforeTasks.kilobytes, 250, ' KB');
await open(page, 'Tasks');
await atTasks(page);
report('Scripts when an application first opens', (await scripts()).count - beforeTasks.count, 20);

const session = await context.newCDPSession(page);
await session.send('Performance.enable');
const metric = async (name) => (await session.send('Performance.getMetrics')).metrics.find((one) => one.name === name).value;
const switchTwice = async () => {
  await open(page, 'Dashboard');
  await atHome(page);
  await open(page, 'Tasks');
  await atTasks(page);
};
const memory = async () => {
  await session.send('HeapProfiler.collectGarbage');
  return metric('JSHeapUsedSize');
};

if (!onlySizes) {
  const work = [];
  for (let round = 0; round < 5; round += 1) {
    const before = await metric('TaskDuration');
    await switchTwice();
    work.push(((await metric('TaskDuration')) - before) * 500);
  }
  report('Main-thread work of a switch between two applications', median(work), 100, ' ms');
}

for (let round = 0; round < 3; round += 1) await switchTwice();
const early = await memory();
for (let round = 0; round < 23; round += 1) await switchTwice();
report('Memory after fifty switches, against after five', (await memory()) / early, 1.1, ' ×');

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
  for (let round = 0; round < 9; round += 1) {
    const bareTime = await time(bare.address, () => page.getByText('Ready').waitFor());
    ratios.push((await time(portal.address, () => atHome(page))) / bareTime);
  }
  report('Time to a usable frame, against a bare React page', median(ratios), 2, ' ×');
  await bare.close();
}

await browser.close();
await portal.close();
process.exit(held ? 0 : 1);

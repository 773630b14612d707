// npm run bench builds the portal and measures it in a real browser; fails where a bound no longer
// holds npm run bench -- --sizes only what does not depend on the machine's mood npm run bench
// apps/tasks only the actions that the bench.ts of this folder names
import { existsSync, readdirSync } from 'node:fs';
import { join, relative } from 'node:path';
import { gzipSync } from 'node:zlib';
import { buildPortal, ensureChromium, ensurePackages, root } from './ready.mjs';

const onlySizes = process.argv.includes('--sizes');
const folder = process.argv.slice(2).find((word) => !word.startsWith('-'));
const areas = folder
  ? [relative(root, folder)]
  : readdirSync(join(root, 'apps')).map((name) => `apps/${name}`);

// Most sample companies' zone, so that today is theirs at any hour. The browser takes it over.
process.env.TZ = 'America/New_York';
ensurePackages();
const executablePath = ensureChromium();
if (!buildPortal()) process.exit(1);

const { build, preview, runnerImport } = await import('vite');
const { chromium } = await import('playwright-core');
const serve = async (options = {}) => {
  const server = await preview({
    logLevel: 'silent',
    preview: { port: 0, strictPort: false },
    ...options,
  });
  return { address: server.resolvedUrls.local[0], close: () => server.close() };
};
process.chdir(root);
const portal = await serve();
const browser = await chromium.launch({ executablePath });

let held = true;
function report(what, value, bound, unit = '') {
  const ok = value <= bound;
  held &&= ok;
  console.log(
    `${ok ? '✓' : '✗'} ${what}: ${Number(value.toFixed(2))}${unit} (at most ${bound}${unit})`,
  );
}
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];

/** Each has a sandbox of their own. */
const newPage = async (by = browser) =>
  (await by.newContext({ viewport: { width: 1440, height: 900 } })).newPage();
async function signIn(page, username = 'admin') {
  await page.locator('#username').fill(username);
  await page.locator('#password').fill('sandbox');
  await page.locator('form zrt-button').click();
  await page.getByRole('navigation').getByRole('link').first().waitFor();
}
async function open(page, application, heading = application) {
  await page.getByRole('navigation').getByText(application, { exact: true }).click();
  // Looked for by its role, it would cost more than it takes to draw.
  await page.locator('h1', { hasText: heading }).waitFor();
}

/** Those that can be seen: the others load when somebody comes to them. */
async function tilesStand(page) {
  await page.locator('.qel-tile:visible').first().waitFor();
  await page.waitForFunction(() =>
    Array.from(document.querySelectorAll('.qel-tile[aria-busy=true]')).every(
      (tile) => tile.getBoundingClientRect().top > innerHeight,
    ),
  );
}

/** Counts the scripts that a page asks for. */
function countScripts(page) {
  const fetched = [];
  page.on('response', (answer) => {
    if (answer.request().resourceType() !== 'script') return;
    const size = answer.body().then(
      (body) => gzipSync(body).length,
      () => 0,
    );
    fetched.push({ start: answer.request().timing().startTime, size });
  });
  /** What had been asked for by then, compressed. */
  return async (end = Date.now()) => {
    const sizes = await Promise.all(
      fetched.filter(({ start }) => start < end).map(({ size }) => size),
    );
    return { count: sizes.length, kilobytes: sizes.reduce((sum, size) => sum + size, 0) / 1000 };
  };
}

async function measureSizes() {
  const employee = await newPage();
  const ofEmployee = countScripts(employee);
  await employee.goto(portal.address);
  await signIn(employee, 'employee');
  await tilesStand(employee);
  report('Scripts until an employee’s tiles stand', (await ofEmployee()).kilobytes, 500, ' KB');
  await employee.context().close();

  const page = await newPage();
  const scripts = countScripts(page);
  // Whatever is fetched while the form stands there idle comes after it can be used.
  await page.addInitScript(() => {
    globalThis.requestIdleCallback = () => 0;
  });
  await page.goto(portal.address);
  await page.locator('#username').waitFor();
  report('Scripts before the sign-in can be used', (await scripts()).kilobytes, 120, ' KB');

  // What comes after the dashboard's heading comes into a frame that can be used.
  const frameDrawn = page.evaluate(
    () =>
      new Promise((resolve) => {
        const look = () => document.querySelector('.dashboard h1') && resolve(Date.now());
        new MutationObserver(look).observe(document.body, { childList: true, subtree: true });
      }),
  );
  await signIn(page);
  report(
    'Scripts before the frame can be used',
    (await scripts(await frameDrawn)).kilobytes,
    250,
    ' KB',
  );
  await tilesStand(page);
  report('Scripts until an administrator’s tiles stand', (await scripts()).kilobytes, 750, ' KB');
  // Tiles load when somebody comes to them.
  await page.evaluate(async () => {
    for (let waiting = true; waiting; await new Promise((resolve) => setTimeout(resolve, 50))) {
      waiting = document.querySelector('.qel-tile[aria-busy=true]');
      waiting?.scrollIntoView();
    }
  });
  // What comes after the first view, as the other areas' manifests, has nothing to do with Tasks.
  let beforeTasks = await scripts();
  for (let before = 0; before !== beforeTasks.count; ) {
    before = beforeTasks.count;
    await page.waitForTimeout(1500);
    beforeTasks = await scripts();
  }
  await open(page, 'Tasks');
  report(
    'Scripts when an application first opens',
    (await scripts()).count - beforeTasks.count,
    20,
  );
  await page.context().close();
}

async function measureMemory() {
  // What a browser compiles for speed grows with use, and would hide what is never let go: this one
  // compiles nothing.
  const slowBrowser = await chromium.launch({
    executablePath,
    args: ['--js-flags=--no-opt --no-maglev --no-sparkplug'],
  });
  const page = await newPage(slowBrowser);
  await page.goto(portal.address);
  await signIn(page);
  const heap = await page.context().newCDPSession(page);
  const memoryAfter = async (rounds) => {
    for (let round = 0; round < rounds; round += 1) {
      await open(page, 'Dashboard', /Nora/);
      await open(page, 'Tasks');
    }
    await heap.send('HeapProfiler.collectGarbage');
    return (await heap.send('Runtime.getHeapUsage')).usedSize;
  };
  const early = await memoryAfter(3);
  report(
    'Memory after fifty switches, against after five',
    (await memoryAfter(23)) / early,
    1.1,
    ' ×',
  );
  await slowBrowser.close();
}

/**
 * A piece of work that stays the same: what else is measured in the run is held against it,
 * whatever the machine.
 */
function fixedWork() {
  for (let round = 0; round < 10; round += 1) {
    const list = document.createElement('ul');
    for (let row = 0; row < 500; row += 1)
      list.append(Object.assign(document.createElement('li'), { textContent: `Row ${row}` }));
    document.body.replaceChildren(list);
    list.getBoundingClientRect();
  }
}

/** How many milliseconds the page's main thread works while something is done. */
async function workOf(page) {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const busy = async () =>
    (await session.send('Performance.getMetrics')).metrics.find(
      ({ name }) => name === 'TaskDuration',
    ).value * 1000;
  return async (act) => {
    const before = await busy();
    await act();
    // Until it is painted.
    await page.evaluate(
      () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))),
    );
    return (await busy()) - before;
  };
}

async function measureActions(area) {
  const file = join(root, area, 'bench.ts');
  if (!existsSync(file)) return;
  const { actions } = (await runnerImport(file)).module;
  const blank = await newPage();
  const fixedWorkOf = await workOf(blank);
  for (const { name, username, prepare, act, maxRelativeCost } of actions) {
    const page = await newPage();
    await page.goto(portal.address);
    await signIn(page, username);
    const visit = { page, open: (...application) => open(page, ...application) };
    const actionWorkOf = await workOf(page);
    const rounds = [];
    // Not measured at the first time, when its code has to come.
    for (let round = 0; round < 12; round += 1) {
      await prepare(visit);
      const fixed = await fixedWorkOf(() => blank.evaluate(fixedWork));
      const work = await actionWorkOf(() => act(visit));
      if (round > 0) rounds.push({ work, ratio: work / fixed });
    }
    const milliseconds = Math.round(median(rounds.map(({ work }) => work)));
    report(
      `${name}, ${milliseconds} ms of work against a fixed piece`,
      median(rounds.map(({ ratio }) => ratio)),
      maxRelativeCost,
      ' ×',
    );
    await page.context().close();
  }
  await blank.context().close();
}

/** What browsers' own tools call fast 4G, with a processor four times slower. */
async function slowDown(page) {
  const session = await page.context().newCDPSession(page);
  await session.send('Network.enable');
  const connection = {
    offline: false,
    latency: 165,
    downloadThroughput: 1_012_500,
    uploadThroughput: 168_750,
  };
  await session.send('Network.emulateNetworkConditions', connection);
  await session.send('Emulation.setCPUThrottlingRate', { rate: 4 });
}

/**
 * How long each application of an administrator's takes until its contents stand, and the first
 * record in it: first, and when it is opened again.
 */
async function measureOpenings() {
  const page = await newPage();
  await page.goto(portal.address);
  await signIn(page);
  await tilesStand(page);
  await slowDown(page);
  const navigation = page.getByRole('navigation');
  const shown = await navigation.getByRole('link').allInnerTexts();
  // The classic portal's pages stay out of sight for a while, however fast they are; the
  // dashboard's lower tiles wait for somebody to come.
  const names = shown.filter((name) => name.trim() && !/\n|^(Classic|Dashboard)/.test(name));
  /** By the page's own clock: from the press until nothing has been on its way for a moment. */
  const timeOf = (pressed, where) =>
    pressed.evaluate(
      (element, [place, busy]) =>
        new Promise((resolve) => {
          const start = performance.now();
          let still = 0;
          const look = () => {
            const found = document.querySelector(place);
            const isBusy = !found?.textContent.trim() || found.querySelector(busy);
            if (isBusy) still = 0;
            else still ||= performance.now();
            if (still && performance.now() - still > 200) resolve(still - start);
            // Some records open on the stage.
            else if (performance.now() - start > (found ? 30_000 : 5000)) resolve(undefined);
            else requestAnimationFrame(look);
          };
          element.click();
          setTimeout(look, 50);
        }),
      [where, ':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])'],
    );
  const rows = [];
  for (const round of ['first', 'again'])
    for (const name of names) {
      const took = await timeOf(
        navigation.getByRole('link', { name, exact: true }),
        '#appContainer',
      );
      const row =
        rows.find((one) => one.name === name) ??
        rows[rows.push({ name, application: {}, drawer: {} }) - 1];
      row.application[round] = took;
      const record = page.locator('.qel-list [data-index="0"] .qel-list-open:visible').first();
      if ((await record.count()) === 0) continue;
      const opened = await timeOf(record, '.qel-drawer');
      if (opened !== undefined) row.drawer[round] = opened;
      for (let at = 0; at < 3 && (await page.locator('.qel-drawer:visible').count()) > 0; at += 1) {
        await page.keyboard.press('Escape');
        await page.waitForTimeout(400);
      }
    }
  const written = (time) => `${time === undefined ? '–' : Math.round(time)}`.padStart(7);
  console.log(`${''.padEnd(32)}contents: first   again    a record: first   again`);
  for (const { name, application, drawer } of rows)
    console.log(
      `${name.padEnd(32)}${written(application.first).padStart(15)} ${written(application.again)} ${written(drawer.first).padStart(18)} ${written(drawer.again)}`,
    );
  for (const kind of ['application', 'drawer'])
    for (const round of ['first', 'again']) {
      const times = rows.flatMap((row) => row[kind][round] ?? []);
      const slowest = rows.toSorted(
        (one, other) => (other[kind][round] ?? 0) - (one[kind][round] ?? 0),
      )[0];
      report(
        `The slowest ${kind}, opened ${round} (${slowest.name}), against the median`,
        slowest[kind][round] / median(times),
        2,
        ' ×',
      );
    }
  await page.context().close();
}

/**
 * What a page has asked for by a moment of its own clock: how much has come, and how many requests
 * had to wait for one another.
 */
const askedBy = (page, moment) =>
  page.evaluate((end) => {
    const entries = [
      ...performance.getEntriesByType('navigation'),
      ...performance.getEntriesByType('resource'),
    ];
    const asked = entries.filter(
      ({ responseEnd, transferSize }) => transferSize > 0 && responseEnd > 0 && responseEnd < end,
    );
    const depths = new Map();
    for (const one of asked.toSorted((first, second) => first.responseEnd - second.responseEnd)) {
      const before = asked
        .filter(({ responseEnd }) => responseEnd <= one.startTime)
        .map((other) => depths.get(other));
      depths.set(one, 1 + Math.max(0, ...before));
    }
    return {
      depth: Math.max(...depths.values()),
      kilobytes: asked.reduce((sum, { transferSize }) => sum + transferSize, 0) / 1000,
    };
  }, moment);

/**
 * From a fresh visit until the heading is painted, by the page's own clock: asking from outside
 * sees only steps of 50 to 100 ms.
 */
async function measureStart() {
  const bareRoot = join(root, 'scripts/bare');
  const outDir = `${root}node_modules/.cache/bare`;
  await build({
    root: bareRoot,
    configFile: false,
    logLevel: 'silent',
    build: { outDir, emptyOutDir: true },
  });
  // Its scripts are kept by the browser, as the portal's are.
  const keep = {
    name: 'keep',
    configurePreviewServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        if (request.url.startsWith('/assets/'))
          response.setHeader('cache-control', 'public, max-age=31536000, immutable');
        next();
      });
    },
  };
  const bare = await serve({
    root: bareRoot,
    configFile: false,
    plugins: [keep],
    build: { outDir },
  });

  const page = await newPage();
  await page.addInitScript(() => {
    const watch = new MutationObserver(() => {
      if (
        ![...document.querySelectorAll('h1')].some(({ textContent }) =>
          /Nora|Ready/.test(textContent),
        )
      )
        return;
      watch.disconnect();
      // The next frame begins once this one is painted.
      requestAnimationFrame(() =>
        requestAnimationFrame(() => console.debug(`painted ${performance.now()}`)),
      );
      const stand = () => {
        const tiles = Array.from(document.querySelectorAll('.qel-tile')).filter(
          (tile) => tile.getBoundingClientRect().top < innerHeight,
        );
        if (tiles.length > 0 && tiles.every((tile) => tile.ariaBusy !== 'true'))
          console.debug(`standing ${performance.now()}`);
        else requestAnimationFrame(stand);
      };
      stand();
    });
    watch.observe(document, { childList: true, subtree: true, characterData: true });
  });
  await page.goto(portal.address);
  await signIn(page);
  const workOnPage = await workOf(page);
  const told = async (word) =>
    Number(
      (await page.waitForEvent('console', (message) => message.text().startsWith(word)))
        .text()
        .split(' ')[1],
    );
  const visit = async (address, hasTiles) => {
    await page.goto('about:blank');
    const [painted, standing] = [told('painted'), hasTiles ? told('standing') : undefined];
    const work = await workOnPage(async () => {
      await page.goto(address, { waitUntil: 'commit' });
      await painted;
    });
    const asked = await askedBy(page, await painted);
    return { painted: await painted, standing: await standing, work, ...asked };
  };
  /** Not the first time, when the browser has yet to keep the scripts. */
  const measure = async (rounds, ...visits) => {
    const all = visits.map(() => []);
    for (let round = 0; round <= rounds; round += 1)
      for (const [at, [address, hasTiles]] of visits.entries())
        all[at].push(await visit(address, hasTiles));
    return all.map(
      ([, ...later]) =>
        (name) =>
          median(later.map((one) => one[name])),
    );
  };
  const [plainly, ours] = [
    [bare.address, false],
    [portal.address, true],
  ];

  const [plain, own] = await measure(21, plainly, ours);
  const against = (name) => own(name) / plain('painted');
  report(
    `Time to the dashboard’s heading here, ${Math.round(own('painted'))} ms against a bare React page`,
    against('painted'),
    4,
    ' ×',
  );
  report(
    `Time until its tiles stand here, ${Math.round(own('standing'))} ms against the same`,
    against('standing'),
    12,
    ' ×',
  );

  // On a slow connection the machine's mood decides on the time itself: here stands what the portal
  // makes of it.
  await slowDown(page);
  const fixed = [];
  for (let round = 0; round < 9; round += 1)
    fixed.push(await workOnPage(() => page.evaluate(fixedWork)));
  const [phone] = await measure(9, ours);
  const when = 'until the dashboard’s heading on a phone';
  report(`Requests after one another ${when}`, phone('depth'), 4);
  report(`What comes ${when}`, phone('kilobytes'), 30, ' KB');
  report(
    `Work ${when}, ${Math.round(phone('work'))} ms against a fixed piece`,
    phone('work') / median(fixed),
    1.5,
    ' ×',
  );
  await bare.close();
}

if (!folder) await measureSizes();
if (!onlySizes) for (const area of areas) await measureActions(area);
if (!folder) await measureMemory();
if (!folder && !onlySizes) {
  await measureStart();
  await measureOpenings();
}

await browser.close();
await portal.close();
process.exit(held ? 0 : 1);

// Builds the portal and measures it in a real browser. Fails if a value is above its limit.
//
// npm run bench               measures everything
// npm run bench -- --sizes    only values that don't depend on the speed of the machine
// npm run bench apps/tasks    only the actions in the `bench.ts` of this folder
import { existsSync, readdirSync } from 'node:fs';
import { join, relative } from 'node:path';
import { gzipSync } from 'node:zlib';
import { buildPortal, ensureChromium, ensurePackages, root } from './ready.mjs';

const onlySizes = process.argv.includes('--sizes');
const folder = process.argv.slice(2).find((word) => !word.startsWith('-'));
const areas = folder
  ? [relative(root, folder)]
  : readdirSync(join(root, 'apps')).map((name) => `apps/${name}`);

// The time zone of most sample companies, so that the browser always has the same date as they do.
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

let areLimitsKept = true;
function report(name, value, limit, unit = '') {
  const isWithinLimit = value <= limit;
  if (!isWithinLimit) areLimitsKept = false;
  const mark = isWithinLimit ? '✓' : '✗';
  const rounded = Number(value.toFixed(2));
  console.log(`${mark} ${name}: ${rounded}${unit} (at most ${limit}${unit})`);
}
const sumOf = (values) => values.reduce((sum, value) => sum + value, 0);
const median = (values) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)];

/** Opens a page with its own sandbox. */
async function newPage(inBrowser = browser) {
  const context = await inBrowser.newContext({ viewport: { width: 1440, height: 900 } });
  return context.newPage();
}
async function signIn(page, username = 'admin') {
  await page.locator('#username').fill(username);
  await page.locator('#password').fill('sandbox');
  await page.locator('form zrt-button').click();
  await page.getByRole('navigation').getByRole('link').first().waitFor();
}
async function open(page, application, heading = application) {
  await page.getByRole('navigation').getByText(application, { exact: true }).click();
  // Searching by the role would take longer than drawing the heading.
  await page.locator('h1', { hasText: heading }).waitFor();
}

/** Waits for the tiles on the screen. The others load when the user scrolls to them. */
async function waitForVisibleTiles(page) {
  await page.locator('.qel-tile:visible').first().waitFor();
  await page.waitForFunction(() =>
    Array.from(document.querySelectorAll('.qel-tile[aria-busy=true]')).every(
      (tile) => tile.getBoundingClientRect().top > innerHeight,
    ),
  );
}

/**
 * Records the scripts that a page loads. `kilobytes` returns the compressed size of those that were
 * requested before `end`.
 */
function recordScripts(page) {
  const scripts = [];
  page.on('response', (answer) => {
    if (answer.request().resourceType() !== 'script') return;
    const bytes = answer.body().then(
      (body) => gzipSync(body).length,
      () => 0,
    );
    scripts.push({ requestedAt: answer.request().timing().startTime, bytes });
  });
  return {
    async kilobytes(end = Date.now()) {
      const requested = scripts.filter(({ requestedAt }) => requestedAt < end);
      const sizes = await Promise.all(requested.map(({ bytes }) => bytes));
      return sumOf(sizes) / 1000;
    },
    count: () => scripts.length,
  };
}

async function measureSizes() {
  const employeePage = await newPage();
  const employeeScripts = recordScripts(employeePage);
  await employeePage.goto(portal.address);
  await signIn(employeePage, 'employee');
  await waitForVisibleTiles(employeePage);
  const employeeSize = await employeeScripts.kilobytes();
  report('Scripts until an employee sees all tiles', employeeSize, 500, ' KB');
  await employeePage.context().close();

  const page = await newPage();
  const scripts = recordScripts(page);
  // Prevents the page from loading more scripts while the sign-in form waits for the user.
  await page.addInitScript(() => {
    globalThis.requestIdleCallback = () => 0;
  });
  await page.goto(portal.address);
  await page.locator('#username').waitFor();
  report('Scripts before the sign-in can be used', await scripts.kilobytes(), 120, ' KB');

  // When the dashboard has its heading, the frame around it can be used.
  const frameDrawnAt = page.evaluate(
    () =>
      new Promise((resolve) => {
        const checkHeading = () => {
          if (document.querySelector('.dashboard h1')) resolve(Date.now());
        };
        new MutationObserver(checkHeading).observe(document.body, {
          childList: true,
          subtree: true,
        });
      }),
  );
  await signIn(page);
  const frameSize = await scripts.kilobytes(await frameDrawnAt);
  report('Scripts before the frame can be used', frameSize, 250, ' KB');
  await waitForVisibleTiles(page);
  const dashboardSize = await scripts.kilobytes();
  report('Scripts until an administrator sees all tiles', dashboardSize, 750, ' KB');

  // Scrolls to all tiles, as they only load then.
  await page.evaluate(async () => {
    let loadingTile = document.querySelector('.qel-tile[aria-busy=true]');
    while (loadingTile) {
      loadingTile.scrollIntoView();
      await new Promise((resolve) => setTimeout(resolve, 50));
      loadingTile = document.querySelector('.qel-tile[aria-busy=true]');
    }
  });
  // Waits until the page no longer loads scripts that have nothing to do with Tasks, such as the
  // manifests of other areas.
  let countBefore;
  do {
    countBefore = scripts.count();
    await page.waitForTimeout(1500);
  } while (scripts.count() !== countBefore);
  await open(page, 'Tasks');
  report('Scripts when an application first opens', scripts.count() - countBefore, 20);
  await page.context().close();
}

async function measureMemory() {
  // This browser doesn't optimize scripts. Optimized code would use more and more memory, which
  // would look like a leak.
  const slowBrowser = await chromium.launch({
    executablePath,
    args: ['--js-flags=--no-opt --no-maglev --no-sparkplug'],
  });
  const page = await newPage(slowBrowser);
  await page.goto(portal.address);
  await signIn(page);
  const session = await page.context().newCDPSession(page);
  const memoryAfter = async (rounds) => {
    for (let round = 0; round < rounds; round += 1) {
      await open(page, 'Dashboard', /Nora/);
      await open(page, 'Tasks');
    }
    await session.send('HeapProfiler.collectGarbage');
    const { usedSize } = await session.send('Runtime.getHeapUsage');
    return usedSize;
  };
  const earlyMemory = await memoryAfter(3);
  const lateMemory = await memoryAfter(23);
  report('Memory after fifty switches, against after five', lateMemory / earlyMemory, 1.1, ' ×');
  await slowBrowser.close();
}

/**
 * Work that is always the same. Other work in the same run is compared with it, so that the speed of
 * the machine doesn't matter.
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

/**
 * Returns a function that measures an action: how long the page's main thread works, in
 * milliseconds.
 */
async function workMeter(page) {
  const session = await page.context().newCDPSession(page);
  await session.send('Performance.enable');
  const totalWork = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'TaskDuration').value * 1000;
  };
  return async (act) => {
    const workBefore = await totalWork();
    await act();
    // Waits until the page has drawn the result.
    await page.evaluate(
      () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve))),
    );
    return (await totalWork()) - workBefore;
  };
}

async function measureActions(area) {
  const file = join(root, area, 'bench.ts');
  if (!existsSync(file)) return;
  const { module } = await runnerImport(file);
  const blankPage = await newPage();
  const measureOnBlankPage = await workMeter(blankPage);
  for (const { name, username, prepare, act, maxRelativeCost } of module.actions) {
    const page = await newPage();
    await page.goto(portal.address);
    await signIn(page, username);
    const visit = { page, open: (...application) => open(page, ...application) };
    const measure = await workMeter(page);
    const milliseconds = [];
    const relativeCosts = [];
    for (let round = 0; round < 12; round += 1) {
      await prepare(visit);
      const costOfFixedWork = await measureOnBlankPage(() => blankPage.evaluate(fixedWork));
      const cost = await measure(() => act(visit));
      // The first round doesn't count, as the code of the action has to be loaded.
      if (round === 0) continue;
      milliseconds.push(cost);
      relativeCosts.push(cost / costOfFixedWork);
    }
    report(
      `${name}: ${Math.round(median(milliseconds))} ms of work, against fixed work`,
      median(relativeCosts),
      maxRelativeCost,
      ' ×',
    );
    await page.context().close();
  }
  await blankPage.context().close();
}

/** Simulates the connection that browsers call "Fast 4G", and a processor four times slower. */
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
 * Clicks an element, and returns how long it takes until a part of the page has loaded, in
 * milliseconds. Returns `undefined` if this part doesn't appear. The page's own clock is used.
 */
const loadingTimeOf = (clicked, partSelector) =>
  clicked.evaluate(
    (element, { part, busy }) =>
      new Promise((resolve) => {
        const start = performance.now();
        /** Since when the part has been loaded. 0 while it is loading. */
        let loadedAt = 0;
        const check = () => {
          const now = performance.now();
          const found = document.querySelector(part);
          const isLoading = !found?.textContent.trim() || found.querySelector(busy);
          if (isLoading) loadedAt = 0;
          else loadedAt ||= now;
          // Some records open on the stage, so that no drawer appears.
          const longestWait = found ? 30_000 : 5000;
          // It may start to load again, so it has to stay loaded for a moment.
          if (loadedAt && now - loadedAt > 200) resolve(loadedAt - start);
          else if (now - start > longestWait) resolve(undefined);
          else requestAnimationFrame(check);
        };
        element.click();
        setTimeout(check, 50);
      }),
    {
      part: partSelector,
      busy: ':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])',
    },
  );

async function closeDrawers(page) {
  const drawers = page.locator('.qel-drawer:visible');
  for (let attempt = 0; attempt < 3 && (await drawers.count()) > 0; attempt += 1) {
    await page.keyboard.press('Escape');
    await page.waitForTimeout(400);
  }
}

/**
 * Measures how long an administrator waits for each application, and for the first record in it:
 * when it is opened for the first time, and when it is opened again.
 */
async function measureOpenings() {
  const page = await newPage();
  await page.goto(portal.address);
  await signIn(page);
  await waitForVisibleTiles(page);
  await slowDown(page);
  const navigation = page.getByRole('navigation');
  const linkNames = await navigation.getByRole('link').allInnerTexts();
  // Pages of the classic portal are always hidden for a while, and the lower tiles of the dashboard
  // only load when the user scrolls to them.
  const names = linkNames.filter((name) => name.trim() && !/\n|^(Classic|Dashboard)/.test(name));
  const rows = names.map((name) => ({ name, application: {}, drawer: {} }));
  for (const round of ['first', 'again'])
    for (const { name, application, drawer } of rows) {
      const link = navigation.getByRole('link', { name, exact: true });
      application[round] = await loadingTimeOf(link, '#appContainer');
      const record = page.locator('.qel-list [data-index="0"] .qel-list-open:visible').first();
      if ((await record.count()) === 0) continue;
      drawer[round] = await loadingTimeOf(record, '.qel-drawer');
      await closeDrawers(page);
    }

  const cell = (time, width) => `${time === undefined ? '–' : Math.round(time)}`.padStart(width);
  console.log(`${''.padEnd(32)}application: first   again   record: first   again`);
  for (const { name, application, drawer } of rows)
    console.log(
      name.padEnd(32) +
        cell(application.first, 18) +
        cell(application.again, 8) +
        cell(drawer.first, 16) +
        cell(drawer.again, 8),
    );
  for (const kind of ['application', 'drawer'])
    for (const round of ['first', 'again']) {
      const measured = rows.filter((row) => row[kind][round] !== undefined);
      const times = measured.map((row) => row[kind][round]);
      const slowestTime = Math.max(...times);
      const slowest = measured.find((row) => row[kind][round] === slowestTime);
      report(
        `The slowest ${kind}, opened ${round} (${slowest.name}), against the median`,
        slowestTime / median(times),
        2,
        ' ×',
      );
    }
  await page.context().close();
}

/**
 * Returns what a page has loaded until a time of its own clock: the size, and the length of the
 * longest chain of requests that had to wait for one another.
 */
const loadedUntil = (page, time) =>
  page.evaluate((end) => {
    const entries = [
      ...performance.getEntriesByType('navigation'),
      ...performance.getEntriesByType('resource'),
    ];
    const loaded = entries
      .filter(
        ({ responseEnd, transferSize }) => transferSize > 0 && responseEnd > 0 && responseEnd < end,
      )
      .toSorted((one, other) => one.responseEnd - other.responseEnd);
    /** The length of the chain that ends with this request. */
    const chainLengths = new Map();
    for (const entry of loaded) {
      const earlier = loaded.filter(({ responseEnd }) => responseEnd <= entry.startTime);
      const earlierLengths = earlier.map((one) => chainLengths.get(one));
      chainLengths.set(entry, 1 + Math.max(0, ...earlierLengths));
    }
    const bytes = loaded.reduce((sum, { transferSize }) => sum + transferSize, 0);
    return { longestChain: Math.max(...chainLengths.values()), kilobytes: bytes / 1000 };
  }, time);

/**
 * Measures the start of the portal until the heading and the tiles are drawn. The page's own clock
 * is used, as Playwright only notices changes every 50 to 100 ms.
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
  // The browser caches the scripts of this page, as it does with those of the portal.
  const cacheScripts = {
    name: 'cache-scripts',
    configurePreviewServer({ middlewares }) {
      middlewares.use((request, response, next) => {
        if (request.url.startsWith('/assets/'))
          response.setHeader('cache-control', 'public, max-age=31536000, immutable');
        next();
      });
    },
  };
  const barePage = await serve({
    root: bareRoot,
    configFile: false,
    plugins: [cacheScripts],
    build: { outDir },
  });

  const page = await newPage();
  // Each page writes these times to the console.
  await page.addInitScript(() => {
    const observer = new MutationObserver(() => {
      const headings = [...document.querySelectorAll('h1')];
      if (!headings.some(({ textContent }) => /Nora|Ready/.test(textContent))) return;
      observer.disconnect();
      // The second frame begins when the first one, with the heading, is painted.
      requestAnimationFrame(() =>
        requestAnimationFrame(() => console.debug(`heading ${performance.now()}`)),
      );
      const checkTiles = () => {
        const visibleTiles = [...document.querySelectorAll('.qel-tile')].filter(
          (tile) => tile.getBoundingClientRect().top < innerHeight,
        );
        const areLoaded =
          visibleTiles.length > 0 && visibleTiles.every((tile) => tile.ariaBusy !== 'true');
        if (areLoaded) console.debug(`tiles ${performance.now()}`);
        else requestAnimationFrame(checkTiles);
      };
      checkTiles();
    });
    observer.observe(document, { childList: true, subtree: true, characterData: true });
  });
  await page.goto(portal.address);
  await signIn(page);
  const measureWork = await workMeter(page);
  /** Waits until the page writes this time to the console. */
  const timeOf = async (name) => {
    const message = await page.waitForEvent('console', (one) => one.text().startsWith(name));
    return Number(message.text().split(' ')[1]);
  };
  const visitBarePage = async () => {
    await page.goto('about:blank');
    const headingTime = timeOf('heading');
    await page.goto(barePage.address, { waitUntil: 'commit' });
    return headingTime;
  };
  const visitPortal = async () => {
    await page.goto('about:blank');
    const headingTime = timeOf('heading');
    const tilesTime = timeOf('tiles');
    const work = await measureWork(async () => {
      await page.goto(portal.address, { waitUntil: 'commit' });
      await headingTime;
    });
    const loaded = await loadedUntil(page, await headingTime);
    return { headingTime: await headingTime, tilesTime: await tilesTime, work, ...loaded };
  };

  // The first visits don't count, as the browser hasn't cached the scripts yet.
  await visitBarePage();
  await visitPortal();
  const bareTimes = [];
  const visits = [];
  for (let round = 0; round < 21; round += 1) {
    bareTimes.push(await visitBarePage());
    visits.push(await visitPortal());
  }
  const bareTime = median(bareTimes);
  const headingTime = median(visits.map((visit) => visit.headingTime));
  const tilesTime = median(visits.map((visit) => visit.tilesTime));
  report(
    `Time until the dashboard’s heading: ${Math.round(headingTime)} ms, against a bare React page`,
    headingTime / bareTime,
    4,
    ' ×',
  );
  report(
    `Time until the dashboard’s tiles: ${Math.round(tilesTime)} ms, against a bare React page`,
    tilesTime / bareTime,
    12,
    ' ×',
  );

  // With a slow connection, times vary too much. So these values are measured, which cause them.
  await slowDown(page);
  const costsOfFixedWork = [];
  for (let round = 0; round < 9; round += 1)
    costsOfFixedWork.push(await measureWork(() => page.evaluate(fixedWork)));
  await visitPortal();
  const phoneVisits = [];
  for (let round = 0; round < 9; round += 1) phoneVisits.push(await visitPortal());
  const when = 'until the dashboard’s heading on a phone';
  const longestChain = median(phoneVisits.map((visit) => visit.longestChain));
  report(`Requests that wait for one another ${when}`, longestChain, 4);
  const kilobytes = median(phoneVisits.map((visit) => visit.kilobytes));
  report(`Loaded data ${when}`, kilobytes, 30, ' KB');
  const work = median(phoneVisits.map((visit) => visit.work));
  report(
    `Work ${when}: ${Math.round(work)} ms, against fixed work`,
    work / median(costsOfFixedWork),
    1.5,
    ' ×',
  );
  await barePage.close();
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
process.exit(areLimitsKept ? 0 : 1);

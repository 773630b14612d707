// Takes random walks through the built portal while its services fail at random. Then compares the
// messages on the pages with what the sandbox has stored.
//
//   PORT=4500 npx vite preview                                    (serves the built portal)
//   node journeys/walker.mjs http://localhost:4500 1-200 4 [folder] [area]
//
// The arguments are the seeds, the number of walks at the same time, and a folder for logs and
// pictures. Each seed belongs to one of the areas in `walker/areas.mjs`. If an area is given, the
// seeds of the others are skipped.
//
// Prints a line for each fault, and exits with 1 if there are any. The same seed leads to the same
// steps, as far as the speed of the machine allows.
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { runnerImport } from 'vite';
import { findChromium, root } from '../scripts/ready.mjs';
import { areas } from './walker/areas.mjs';
import { pause } from './walker/page.mjs';
import { areaOf, Walk } from './walker/walk.mjs';

const [address = 'http://localhost:4200', range = '1-20', parallel = '4', ...words] =
  process.argv.slice(2);
const [first, last = first] = range.split('-').map(Number);
const onlyArea = words.find((word) => word in areas);
const folder = words.find((word) => word !== onlyArea);
/** In milliseconds. */
const longestWalk = 600_000;

const { module: clock } = await runnerImport(join(root, 'scripts/clock.ts'));
const { testStartTime, setClockAhead } = clock;
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-gpu'] });
const totals = {
  walked: 0,
  faulty: 0,
  confirmed: 0,
  notConfirmed: 0,
  typed: 0,
  saved: 0,
  submitted: 0,
  changes: {},
};

async function walk(seed) {
  const context = await browser.newContext({
    baseURL: address,
    viewport: { width: 1440, height: 900 },
    reducedMotion: 'reduce',
    timezoneId: 'America/New_York',
  });
  // Walks always begin at the same time, so that a seed finds the same data on any day.
  await context.addInitScript(setClockAhead, testStartTime - Date.now());
  await context.request.post('/sandbox/clock', { data: { now: testStartTime } });
  const userWalk = new Walk(context, seed, address, totals);
  await userWalk.go();
  await userWalk.leave(folder);
  totals.walked += 1;
  if (userWalk.faults.size > 0) totals.faulty += 1;
}

const seeds = Array.from({ length: last - first + 1 }, (_, index) => first + index);
const remainingSeeds = seeds.filter((seed) => !onlyArea || areaOf(seed) === onlyArea);

async function walkRemainingSeeds() {
  while (remainingSeeds.length > 0) {
    const seed = remainingSeeds.shift();
    const isDone = await Promise.race([walk(seed).then(() => true), pause(longestWalk)]);
    if (isDone) continue;
    console.log(`seed ${seed}: the browser no longer responds`);
    totals.faulty += 1;
  }
}
await Promise.all(Array.from({ length: Number(parallel) }, walkRemainingSeeds));
await browser.close();

for (const [name, { filledIn, failed }] of Object.entries(totals.changes)) {
  if (filledIn > 0 || failed < 4) continue;
  console.log(`${name}: the form could never be filled in. Have its buttons been renamed?`);
  totals.faulty += 1;
}
console.log(totals);
process.exit(totals.faulty > 0 ? 1 : 0);

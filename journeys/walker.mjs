// Takes random walks through the built portal over services that misbehave, and compares what it
// was told with what the sandbox holds.
//
//   PORT=4500 npx vite preview                                              of the built portal
//   node journeys/walker.mjs http://localhost:4500 1-200 4 [folder] [area]  seeds, how many at a time, and where logs and pictures go
//
// Each seed leads to one of the areas in `walker/areas.mjs`; an area's name leaves out all others.
// Prints a line for each fault, and exits with 1 when there is one. The same seed takes the same
// steps, as far as the machine's speed lets it.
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
const only = words.find((word) => word in areas);
const folder = words.find((word) => word !== only);
const longestWalk = 600_000;

const { testStartTime, setClockAhead } = (await runnerImport(join(root, 'scripts/clock.ts')))
  .module;
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-gpu'] });
const totals = {
  walked: 0,
  faulty: 0,
  told: 0,
  toldOtherwise: 0,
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
  // As all tests do, walks begin on one day, so that a seed finds the same tomorrow.
  await context.addInitScript(setClockAhead, testStartTime - Date.now());
  await context.request.post('/sandbox/clock', { data: { now: testStartTime } });
  const walker = new Walk(context, seed, address, totals);
  await walker.go();
  await walker.leave(folder);
  totals.walked += 1;
  totals.faulty += walker.faults.size > 0 ? 1 : 0;
}

const seeds = Array.from({ length: last - first + 1 }, (_, index) => first + index).filter(
  (seed) => !only || areaOf(seed) === only,
);
async function walkAll() {
  for (let seed = seeds.shift(); seed !== undefined; seed = seeds.shift()) {
    if (await Promise.race([walk(seed).then(() => true), pause(longestWalk)])) continue;
    console.log(`seed ${seed}: the browser no longer answers`);
    totals.faulty += 1;
  }
}
await Promise.all(Array.from({ length: Number(parallel) }, walkAll));
await browser.close();
for (const [name, { cameThrough, gotStuck }] of Object.entries(totals.changes)) {
  if (cameThrough > 0 || gotStuck < 4) continue;
  console.log(`${name}: never came as far as sending it. Are its buttons called otherwise now?`);
  totals.faulty += 1;
}
console.log(totals);
process.exit(totals.faulty > 0 ? 1 : 0);

// Opens each screen over the sandbox again and again, each time with other fields of the answers
// missing or null, and tells what breaks.
//
//   npx vite build --sourcemap && PORT=4500 npx vite preview               the maps tell the places
//   node journeys/gaps.mjs http://localhost:4500 TAA "employee: MY_DOCS"    the words narrow it to some screens
//   node journeys/gaps.mjs http://localhost:4500 frame "admin: TASKS"       tries only what every screen reads
//   node journeys/gaps.mjs http://localhost:4500 "admin: TASKS > Assign"    goes a way that the journeys don't
//
// Exits with 1 when something breaks, or could not be tried. An application takes a minute or more.
import { readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { findChromium, root } from '../scripts/ready.mjs';

const [address = 'http://localhost:4200', ...words] = process.argv.slice(2);
const atOnce = 3;
/** They open all that they may. */
const visitors = ['admin', 'employee', 'supervisor', 'staff'];
const bakery = 'A10071';
/** What people press on each screen, one after the other: `[user, application, ways, company]`. */
const journeys = readFileSync(join(root, 'journeys/src/without-ours.test.ts'), 'utf8');
const ways = new Function(
  `return ${/const applications: .*? = (\[\n.*?\n\]);/s.exec(journeys)[1]}`,
)();

/** An open payroll and one that is done. Their views have addresses of their own. */
const payroll = (view, id) => `PAYROLL_HTML&route=${encodeURIComponent(`payroll:${view}:"${id}"`)}`;
ways.push(
  ['admin', payroll('START_PAYROLL_VIEW', 100713), [], bakery],
  [
    'admin',
    payroll('PAYROLL_ENTRY_VIEW', 100713),
    ['Actions > More options', 'All earnings > Check details', 'Notes: 2'],
    bakery,
  ],
  ['admin', payroll('REVIEW_PAYROLL_VIEW', 100712), ['Choose reports'], bakery],
);

const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-gpu'] });
/** All share it: what a service has handed to one page counts for the others. */
const world = { name: 'sandbox_world', value: crypto.randomUUID(), url: address };

async function signIn(user) {
  const context = await browser.newContext({
    baseURL: address,
    viewport: { width: 1440, height: 3000 },
    reducedMotion: 'reduce',
  });
  await context.addCookies([world]);
  const page = await context.newPage();
  const visit = { page, applications: new Set(), pending: 0, errors: [], asked: new Set() };
  page.on('dialog', (question) => question.accept().catch(() => undefined));
  page.on('popup', (popup) => popup.close().catch(() => undefined));
  page.on('pageerror', ({ name, message, stack }) =>
    visit.errors.push({ text: `${name}: ${message}`, stack, isUnhandled: true }),
  );
  const start = page.waitForResponse(/applicationRemote\/load/);
  await page.goto('/');
  await page.locator('#username').fill(user);
  await page.locator('#password').fill('sandbox');
  await page.locator('#password').press('Enter');
  JSON.parse(await (await start).text(), (_, value) => {
    if (['COMPONENT', 'PAGE_TEMPLATE'].includes(value?.launchType))
      visit.applications.add(value.id);
    return value;
  });
  await page.getByRole('navigation').getByRole('link').first().waitFor();
  // Playwright's own routes would have each look fetch and compile every script anew.
  const network = await context.newCDPSession(page);
  network.on('Fetch.requestPaused', async (asked) => {
    const { requestId, request } = asked;
    // Its errors are read when the screen has been seen: until then the page has to keep them.
    if (visit.screen && request.url.endsWith('/tracked'))
      return network.send('Fetch.failRequest', { requestId, errorReason: 'Failed' });
    if (!visit.screen || request.url.includes('/assets/'))
      return network.send('Fetch.continueRequest', { requestId }).catch(() => undefined);
    visit.pending += 1;
    // Whoever has left the page waits for no answer.
    await answer(network, asked, visit).catch(() =>
      network
        .send('Fetch.failRequest', { requestId, errorReason: 'Failed' })
        .catch(() => undefined),
    );
    visit.pending -= 1;
  });
  await network.send('Fetch.enable', {
    patterns: ['XHR', 'Fetch'].map((resourceType) => ({ resourceType })),
  });
  return visit;
}

/** What a screen has been answered once it is answered again: only the gaps differ. */
async function answer(
  network,
  { requestId, request, responseStatusCode: status, responseHeaders = [] },
  visit,
) {
  const { screen, gaps } = visit;
  const { method, url, postData } = request;
  const key = `${method} ${url} ${postData}`;
  if (status) {
    const isRecord =
      status === 200 &&
      responseHeaders.some(
        ({ name, value }) => /^content-type$/i.test(name) && value.includes('json'),
      );
    if (!isRecord) return network.send('Fetch.continueRequest', { requestId });
    const { body, base64Encoded } = await network.send('Fetch.getResponseBody', { requestId });
    const path = decodeURIComponent(new URL(url).pathname).replace(
      /(?<=\/)(?!v\d+\/)[^/]*(\d{2}|guid-)[^/]*/g,
      '*',
    );
    const text = Buffer.from(body, base64Encoded ? 'base64' : 'utf8').toString();
    screen.answers.set(key, { operation: `${method} ${path}`, text });
  } else if (!screen.answers.has(key))
    return network.send('Fetch.continueRequest', { requestId, interceptResponse: true });

  const { operation, text } = screen.answers.get(key);
  visit.asked.add(operation);
  const json = JSON.parse(text);
  for (const { at, kind } of gaps.filter((gap) => gap.operation === operation)) {
    const record = at.slice(0, -1).reduce((value, name) => value?.[name], json);
    if (record?.[at.at(-1)] === undefined) continue;
    if (kind === 'null') record[at.at(-1)] = null;
    else delete record[at.at(-1)];
  }
  await network.send('Fetch.fulfillRequest', {
    requestId,
    responseCode: 200,
    responseHeaders: [{ name: 'content-type', value: 'application/json' }],
    body: Buffer.from(JSON.stringify(json)).toString('base64'),
  });
}

// ── What a screen shows ──

const textOf = (page) => page.locator('body').innerText();

async function settle(visit, isAsked = async () => false) {
  const { screen, gaps } = visit;
  const start = Date.now();
  // Whoever has seen it whole knows how long it takes.
  const end = start + (gaps.length > 0 ? 5000 + 4 * screen.slowest : 40_000);
  for (let quiet = 0; quiet < 3; await new Promise((resolve) => setTimeout(resolve, 100))) {
    if (await isAsked()) return true;
    if (Date.now() > end) return false;
    const isWaiting = visit.pending > 0 || (await visit.page.evaluate(isBusy).catch(() => true));
    quiet = isWaiting || (await textOf(visit.page)).length < 20 ? 0 : quiet + 1;
  }
  if (gaps.length === 0) screen.slowest = Math.max(screen.slowest, Date.now() - start);
  return true;
}

function isBusy() {
  const busy = document.querySelectorAll(
    ':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])',
  );
  return [...busy].some((one) => one.checkVisibility());
}

/** What stands there, and what the page reports when nobody looks at it any more. */
async function read() {
  const shown = (selector) =>
    [...document.querySelectorAll(selector)].filter((one) => one.checkVisibility());
  const names = shown('[aria-label], input').map(
    (one) => one.getAttribute('aria-label') ?? one.value,
  );
  const batches = [];
  navigator.sendBeacon = (_, batch) => batches.push(batch.text());
  Object.defineProperty(document, 'hidden', { value: true, configurable: true });
  document.dispatchEvent(new Event('visibilitychange'));
  delete document.hidden;
  const results = await Promise.all(batches);
  const records = results.flatMap((batch) => JSON.parse(batch));
  return {
    names,
    isEmpty: shown('.qel-empty-state').length > 0,
    failures: shown('.qel-error-container, [role=alert]:has(.qel-failure-action)').length,
    errors: records
      .filter(({ type, data }) => type === 'error' && data.severity !== 'NONE')
      .map(({ label, data }) => ({ text: `${data.name}: ${label}`, stack: data.stack })),
  };
}

/** A value that isn't there, a text that lacks one, the key of a text that isn't there. */
const odd =
  /\b(undefined|NaN|null|Invalid Date|Infinity)\b|\[object \w+\]|\{\d\}|(?<![\w@./-])[a-z][a-zA-Z]+(\.[a-zA-Z][\w-]*)+(?![\w@/])/;
const files = /\S+\.(com|net|org|gov|example|pdf|csv|png|jpe?g|docx?|xlsx?|txt|html?)\b/g;

/** Screens where somebody waits while another one is put away: they take next to nothing. */
const waitingRooms = ['TASKS', 'MyOffers'];

/**
 * To open it again without a new page takes a fraction of the time. What the page keeps isn't asked
 * for anew.
 */
async function open(visit, { user, application, company }, isAgain) {
  const { page, applications } = visit;
  // Staff search their client: a link that names one is explained by a dialog, which would cover
  // the rest.
  const address = (one) => `/#?app=${one}${user === 'staff' ? '' : `&clients=${company}`}`;
  const other = isAgain && waitingRooms.find((one) => one !== application && applications.has(one));
  if (other) {
    await page.goto(address(other));
    await settle(visit);
  }
  if (!other || !page.url().includes(`app=${other}`)) await page.goto('about:blank');
  await page.goto(address(application));
}

async function look(visit, screen, gaps = [], isAgain = false) {
  const { page } = visit;
  Object.assign(visit, { screen, gaps, errors: [], asked: new Set() });
  await open(visit, screen, isAgain);
  const search = page.getByLabel('Name or number');
  const isAsked = async () => screen.user === 'staff' && (await search.isVisible());
  let isDone = await settle(visit, isAsked);
  if (await isAsked()) {
    await search.fill('juniper');
    await search.press('Enter');
    isDone = await settle(visit);
  }
  let closed;
  for (const step of screen.way) {
    // What follows "…" depends on the day.
    const named = { name: step.replace('…', ''), exact: !step.endsWith('…') };
    const targetIn = (place) => {
      const roles = ['tab', 'button', 'link', 'menuitem', 'treeitem', 'checkbox', 'radio'].map(
        (role) => place.getByRole(role, named),
      );
      return roles.reduce((one, other) => one.or(other)).first();
    };
    // What lies under a drawer may have the same name.
    const above = targetIn(page.locator('.qel-drawer').last());
    const target = (await above.isVisible()) ? above : targetIn(page);
    // It stands there by now, or its name is among what is gone. At first its script may still have
    // to come.
    await target.click({ timeout: gaps.length > 0 ? 2500 : 30_000 }).catch(() => {
      closed = step;
    });
    if (closed) break;
    isDone = await settle(visit);
  }
  const text = await textOf(page);
  const { names, isEmpty, failures, errors } = await page.evaluate(read);
  const lines = [...text.split('\n'), ...names].filter((line) => odd.test(line.replace(files, '')));
  return { text, lines, isEmpty, failures, errors: [...visit.errors, ...errors], isDone, closed };
}

/** What is worse than without gaps. */
function compare(seen, whole) {
  const errors = seen.errors.filter(
    ({ text }) => !whole.errors.some((error) => error.text === text),
  );
  // Any other has been thrown on purpose: the portal has seen that an answer is no good.
  const crash = errors.find(({ text }) => /^(Type|Range|Reference|Syntax|URI)?Error\b/.test(text));
  // A list of nothing says so.
  const isGone = !seen.closed && !seen.isEmpty && seen.text.length < whole.text.length / 2;
  const line = seen.lines
    .find((one) => !whole.lines.includes(one))
    ?.trim()
    .slice(0, 90);
  const harm = [
    line && `“${line}”`,
    isGone && 'the screen is gone',
    whole.isDone && !seen.isDone && 'stays busy',
    seen.failures > whole.failures && 'a failure in its place',
  ].find(Boolean);
  return {
    harm,
    error: crash ?? errors[0],
    crash,
    isFailure: isGone || seen.failures > whole.failures,
    closed: seen.closed,
  };
}

/** By it one knows what the rest is about. */
const isKey = ({ path }) => /(id|guid|caid|key|token|pk)$/i.test(path);

/** Whether nobody could do better without this one field. */
function isFair({ harm, crash, isFailure }, gap, screen) {
  const { isInList } = gap;
  if (harm && !isFailure) return false;
  // What stands alone may fail on purpose, or where nobody could know what it is; of a list one row
  // may be left out. Whoever opens a row that has no id finds nothing there.
  if (isFailure)
    return isInList ? !crash && isKey(gap) && screen.way.length > 0 : !crash || isKey(gap);
  return !crash || (isInList && !crash.isUnhandled);
}

// ── Gaps ──

/** Every field of an answer: of a list those of the first rows, since they are in sight. */
function* fieldsOf(value, at = [], path = '', isInList = false) {
  // A day travels as a record, which is whole or not there.
  if (typeof value !== 'object' || value === null || ('year' in value && 'month' in value)) return;
  const isList = Array.isArray(value);
  // Remote objects have their fields in a list.
  const fields = value.attrs?.every?.(({ name }) => name)
    ? value.attrs.map(({ name, value: own }, index) => [name, own, ['attrs', `${index}`, 'value']])
    : Object.entries(value).map(([name, own]) => [name, own, [name]]);
  for (const [name, own, steps] of isList ? fields.slice(0, 12) : fields) {
    if (own === null) continue;
    // A record by ids is a list, too.
    const isRow = isList || /\d\d|^\d|^\W/.test(name);
    const here = {
      at: [...at, ...steps],
      path: isRow ? `${path}[]` : `${path}.${name}`,
      isInList: isInList || isRow,
    };
    // An answer that lacks its content is none, but null may stand for a list of nothing.
    const kinds =
      isRow || (at.length === 0 && typeof own === 'object') ? ['null'] : ['missing', 'null'];
    // Where the only row is null, nothing stands beside it that could still be shown.
    const isAlone = isList && value.length === 1;
    yield { ...here, ...(isAlone && { isInList }), record: at, kinds, own };
    yield* fieldsOf(own, here.at, here.path, here.isInList);
  }
}

/** What every screen reads. */
const frame = /\/(landing_remote|htmlregistry\.json|inappcommunication-rem)(\/|$)/;
const tried = new Set();
/** What no screen before has tried, as much at once as doesn't hide one another. */
function roundsOf(screen) {
  const gaps = new Map();
  for (const { operation, text } of screen.answers.values()) {
    if (words.length > 0 && frame.test(operation) !== words.includes('frame')) continue;
    for (const { kinds, own, ...place } of fieldsOf(JSON.parse(text))) {
      // Without its key or a part a record may be left out, with all that is in it; without a name
      // in it the way ends.
      const mayHide =
        typeof own === 'object' ||
        isKey(place) ||
        (`${own}`.length > 1 && screen.way.join().includes(own));
      for (const kind of kinds) {
        const id = `${operation} ${place.path.replace(/^\./, '')}, ${kind}`;
        if (tried.has(id)) continue;
        const line = [operation, ...place.at, ''].join('\n');
        const record = [operation, ...place.record, ''].join('\n');
        gaps.set(id, [
          ...(gaps.get(id) ?? []),
          { ...place, id, operation, kind, line, record, mayHide },
        ]);
      }
    }
  }
  const rounds = [];
  for (const [id, all] of gaps) {
    tried.add(id);
    const mayHide = all.every((place) => place.mayHide);
    const places = all.filter((place) => place.mayHide === mayHide);
    const isFree = (round) => (place) =>
      screen.askedAgain.has(round[0].operation) === screen.askedAgain.has(place.operation) &&
      (mayHide
        ? round.length < 6 &&
          !round.some(
            ({ record }) => record.startsWith(place.record) || place.record.startsWith(record),
          )
        : round.filter(({ record }) => record === place.record).length <
            (place.isInList ? 3 : 12) &&
          !round.some(({ line }) => line.startsWith(place.line) || place.line.startsWith(line)));
    const round = rounds.find((one) => one[0].mayHide === mayHide && places.some(isFree(one)));
    if (round) round.push(places.find(isFree(round)));
    else rounds.push([places[0]]);
  }
  return rounds.map((gaps) => ({ screen, gaps }));
}

/** What is only reported, on purpose, is fair for each of them. */
const isWhole = ({ harm, crash, closed }) => !harm && !crash && !closed;
const findings = [];
/** Finds out, half by half, which of the gaps do harm. */
async function search(visit, screen, gaps) {
  const isAgain = gaps.every(({ operation }) => screen.askedAgain.has(operation));
  let found = compare(await look(visit, screen, gaps, isAgain), screen.whole);
  // A busy machine is no fault of the portal's.
  if (gaps.length === 1 && !isWhole(found))
    found = compare(await look(visit, screen, gaps), screen.whole);
  if (isWhole(found)) return;
  if (gaps.length > 1) {
    await search(visit, screen, gaps.slice(0, gaps.length / 2));
    await search(visit, screen, gaps.slice(gaps.length / 2));
  } else if (!isFair(found, gaps[0], screen)) {
    findings.push({
      ...found,
      what: `${gaps[0].id}: ${found.harm ?? 'only in the log'} (${screen.name})`,
    });
    tell(findings.at(-1).what);
  }
}

// ── The run ──

const tell = (text) => console.error(`${Math.round(performance.now() / 1000)} s: ${text}`);
const visits = Array.from({ length: atOnce }, () => new Map());
/** Nobody has seen how these look. */
let missed = 0;
async function each(all, work) {
  const left = [...all];
  const next = async (own) => {
    for (let one = left.shift(); one; one = left.shift()) {
      const { user, name } = one.screen;
      if (!own.has(user)) own.set(user, await signIn(user));
      await work(own.get(user), one).catch((error) => {
        missed += 1;
        tell(`${name}: ${error.message.split('\n')[0]}`);
      });
      if (left.length % 100 === 99) tell(`${left.length} to go, ${findings.length} found`);
    }
  };
  await Promise.all(visits.map(next));
}

const screens = [];
const add = (user, application, way = '', company = bakery) => {
  const name = `${user}: ${[application, way].filter(Boolean).join(' > ')}`;
  if (words.length > 0 && !words.some((word) => name.includes(word))) return;
  screens.push({
    name,
    user,
    application,
    company,
    way: way.split(' > ').filter(Boolean),
    answers: new Map(),
    slowest: 0,
  });
};
for (const user of visitors) {
  visits[0].set(user, await signIn(user));
  for (const application of visits[0].get(user).applications) add(user, application);
}
for (const [user, application, some, company] of ways)
  for (const way of company || !visitors.includes(user) ? ['', ...some] : some)
    add(user, application, way, company);
for (const word of words) {
  const [, user, application, way] = /^(\w+): (\S+) > (.+)/.exec(word) ?? [];
  if (user && !screens.some(({ name }) => name.includes(word))) add(user, application, way);
}

await each(
  screens.map((screen) => ({ screen })),
  async (visit, { screen }) => {
    screen.whole = await look(visit, screen);
    if (screen.whole.closed) {
      const { closed } = screen.whole;
      delete screen.whole;
      throw new Error(`there is no “${closed}”`);
    }
    const again = await look(visit, screen, [], true);
    screen.askedAgain = isWhole(compare(again, screen.whole)) ? visit.asked : new Set();
  },
);
// What many screens read is tried on the smallest.
const bySize = screens
  .filter(({ whole }) => whole)
  .sort((one, other) => one.answers.size - other.answers.size);
const rounds = bySize.flatMap(roundsOf);
tell(`${screens.length} screens, ${tried.size} gaps in ${rounds.length} rounds`);
await each(rounds, (visit, { screen, gaps }) => search(visit, screen, gaps));
await browser.close();

// ── What it tells ──

const maps = new Map();
async function placesIn(stack = '') {
  const places = Array.from(
    stack.matchAll(/(http:\/\/[^\s()]+):(\d+):(\d+)/g),
    async ([, url, line, column]) => {
      if (!maps.has(url))
        maps.set(
          url,
          fetch(`${url}.map`).then(async (answer) => new SourceMap(await answer.json())),
        );
      const map = await maps.get(url).catch(() => undefined);
      const { originalSource: file = url, originalLine = line - 1 } =
        map?.findEntry(line - 1, column - 1) ?? {};
      return `${file.replace(/^(\.\.\/)+/, '')}:${originalLine + 1}`;
    },
  );
  return [...new Set(await Promise.all(places))]
    .filter((place) => !place.includes('node_modules'))
    .slice(0, 3);
}

const causes = new Map();
for (const { error, harm, what } of findings) {
  const cause = [
    error?.text ?? (harm.startsWith('“') ? 'can be read' : 'nothing is logged'),
    ...(await placesIn(error?.stack)),
  ].join('\n  ');
  causes.set(cause, [...(causes.get(cause) ?? []), what]);
}
for (const [cause, fields] of causes) console.log(`\n${[cause, ...fields].join('\n  ')}`);
tell(`${findings.length} gaps do harm, from ${causes.size} causes; ${missed} looks have failed`);
process.exitCode = findings.length + missed > 0 ? 1 : 0;

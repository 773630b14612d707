// Opens each screen over the sandbox many times. Each time, other fields are missing or null in the
// responses of the services. Reports the missing fields that break a screen.
//
//   npx vite build --sourcemap && PORT=4500 npx vite preview    (the report needs the source maps)
//   node journeys/gaps.mjs http://localhost:4500                           (all screens)
//   node journeys/gaps.mjs http://localhost:4500 TAA "employee: MY_DOCS"   (only these screens)
//   node journeys/gaps.mjs http://localhost:4500 "admin: TASKS > Assign"   (presses these buttons)
//   node journeys/gaps.mjs http://localhost:4500 frame "admin: TASKS"      (only shared responses)
//
// Exits with 1 if something breaks, or if a screen could not be opened. Each application takes a
// minute or more.
import { readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { findChromium, root } from '../scripts/ready.mjs';

const [address = 'http://localhost:4200', ...words] = process.argv.slice(2);
const browserCount = 3;
/** For these users, all their applications are opened. */
const usernames = ['admin', 'employee', 'supervisor', 'staff'];
const defaultCaid = 'A10071';

/**
 * The applications that the journeys open: `[username, application, paths, caid]`. A path is a list
 * of buttons and links that are pressed one after the other, such as "Overview > Edit".
 */
const journeys = readFileSync(join(root, 'journeys/src/without-ours.test.ts'), 'utf8');
const [, applicationList] = /const applications: .*? = (\[\n.*?\n\]);/s.exec(journeys);
const applications = new Function(`return ${applicationList}`)();

/** The address of a payroll view. The journeys don't open these. */
const payrollView = (view, payrollId) =>
  `PAYROLL_HTML&route=${encodeURIComponent(`payroll:${view}:"${payrollId}"`)}`;
const payEntryPaths = ['Actions > More options', 'All earnings > Check details', 'Notes: 2'];
applications.push(
  ['admin', payrollView('START_PAYROLL_VIEW', 100713), [], defaultCaid],
  ['admin', payrollView('PAYROLL_ENTRY_VIEW', 100713), payEntryPaths, defaultCaid],
  ['admin', payrollView('REVIEW_PAYROLL_VIEW', 100712), ['Choose reports'], defaultCaid],
);

const log = (text) => console.error(`${Math.round(performance.now() / 1000)} s: ${text}`);

// ── Browsers ──

const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-gpu'] });
/** All browsers use the same data, as a response that one has received is used in the others. */
const worldCookie = { name: 'sandbox_world', value: crypto.randomUUID(), url: address };

/**
 * Signs a user in. Returns their browser page with the state of the current test: the `screen`, its
 * `gaps`, the `errors`, and the `requestedOperations`.
 */
async function signIn(username) {
  const context = await browser.newContext({
    baseURL: address,
    viewport: { width: 1440, height: 3000 },
    reducedMotion: 'reduce',
  });
  await context.addCookies([worldCookie]);
  const page = await context.newPage();
  const visit = {
    page,
    applications: new Set(),
    pendingRequests: 0,
    errors: [],
    requestedOperations: new Set(),
  };
  page.on('dialog', (browserDialog) => browserDialog.accept().catch(() => undefined));
  page.on('popup', (popup) => popup.close().catch(() => undefined));
  page.on('pageerror', ({ name, message, stack }) =>
    visit.errors.push({ text: `${name}: ${message}`, stack, isUnhandled: true }),
  );

  const loadResponse = page.waitForResponse(/applicationRemote\/load/);
  await page.goto('/');
  await page.locator('#username').fill(username);
  await page.locator('#password').fill('sandbox');
  await page.locator('#password').press('Enter');
  const userData = await (await loadResponse).text();
  JSON.parse(userData, (_, value) => {
    if (['COMPONENT', 'PAGE_TEMPLATE'].includes(value?.launchType))
      visit.applications.add(value.id);
    return value;
  });
  await page.getByRole('navigation').getByRole('link').first().waitFor();
  await interceptRequests(visit);
  return visit;
}

/**
 * Passes the requests of the page to `answer`. Doesn't use `page.route`, as the browser would then
 * load and compile all scripts again for each screen.
 */
async function interceptRequests(visit) {
  const network = await visit.page.context().newCDPSession(visit.page);
  const fail = (requestId) =>
    network.send('Fetch.failRequest', { requestId, errorReason: 'Failed' });
  const handleRequest = async (event) => {
    const { requestId, request } = event;
    // The page keeps its error records if it can't send them. `readPage` reads them later.
    if (visit.screen && request.url.endsWith('/tracked')) return fail(requestId);
    if (!visit.screen || request.url.includes('/assets/'))
      return network.send('Fetch.continueRequest', { requestId }).catch(() => undefined);
    visit.pendingRequests += 1;
    // This fails if the page has been left meanwhile.
    await answer(network, event, visit).catch(() => fail(requestId).catch(() => undefined));
    visit.pendingRequests -= 1;
  };
  network.on('Fetch.requestPaused', handleRequest);
  await network.send('Fetch.enable', {
    patterns: ['XHR', 'Fetch'].map((resourceType) => ({ resourceType })),
  });
}

/**
 * Answers a request with the response that the screen has received the first time, but with the
 * gaps. For new requests, this is called twice: before the request is sent, and with the response.
 */
async function answer(network, event, visit) {
  const { requestId, request, responseStatusCode, responseHeaders = [] } = event;
  const { responses } = visit.screen;
  const key = `${request.method} ${request.url} ${request.postData}`;
  if (responseStatusCode) {
    const isJson = responseHeaders.some(
      ({ name, value }) => /^content-type$/i.test(name) && value.includes('json'),
    );
    if (responseStatusCode !== 200 || !isJson)
      return network.send('Fetch.continueRequest', { requestId });
    const { body, base64Encoded } = await network.send('Fetch.getResponseBody', { requestId });
    const text = Buffer.from(body, base64Encoded ? 'base64' : 'utf8').toString();
    responses.set(key, { operation: operationOf(request), text });
  } else if (!responses.has(key))
    return network.send('Fetch.continueRequest', { requestId, interceptResponse: true });

  const { operation, text } = responses.get(key);
  visit.requestedOperations.add(operation);
  const json = JSON.parse(text);
  for (const gap of visit.gaps) if (gap.operation === operation) removeField(json, gap);
  await network.send('Fetch.fulfillRequest', {
    requestId,
    responseCode: 200,
    responseHeaders: [{ name: 'content-type', value: 'application/json' }],
    body: Buffer.from(JSON.stringify(json)).toString('base64'),
  });
}

/** Returns the method and the path of a request, with `*` instead of ids. */
function operationOf({ method, url }) {
  const path = decodeURIComponent(new URL(url).pathname);
  return `${method} ${path.replace(/(?<=\/)(?!v\d+\/)[^/]*(\d{2}|guid-)[^/]*/g, '*')}`;
}

/** Deletes a field from a response, or sets it to null. */
function removeField(json, { members, kind }) {
  const name = members.at(-1);
  const record = members.slice(0, -1).reduce((value, member) => value?.[member], json);
  if (record?.[name] === undefined) return;
  if (kind === 'null') record[name] = null;
  else delete record[name];
}

// ── Content of a screen ──

const textOf = (page) => page.locator('body').innerText();

/**
 * Waits until the screen has loaded. Returns false if this takes too long. Also stops as soon as the
 * page asks for the client.
 */
async function waitUntilLoaded(visit, isAskingForClient = async () => false) {
  const { page, screen, gaps } = visit;
  const start = Date.now();
  // With gaps, the screen should take about as long as without.
  const limit = gaps.length > 0 ? 5000 + 4 * screen.loadingTime : 40_000;
  // The screen counts as loaded if it is so three times in a row.
  let idleChecks = 0;
  while (idleChecks < 3) {
    if (await isAskingForClient()) return true;
    if (Date.now() > start + limit) return false;
    const isWaiting = visit.pendingRequests > 0 || (await page.evaluate(isBusy).catch(() => true));
    const isIdle = !isWaiting && (await textOf(page)).length >= 20;
    idleChecks = isIdle ? idleChecks + 1 : 0;
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  if (gaps.length === 0) screen.loadingTime = Math.max(screen.loadingTime, Date.now() - start);
  return true;
}

/** Runs in the page. */
function isBusy() {
  const indicators = document.querySelectorAll(
    ':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])',
  );
  return [...indicators].some((indicator) => indicator.checkVisibility());
}

/** Runs in the page. Returns its labels, its failures, and the errors that it has recorded. */
async function readPage() {
  const visible = (selector) =>
    [...document.querySelectorAll(selector)].filter((element) => element.checkVisibility());
  const labels = visible('[aria-label], input').map(
    (element) => element.getAttribute('aria-label') ?? element.value,
  );

  // The page sends its records when it is hidden.
  const batches = [];
  navigator.sendBeacon = (_, batch) => batches.push(batch.text());
  Object.defineProperty(document, 'hidden', { value: true, configurable: true });
  document.dispatchEvent(new Event('visibilitychange'));
  delete document.hidden;
  const texts = await Promise.all(batches);
  const records = texts.flatMap((text) => JSON.parse(text));

  return {
    labels,
    isEmpty: visible('.qel-empty-state').length > 0,
    failureCount: visible('.qel-error-container, [role=alert]:has(.qel-failure-action)').length,
    recordedErrors: records
      .filter(({ type, data }) => type === 'error' && data.severity !== 'NONE')
      .map(({ label, data }) => ({ text: `${data.name}: ${label}`, stack: data.stack })),
  };
}

/** Matches missing values, texts with a missing part, and keys of missing texts. */
const brokenText =
  /\b(undefined|NaN|null|Invalid Date|Infinity)\b|\[object \w+\]|\{\d\}|(?<![\w@./-])[a-z][a-zA-Z]+(\.[a-zA-Z][\w-]*)+(?![\w@/])/;
/** Names of files and hosts look like keys of texts, but aren't broken. */
const fileNames = /\S+\.(com|net|org|gov|example|pdf|csv|png|jpe?g|docx?|xlsx?|txt|html?)\b/g;

/** Applications that load fast. */
const smallApplications = ['TASKS', 'MyOffers'];

/**
 * Opens the application of a screen. If `keepsPage` is true, opens another application in between
 * instead of loading the page anew. This is much faster, but the page only repeats some requests.
 */
async function openScreen(visit, { username, application, caid }, keepsPage) {
  const { page } = visit;
  // Staff must search for the company. If the address contained one, a dialog would cover the page.
  const company = username === 'staff' ? '' : `&clients=${caid}`;
  const addressOf = (id) => `/#?app=${id}${company}`;
  const otherApplication = smallApplications.find(
    (id) => id !== application && visit.applications.has(id),
  );
  let isOtherOpen = false;
  if (keepsPage && otherApplication) {
    await page.goto(addressOf(otherApplication));
    await waitUntilLoaded(visit);
    isOtherOpen = page.url().includes(`app=${otherApplication}`);
  }
  if (!isOtherOpen) await page.goto('about:blank');
  await page.goto(addressOf(application));
}

/** Finds the element with a name. A name that ends with "…" may continue, e.g. with a date. */
async function findElement(page, name) {
  const options = { name: name.replace('…', ''), exact: !name.endsWith('…') };
  const findIn = (place) => {
    const roles = ['tab', 'button', 'link', 'menuitem', 'treeitem', 'checkbox', 'radio'];
    const elements = roles.map((role) => place.getByRole(role, options));
    return elements.reduce((one, other) => one.or(other)).first();
  };
  // An element under the drawer may have the same name.
  const elementInDrawer = findIn(page.locator('.qel-drawer').last());
  return (await elementInDrawer.isVisible()) ? elementInDrawer : findIn(page);
}

/** Opens a screen while the responses have these gaps. Returns what it shows. */
async function viewScreen(visit, screen, gaps = [], keepsPage = false) {
  const { page } = visit;
  Object.assign(visit, { screen, gaps, errors: [], requestedOperations: new Set() });
  await openScreen(visit, screen, keepsPage);

  const clientSearch = page.getByLabel('Name or number');
  const isAskingForClient = async () =>
    screen.username === 'staff' && (await clientSearch.isVisible());
  let isLoaded = await waitUntilLoaded(visit, isAskingForClient);
  if (await isAskingForClient()) {
    await clientSearch.fill('juniper');
    await clientSearch.press('Enter');
    isLoaded = await waitUntilLoaded(visit);
  }

  let missingElement;
  for (const name of screen.path) {
    const element = await findElement(page, name);
    // Without gaps, the scripts of the screen may still have to load.
    const timeout = gaps.length > 0 ? 2500 : 30_000;
    const isPressed = await element.click({ timeout }).then(
      () => true,
      () => false,
    );
    if (!isPressed) {
      missingElement = name;
      break;
    }
    isLoaded = await waitUntilLoaded(visit);
  }

  const text = await textOf(page);
  const { labels, isEmpty, failureCount, recordedErrors } = await page.evaluate(readPage);
  const brokenLines = [...text.split('\n'), ...labels].filter((line) =>
    brokenText.test(line.replace(fileNames, '')),
  );
  const errors = [...visit.errors, ...recordedErrors];
  return { text, brokenLines, isEmpty, failureCount, errors, isLoaded, missingElement };
}

// ── Comparison with the complete screen ──

/** Returns what is worse on a screen with gaps than on the complete one. */
function compare(view, completeView) {
  const errors = view.errors.filter(
    ({ text }) => !completeView.errors.some((error) => error.text === text),
  );
  // The portal throws errors of its own classes on purpose if it can't use a response.
  const crash = errors.find(({ text }) => /^(Type|Range|Reference|Syntax|URI)?Error\b/.test(text));
  const { missingElement, isEmpty } = view;
  // An empty list is no fault if the page says so.
  const hasVanished =
    !missingElement && !isEmpty && view.text.length < completeView.text.length / 2;
  const hasNewFailure = view.failureCount > completeView.failureCount;
  const brokenLine = view.brokenLines.find((line) => !completeView.brokenLines.includes(line));

  let damage;
  if (brokenLine) damage = `“${brokenLine.trim().slice(0, 90)}”`;
  else if (hasVanished) damage = 'the screen is empty';
  else if (completeView.isLoaded && !view.isLoaded) damage = 'the screen never finishes loading';
  else if (hasNewFailure) damage = 'a failure message';
  return {
    damage,
    error: crash ?? errors[0],
    crash,
    isFailure: hasVanished || hasNewFailure,
    missingElement,
  };
}

const isUndamaged = ({ damage, crash, missingElement }) => !damage && !crash && !missingElement;

/** Without its id, a record can't be identified. */
const isId = ({ field }) => /(id|guid|caid|key|token|pk)$/i.test(field);

/** True if the screen can't do better without the field. */
function isAcceptable({ damage, crash, isFailure }, gap, screen) {
  if (isFailure) {
    // The screen may refuse a single record, and can't show it without its id.
    if (!gap.isInList) return !crash || isId(gap);
    // A list may leave out a row without an id. The path can't open this row then.
    return !crash && isId(gap) && screen.path.length > 0;
  }
  if (damage) return false;
  // A list may report an error in one row, and show the others.
  return !crash || (gap.isInList && !crash.isUnhandled);
}

// ── Gaps ──

const maximumRows = 12;

/**
 * Yields all fields of a response, but only those of the first rows of a list, as the others may be
 * out of sight. `members` leads to the field, `field` is its name in the report.
 */
function* fieldsOf(value, members = [], field = '', isInList = false) {
  if (typeof value !== 'object' || value === null) return;
  // Dates are records, but are always complete.
  if ('year' in value && 'month' in value) return;
  const isList = Array.isArray(value);
  const entries = isList ? entriesOf(value).slice(0, maximumRows) : entriesOf(value);
  for (const { name, content, steps } of entries) {
    if (content === null) continue;
    // Records with ids as names are lists, too.
    const isRow = isList || /\d\d|^\d|^\W/.test(name);
    const isWholeContent = members.length === 0 && typeof content === 'object';
    const place = {
      members: [...members, ...steps],
      field: isRow ? `${field}[]` : `${field}.${name}`,
      isInList: isInList || isRow,
    };
    yield {
      ...place,
      // If the only row is null, the list has no other rows that it could still show.
      isInList: isList && value.length === 1 ? isInList : place.isInList,
      parentMembers: members,
      // Services may send null instead of an empty list, but never leave out the whole content.
      kinds: isRow || isWholeContent ? ['null'] : ['missing', 'null'],
      content,
    };
    yield* fieldsOf(content, place.members, place.field, place.isInList);
  }
}

/** Returns the members of a record or list. Remote objects have them in the list `attrs`. */
function entriesOf(value) {
  if (value.attrs?.every?.(({ name }) => name))
    return value.attrs.map(({ name, value: content }, index) => ({
      name,
      content,
      steps: ['attrs', `${index}`, 'value'],
    }));
  return Object.entries(value).map(([name, content]) => ({ name, content, steps: [name] }));
}

/** Responses that all screens use. */
const sharedOperations = /\/(landing_remote|htmlregistry\.json|inappcommunication-rem)(\/|$)/;
const testedGaps = new Set();

/** Returns the gaps that no other screen has tested yet. The same field may be in several places. */
function newGapsOf(screen) {
  const placesByGap = new Map();
  for (const { operation, text } of screen.responses.values()) {
    const isShared = sharedOperations.test(operation);
    if (words.length > 0 && isShared !== words.includes('frame')) continue;
    for (const { kinds, content, ...place } of fieldsOf(JSON.parse(text))) {
      const isNameInPath = `${content}`.length > 1 && screen.path.join().includes(content);
      for (const kind of kinds) {
        const id = `${operation} ${place.field.replace(/^\./, '')}, ${kind}`;
        if (testedGaps.has(id)) continue;
        const places = placesByGap.get(id) ?? [];
        places.push({
          ...place,
          id,
          operation,
          kind,
          fieldKey: [operation, ...place.members, ''].join('\n'),
          recordKey: [operation, ...place.parentMembers, ''].join('\n'),
          // The screen may leave out the whole record, or the path may end.
          mayHideOthers: typeof content === 'object' || isId(place) || isNameInPath,
        });
        placesByGap.set(id, places);
      }
    }
  }
  for (const id of placesByGap.keys()) testedGaps.add(id);
  return [...placesByGap.values()];
}

const overlap = (oneKey, otherKey) => oneKey.startsWith(otherKey) || otherKey.startsWith(oneKey);

/** True if a gap can be tested together with those of the round without hiding one of them. */
function fitsIntoRound(gap, round, screen) {
  const { repeatedOperations } = screen;
  const [firstGap] = round;
  if (firstGap.mayHideOthers !== gap.mayHideOthers) return false;
  if (repeatedOperations.has(firstGap.operation) !== repeatedOperations.has(gap.operation))
    return false;
  if (gap.mayHideOthers)
    return round.length < 6 && !round.some(({ recordKey }) => overlap(recordKey, gap.recordKey));
  const gapsOfRecord = round.filter(({ recordKey }) => recordKey === gap.recordKey);
  const maximumGaps = gap.isInList ? 3 : 12;
  return (
    gapsOfRecord.length < maximumGaps &&
    !round.some(({ fieldKey }) => overlap(fieldKey, gap.fieldKey))
  );
}

/** Divides the new gaps of a screen into as few rounds as possible. */
function roundsOf(screen) {
  const rounds = [];
  for (const places of newGapsOf(screen)) {
    const harmlessPlaces = places.filter(({ mayHideOthers }) => !mayHideOthers);
    const candidates = harmlessPlaces.length > 0 ? harmlessPlaces : places;
    const fits = (round) => (gap) => fitsIntoRound(gap, round, screen);
    const round = rounds.find((one) => candidates.some(fits(one)));
    if (round) round.push(candidates.find(fits(round)));
    else rounds.push([candidates[0]]);
  }
  return rounds.map((gaps) => ({ screen, gaps }));
}

const findings = [];

/** Tests several gaps at once. If the screen breaks, tests each half again to find the cause. */
async function testGaps(visit, screen, gaps) {
  const { completeView, repeatedOperations } = screen;
  const keepsPage = gaps.every(({ operation }) => repeatedOperations.has(operation));
  let result = compare(await viewScreen(visit, screen, gaps, keepsPage), completeView);
  // The screen may also have broken because the machine is busy.
  if (gaps.length === 1 && !isUndamaged(result))
    result = compare(await viewScreen(visit, screen, gaps), completeView);
  if (isUndamaged(result)) return;

  if (gaps.length > 1) {
    const middle = Math.floor(gaps.length / 2);
    await testGaps(visit, screen, gaps.slice(0, middle));
    await testGaps(visit, screen, gaps.slice(middle));
    return;
  }
  const [gap] = gaps;
  if (isAcceptable(result, gap, screen)) return;
  const description = `${gap.id}: ${result.damage ?? 'only in the log'} (${screen.name})`;
  findings.push({ ...result, description });
  log(description);
}

// ── Run ──

/** For each browser, the signed-in users. */
const visitsByBrowser = Array.from({ length: browserCount }, () => new Map());
/** The number of screens that could not be opened. */
let failedCount = 0;

/** Calls `work` for each task, in several browsers at the same time. */
async function runAll(tasks, work) {
  const remainingTasks = [...tasks];
  const runInBrowser = async (visits) => {
    while (remainingTasks.length > 0) {
      const task = remainingTasks.shift();
      const { username, name } = task.screen;
      if (!visits.has(username)) visits.set(username, await signIn(username));
      await work(visits.get(username), task).catch((error) => {
        failedCount += 1;
        log(`${name}: ${error.message.split('\n')[0]}`);
      });
      if (remainingTasks.length % 100 === 99)
        log(`${remainingTasks.length} left, ${findings.length} found`);
    }
  };
  await Promise.all(visitsByBrowser.map(runInBrowser));
}

const screens = [];
function addScreen(username, application, path = '', caid = defaultCaid) {
  const name = `${username}: ${[application, path].filter(Boolean).join(' > ')}`;
  if (words.length > 0 && !words.some((word) => name.includes(word))) return;
  screens.push({
    name,
    username,
    application,
    caid,
    path: path.split(' > ').filter(Boolean),
    /** The original responses, by request. */
    responses: new Map(),
    loadingTime: 0,
  });
}

const firstVisits = visitsByBrowser[0];
for (const username of usernames) {
  const visit = await signIn(username);
  firstVisits.set(username, visit);
  for (const application of visit.applications) addScreen(username, application);
}
for (const [username, application, paths, caid] of applications) {
  const isAdded = !caid && usernames.includes(username);
  for (const path of isAdded ? paths : ['', ...paths]) addScreen(username, application, path, caid);
}
for (const word of words) {
  const [, username, application, path] = /^(\w+): (\S+) > (.+)/.exec(word) ?? [];
  const isKnown = screens.some(({ name }) => name.includes(word));
  if (username && !isKnown) addScreen(username, application, path);
}

/** Opens a screen without gaps, and finds out which requests it repeats if the page is kept. */
async function viewCompleteScreen(visit, { screen }) {
  const completeView = await viewScreen(visit, screen);
  const { missingElement } = completeView;
  if (missingElement) throw new Error(`there is no “${missingElement}”`);
  const secondView = await viewScreen(visit, screen, [], true);
  const isSame = isUndamaged(compare(secondView, completeView));
  screen.repeatedOperations = isSame ? visit.requestedOperations : new Set();
  screen.completeView = completeView;
}
await runAll(
  screens.map((screen) => ({ screen })),
  viewCompleteScreen,
);

// Gaps that belong to several screens are tested on the smallest one.
const screensBySize = screens
  .filter(({ completeView }) => completeView)
  .sort((one, other) => one.responses.size - other.responses.size);
const rounds = screensBySize.flatMap(roundsOf);
log(`${screens.length} screens, ${testedGaps.size} gaps in ${rounds.length} rounds`);
await runAll(rounds, (visit, { screen, gaps }) => testGaps(visit, screen, gaps));
await browser.close();

// ── Report ──

const sourceMaps = new Map();
async function loadSourceMap(url) {
  const response = await fetch(`${url}.map`);
  return new SourceMap(await response.json());
}

/** Returns the first places of a stack in our own source files. */
async function sourcePlacesOf(stack = '') {
  const places = Array.from(
    stack.matchAll(/(http:\/\/[^\s()]+):(\d+):(\d+)/g),
    async ([, url, line, column]) => {
      if (!sourceMaps.has(url)) sourceMaps.set(url, loadSourceMap(url));
      const sourceMap = await sourceMaps.get(url).catch(() => undefined);
      const entry = sourceMap?.findEntry(line - 1, column - 1) ?? {};
      const { originalSource = url, originalLine = line - 1 } = entry;
      return `${originalSource.replace(/^(\.\.\/)+/, '')}:${originalLine + 1}`;
    },
  );
  const uniquePlaces = new Set(await Promise.all(places));
  return [...uniquePlaces].filter((place) => !place.includes('node_modules')).slice(0, 3);
}

const descriptionsByCause = new Map();
for (const { error, damage, description } of findings) {
  const kind = damage?.startsWith('“') ? 'a broken text' : 'no error in the log';
  const cause = [error?.text ?? kind, ...(await sourcePlacesOf(error?.stack))].join('\n  ');
  const descriptions = descriptionsByCause.get(cause) ?? [];
  descriptionsByCause.set(cause, [...descriptions, description]);
}
for (const [cause, descriptions] of descriptionsByCause)
  console.log(`\n${[cause, ...descriptions].join('\n  ')}`);
log(
  `${findings.length} harmful gaps from ${descriptionsByCause.size} causes; ${failedCount} screens failed`,
);
process.exitCode = findings.length + failedCount > 0 ? 1 : 0;

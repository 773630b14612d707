// Walks through payrolls at random over services that misbehave, and compares what it was told with what the sandbox holds.
//
//   PORT=4500 npx vite preview                                      of the built portal
//   node journeys/walker.mjs http://localhost:4500 1-200 4 [folder]  seeds, how many at a time, and where logs and pictures go
//
// Prints a line for each fault. The same seed takes the same steps, as far as the machine's speed lets it.
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium, request as requests } from 'playwright-core';
import { findChromium } from '../scripts/ready.mjs';

const [address = 'http://localhost:4200', range = '1-20', parallel = '4', folder] = process.argv.slice(2);
const [first, last = first] = range.split('-').map(Number);
const steps = 30;

const companies = {
  A10071: { id: '0071 4482', name: 'Juniper', people: /Alvarez|Bennett|Chowdhury|Dubois|Eriksen|Jankowski|Pellegrini|Tetteh/ },
  A10088: { id: '0088 1720', name: 'Finch Street', people: /Abara|Brandt, Tomas|Duarte|Iyer, Ravi|Park, Mina|Sayer, Jude/ },
};
const services = /\/([\w-]+-rem|landing_remote|htmlregistry\.json)([/?]|$)/;
const weathers = ['slow', 'slow', 'slow', 'late answer', 'late answer', '500', '503', '401', 'not sent', 'answer lost', 'answer lost'];
const busy = ':is(zrt-busy-indicator[busy], zrt-skeletal-loader, [aria-busy=true])';
const again = /^(Try|Check|Load) again$/;
/** For a press; a busy machine needs it. */
const soon = { timeout: 4000 };
const longestWalk = 600_000;

const pause = (time) => new Promise((resolve) => setTimeout(resolve, time));
const cents = (text) => Math.round(Number(String(text ?? 0).replace(/[$,\s]/g, '')) * 100);
const firstLine = ({ message }) => message.split('\n')[0];

function randomOf(seed) {
  let state = Math.imul(seed, 2654435761);
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const upTo = (count) => Math.floor(next() * count);
  return { next, upTo, chance: (part) => next() < part, pick: (all) => all[upTo(all.length)] };
}

const totals = { walked: 0, typed: 0, saved: 0, submitted: 0, faulty: 0 };

async function walk(browser, seed) {
  const random = randomOf(seed);
  // The services have a stream of their own, so that the steps stay the same however many requests there are.
  const weather = randomOf(seed + 1_000_003);
  const context = await browser.newContext({ baseURL: address, viewport: { width: 1440, height: 900 }, reducedMotion: 'reduce' });
  const tabs = [];
  /** Each figure is typed once, so the place where the sandbox holds it says whether it belongs there. */
  const figures = [];
  const submissions = new Map();
  let badness = 0;

  const log = [];
  const began = Date.now();
  const note = (text) => log.push(`${((Date.now() - began) / 1000).toFixed(1).padStart(6)} ${text}`);
  const faults = new Set();
  const fault = (kind, detail = '') => {
    const text = `${kind}: ${detail}`.replace(/\s+/g, ' ').slice(0, 300);
    if (faults.has(text)) return;
    faults.add(text);
    note(`FAULT ${text}`);
    console.log(`seed ${seed}: ${text}`);
  };

  // ── The services ──

  await context.route(services, async (route) => {
    const request = route.request();
    const path = new URL(request.url()).pathname;
    const kind = weather.chance(badness) ? weather.pick(weathers) : 'fine';
    const time = weather.upTo(3000);
    if (kind !== 'fine') note(`  ${kind}: ${request.method()} ${path}`);
    try {
      if (kind === 'slow') await pause(time);
      if (/^\d/.test(kind)) return await route.fulfill({ status: Number(kind), json: { messages: [] } });
      if (kind === 'not sent') return await route.abort('connectionreset');
      if (path.endsWith('/save')) noteSave(request.postData());
      const response = await route.fetch();
      if (request.method() === 'POST' && path.includes('/payrollsubmissions/')) await noteSubmission(request, path, response);
      if (kind === 'answer lost') return await route.abort('connectionreset');
      if (kind === 'late answer') await pause(time);
      await route.fulfill({ response });
    } catch {
      // The page has gone on, or is offline.
      await route.abort().catch(() => undefined);
    }
  });

  function noteSave(body) {
    const sent = new Set(body.match(/\b\d+(\.\d+)?\b/g)?.map(cents));
    for (const figure of figures) if (sent.has(figure.cents)) figure.sentAt.push(Date.now());
  }

  async function noteSubmission(request, path, response) {
    const { submissionId, replaces } = request.postDataJSON();
    const isTaken = response.ok() && (await response.json()).data?.submission?.submissionId === submissionId;
    const tab = request.frame().page();
    const known = submissions.get(submissionId) ?? { tab, payroll: path.split('/').at(-1), total: tab.reviewed, replaces };
    submissions.set(submissionId, { ...known, isTaken: isTaken || known.isTaken });
  }

  /** Past the weather, as another browser of the same world: the page's own session stays as it is. */
  async function outside(username) {
    const world = (await context.cookies()).find(({ name }) => name === 'sandbox_world');
    const cookies = [world, { ...world, name: 'XSRF-TOKEN', value: 'outside' }];
    const extraHTTPHeaders = { 'x-xsrf-token': 'outside' };
    const api = await requests.newContext({ baseURL: address, storageState: { cookies, origins: [] }, extraHTTPHeaders });
    await api.post('/landing_remote/login', { data: { username, password: 'sandbox' } });
    return api;
  }

  // ── What a tab shows ──

  const shown = (locator) => locator.filter({ visible: true });
  const has = async (locator) => (await shown(locator).count()) > 0;
  const button = (tab, name) => shown(tab.getByRole('button', { name, exact: true }).and(tab.locator(':not(:disabled, [aria-busy=true])')));
  const dialog = (tab) => shown(tab.getByRole('dialog')).last();
  /** The company and the payroll that the address names. */
  const placeOf = (tab) => {
    const query = new URLSearchParams(new URL(tab.url()).hash.slice(1));
    return `${query.get('clients')} ${query.get('route')?.match(/"(\d+)"/)?.[1]}`;
  };
  const unsaved = (tab) => figures.filter((figure) => figure.tab === tab && figure.state === 'typed');
  const settleFigures = (tab, state) => {
    const some = unsaved(tab);
    for (const figure of some) Object.assign(figure, { state, at: Date.now() });
    if (some.length > 0) note(`  ${state}: ${some.map(({ value }) => value)}`);
  };

  async function newTab(path) {
    const tab = await context.newPage();
    tabs.push(tab);
    tab.on('pageerror', (error) => fault('an error that nobody handles', error.stack));
    tab.on('dialog', (question) => {
      if (question.type() === 'beforeunload') settleFigures(tab, 'given up');
      question.accept().catch(() => undefined);
    });
    tab.on('domcontentloaded', () => {
      if (unsaved(tab).length > 0) fault('unsaved figures gone without a question', tab.url());
      settleFigures(tab, 'given up');
    });
    await tab.goto(path, { waitUntil: 'commit' }).catch((error) => note(`  ${firstLine(error)}`));
  }

  /** Whether something is on its way. What stands under a question waits for its answer. */
  async function isWaiting(tab) {
    if ((await has(tab.getByRole('dialog'))) || (await has(tab.getByRole('button', { name: again })))) return false;
    // What stands further down may wait until somebody comes to it.
    const isInSight = (all) => all.some((one) => one.getBoundingClientRect().top < innerHeight);
    const isBusy = await shown(tab.locator(busy)).evaluateAll(isInSight);
    return isBusy || (await tab.evaluate('document.body.innerText.trim().length')) < 20;
  }
  async function settle(tab, limit) {
    const until = Date.now() + limit;
    for (let quiet = 0; quiet < 3; await pause(70)) {
      if (Date.now() > until) return tab.isClosed();
      quiet = (await isWaiting(tab).catch(() => true)) ? 0 : quiet + 1;
    }
    return true;
  }

  async function check(tab) {
    // Somebody has submitted the payroll meanwhile, and the page says so.
    if (await has(tab.getByText('can no longer be changed'))) settleFigures(tab, 'given up');
    // Whoever has got away from unsaved pay without giving it up, has saved it. The address is ahead of a question.
    const isAsked = await has(tab.getByRole('dialog'));
    const isElsewhere = unsaved(tab).some(({ place }) => place !== placeOf(tab)) || (await has(button(tab, 'Submit payroll')));
    if (!isAsked && unsaved(tab).length > 0 && (isElsewhere || (await has(button(tab, 'Saved'))))) settleFigures(tab, 'saved');

    const foreign = async () => {
      const header = (await shown(tab.getByRole('button', { name: /^Company:/ })).allTextContents()).join();
      const other = Object.values(companies).find(({ name }) => !header.includes(name));
      return header && (await tab.locator('main').first().innerText(soon)).match(other.people)?.[0];
    };
    // For a moment, the header may be ahead.
    if (await foreign()) await pause(1000);
    const name = await foreign();
    if (name) fault('another company’s people', `${name} at ${tab.url()}`);

    const mine = [...submissions.values()].findLast((one) => one.tab === tab && placeOf(tab).endsWith(one.payroll));
    const isOver = mine && !(await has(tab.locator(busy)));
    // Toasts and dialogs may tell of another payroll.
    const told = tab.locator('main');
    if (isOver && mine.isTaken && !mine.replaces && (await has(told.getByText(/Your payroll (has not arrived|was not submitted)/))))
      fault('told that it is not submitted, but it is', mine.payroll);
    if (isOver && !mine.isTaken && (await has(told.getByText('Your payroll is submitted'))))
      if (![...submissions.values()].some((one) => one.isTaken && one.payroll === mine.payroll))
        fault('told submitted, but it is not', mine.payroll);
  }

  // ── What people do ──

  /** Some press twice. */
  async function press(target, isTwice = random.chance(0.2)) {
    await (isTwice ? target.first().dblclick(soon) : target.first().click(soon)).catch((error) =>
      note(`  not pressed: ${firstLine(error)}`),
    );
  }

  const fieldsOf = (tab) => shown(tab.getByRole('group').getByRole('textbox', { name: /(Hours|Units|Amount)$/ }));

  async function type(tab) {
    note('type');
    const fields = fieldsOf(tab);
    for (let times = 1 + random.upTo(6); times > 0; times -= 1) {
      const field = await fields.nth(random.upTo(await fields.count())).elementHandle(soon);
      const [payee, label] = await field.evaluate((element) => {
        const group = (element.getRootNode().host ?? element).closest('[role=group], fieldset');
        return [group.getAttribute('aria-label') ?? group.querySelector('strong').textContent.trim(), element.getAttribute('aria-label')];
      });
      const value = (10 + (figures.length + 1) / 100).toFixed(2);
      const figure = { tab, place: placeOf(tab), payee, label, value, cents: cents(value), state: 'typed', sentAt: [] };
      await field.click(soon);
      const former = unsaved(tab).find((one) => one.payee === payee && one.label === label);
      if (former) former.state = 'typed over';
      figures.push(figure);
      await tab.keyboard.press('ControlOrMeta+a');
      await tab.keyboard.type(value, { delay: 20 });
      if (cents(await field.inputValue()) !== figure.cents) {
        figure.state = 'not taken';
        fault('keys went elsewhere', `${payee} ${label}: typed ${value}, shows “${await field.inputValue()}”`);
      }
      totals.typed += 1;
    }
  }

  async function signIn(tab) {
    note('sign in');
    await tab.locator('#username').fill('admin', soon);
    await tab.locator('#password').fill('sandbox', soon);
    await tab.keyboard.press('Enter');
  }

  async function answer(tab) {
    const text = await dialog(tab).ariaSnapshot(soon);
    note(`dialog “${text.match(/(?:heading|dialog) "([^"]*)/)?.[1]}”`);
    if (text.includes('Save and continue') || text.includes('Leave without saving')) {
      const choices = button(tab, /^(Save and go on|Leave without saving|Stay)$/);
      const choice = choices.nth(random.upTo(await choices.count()));
      const name = await choice.textContent(soon);
      note(`  ${name}`);
      if (name.includes('Leave')) settleFigures(tab, 'given up');
      return press(choice, name.includes('Save') && random.chance(0.3));
    }
    if (text.includes('Submit this payroll') && random.chance(0.8)) {
      tab.reviewed = cents(text.match(/Total pay[^$]*([$\d,.]+)/)?.[1]);
      return press(button(tab, 'Submit payroll').last(), random.chance(0.5));
    }
    await tab.keyboard.press('Escape');
  }

  async function act(tab) {
    if ((await has(tab.locator('#username'))) && !((await has(tab.getByTestId('sign-in-again'))) && random.chance(0.2))) return signIn(tab);
    if (await has(tab.getByRole('dialog'))) return answer(tab);
    if (unsaved(tab).length === 0 && (await has(fieldsOf(tab))) && random.chance(0.7)) return type(tab);
    const choices = [
      again,
      'Show the latest pay',
      'Continue to pay',
      'Save',
      'Review and submit',
      'Submit payroll',
      /^(Start payroll|Continue)/,
    ];
    for (const name of choices) {
      const count = await button(tab, name).count();
      if (count === 0 || random.chance(0.2)) continue;
      note(`press ${name}`);
      if (name === 'Continue to pay' && random.chance(0.5)) await tab.getByText('Enter everything myself').click(soon);
      return press(button(tab, name).nth(random.upTo(count)));
    }
    note('to payroll');
    const link = shown(tab.getByRole('link', { name: /^(All payrolls|Payroll)$/ }));
    if (await has(link)) return press(link.last());
    await tab.goto('/#?app=PAYROLL_HTML');
  }

  const disturbances = {
    act: (tab) => act(tab),
    reload: (tab) => tab.reload({ waitUntil: 'commit' }),
    'go back': (tab) => tab.goBack({ waitUntil: 'commit', ...soon }),
    async 'another company'(tab) {
      const header = tab.getByRole('button', { name: /^Company:/ });
      const other = (await header.textContent(soon)).includes('Juniper') ? 'Finch Street' : 'Juniper';
      await header.click(soon);
      await tab.getByRole('button', { name: new RegExp(`^${other}`) }).click(soon);
    },
    'another application': (tab) =>
      tab
        .getByRole('navigation')
        .getByRole('link', { name: random.pick(['Tasks', 'Dashboard']), exact: true })
        .click(soon),
    async offline(tab) {
      await context.setOffline(true);
      await act(tab).finally(() => context.setOffline(false));
    },
    async 'second tab'(tab) {
      if (tabs.length < 2) return newTab(tab.url());
      settleFigures(tabs[1], 'given up');
      await tabs.pop().close();
    },
    'the session ends': () => context.request.delete('/sandbox/sessions'),
    async 'a colleague takes the client over'(tab) {
      const client = companies[placeOf(tab).split(' ')[0]]?.id;
      const staff = await outside('staff');
      const fields = { QELCaid: { client }, sessionStealing: true, userId: 'staff' };
      await staff.post('/landing_remote/do/json/clientAccessRemote/openClient', { data: { params: [remoteObject(fields)] } });
      await staff.dispose();
    },
  };

  // ── What the sandbox holds in the end ──

  async function compare() {
    const api = await outside('admin');
    for (const [caid, { id: client }] of Object.entries(companies)) {
      const ask = async (path, data) => {
        const url = `/payroll-rem/${path}${path.includes('?') ? '&' : '?'}cltacctnbrs=ca:${encodeURIComponent(client)}`;
        return (await (await (data ? api.post(url, { data }) : api.get(url))).json()).data;
      };
      for (const { primaryId, payPeriodStatusType } of await ask('payperiods?size=200&page=0')) {
        const payroll = primaryId.entityKey;
        if (payPeriodStatusType.id === 'RELEASED') continue;
        const payees = await ask(`payees/${payroll}`);
        compareFigures(`${caid} ${payroll}`, await ask(`payees/${payroll}/checks`, { pks: payees.map(({ pk }) => pk) }));
        const taken = [...submissions.values()].filter((one) => one.payroll === payroll && one.isTaken);
        if (taken.length === 0) continue;
        totals.submitted += 1;
        if (taken.filter((one) => !one.replaces).length > 1) fault('submitted twice', payroll);
        const { payrollTotal, vendorTotalDecimal } = await ask(`loadPayrollTotals?payperiodid=${payroll}`);
        const total = cents(payrollTotal.earningsDecimal) + cents(vendorTotalDecimal);
        if (total !== taken[0].total) fault('submitted with other figures than reviewed', `${payroll}: ${taken[0].total}, now ${total}`);
      }
    }
    await api.dispose();
  }

  function compareFigures(place, payees) {
    const held = new Map();
    for (const { worker, agencyInfo, checks } of payees) {
      const { companyName, partyName } = worker?.demographics ?? {};
      const payee = agencyInfo?.name ?? companyName ?? `${partyName.lastName}, ${partyName.firstName}`;
      if (checks.length > 1) fault('a payee has a second check', `${place} ${payee}`);
      for (const { amount, payComponents } of checks) {
        if (agencyInfo) held.set(`${payee} ${agencyInfo.agencyType}: Amount`, cents(amount));
        for (const { name, hours, units, overrideAmount } of payComponents)
          for (const [unit, value] of Object.entries({ Hours: hours, Units: units, Amount: overrideAmount }))
            held.set(`${payee} ${name}: ${unit}`, cents(value));
      }
    }
    for (const [key, value] of held) {
      const figure = figures.find((one) => one.cents === value);
      if (!figure) continue;
      if (`${figure.place} ${figure.payee} ${figure.label}` !== `${place} ${key}`)
        fault('a figure in another place', `${figure.value} typed at ${figure.place} ${figure.payee}, held at ${place} ${key}`);
      if (figure.state === 'given up' && figure.sentAt.every((time) => time > figure.at)) fault('kept, though given up', `${place} ${key}`);
    }
    for (const figure of figures.filter((one) => one.state === 'saved' && one.place === place)) {
      const value = held.get(`${figure.payee} ${figure.label}`);
      const isSame = (one) => one.place === place && one.payee === figure.payee && one.label === figure.label;
      // Another tab, or the same one later, may have written over it.
      const since = figure.sentAt[0];
      if (!figures.some((one) => isSame(one) && one.cents === value && one.sentAt.at(-1) >= since))
        fault('a figure that was told saved is lost', `${place} ${figure.payee} ${figure.label}: ${figure.value}, holds ${value / 100}`);
      totals.saved += 1;
    }
  }

  try {
    await newTab('/#?app=PAYROLL_HTML&clients=A10071');
    for (let step = 0; step < steps; step += 1) {
      badness = step < 2 ? 0 : random.pick([0, 0.1, 0.25, 0.5]);
      const tab = random.pick(tabs);
      // Most people wait until they see something.
      if (random.chance(0.8)) await settle(tab, 6000);
      const what = step > 3 && random.chance(0.2) ? random.pick(Object.keys(disturbances)) : 'act';
      if (what !== 'act') note(`* ${what}`);
      await disturbances[what](tab).catch((error) => note(`  ${firstLine(error)}`));
      if (!tab.isClosed()) await check(tab).catch((error) => note(`  ${firstLine(error)}`));
    }
    // The services are well again: every wait ends.
    badness = 0;
    for (const tab of tabs) {
      if (!(await settle(tab, 25_000))) fault('an endless wait', tab.url());
      await check(tab);
    }
    await compare();
  } catch (error) {
    fault('the walker itself', error.stack);
  }
  if (folder) {
    writeFileSync(join(folder, `${seed}.log`), log.join('\n'));
    if (faults.size > 0)
      for (const [at, tab] of tabs.entries()) await tab.screenshot({ path: join(folder, `${seed}-${at}.png`) }).catch(() => undefined);
  }
  await context.close();
  totals.walked += 1;
  totals.faulty += faults.size > 0 ? 1 : 0;
}

const remoteObject = (record) => ({
  attrs: Object.entries(record).map(([name, value]) => ({ name, value: typeof value === 'object' ? remoteObject(value) : value })),
});

if (folder) mkdirSync(folder, { recursive: true });
const browser = await chromium.launch({ executablePath: findChromium(), args: ['--disable-gpu'] });
const seeds = Array.from({ length: last - first + 1 }, (_, at) => first + at);
const walkAll = async () => {
  for (let seed = seeds.shift(); seed !== undefined; seed = seeds.shift()) {
    if (await Promise.race([walk(browser, seed).then(() => true), pause(longestWalk)])) continue;
    console.log(`seed ${seed}: the browser no longer answers`);
    totals.faulty += 1;
  }
};
await Promise.all(Array.from({ length: Number(parallel) }, walkAll));
await browser.close();
console.log(totals);
process.exit(totals.faulty > 0 ? 1 : 0);

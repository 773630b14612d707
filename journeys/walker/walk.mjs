import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { areas } from './areas.mjs';
import { makeChange } from './change.mjs';
import { caidsByUser, caidsNamedIn, companies } from './companies.mjs';
import {
  button,
  clickOptions,
  firstLine,
  isAnyVisible,
  onlyVisible,
  pause,
  retryButtonName,
  waitUntilIdle,
} from './page.mjs';
import { seededRandom } from './random.mjs';
import { isChange, isRepeatable, UnreliableServices } from './services.mjs';
import { wander } from './wander.mjs';

const defaultStepCount = 15;
/**
 * After the user has chosen another company, the page may send requests for the former one this
 * long, in milliseconds.
 */
const companyChangeTime = 15_000;
/** Texts that only appear on a page if a value is missing. */
const brokenText = /\b(undefined|NaN|null|Invalid Date)\b|\[object \w+\]/;

/** Returns the labels of the elements, or the values of fields without a label. */
const labelsOrValues = (elements) =>
  elements.map((element) => element.getAttribute('aria-label') ?? element.value);

/** Returns the name of the area in which the walk with this seed takes place. */
export function areaOf(seed) {
  const names = Object.keys(areas);
  return names[seed % names.length];
}

/** One user who walks through one area. */
export class Walk {
  /** Texts that the user has typed. The page may show them. */
  typed = [];
  faults = new Set();
  /** Functions that compare the page with the services again at the end of the walk. */
  comparisons = [];
  #tabs = [];
  #log = [];
  #startedAt = Date.now();
  /** For each tab, the companies that it has shown, and the time until which it has shown them. */
  #companiesByTab = new Map();
  /** For each tab, how often the user has pressed something. */
  #pressCounts = new Map();
  /** For each tab, the changes that it has sent, with the ids of their requests. */
  #sentChanges = new WeakMap();
  #uniqueNameCount = 0;

  constructor(context, seed, address, totals) {
    this.area = areas[areaOf(seed)];
    this.random = seededRandom(seed);
    this.services = new UnreliableServices(
      context,
      address,
      seededRandom(seed + 1_000_003),
      this.note,
    );
    this.user = this.random.pick(Object.keys(this.area.users));
    this.company = this.random.pick(this.area.users[this.user]);
    Object.assign(this, { context, seed, address, totals });
  }

  note = (text) => {
    const seconds = (Date.now() - this.#startedAt) / 1000;
    this.#log.push(`${seconds.toFixed(1).padStart(6)} ${text}`);
  };

  fault = (kind, detail = '') => {
    const text = `${kind}: ${detail}`.replace(/\s+/g, ' ').slice(0, 400);
    if (this.faults.has(text)) return;
    this.faults.add(text);
    this.note(`FAULT ${text}`);
    console.log(`seed ${this.seed} (${areaOf(this.seed)}, ${this.user}): ${text}`);
  };

  /**
   * Returns a name that the sandbox doesn't contain yet. It only consists of letters, as some fields
   * accept nothing else.
   */
  createUniqueName() {
    this.#uniqueNameCount += 1;
    const digits = `${this.seed * 100 + this.#uniqueNameCount}`;
    const letters = Array.from(digits, (digit) => 'bcdfghklmn'[digit]);
    const name = `Rye${letters.join('a')}`;
    this.typed.push(name);
    return name;
  }

  #countPress(tab) {
    this.#pressCounts.set(tab, (this.#pressCounts.get(tab) ?? 0) + 1);
  }
  /** Presses an element. Some users press it twice. */
  async press(tab, target, isTwice = this.random.chance(0.2)) {
    this.#countPress(tab);
    await (isTwice ? target.dblclick(clickOptions) : target.click(clickOptions));
  }

  // ── Checks in all areas ──

  async #onAnswer(request, response, sentAt) {
    this.#checkCompany(request, sentAt);
    if (response.ok()) this.#checkRepetition(request);
    await this.ownWalk?.onAnswer?.(request, response, sentAt);
  }

  /** Returns the address of a request without the host. */
  #pathOf = (request) => decodeURI(request.url().slice(this.address.length));

  /** Reports requests about a company that the tab doesn't show. */
  #checkCompany(request, sentAt) {
    const path = this.#pathOf(request);
    if (path.startsWith('/landing') || this.area.requestsOfOtherCompanies?.test(path)) return;
    const requestedCaids = caidsNamedIn(path);
    const shownCompanies = [...(this.#companiesByTab.get(request.frame().page()) ?? [])];
    const shownCaids = shownCompanies
      .filter(([, shownUntil]) => sentAt < shownUntil + companyChangeTime)
      .map(([caid]) => caid);
    if (requestedCaids.length !== 1 || shownCaids.length === 0) return;
    if (!shownCaids.includes(requestedCaids[0]))
      this.fault(
        'a request for another company',
        `${request.method()} ${path}, while the page shows ${shownCaids}`,
      );
  }

  /** Reports a change that was sent twice although the user has pressed the button once. */
  #checkRepetition(request) {
    const path = this.#pathOf(request);
    if (request.method() !== 'POST' || !isChange(request) || isRepeatable(path)) return;
    const tab = request.frame().page();
    const text = `${this.#pressCounts.get(tab)} ${path} ${request.postData()}`;
    const requestId = text.match(/requestId["=:]+([\w-]+)/)?.[1];
    const change = text.replaceAll(requestId ?? '', '');
    const sentChanges = this.#sentChanges.get(tab) ?? new Map();
    // The service ignores a second request with the same id.
    const isIgnored = requestId && sentChanges.get(change) === requestId;
    if (sentChanges.has(change) && !isIgnored)
      this.fault('sent twice after one press', `${path} ${request.postData()}`);
    sentChanges.set(change, requestId);
    this.#sentChanges.set(tab, sentChanges);
  }

  /** Remembers which company the tab shows from now on. */
  #noteCompany(tab) {
    const shownCaid = new URL(tab.url()).hash.match(/clients=(\w+)/)?.[1];
    const shownUntil = this.#companiesByTab.get(tab) ?? new Map();
    for (const [caid, time] of shownUntil)
      if (time === Number.POSITIVE_INFINITY && caid !== shownCaid) shownUntil.set(caid, Date.now());
    if (shownCaid) shownUntil.set(shownCaid, Number.POSITIVE_INFINITY);
    this.#companiesByTab.set(tab, shownUntil);
  }

  async #check(tab) {
    const labelled = onlyVisible(tab.locator('[aria-label], input'));
    const labels = await labelled.evaluateAll(labelsOrValues);
    const text = await tab.locator('body').innerText(clickOptions);
    for (const line of [...text.split('\n'), ...labels]) {
      const isTyped = this.typed.some((typedText) => line.includes(typedText));
      if (brokenText.test(line) && !isTyped)
        this.fault('the page shows a broken text', `“${line.trim()}” at ${tab.url()}`);
    }
    await this.ownWalk?.check?.(tab);
  }

  // ── Actions of the user ──

  async #open(path) {
    const tab = await this.context.newPage();
    this.#tabs.push(tab);
    tab.on('pageerror', (error) => this.fault('an unhandled error', error.stack));
    tab.on('framenavigated', (frame) => frame === tab.mainFrame() && this.#noteCompany(tab));
    tab.on('dialog', (browserDialog) => {
      if (browserDialog.type() === 'alert') this.fault('a typed text runs as a script', tab.url());
      browserDialog.accept().catch(() => undefined);
    });
    // Pages of other sites open in new windows.
    tab.on('popup', (popup) => popup.close().catch(() => undefined));
    this.ownWalk?.open?.(tab);
    await tab
      .goto(path, { waitUntil: 'commit' })
      .catch((error) => this.note(`  ${firstLine(error)}`));
  }

  /** The address at which the walk begins. Some areas begin in another application for each user. */
  get start() {
    const { start } = this.area;
    const application = start[this.user] ?? start;
    return `/#?app=${application}&clients=${this.company}`;
  }

  async signIn(tab) {
    this.note('sign in');
    await tab.locator('#username').fill(this.user, clickOptions);
    await tab.locator('#password').fill('sandbox', clickOptions);
    this.#countPress(tab);
    await tab.keyboard.press('Enter');
    await tab.locator('#username').waitFor({ state: 'detached', timeout: 8000 });
  }

  async #act(tab) {
    const hasSignIn = await isAnyVisible(tab.locator('#username'));
    // If the session has ended, the user can still use the page behind the sign-in.
    const hasPageBehind = await isAnyVisible(tab.getByTestId('sign-in-again'));
    const ignoresSignIn = hasPageBehind && this.random.chance(0.2);
    if (hasSignIn && !ignoresSignIn) return this.signIn(tab);
    if (!tab.url().startsWith(this.address)) return tab.goto(this.start);
    if (this.ownWalk) return this.ownWalk.act(tab);
    if ((await isAnyVisible(button(tab, retryButtonName))) && this.random.chance(0.7)) {
      this.note('press again');
      return this.press(tab, button(tab, retryButtonName).first());
    }
    if (this.random.chance(0.4)) return makeChange(this, tab);
    return wander(this, tab);
  }

  /** What may happen instead of the user's next action. */
  #disturbances = {
    reload: (tab) => tab.reload({ waitUntil: 'commit' }),
    async 'go back'(tab) {
      await tab.goBack({ waitUntil: 'commit', ...clickOptions });
      // The first page of a tab is empty.
      if (tab.url() === 'about:blank')
        await tab.goForward({ waitUntil: 'commit', ...clickOptions });
    },
    'another company': async (tab) => {
      const companyButton = onlyVisible(tab.getByRole('button', { name: /^Company:/ }));
      const shownCompany = await companyButton.textContent(clickOptions);
      const caids = caidsByUser[this.user] ?? [];
      const otherCaids = caids.filter((caid) => !shownCompany.includes(companies[caid].name));
      if (otherCaids.length === 0) return;
      const newCaid = this.random.pick(otherCaids);
      await companyButton.click(clickOptions);
      const name = new RegExp(`^${companies[newCaid].name}`);
      // The page may send requests for the new company before its address contains it.
      this.#companiesByTab.get(tab)?.set(newCaid, Date.now());
      await tab.getByRole('button', { name }).first().click(clickOptions);
    },
    'another application': (tab) => {
      const links = tab.getByRole('navigation').getByRole('link', { name: 'Tasks', exact: true });
      return onlyVisible(links).click(clickOptions);
    },
    offline: async (tab) => {
      await this.context.setOffline(true);
      await this.#act(tab).finally(() => this.context.setOffline(false));
    },
    'second tab': async (tab) => {
      if (this.#tabs.length < 2) return this.#open(tab.url());
      const secondTab = this.#tabs.pop();
      this.ownWalk?.close?.(secondTab);
      await secondTab.close();
    },
    'the session ends': () => this.context.request.delete('/sandbox/sessions'),
  };

  async go() {
    try {
      await this.#begin();
      const stepCount = this.area.stepCount ?? defaultStepCount;
      for (let step = 0; step < stepCount; step += 1) await this.#takeStep(step);
      await this.#end();
    } catch (error) {
      this.fault('the walker has failed', error.stack);
    }
  }

  async #begin() {
    const { area, random, services } = this;
    await services.open((...answer) => this.#onAnswer(...answer));
    this.ownWalk = area.begin?.(this);
    Object.assign(this.#disturbances, this.ownWalk?.disturbances);
    await area.prepare?.(this);
    if (random.chance(0.25)) await services.answerInOtherForms();
    await this.#open(this.start);
    const formats = services.isInOtherForms ? ', with other formats' : '';
    this.note(`${this.user} at ${this.company}${formats}`);
  }

  async #takeStep(step) {
    const { random, services } = this;
    const noteError = (error) => this.note(`  ${firstLine(error)}`);
    services.failureRate = step < 2 ? 0 : random.pick([0, 0.1, 0.25, 0.5]);
    const tab = random.pick(this.#tabs);
    // Most users wait until the page has loaded.
    if (random.chance(0.8)) await waitUntilIdle(tab);
    const isDisturbed = step > 3 && random.chance(0.2);
    if (isDisturbed) {
      const disturbance = random.pick(Object.keys(this.#disturbances));
      this.note(`* ${disturbance}`);
      await this.#disturbances[disturbance](tab).catch(noteError);
    } else await this.#act(tab).catch(noteError);
    if (!tab.isClosed()) await this.#check(tab).catch(noteError);
  }

  /** Without further failures, each tab must finish loading, and the services must agree with it. */
  async #end() {
    this.services.failureRate = 0;
    const waitForTab = async (tab) => {
      const isIdle = await waitUntilIdle(tab, 25_000);
      if (!isIdle) this.fault('the page never finishes loading', tab.url());
    };
    for (const tab of this.#tabs) {
      await waitForTab(tab);
      // The check fails if the page changes meanwhile, as the user's last press may open another.
      await this.#check(tab).catch(async () => {
        await waitForTab(tab);
        await this.#check(tab);
      });
    }
    await pause(3000);
    for (const compare of this.comparisons) await compare();
    await this.ownWalk?.compare();
  }

  /** Closes the browser window. If there is a folder, writes the log and pictures of faulty pages. */
  async leave(folder) {
    if (folder) {
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, `${this.seed}.log`), this.#log.join('\n'));
      const faultyTabs = this.faults.size > 0 ? this.#tabs : [];
      for (const [index, tab] of faultyTabs.entries()) {
        const path = join(folder, `${this.seed}-${index}.png`);
        await tab.screenshot({ path }).catch(() => undefined);
      }
    }
    await this.services.close();
    await this.context.close();
  }
}

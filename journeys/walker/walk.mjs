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

const steps = 15;
/** After another company was chosen, what was asked for the former one may still go out. */
const changing = 15_000;
const odd = /\b(undefined|NaN|null|Invalid Date)\b|\[object \w+\]/;

/** What fields hold, and what buttons without a text are called. */
const namesIn = (all) => all.map((one) => one.getAttribute('aria-label') ?? one.value);

/** Which area a seed leads to. */
export const areaOf = (seed) => Object.keys(areas)[seed % Object.keys(areas).length];

/** Somebody in one area for a while. */
export class Walk {
  /** All that somebody has typed: they may read it again. */
  typed = [];
  faults = new Set();
  /** Whatever is to be looked up once more in the end. */
  comparisons = [];
  #tabs = [];
  #log = [];
  #began = Date.now();
  /** By tab: which companies it has shown, and until when. */
  #shown = new Map();
  /** By tab: how often something was pressed. */
  #presses = new Map();
  /** By tab. */
  #sent = new WeakMap();
  #marks = 0;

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

  note = (text) =>
    this.#log.push(`${((Date.now() - this.#began) / 1000).toFixed(1).padStart(6)} ${text}`);

  fault = (kind, detail = '') => {
    const text = `${kind}: ${detail}`.replace(/\s+/g, ' ').slice(0, 400);
    if (this.faults.has(text)) return;
    this.faults.add(text);
    this.note(`FAULT ${text}`);
    console.log(`seed ${this.seed} (${areaOf(this.seed)}, ${this.user}): ${text}`);
  };

  /** Letters only, as names have them, and found nowhere else. */
  mark() {
    this.#marks += 1;
    const letters = Array.from(
      (this.seed * 100 + this.#marks).toString(),
      (digit) => 'bcdfghklmn'[digit],
    );
    this.typed.push(`Rye${letters.join('a')}`);
    return this.typed.at(-1);
  }

  #countPress(tab) {
    this.#presses.set(tab, (this.#presses.get(tab) ?? 0) + 1);
  }
  /** Presses, and some press twice. */
  async press(tab, target, isTwice = this.random.chance(0.2)) {
    this.#countPress(tab);
    await (isTwice ? target.dblclick(clickOptions) : target.click(clickOptions));
  }

  // ── What always holds ──

  async #onAnswer(request, response, sentAt) {
    const tab = request.frame().page();
    const address = decodeURI(request.url().slice(this.address.length));
    const named = caidsNamedIn(address);
    const shownLately = [...(this.#shown.get(tab)?.entries() ?? [])]
      .filter(([, until]) => sentAt < until + changing)
      .map(([caid]) => caid);
    const isMeant = address.startsWith('/landing') || this.area.asksOthers?.test(address);
    if (named.length === 1 && shownLately.length > 0 && !shownLately.includes(named[0]) && !isMeant)
      this.fault(
        'a request for another company',
        `${request.method()} ${address}, while ${shownLately} is on show`,
      );

    if (
      request.method() === 'POST' &&
      isChange(request) &&
      !isRepeatable(address) &&
      response.ok()
    ) {
      // Whoever sends it with the same id twice may do so: the service takes one.
      const text = `${this.#presses.get(tab)} ${address} ${request.postData()}`;
      const id = text.match(/requestId["=:]+([\w-]+)/)?.[1];
      const key = text.replaceAll(id ?? '', '');
      const sent = this.#sent.get(tab) ?? new Map();
      if (sent.has(key) && (!id || sent.get(key) !== id))
        this.fault('sent twice at one press', `${address} ${request.postData()}`);
      this.#sent.set(tab, sent.set(key, id));
    }
    await this.own?.onAnswer?.(request, response, sentAt);
  }

  #noteCompany(tab) {
    const caid = new URL(tab.url()).hash.match(/clients=(\w+)/)?.[1];
    const known = this.#shown.get(tab) ?? new Map();
    for (const [one, until] of known)
      if (until === Number.POSITIVE_INFINITY && one !== caid) known.set(one, Date.now());
    if (caid) known.set(caid, Number.POSITIVE_INFINITY);
    this.#shown.set(tab, known);
  }

  async #check(tab) {
    const names = await onlyVisible(tab.locator('[aria-label], input')).evaluateAll(namesIn);
    const lines = [...(await tab.locator('body').innerText(clickOptions)).split('\n'), ...names];
    for (const line of lines)
      if (odd.test(line) && !this.typed.some((text) => line.includes(text)))
        this.fault('can be read', `“${line.trim()}” at ${tab.url()}`);
    await this.own?.check?.(tab);
  }

  // ── What people do ──

  async #open(path) {
    const tab = await this.context.newPage();
    this.#tabs.push(tab);
    tab.on('pageerror', (error) => this.fault('an error that nobody handles', error.stack));
    tab.on('framenavigated', (frame) => frame === tab.mainFrame() && this.#noteCompany(tab));
    tab.on('dialog', (question) => {
      if (question.type() === 'alert')
        this.fault('what somebody has typed runs as a script', tab.url());
      question.accept().catch(() => undefined);
    });
    // Outside pages open in windows of their own.
    tab.on('popup', (popup) => popup.close().catch(() => undefined));
    this.own?.open?.(tab);
    await tab
      .goto(path, { waitUntil: 'commit' })
      .catch((error) => this.note(`  ${firstLine(error)}`));
  }

  get start() {
    const { start } = this.area;
    return `/#?app=${start[this.user] ?? start}&clients=${this.company}`;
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
    // The page behind the sign-in can still be used.
    const isAskedAgain = await isAnyVisible(tab.getByTestId('sign-in-again'));
    if (
      (await isAnyVisible(tab.locator('#username'))) &&
      !(isAskedAgain && this.random.chance(0.2))
    )
      return this.signIn(tab);
    if (!tab.url().startsWith(this.address)) return tab.goto(this.start);
    if (this.own) return this.own.act(tab);
    if ((await isAnyVisible(button(tab, retryButtonName))) && this.random.chance(0.7)) {
      this.note('press again');
      return this.press(tab, button(tab, retryButtonName).first());
    }
    if (this.random.chance(0.4)) return makeChange(this, tab);
    return wander(this, tab);
  }

  #disturbances = {
    reload: (tab) => tab.reload({ waitUntil: 'commit' }),
    async 'go back'(tab) {
      await tab.goBack({ waitUntil: 'commit', ...clickOptions });
      // Before the portal there is nothing to walk in.
      if (tab.url() === 'about:blank')
        await tab.goForward({ waitUntil: 'commit', ...clickOptions });
    },
    'another company': async (tab) => {
      const header = onlyVisible(tab.getByRole('button', { name: /^Company:/ }));
      const present = await header.textContent(clickOptions);
      const others = (caidsByUser[this.user] ?? []).filter(
        (caid) => !present.includes(companies[caid].name),
      );
      if (others.length === 0) return;
      const other = this.random.pick(others);
      await header.click(clickOptions);
      await tab
        .getByRole('button', { name: new RegExp(`^${companies[other].name}`) })
        .first()
        .click(clickOptions);
      // It may ask for it before the address names it, also where somebody goes back at once.
      this.#shown.get(tab)?.set(other, Date.now());
    },
    'another application': (tab) =>
      onlyVisible(
        tab.getByRole('navigation').getByRole('link', { name: 'Tasks', exact: true }),
      ).click(clickOptions),
    offline: async (tab) => {
      await this.context.setOffline(true);
      await this.#act(tab).finally(() => this.context.setOffline(false));
    },
    'second tab': async (tab) => {
      if (this.#tabs.length < 2) return this.#open(tab.url());
      const last = this.#tabs.pop();
      this.own?.close?.(last);
      await last.close();
    },
    'the session ends': () => this.context.request.delete('/sandbox/sessions'),
  };

  async go() {
    const { random, services } = this;
    try {
      await services.open((...answer) => this.#onAnswer(...answer));
      this.own = this.area.begin?.(this);
      Object.assign(this.#disturbances, this.own?.disturbances);
      await this.area.prepare?.(this);
      if (random.chance(0.25)) await services.answerInOtherForms();
      await this.#open(this.start);
      this.note(
        `${this.user} at ${this.company}${services.isInOtherForms ? ', in other forms' : ''}`,
      );
      for (let step = 0; step < (this.area.steps ?? steps); step += 1) {
        services.badness = step < 2 ? 0 : random.pick([0, 0.1, 0.25, 0.5]);
        const tab = random.pick(this.#tabs);
        // Most people wait until they see something.
        if (random.chance(0.8)) await waitUntilIdle(tab);
        const disturbance =
          step > 3 && random.chance(0.2) && random.pick(Object.keys(this.#disturbances));
        if (disturbance) this.note(`* ${disturbance}`);
        await (this.#disturbances[disturbance] ?? ((one) => this.#act(one)))(tab).catch((error) =>
          this.note(`  ${firstLine(error)}`),
        );
        if (!tab.isClosed())
          await this.#check(tab).catch((error) => this.note(`  ${firstLine(error)}`));
      }
      await this.#end();
    } catch (error) {
      this.fault('the walker itself', error.stack);
    }
  }

  /** The services are well again: every wait ends, and whatever was told holds. */
  async #end() {
    this.services.badness = 0;
    const settled = async (tab) => {
      const isIdle = await waitUntilIdle(tab, 25_000);
      if (!isIdle) this.fault('an endless wait', tab.url());
    };
    for (const tab of this.#tabs) {
      await settled(tab);
      // The last press may have led to a page that only loads now.
      await this.#check(tab).catch(() => settled(tab).then(() => this.#check(tab)));
    }
    await pause(3000);
    for (const compare of this.comparisons) await compare();
    await this.own?.compare();
  }

  async leave(folder) {
    if (folder) {
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, `${this.seed}.log`), this.#log.join('\n'));
      for (const [at, tab] of this.faults.size > 0 ? this.#tabs.entries() : [])
        await tab
          .screenshot({ path: join(folder, `${this.seed}-${at}.png`) })
          .catch(() => undefined);
    }
    await this.services.close();
    await this.context.close();
  }
}

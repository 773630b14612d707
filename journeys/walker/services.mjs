import { request as requests } from 'playwright-core';
import { pause } from './page.mjs';

const services =
  /^\/([\w-]+-rem|\w+_remote|rest[_-][\w-]+|docmgmt\/api|htmlregistry\.json)([/?]|$)/;

/** What the sandbox can do by itself. */
const conditions = {
  'status 500': { status: 500 },
  'status 503': { status: 503 },
  'session over': { status: 401 },
  refused: { refusal: 'Not today.' },
  nulls: { hasNulls: true },
  'done, status 502': { status: 502, isDone: true },
};
const forReads = [
  'slow',
  'slow',
  'late answer',
  'late answer',
  'status 500',
  'status 503',
  'session over',
  'refused',
  'nulls',
  'not sent',
];
const forChanges = [
  'slow',
  'late answer',
  'status 500',
  'refused',
  'not sent',
  'answer lost',
  'answer lost',
  'done, status 502',
];

/** Many questions are posted, too. */
const asks =
  /\/(search|scan|summary|token|files|generate|client-search|checks|countByCaid|validate|workernotes)$|\/(load|get|find|list)\w*$|\/grouptotals\/|\.GET_|GETUPCOMING/;
/** What says the same when it comes again: the page sends it once more by itself. */
export const isRepeatable = (address) =>
  /\/(openClient|elections\/approval|imports\/(employees|\w+\/submission))$/.test(address);
export const isChange = (request) =>
  request.method() !== 'GET' && !asks.test(new URL(request.url()).pathname);

/** The sandbox behind one browser, with its bad days. */
export class UnreliableServices {
  /** How much goes wrong, from 0 to 1. Changes meet twice as much. */
  badness = 0;
  #outsiders = new Map();

  /**
   * `random` is a stream of their own, so that the steps stay the same however many requests there
   * are.
   */
  constructor(context, address, random, note) {
    Object.assign(this, { context, address, random, note });
  }

  /** `onAnswer(request, response, sentAt)` learns of all that has reached the sandbox. */
  async open(onAnswer) {
    await this.context.route(
      (url) => services.test(url.pathname),
      (route) => this.#answer(route, onAnswer).catch(() => route.abort().catch(() => undefined)),
    );
  }

  async #answer(route, onAnswer) {
    const { random } = this;
    const request = route.request();
    const path = decodeURI(new URL(request.url()).pathname);
    const isMet = random.chance(isChange(request) ? this.badness * 2 : this.badness / 2);
    const kind = isMet ? random.pick(isChange(request) ? forChanges : forReads) : 'fine';
    const time = random.upTo(3000);
    if (isMet || isChange(request)) this.note(`  ${kind}: ${request.method()} ${path}`);
    if (kind === 'slow') await pause(time);
    if (kind === 'not sent') return route.abort('connectionreset');
    if (conditions[kind]) await this.#add({ ...conditions[kind], address: path, times: 1 });
    const sentAt = Date.now();
    const response = await route.fetch();
    await onAnswer(request, response, sentAt);
    if (kind === 'answer lost') return route.abort('connectionreset');
    if (kind === 'late answer') await pause(time);
    await route.fulfill({ response });
  }

  #add(condition) {
    return this.context.request.post('/sandbox/conditions', { data: condition });
  }

  /** From now on they say the same in other forms. */
  async answerInOtherForms() {
    this.isInOtherForms = true;
    await this.#add({ inOtherForms: true });
  }

  /**
   * Somebody in another browser of the same world: past all conditions, and the page's own session
   * stays as it is.
   */
  async outside(username) {
    if (!this.#outsiders.has(username)) {
      const current = await this.context.cookies();
      const world = current.find(({ name }) => name === 'sandbox_world');
      const cookies = [world, { ...world, name: 'XSRF-TOKEN', value: 'outside' }];
      const extraHTTPHeaders = { 'x-xsrf-token': 'outside' };
      this.#outsiders.set(
        username,
        await requests.newContext({
          baseURL: this.address,
          storageState: { cookies, origins: [] },
          extraHTTPHeaders,
        }),
      );
    }
    const api = this.#outsiders.get(username);
    await api.post('/landing_remote/login', { data: { username, password: 'sandbox' } });
    return api;
  }

  /** What a service itself says. */
  async ask(username, path, data) {
    const api = await this.outside(username);
    await api.delete('/sandbox/conditions');
    const response = await (data ? api.post(path, { data }) : api.get(path));
    if (this.isInOtherForms) await this.answerInOtherForms();
    if (!response.ok()) throw new Error(`${response.status()} ${path}`);
    return response.json();
  }

  async close() {
    for (const api of this.#outsiders.values()) await api.dispose();
  }
}

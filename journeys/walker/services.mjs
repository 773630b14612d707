import { request as apiRequest } from 'playwright-core';
import { pause } from './page.mjs';

const serviceAddress =
  /^\/([\w-]+-rem|\w+_remote|rest[_-][\w-]+|docmgmt\/api|htmlregistry\.json)([/?]|$)/;

/** Failures that the sandbox simulates. The others are simulated in the browser. */
const conditions = {
  'status 500': { status: 500 },
  'status 503': { status: 503 },
  'session over': { status: 401 },
  refused: { refusal: 'Not today.' },
  nulls: { hasNulls: true },
  'done, status 502': { status: 502, isDone: true },
};
/** Failures that are listed twice happen twice as often. */
const failuresOfReads = [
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
const failuresOfChanges = [
  'slow',
  'late answer',
  'status 500',
  'refused',
  'not sent',
  'answer lost',
  'answer lost',
  'done, status 502',
];

/** Requests that change nothing, although their method isn't GET. */
const readsWithPost =
  /\/(search|scan|summary|token|files|generate|client-search|checks|countByCaid|validate|workernotes)$|\/(load|get|find|list)\w*$|\/grouptotals\/|\.GET_|GETUPCOMING/;
/** True for changes that the page may send twice, as the second request has no effect. */
export const isRepeatable = (address) =>
  /\/(openClient|elections\/approval|imports\/(employees|\w+\/submission))$/.test(address);
export const isChange = (request) =>
  request.method() !== 'GET' && !readsWithPost.test(new URL(request.url()).pathname);

/** The services of one browser. Some of their responses fail. */
export class UnreliableServices {
  /** How often requests fail, from 0 to 1. Changes fail twice as often, and reads half as often. */
  failureRate = 0;
  #requestContexts = new Map();

  /**
   * `random` is only used here. So the number of requests doesn't affect the steps of the user.
   */
  constructor(context, address, random, note) {
    Object.assign(this, { context, address, random, note });
  }

  /** Calls `onAnswer(request, response, sentAt)` for each request that reaches the sandbox. */
  async open(onAnswer) {
    await this.context.route(
      (url) => serviceAddress.test(url.pathname),
      (route) => this.#answer(route, onAnswer).catch(() => route.abort().catch(() => undefined)),
    );
  }

  async #answer(route, onAnswer) {
    const { random } = this;
    const request = route.request();
    const path = decodeURI(new URL(request.url()).pathname);
    const isWrite = isChange(request);
    const hasFailure = random.chance(isWrite ? this.failureRate * 2 : this.failureRate / 2);
    const failures = isWrite ? failuresOfChanges : failuresOfReads;
    const failure = hasFailure ? random.pick(failures) : 'fine';
    const delay = random.upTo(3000);
    if (hasFailure || isWrite) this.note(`  ${failure}: ${request.method()} ${path}`);
    if (failure === 'slow') await pause(delay);
    if (failure === 'not sent') return route.abort('connectionreset');
    const condition = conditions[failure];
    if (condition) await this.#addCondition({ ...condition, address: path, times: 1 });
    const sentAt = Date.now();
    const response = await route.fetch();
    await onAnswer(request, response, sentAt);
    if (failure === 'answer lost') return route.abort('connectionreset');
    if (failure === 'late answer') await pause(delay);
    await route.fulfill({ response });
  }

  #addCondition(condition) {
    return this.context.request.post('/sandbox/conditions', { data: condition });
  }

  /** All further responses have other formats. */
  async answerInOtherForms() {
    this.isInOtherForms = true;
    await this.#addCondition({ inOtherForms: true });
  }

  /**
   * Signs a user in as if in another browser with the same sandbox. Returns a context for requests.
   * The session of the page isn't affected.
   */
  async outside(username) {
    if (!this.#requestContexts.has(username)) {
      const pageCookies = await this.context.cookies();
      const world = pageCookies.find(({ name }) => name === 'sandbox_world');
      const token = { ...world, name: 'XSRF-TOKEN', value: 'outside' };
      const newContext = await apiRequest.newContext({
        baseURL: this.address,
        storageState: { cookies: [world, token], origins: [] },
        extraHTTPHeaders: { 'x-xsrf-token': token.value },
      });
      this.#requestContexts.set(username, newContext);
    }
    const api = this.#requestContexts.get(username);
    await api.post('/landing_remote/login', { data: { username, password: 'sandbox' } });
    return api;
  }

  /** Sends a request to a service without simulated failures, and returns the response. */
  async ask(username, path, data) {
    const api = await this.outside(username);
    await api.delete('/sandbox/conditions');
    const response = await (data ? api.post(path, { data }) : api.get(path));
    if (this.isInOtherForms) await this.answerInOtherForms();
    if (!response.ok()) throw new Error(`${response.status()} ${path}`);
    return response.json();
  }

  async close() {
    for (const api of this.#requestContexts.values()) await api.dispose();
  }
}

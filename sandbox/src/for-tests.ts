import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { INotificationService } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { type UserInfo, UserInfoHelper } from '@vandrel/framework/user';
import { keyBy, mapValues } from 'es-toolkit';
import { beforeEach, expect, vi } from 'vitest';
import { createSandbox, type Sandbox } from './sandbox';
import { clientAccessOf } from './services/client-access';
import { entitlementsByCompany, userRecord } from './services/landing';

type Fetch = typeof globalThis.fetch;

/** The original function, for files of the page itself, such as fonts. */
const files = globalThis.fetch;
const isFile = (address: Parameters<Fetch>[0]) => /\/node_modules\//.test(`${address}`);

/**
 * Signs a user in until the test ends, with their first company selected. The sandbox answers all
 * requests.
 */
export function signInToSandbox(username: string, language = 'en') {
  const sandbox = createSandbox(username);
  const { world, conditions } = sandbox;
  // Tests next to the sandbox's own code check the sandbox, not the page. So these conditions don't
  // apply to them.
  const isOfPage = !/[\\/]sandbox[\\/]/.test(expect.getState().testPath ?? '');
  if (import.meta.env['VITE_OTHER_FORMS'] && isOfPage)
    conditions.add({ inOtherForms: true, stays: true });
  if (import.meta.env['VITE_WITHOUT_OURS'] && isOfPage)
    conditions.add({ withoutSandboxOnly: true, stays: true });
  const session = world.sessions.get(username)!;
  const { clients, applications, ...record } = userRecord(world, session.user);
  const user: UserInfo = {
    ...record,
    clients: clients.map((group) => new ClientSelectionItem(group)),
    applications: keyBy(applications, ({ id }) => id),
  };
  UserInfoHelper.helper = new UserInfoHelper(user);
  // Set directly, as `setState` is asynchronous and every test would have to wait for it.
  Object.assign(inject(GlobalStateService), { state: { clients: user.clients.slice(0, 1) } });
  vi.stubGlobal('jspVars', { isExternalUser: session.user.kind !== 'staff' });
  inject(ClientEntitlementsService).setComponentPermissions(
    entitlementsByCompany(world, session.user),
  );
  // Without a page, texts aren't loaded. Only the language is needed for responses.
  if (typeof document === 'undefined')
    provide(LocaleService, { getLocaleId: () => language, text: (key) => key });
  // Opens the clients, as the shell does when a user selects a company. Otherwise, the services
  // would refuse changes.
  for (const { displayId } of clients) clientAccessOf(world).begin(displayId, session, false);

  const held: [address: string, released: Promise<void>][] = [];
  const lost: [address: string, isLast?: boolean][] = [];
  let isOffline = false;
  const answer: Fetch = async (address, init) => {
    const isAsked = ([part]: readonly [string, ...unknown[]]) => `${address}`.includes(part);
    const [[, released] = []] = held.some(isAsked) ? held.splice(held.findIndex(isAsked), 1) : [];
    const [loss] = lost.some(isAsked) ? lost.splice(lost.findIndex(isAsked), 1) : [];
    if (isOffline) throw new TypeError('Failed to fetch');
    const response = await (isFile(address) ? files(address, init) : sandbox.fetch(address, init));
    await released;
    if (!loss) return response;
    isOffline = loss[1] === true;
    throw new TypeError('Failed to fetch');
  };
  const fetch = vi.fn(answer);
  vi.stubGlobal('fetch', fetch);
  const fire = vi.spyOn(Tracker.events, 'fire').mockClear();

  return {
    ...sandbox,
    user,
    fetch,
    /** Returns the addresses of all requests that contain this text. */
    requestsTo: (address: string): string[] =>
      fetch.mock.calls.map(([url]) => `${url}`).filter((url) => url.includes(address)),
    /**
     * Returns the bodies of all requests whose address contains this text. Files and forms are
     * returned unchanged.
     */
    bodiesSentTo: (address: string): any[] =>
      fetch.mock.calls
        .filter(([url, init]) => init?.body && `${url}`.includes(address))
        .map(([, init]) => (typeof init!.body === 'string' ? JSON.parse(init!.body) : init!.body)),
    /** Returns the analytics events with this action. */
    analyticsOf: (action: string): Record<string, any>[] =>
      fire.mock.calls.flatMap(([name, record]) => (name === action ? [record!] : [])),
    /** Hides on the page what these permissions protect. The services still send the data. */
    withdrawRights(...codes: string[]): void {
      const closed = Object.fromEntries(codes.map((code) => [code, { visible: false }]));
      const all = entitlementsByCompany(world, session.user);
      inject(ClientEntitlementsService).setComponentPermissions(
        mapValues(all, (company) => ({
          ...company,
          components: { ...company.components, ...closed },
        })),
      );
    },
    /** Changes all further responses from an address. For data that the sandbox never sends. */
    alter: (address: string, change: (answer: any) => unknown) => conditions.alter(address, change),
    /** Delays the next response from this address, until the returned function is called. */
    holdNextAnswer(address = ''): () => void {
      const { promise, resolve } = promiseWithResolvers();
      held.push([address, promise]);
      return resolve;
    },
    /**
     * The service handles the next request to this address, but its response is lost. Either the
     * connection breaks, or the given status is returned.
     */
    loseNextAnswer: (address = '', status?: number) =>
      status
        ? conditions.add({ address, status, isDone: true, times: 1 })
        : void lost.push([address]),
    /**
     * Like `loseNextAnswer`, but all later requests fail as well, until the returned function is
     * called.
     */
    loseConnection(address = ''): () => void {
      lost.push([address, true]);
      return () => {
        isOffline = false;
      };
    },
  };
}

/** Sets the user's answer to all further questions. Without a value, the user only closes them. */
export function answerDialogsWith(value?: string) {
  const asked = vi.fn<INotificationService['displaySingleMessage']>().mockResolvedValue({ value });
  provide(INotificationService, { displaySingleMessage: asked, displayDirtyMessage: asked });
  return asked;
}

/**
 * Sends a request as one of several users of the same sandbox: `askAs(sandbox, 'admin', 'GET
 * /errands-rem/company/A10071/errands')`.
 */
export function askAs(
  { world, fetch }: Sandbox,
  username: string,
  address: string,
  sent?: object,
): Promise<Response> {
  const user = world.users.find((one) => one.username === username)!;
  world.sessions.set(username, { user, startedAt: 0 });
  const [method, path = ''] = address.split(' ');
  const body = sent && !(sent instanceof FormData) ? JSON.stringify(sent) : sent;
  return fetch(path, { method, body, headers: { cookie: `SMSESSION=${username}` } });
}

/**
 * Creates a new sandbox for each test of a file. Returns a function to send requests as any user:
 * `ask('admin', 'GET /errands-rem/company/A10071/errands')`.
 */
export function sandboxPerTest(username: string) {
  const sandbox = {} as Sandbox;
  beforeEach(() => void Object.assign(sandbox, createSandbox(username)));
  const ask = (username: string, address: string, sent?: object) =>
    askAs(sandbox, username, address, sent);
  return Object.assign(sandbox, {
    ask,
    jsonOf: async (...asked: Parameters<typeof ask>): Promise<any> => (await ask(...asked)).json(),
    statusOf: async (...asked: Parameters<typeof ask>): Promise<number> =>
      (await ask(...asked)).status,
  });
}

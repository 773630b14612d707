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
import { clientAccessBookOf } from './services/client-access';
import { entitlementsByCompany, userRecord } from './services/landing';

type Fetch = typeof globalThis.fetch;

/** The original function, for files of the page itself, such as fonts. */
const fetchFile = globalThis.fetch;
const isFile = (address: Parameters<Fetch>[0]) => /\/node_modules\//.test(`${address}`);

/**
 * Signs a user in until the test ends, with their first company selected. The sandbox answers all
 * requests.
 */
export function signInToSandbox(username: string, language = 'en') {
  const sandbox = createSandbox(username);
  const { world, conditions } = sandbox;
  // Tests in `sandbox` folders check the sandbox, not the page. So these conditions don't apply to
  // them.
  const isPageTest = !/[\\/]sandbox[\\/]/.test(expect.getState().testPath ?? '');
  if (import.meta.env['VITE_OTHER_FORMS'] && isPageTest)
    conditions.add({ inOtherForms: true, stays: true });
  if (import.meta.env['VITE_WITHOUT_OURS'] && isPageTest)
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
  for (const { displayId } of clients)
    clientAccessBookOf(world).begin(displayId, session, { takesOver: false });

  const answersToHold: { address: string; released: Promise<void> }[] = [];
  const answersToLose: { address: string; endsConnection: boolean }[] = [];
  let isOffline = false;
  const answer: Fetch = async (address, init) => {
    const held = takeFor(answersToHold, `${address}`);
    const lost = takeFor(answersToLose, `${address}`);
    if (isOffline) throw new TypeError('Failed to fetch');
    const response = await (isFile(address)
      ? fetchFile(address, init)
      : sandbox.fetch(address, init));
    await held?.released;
    if (!lost) return response;
    isOffline = lost.endsConnection;
    throw new TypeError('Failed to fetch');
  };
  const fetch = vi.fn(answer);
  vi.stubGlobal('fetch', fetch);
  const trackEvent = vi.spyOn(Tracker.events, 'fire').mockClear();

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
      trackEvent.mock.calls.filter(([name]) => name === action).map(([, record]) => record!),
    /** Hides on the page what these permissions protect. The services still send the data. */
    withdrawRights(...codes: string[]): void {
      const withdrawn = Object.fromEntries(codes.map((code) => [code, { visible: false }]));
      const permissions = mapValues(entitlementsByCompany(world, session.user), (company) => ({
        ...company,
        components: { ...company.components, ...withdrawn },
      }));
      inject(ClientEntitlementsService).setComponentPermissions(permissions);
    },
    /** Changes all further responses from an address. For data that the sandbox never sends. */
    alter: (address: string, change: (answer: any) => unknown) => conditions.alter(address, change),
    /** Delays the next response from this address, until the returned function is called. */
    holdNextAnswer(address = ''): () => void {
      const { promise: released, resolve: release } = promiseWithResolvers();
      answersToHold.push({ address, released });
      return release;
    },
    /**
     * The service handles the next request to this address, but its response is lost. Either the
     * connection breaks, or the given status is returned.
     */
    loseNextAnswer(address = '', status?: number): void {
      if (status) conditions.add({ address, status, isDone: true, times: 1 });
      else answersToLose.push({ address, endsConnection: false });
    },
    /**
     * Like `loseNextAnswer`, but all later requests fail as well, until the returned function is
     * called.
     */
    loseConnection(address = ''): () => void {
      answersToLose.push({ address, endsConnection: true });
      return () => {
        isOffline = false;
      };
    },
  };
}

/** Removes the first entry for this address from the list, and returns it. */
function takeFor<Entry extends { address: string }>(
  entries: Entry[],
  requestAddress: string,
): Entry | undefined {
  const index = entries.findIndex(({ address }) => requestAddress.includes(address));
  return index === -1 ? undefined : entries.splice(index, 1)[0];
}

/** Sets the user's answer to all further questions. Without a value, the user only closes them. */
export function answerDialogsWith(value?: string) {
  const ask = vi.fn<INotificationService['displaySingleMessage']>().mockResolvedValue({ value });
  provide(INotificationService, { displaySingleMessage: ask, displayDirtyMessage: ask });
  return ask;
}

/**
 * Sends a request as one of several users of the same sandbox: `askAs(sandbox, 'admin', 'GET
 * /errands-rem/company/A10071/errands')`.
 */
export function askAs(
  { world, fetch }: Sandbox,
  username: string,
  address: string,
  body?: object,
): Promise<Response> {
  const user = world.users.find((one) => one.username === username)!;
  world.sessions.set(username, { user, startedAt: 0 });
  const [method, path = ''] = address.split(' ');
  return fetch(path, {
    method,
    body: body && !(body instanceof FormData) ? JSON.stringify(body) : body,
    headers: { cookie: `SMSESSION=${username}` },
  });
}

/**
 * Creates a new sandbox for each test of a file. Returns a function to send requests as any user:
 * `ask('admin', 'GET /errands-rem/company/A10071/errands')`.
 */
export function sandboxPerTest(username: string) {
  const sandbox = {} as Sandbox;
  beforeEach(() => void Object.assign(sandbox, createSandbox(username)));
  const ask = (username: string, address: string, body?: object) =>
    askAs(sandbox, username, address, body);
  return Object.assign(sandbox, {
    ask,
    async jsonOf(...request: Parameters<typeof ask>): Promise<any> {
      const answer = await ask(...request);
      return answer.json();
    },
    async statusOf(...request: Parameters<typeof ask>): Promise<number> {
      const answer = await ask(...request);
      return answer.status;
    },
  });
}

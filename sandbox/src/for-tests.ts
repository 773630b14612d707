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
import { entitlementsOf, userRecord } from './services/landing';

type Fetch = typeof globalThis.fetch;

/** What the page fetches of its own, such as a typeface, comes from where it is. */
const files = globalThis.fetch;
const isFile = (address: Parameters<Fetch>[0]) => /\/node_modules\//.test(`${address}`);

/** Until the test ends, the page is this user's, at work for the first of their companies, and the sample services answer it. */
export function signInToSandbox(username: string, language = 'en') {
  const sandbox = createSandbox(username);
  const { world, conditions } = sandbox;
  // What stands beside the sample services is about them, and not about who reads them.
  const isOfPage = !/[\\/]sandbox[\\/]/.test(expect.getState().testPath ?? '');
  if (import.meta.env['VITE_OTHER_FORMS'] && isOfPage) conditions.add({ inOtherForms: true, stays: true });
  if (import.meta.env['VITE_WITHOUT_OURS'] && isOfPage) conditions.add({ withoutSandboxOnly: true, stays: true });
  const session = world.sessions.get(username)!;
  const { clients, applications, ...record } = userRecord(world, session.user);
  const user: UserInfo = {
    ...record,
    clients: clients.map((group) => new ClientSelectionItem(group)),
    applications: keyBy(applications, ({ id }) => id),
  };
  UserInfoHelper.helper = new UserInfoHelper(user);
  // At once, while `setState` would have every test wait.
  Object.assign(inject(GlobalStateService), { state: { clients: user.clients.slice(0, 1) } });
  vi.stubGlobal('jspVars', { isExternalUser: session.user.kind !== 'staff' });
  inject(ClientEntitlementsService).setComponentPermissions(entitlementsOf(world, session.user));
  // There are no texts outside a page, only the language in which services answer.
  if (typeof document === 'undefined') provide(LocaleService, { getLocaleId: () => language, text: (key) => key });
  // As the shell does for whoever turns to a company: it takes no changes otherwise.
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
    /** The addresses that contain a part of it, each as often as it has been asked. */
    requestsTo: (address: string): string[] => fetch.mock.calls.map(([url]) => `${url}`).filter((url) => url.includes(address)),
    /** What has been posted to an address, or to those that contain a part of it. Files and forms come as they are. */
    bodiesSentTo: (address: string): any[] =>
      fetch.mock.calls
        .filter(([url, init]) => init?.body && `${url}`.includes(address))
        .map(([, init]) => (typeof init!.body === 'string' ? JSON.parse(init!.body) : init!.body)),
    /** What has been reported under an action. */
    analyticsOf: (action: string): Record<string, any>[] => fire.mock.calls.flatMap(([name, record]) => (name === action ? [record!] : [])),
    /** From now on the page may not show what these rights guard, while the services go on sending it. */
    withdrawRights(...codes: string[]): void {
      const closed = Object.fromEntries(codes.map((code) => [code, { visible: false }]));
      const all = entitlementsOf(world, session.user);
      inject(ClientEntitlementsService).setComponentPermissions(
        mapValues(all, (company) => ({ ...company, components: { ...company.components, ...closed } })),
      );
    },
    /** For what the sample services never say: changes their answers from now on. */
    alter: (address: string, change: (answer: any) => unknown) => conditions.alter(address, change),
    /** The next answer from there waits until it is let go. */
    holdNextAnswer(address = ''): () => void {
      const { promise, resolve } = promiseWithResolvers();
      held.push([address, promise]);
      return resolve;
    },
    /** The service does what it is asked next there, but the page never hears of it: the line breaks, or this status comes. */
    loseNextAnswer: (address = '', status?: number) =>
      status ? conditions.add({ address, status, isDone: true, times: 1 }) : void lost.push([address]),
    /** The same, and from then on the page can't ask anything, either, until it is back. */
    loseConnection(address = ''): () => void {
      lost.push([address, true]);
      return () => {
        isOffline = false;
      };
    },
  };
}

/** What the user answers from now on, whatever they are asked: nothing, where they only close the question. */
export function answerDialogsWith(value?: string) {
  const asked = vi.fn<INotificationService['displaySingleMessage']>().mockResolvedValue({ value });
  provide(INotificationService, { displaySingleMessage: asked, displayDirtyMessage: asked });
  return asked;
}

/** One world, asked by several people: `askAs(sandbox, 'admin', 'GET /errands-rem/company/A10071/errands')`. */
export function askAs({ world, fetch }: Sandbox, username: string, address: string, sent?: object): Promise<Response> {
  const user = world.users.find((one) => one.username === username)!;
  world.sessions.set(username, { user, startedAt: 0 });
  const [method, path = ''] = address.split(' ');
  const body = sent && !(sent instanceof FormData) ? JSON.stringify(sent) : sent;
  return fetch(path, { method, body, headers: { cookie: `SMSESSION=${username}` } });
}

/** A new world for each test of a file, asked by several people: `ask('admin', 'GET /errands-rem/company/A10071/errands')`. */
export function sandboxPerTest(username: string) {
  const sandbox = {} as Sandbox;
  beforeEach(() => void Object.assign(sandbox, createSandbox(username)));
  const ask = (username: string, address: string, sent?: object) => askAs(sandbox, username, address, sent);
  return Object.assign(sandbox, {
    ask,
    jsonOf: async (...asked: Parameters<typeof ask>): Promise<any> => (await ask(...asked)).json(),
    statusOf: async (...asked: Parameters<typeof ask>): Promise<number> => (await ask(...asked)).status,
  });
}

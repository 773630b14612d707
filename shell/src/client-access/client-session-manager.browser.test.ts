import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { FormManager } from '@vandrel/framework/forms';
import {
  type ApplicationInfo,
  ClientSelectionItem,
  GlobalStateService,
  type Mode,
} from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';
import { beforeEach, expect, test, vi } from 'vitest';
import { ClientAccessService } from './client-access';
import { ClientSessionManager } from './client-session-manager';

const company = (id: string, platform = 'CA') =>
  new ClientSelectionItem({
    displayId: id,
    displayName: id,
    configurations: [],
    securityRoles: [],
    clientPlatforms: ['QEL-SSO', platform].map((name) => ({
      platform: name,
      caid: id,
      clientId: id,
    })),
  });
const companies = { A: company('A'), B: company('B'), plain: company('plain', 'TLR') };
type Place = [Mode, keyof typeof companies];

const log: string[] = [];
let openings: Map<string, () => void>;
let open: Map<string, { clientId: string }>;
/** True while a colleague has the client open. Only `sessionStealing` opens it then. */
let isColleagues: boolean;
let fail: () => void;
let state: GlobalStateService;

const go = ([mode, client]: Place) => state.setState({ mode, clients: [companies[client]] });

beforeEach(() => {
  log.length = 0;
  openings = new Map();
  open = new Map();
  isColleagues = false;
  UserInfoHelper.helper = new UserInfoHelper({ username: 'nora' } as never);
  provide(ClientAccessService, {
    openClient(id: string, user: string, isTaken: boolean) {
      log.push(`${isTaken ? 'take' : 'open'} ${id} ${user}`);
      return new Promise<void>((resolve, reject) => {
        openings.set(id, () => {
          if (isTaken) isColleagues = false;
          if (!isColleagues) open.set(id, { clientId: id });
          resolve();
        });
        fail = () => {
          openings.delete(id);
          reject(new Error('503'));
        };
      });
    },
    forget: (id: string) => open.delete(id),
    async closeClient(id: string) {
      log.push(`close ${id}`);
    },
    isInUse: (id: string) => open.has(id) || openings.has(id),
    getClientAccessData: (id: string) => open.get(id),
  } as never);
  state = inject(GlobalStateService);
  return inject(ClientSessionManager).register();
});

test.each<[string, Place, Place, string[], string | undefined]>([
  [
    'an administrator’s mode opens the client',
    ['employee', 'A'],
    ['admin', 'A'],
    ['open A nora'],
    'A',
  ],
  [
    'another client takes the place of the former',
    ['admin', 'A'],
    ['admin', 'B'],
    ['open B nora', 'close A'],
    'B',
  ],
  ['the same client stays open', ['admin', 'A'], ['admin', 'A'], [], 'A'],
  [
    'one mode of administrators is left for the other',
    ['admin', 'A'],
    ['applications', 'A'],
    ['close A'],
    undefined,
  ],
  ['the mode is left', ['applications', 'A'], ['employee', 'A'], ['close A'], undefined],
  [
    'a client that needs no session gets none',
    ['admin', 'A'],
    ['admin', 'plain'],
    ['close A'],
    undefined,
  ],
  ['nobody administers', ['employee', 'A'], ['employee', 'B'], [], undefined],
])(
  'Client sessions are opened and closed as the user moves: %s',
  async (_what, from, to, calls, handed) => {
    await go(from);
    log.length = 0;
    await go(to);
    expect(log).toEqual(calls);
    // The application loads while the client is being opened, and gets the session afterwards.
    for (const finish of openings.values()) finish();
    expect(state.getState().clientAccessData?.clientId).toBe(handed);
  },
);

test('Canceling a change to another client closes the new session and keeps the previous one', async () => {
  await go(['admin', 'A']);
  openings.get('A')?.();
  state.registerStateChangeHandler(
    'clients',
    { execute: () => Promise.reject(new Error('Unsaved')) },
    50,
  );
  log.length = 0;
  await expect(go(['admin', 'B'])).rejects.toThrow('Unsaved');
  expect(log).toEqual(['open B nora', 'close B']);
  expect(state.getState().clientAccessData.clientId).toBe('A');
});

test('A client session stays open until a running save is finished', async () => {
  await go(['admin', 'A']);
  openings.get('A')?.();
  const saving = promiseWithResolvers();
  void inject(FormManager).keepPageFor(saving.promise);
  log.length = 0;
  await go(['admin', 'B']);
  expect(log).toEqual(['open B nora']);
  saving.resolve();
  await expect.poll(() => log).toEqual(['open B nora', 'close A']);
});

test('A client that couldn’t be opened is tried again with the next application', async () => {
  await go(['admin', 'A']);
  fail();
  log.length = 0;
  await state.setState({ app: { id: 'PAY' } as ApplicationInfo });
  fail();
  await go(['employee', 'A']);
  await state.setState({ app: { id: 'HOME' } as ApplicationInfo });
  expect(log).toEqual(['open A nora']);
});

test('Resuming after a new sign-in opens a new client session, and finishes even if that fails', async () => {
  await inject(ClientSessionManager).resume();
  await go(['admin', 'A']);
  openings.get('A')?.();
  for (const settle of [() => openings.get('A')?.(), () => fail()]) {
    log.length = 0;
    const resumed = inject(ClientSessionManager).resume();
    expect(log).toEqual(['open A nora']);
    expect(open.has('A')).toBe(false);
    settle();
    await resumed;
  }
});

test.each([
  ['by its status', '{}', 403],
  ['in its answer', '{"messages":[{"messageStatus":"ERROR"}]}', 200],
])(
  'a change waits for the opening; a colleague who has taken the client over keeps nobody from saving: refused %s',
  async (_, body, refusal) => {
    let status = 200;
    vi.stubGlobal('fetch', async (url: string) => {
      log.push(url);
      return isColleagues
        ? new Response(body, { status: refusal })
        : new Response('{}', { status });
    });
    const operation = (url: string, changesClient: boolean) =>
      dataOperationFactory({ callType: 'rest', method: 'POST', url, changesClient });
    const save = operation('/save', true);
    const read = operation('/read', false);

    await go(['admin', 'A']);
    const saved = save();
    await read();
    openings.get('A')?.();
    await saved;
    expect(log).toEqual(['open A nora', '/read', '/save']);

    log.length = 0;
    isColleagues = true;
    await read().catch(() => undefined);
    const taken = save();
    for (const opening of ['open', 'take']) {
      await expect.poll(() => log.at(-1)).toBe(`${opening} A nora`);
      openings.get('A')?.();
    }
    await taken;
    // With status 200, a part of the changes may have been saved.
    if (refusal === 200) await save();
    expect(log).toEqual(['/read', '/save', 'open A nora', 'take A nora', '/save']);

    log.length = 0;
    status = 422;
    const refused = save();
    await expect.poll(() => log).toEqual(['/save', 'open A nora']);
    openings.get('A')?.();
    await expect(refused).rejects.toMatchObject({ causedBy: { status } });
    expect(log).toEqual(['/save', 'open A nora']);
  },
);

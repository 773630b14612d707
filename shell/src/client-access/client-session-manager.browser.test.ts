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
/** The mode in which the user works, and the client. */
type Work = [Mode, keyof typeof companies];

const log: string[] = [];
let openings: Map<string, () => void>;
let open: Map<string, { clientId: string }>;
/** True while a colleague has the client open. The user can then only take it over. */
let isHeldByColleague: boolean;
let fail: () => void;
let state: GlobalStateService;

const workOn = ([mode, client]: Work) => state.setState({ mode, clients: [companies[client]] });

/** The service answers that the client is open. */
const clientOpens = (id: string) => openings.get(id)?.();

beforeEach(() => {
  log.length = 0;
  openings = new Map();
  open = new Map();
  isHeldByColleague = false;
  UserInfoHelper.helper = new UserInfoHelper({ username: 'nora' } as never);
  provide(ClientAccessService, {
    openClient(id: string, user: string, isTaken: boolean) {
      log.push(`${isTaken ? 'take' : 'open'} ${id} ${user}`);
      return new Promise<void>((resolve, reject) => {
        openings.set(id, () => {
          if (isTaken) isHeldByColleague = false;
          if (!isHeldByColleague) open.set(id, { clientId: id });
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

test.each<{ what: string; from: Work; to: Work; calls: string[]; handed: string | undefined }>([
  {
    what: 'an administrator’s mode opens the client',
    from: ['employee', 'A'],
    to: ['admin', 'A'],
    calls: ['open A nora'],
    handed: 'A',
  },
  {
    what: 'another client takes the place of the former',
    from: ['admin', 'A'],
    to: ['admin', 'B'],
    calls: ['open B nora', 'close A'],
    handed: 'B',
  },
  {
    what: 'the same client stays open',
    from: ['admin', 'A'],
    to: ['admin', 'A'],
    calls: [],
    handed: 'A',
  },
  {
    what: 'one mode of administrators is left for the other',
    from: ['admin', 'A'],
    to: ['applications', 'A'],
    calls: ['close A'],
    handed: undefined,
  },
  {
    what: 'the mode is left',
    from: ['applications', 'A'],
    to: ['employee', 'A'],
    calls: ['close A'],
    handed: undefined,
  },
  {
    what: 'a client that needs no session gets none',
    from: ['admin', 'A'],
    to: ['admin', 'plain'],
    calls: ['close A'],
    handed: undefined,
  },
  {
    what: 'employees need no session',
    from: ['employee', 'A'],
    to: ['employee', 'B'],
    calls: [],
    handed: undefined,
  },
])(
  'Client sessions are opened and closed as the user moves: $what',
  async ({ from, to, calls, handed }) => {
    await workOn(from);
    log.length = 0;
    await workOn(to);
    expect(log).toEqual(calls);
    // The application loads while the client is being opened, and gets the session afterwards.
    for (const finish of openings.values()) finish();
    expect(state.getState().clientAccessData?.clientId).toBe(handed);
  },
);

test('Canceling a change to another client closes the new session and keeps the previous one', async () => {
  await workOn(['admin', 'A']);
  clientOpens('A');
  state.registerStateChangeHandler(
    'clients',
    { execute: () => Promise.reject(new Error('Unsaved')) },
    50,
  );
  log.length = 0;
  await expect(workOn(['admin', 'B'])).rejects.toThrow('Unsaved');
  expect(log).toEqual(['open B nora', 'close B']);
  expect(state.getState().clientAccessData.clientId).toBe('A');
});

test('A client session stays open until a running save is finished', async () => {
  await workOn(['admin', 'A']);
  clientOpens('A');
  const saving = promiseWithResolvers();
  void inject(FormManager).keepPageFor(saving.promise);
  log.length = 0;
  await workOn(['admin', 'B']);
  expect(log).toEqual(['open B nora']);
  saving.resolve();
  await expect.poll(() => log).toEqual(['open B nora', 'close A']);
});

test('A client that couldn’t be opened is tried again with the next application', async () => {
  await workOn(['admin', 'A']);
  fail();
  log.length = 0;
  await state.setState({ app: { id: 'PAY' } as ApplicationInfo });
  fail();
  await workOn(['employee', 'A']);
  await state.setState({ app: { id: 'HOME' } as ApplicationInfo });
  expect(log).toEqual(['open A nora']);
});

test('Resuming after a new sign-in opens a new client session, and finishes even if that fails', async () => {
  await inject(ClientSessionManager).resume();
  await workOn(['admin', 'A']);
  clientOpens('A');
  for (const settle of [() => clientOpens('A'), () => fail()]) {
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
  'Saving waits until the client is open, and takes it back from a colleague if the service refuses %s',
  async (_, body, refusal) => {
    let status = 200;
    vi.stubGlobal('fetch', async (url: string) => {
      log.push(url);
      return isHeldByColleague
        ? new Response(body, { status: refusal })
        : new Response('{}', { status });
    });
    const operation = (url: string, changesClient: boolean) =>
      dataOperationFactory({ callType: 'rest', method: 'POST', url, changesClient });
    const save = operation('/save', true);
    const read = operation('/read', false);

    await workOn(['admin', 'A']);
    const firstSave = save();
    await read();
    clientOpens('A');
    await firstSave;
    expect(log).toEqual(['open A nora', '/read', '/save']);

    // A colleague takes the client over. Reading still works without the session.
    log.length = 0;
    isHeldByColleague = true;
    await read().catch(() => undefined);
    const saveAfterTakeover = save();
    for (const opening of ['open', 'take']) {
      await expect.poll(() => log.at(-1)).toBe(`${opening} A nora`);
      clientOpens('A');
    }
    await saveAfterTakeover;
    // With status 200, a part of the changes may have been saved.
    if (refusal === 200) await save();
    expect(log).toEqual(['/read', '/save', 'open A nora', 'take A nora', '/save']);

    // The service refuses the change itself. The session is checked, but the change isn't repeated.
    log.length = 0;
    status = 422;
    const refused = save();
    await expect.poll(() => log).toEqual(['/save', 'open A nora']);
    clientOpens('A');
    await expect(refused).rejects.toMatchObject({ causedBy: { status } });
    expect(log).toEqual(['/save', 'open A nora']);
  },
);

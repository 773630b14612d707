import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { beforeEach, expect, test } from 'vitest';
import { ClientAccessService } from './client-access';

// Switches off warnings that these tests cause on purpose.
Logger.get('vandrel.app.landing.shared.clientAccess.ClientAccessService', { level: 'OFF' });

/** The requests that reached the server, in order. */
const requests: string[] = [];
let close: () => Promise<void>;
let service: ClientAccessService;
let count: number;

beforeEach(() => {
  requests.length = 0;
  count = 0;
  close = async () => undefined;
  service = new ClientAccessService(
    async (_params, { clientId, userId, sessionStealing }: any) => {
      requests.push(`open ${clientId} for ${userId}${sessionStealing ? ', stealing' : ''}`);
      const userSessionId = `S${++count}`;
      await undefined;
      const data = {
        QELCaid: { client: clientId },
        userData: { userLoginName: 'NORA', userSessionId },
        accessSessionOpen: true,
      };
      return { status: 200, data, metadata: {} };
    },
    async (_params, { userId, userSessionId }: any) => {
      requests.push(`close ${userSessionId} of ${userId}`);
      await close();
      return { status: 200, data: undefined, metadata: {} };
    },
  );
});

test('A client is opened only once, even if it is requested several times', async () => {
  const [first, second] = await Promise.all([
    service.openClient('A', 'nora'),
    service.openClient('A', 'nora', false),
  ]);
  expect(second).toBe(first);
  expect(service.getClientAccessData('A')).toBe(first);
  expect(first).toMatchObject({
    clientId: 'A',
    userId: 'NORA',
    userSessionId: 'S1',
    isSessionOpen: true,
  });
  await service.openClient('B', 'nora', false);
  expect(requests).toEqual(['open A for nora, stealing', 'open B for nora']);
});

test('Closing a client that is still opening ends that session, and a later one stays open', async () => {
  void service.openClient('A', 'nora');
  const closed = service.closeClient('A');
  void service.openClient('A', 'nora');
  await expect(closed).resolves.toBe(true);
  await expect.poll(() => service.getClientAccessData('A')?.userSessionId).toBe('S2');
  expect(requests).toEqual([
    'open A for nora, stealing',
    'close S1 of NORA',
    'open A for nora, stealing',
  ]);
});

test.each(['VANDREL_GLOBAL_LOGOUT_REQUESTED', 'VANDREL_GLOBAL_NAVIGATION_REQUESTED'])(
  'The event %s closes all clients, and doesn’t wait for the responses',
  async (topic) => {
    await service.openClient('A', 'nora');
    void service.openClient('B', 'nora');
    close = () => new Promise(() => undefined);
    await inject(EventingService).announce('test', topic);
    await expect.poll(() => requests.slice(2)).toEqual(['close S1 of NORA', 'close S2 of NORA']);
  },
);

test('A client session that couldn’t be closed is closed on the next attempt', async () => {
  await service.openClient('A', 'nora');
  close = async () => {
    throw new Error('503');
  };
  await expect(service.closeAllClients()).rejects.toThrow('503');
  close = async () => undefined;
  await service.closeAllClients();
  expect(requests.slice(1)).toEqual(['close S1 of NORA', 'close S1 of NORA']);
  expect(service.isInUse('A')).toBe(false);
  await expect(service.closeClient('A')).resolves.toBeUndefined();
});

test('A client ID that isn’t text is refused, and a response without a user contains only the client', () => {
  for (const operation of ['openClient', 'closeClient'] as const) {
    expect(() => service[operation](17 as never, 'nora')).toThrow(
      expect.objectContaining({ name: 'IllegalArgumentError', type: 'number' }),
    );
  }
  const response = { QELCaid: { client: 'A' }, userData: null, accessSessionOpen: true };
  expect({
    ...ClientAccessService.createClientAccessDataFromClientAccessResponse(response),
  }).toEqual({ clientId: 'A' });
});

test('A client that is still held by a colleague doesn’t count as open', async () => {
  const data = { QELCaid: { client: 'A' }, userData: null, accessSessionOpen: false };
  const refused = new ClientAccessService(async () => ({ status: 200, data, metadata: {} }));
  await refused.openClient('A', 'nora', false);
  expect(refused.getClientAccessData('A')).toBeUndefined();
  expect(refused.isInUse('A')).toBe(false);
});

import { beforeEach, describe, expect, test, vi } from 'vitest';
import {
  createDataLayer,
  createProxy,
  type DataDefinition,
  type DataRequest,
  type DataResponse,
  type Fetch,
} from '../data/data';
import { autoReset } from '../signals/signals';
import {
  type Cache,
  falloff,
  withCache,
  withConnectivity,
  withHeaders,
  withNetworkDiagnostics,
  withReauthentication,
  withRetry,
  withSignalGate,
  withTransformer,
} from './data-wrappers';

const response = (data: unknown = 'answer'): DataResponse => ({
  status: 200,
  data,
  meta: { headers: {} },
});
const { createRequest } = createDataLayer(createProxy(), () => response());
const request = (definition: DataDefinition = {}) => createRequest(definition);

/**
 * Returns a `fetch` that gives these outcomes in turn. An error rejects the call, anything else is
 * the response.
 */
function fetching(...outcomes: unknown[]) {
  const sent: DataRequest[] = [];
  const fetch: Fetch = async (given) => {
    sent.push(given);
    const outcome = outcomes.length > 1 ? outcomes.shift() : outcomes[0];
    if (outcome instanceof Error) throw outcome;
    return outcome as DataResponse;
  };
  return { fetch, sent };
}
const failed = (status: number | undefined, name = `${status}`) =>
  Object.assign(new Error(name), { response: { status } });

test.each<[string, () => unknown]>([
  ['Argument `retry` must be a function.', () => withRetry(fetching().fetch, undefined as never)],
  [
    'An invalid cache was provided to withCache.',
    () => withCache(fetching().fetch, { get: () => 1 } as never),
  ],
  [
    'Argument `reconnect` must be a function.',
    () => withConnectivity(fetching().fetch, 1 as never),
  ],
  [
    'Argument `diagnostics` must be a function.',
    () => withNetworkDiagnostics(fetching().fetch, null as never),
  ],
  [
    'Argument `reauthenticate` must be a function.',
    () => withReauthentication(fetching().fetch, undefined as never),
  ],
])('An invalid argument throws: %s', (message, wrap) => {
  expect(wrap).toThrow(message);
});

describe('withRetry', () => {
  beforeEach(() => {
    vi.useFakeTimers();
  });

  test('Retries after 200, 400 and 800 ms, then rejects with the first error', async () => {
    const first = failed(503, 'first');
    const { fetch, sent } = fetching(first, failed(502));
    const send = withRetry(fetch, falloff());
    const asked = request();
    const outcome = send(asked).catch((error) => error);
    for (const [wait, attempts] of [
      [0, 1],
      [199, 1],
      [1, 2],
      [399, 2],
      [1, 3],
      [799, 3],
      [1, 4],
    ] as const) {
      await vi.advanceTimersByTimeAsync(wait);
      expect(sent).toHaveLength(attempts);
    }
    expect(await outcome).toBe(first);
    await expect(send(asked)).rejects.toThrow('502');
    expect(sent).toHaveLength(5);
  });

  test.each([
    [0, [response()]],
    [2, [failed(503), failed(503), response()]],
  ])(
    'Reports %d retries in the response, and counts from zero for the next request',
    async (retryCount, outcomes) => {
      const { fetch } = fetching(...outcomes);
      const send = withRetry(fetch, async () => undefined);
      const asked = request();
      expect(await send(asked)).toEqual({ ...response(), meta: { headers: {}, retryCount } });
      expect((await send(asked)).meta['retryCount']).toBe(0);
    },
  );

  test('The retry policy gets the status of the failed response, and can forbid retries', async () => {
    const policy = vi.fn(falloff(0));
    const fetch = vi.fn(() => {
      throw failed(400);
    });
    const asked = request();
    const outcome = expect(withRetry(fetch, policy)(asked)).rejects.toThrow('400');
    expect(policy).not.toHaveBeenCalled();
    await outcome;
    expect(policy.mock.calls).toEqual([[asked, { status: 400 }]]);
    expect(fetch).toHaveBeenCalledOnce();
  });
});

describe('withCache', () => {
  const memory = (kept = new Map<string, DataResponse>()): Cache => ({
    get: async ({ url }) => kept.get(url),
    set: async ({ url }, answer) => kept.set(url, answer),
  });

  test('A cached response is marked as cached, and no second request is sent', async () => {
    const { fetch, sent } = fetching(response());
    const send = withCache(fetch, memory());
    const first = await send(request());
    const second = await send(request());
    await send(request());
    expect(sent).toHaveLength(1);
    expect(second).toEqual({ ...first, meta: { headers: {}, cached: true } });
    expect(first.meta).toEqual({ headers: {} });
  });

  test.each(['POST', 'PUT', 'DELETE'])(
    'A %s request is always sent, and its response isn’t cached',
    async (method) => {
      const cache = memory(new Map([['/', response('kept')]]));
      const { fetch, sent } = fetching(response('changed'));
      await withCache(fetch, cache)(request({ method }));
      expect(sent).toHaveLength(1);
      expect(await cache.get(request())).toEqual(response('kept'));
    },
  );

  test('Failed responses aren’t cached, and errors of the cache are ignored', async () => {
    const { fetch } = fetching(failed(500), response());
    const set = vi.fn(() => Promise.reject(new Error('full')));
    const send = withCache(fetch, {
      get: () => {
        throw new Error('locked');
      },
      set,
    });
    await expect(send(request())).rejects.toThrow('500');
    expect(set).not.toHaveBeenCalled();
    expect(await send(request())).toEqual(response());
  });
});

test('withTransformer changes copies of the request and the response, not the originals', async () => {
  const answer = response({ rows: [1] });
  const { fetch, sent } = fetching(answer);
  const asked = request({ body: { hours: [8] } });
  const result = await withTransformer(fetch, {
    request: async (body, headers) => {
      headers['x-kind'] = 'envelope';
      body.hours.push(9);
      return { envelope: body };
    },
    response: async (data) => data.rows.concat(2),
  })(asked);
  expect(sent[0]).toMatchObject({
    body: { envelope: { hours: [8, 9] } },
    headers: { 'x-kind': 'envelope' },
  });
  expect(asked).toMatchObject({
    body: { hours: [8] },
    headers: expect.not.objectContaining({ 'x-kind': 'envelope' }),
  });
  expect(result.data).toEqual([1, 2]);
  expect(answer.data).toEqual({ rows: [1] });
  expect(await withTransformer(fetch, {})(asked)).not.toBe(answer);
});

test.each([
  [true, 0],
  [undefined, 0],
  [false, 1],
])(
  'withConnectivity reconnects only if the browser is offline (onLine is %s)',
  async (onLine, times) => {
    vi.stubGlobal('navigator', { onLine });
    const reconnect = vi.fn();
    const { fetch, sent } = fetching(response());
    await withConnectivity(fetch, reconnect)(request());
    expect(reconnect).toHaveBeenCalledTimes(times);
    reconnect.mockRejectedValue(new Error('Still offline'));
    await withConnectivity(fetch, reconnect)(request()).catch(() => undefined);
    expect(sent).toHaveLength(2 - times);
  },
);

test.each([
  [Object.assign(new Error(), { status: 0 }), 1],
  [failed(0), 1],
  [failed(-1), 1],
  [new TypeError('no status'), 1],
  [failed(500), 0],
  [Object.assign(failed(0), { status: 500 }), 0],
])(
  'withNetworkDiagnostics runs the diagnostics only after a network error: %o',
  async (failure, times) => {
    const diagnostics = vi.fn(() => {
      throw new Error('No diagnosis');
    });
    await expect(
      withNetworkDiagnostics(fetching(failure).fetch, diagnostics)(request()),
    ).rejects.toBe(failure);
    expect(diagnostics).toHaveBeenCalledTimes(times);
  },
);

describe('withReauthentication', () => {
  const refused = (name: string) => Object.assign(new Error(name), { status: 401 });

  test.each([
    ['repeats the request', [refused('first'), failed(401), response()], 2, undefined],
    [
      'rejects with the first 401 if another error follows',
      [failed(401, 'first'), failed(500)],
      1,
      'first',
    ],
    ['gives up after three times', [refused('first'), refused('later')], 3, 'first'],
    ['does nothing after other errors', [failed(403)], 0, '403'],
  ])('Signing in again %s', async (_, outcomes, times, message) => {
    const reauthenticate = vi.fn();
    const outcome = withReauthentication(fetching(...outcomes).fetch, reauthenticate)(request());
    await (message
      ? expect(outcome).rejects.toThrow(message)
      : expect(outcome).resolves.toEqual(response()));
    expect(reauthenticate).toHaveBeenCalledTimes(times);
  });

  test('Rejects with the original 401 error if signing in again fails', async () => {
    const { fetch, sent } = fetching(refused('first'));
    await expect(
      withReauthentication(fetch, () => Promise.reject(new Error('No')))(request()),
    ).rejects.toThrow('first');
    expect(sent).toHaveLength(1);
  });
});

test('withSignalGate sends one request at a time, even after a failure', async () => {
  const log: string[] = [];
  const send = withSignalGate(async ({ url }) => {
    log.push(`${url} begins`);
    await Promise.resolve();
    log.push(`${url} ends`);
    throw new Error(url);
  }, autoReset(true));
  const outcomes = await Promise.allSettled([
    send(request({ path: 'a' })),
    send(request({ path: 'b' })),
  ]);
  expect(log).toEqual(['/a begins', '/a ends', '/b begins', '/b ends']);
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
});

test('withHeaders adds only headers that the request doesn’t set, and sends files unchanged', async () => {
  const { fetch, sent } = fetching(response());
  const body = new File(['x'], 'pay.csv', { lastModified: 1 });
  const asked = createRequest({ headers: { accept: 'text/csv', 'x-off': undefined } }, {}, body);
  await withHeaders(fetch, { accept: 'a', Accept: 'b', 'x-off': 'c', 'x-client': 'web' })(asked);
  expect(sent[0]!.headers).toEqual({
    accept: 'text/csv',
    Accept: 'b',
    'x-off': undefined,
    'x-client': 'web',
  });
  expect(sent[0]!.body).toBe(body);
  expect(asked.headers).toEqual({ accept: 'text/csv', 'x-off': undefined });
});

/*
 * Exercises functions that take a `fetch` and return one with added behaviour, such as retries,
 * caching or signing in again. A test scripts the outcomes of the inner `fetch`, sends a request
 * through the wrapper, and then compares what came back with what was sent on. Several tests send
 * the same request object twice or inspect it afterwards, because retry counts must not carry over
 * and the caller's objects must stay unchanged.
 */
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
function fetchReturning(...outcomes: unknown[]) {
  const sentRequests: DataRequest[] = [];
  const fetch: Fetch = async (dataRequest) => {
    sentRequests.push(dataRequest);
    // The last outcome stays in the list and is repeated, so a single error stands for a service
    // that keeps failing.
    const outcome = outcomes.length > 1 ? outcomes.shift() : outcomes[0];
    if (outcome instanceof Error) throw outcome;
    return outcome as DataResponse;
  };
  return { fetch, sentRequests };
}
/**
 * The status is in `response`, as for an HTTP error with a reply. Other tests put it on the error
 * itself, and the wrappers have to understand both.
 */
const httpError = (status: number | undefined, name = `${status}`) =>
  Object.assign(new Error(name), { response: { status } });

// The arguments are checked when the wrapper is created, not when the first request is sent. Each
// entry is a function so that the error is thrown inside `expect`. A cache with `get` but no `set`
// counts as invalid.
test.each<[string, () => unknown]>([
  [
    'Argument `retry` must be a function.',
    () => withRetry(fetchReturning().fetch, undefined as never),
  ],
  [
    'An invalid cache was provided to withCache.',
    () => withCache(fetchReturning().fetch, { get: () => 1 } as never),
  ],
  [
    'Argument `reconnect` must be a function.',
    () => withConnectivity(fetchReturning().fetch, 1 as never),
  ],
  [
    'Argument `diagnostics` must be a function.',
    () => withNetworkDiagnostics(fetchReturning().fetch, null as never),
  ],
  [
    'Argument `reauthenticate` must be a function.',
    () => withReauthentication(fetchReturning().fetch, undefined as never),
  ],
])('An invalid argument throws: %s', (message, wrap) => {
  expect(wrap).toThrow(message);
});

describe('withRetry', () => {
  beforeEach(() => {
    vi.useFakeTimers();
  });

  test('Retries after 200, 400 and 800 ms, then rejects with the first error', async () => {
    const first = httpError(503, 'first');
    const { fetch, sentRequests } = fetchReturning(first, httpError(502));
    const send = withRetry(fetch, falloff());
    const sentRequest = request();
    // The handler is attached at once because the rejection comes while the timers are being
    // advanced, before anything awaits it.
    const outcome = send(sentRequest).catch((error) => error);
    // Each pair is a further wait and the number of attempts by then. The attempts fall at 0, 200,
    // 600 and 1400 ms, and each is checked 1 ms before it is due as well.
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
      expect(sentRequests).toHaveLength(attempts);
    }
    expect(await outcome).toBe(first);
    // With the same request object, the policy allows no more retries: one attempt is made, the
    // fifth in all, and its own error is the first of this call.
    await expect(send(sentRequest)).rejects.toThrow('502');
    expect(sentRequests).toHaveLength(5);
  });

  test.each([
    [0, [response()]],
    [2, [httpError(503), httpError(503), response()]],
  ])(
    'Reports %d retries in the response, and counts from zero for the next request',
    async (retryCount, outcomes) => {
      const { fetch } = fetchReturning(...outcomes);
      const send = withRetry(fetch, async () => undefined);
      const sentRequest = request();
      expect(await send(sentRequest)).toEqual({ ...response(), meta: { headers: {}, retryCount } });
      // The successful response is the last outcome and is repeated, so the second call needs no
      // retry. A count left over from the first call would show up here as 2.
      expect((await send(sentRequest)).meta['retryCount']).toBe(0);
    },
  );

  test('The retry policy gets the status of the failed response, and can forbid retries', async () => {
    const policy = vi.fn(falloff(0));
    // Throws synchronously instead of returning a rejected promise. The wrapper must treat both
    // alike.
    const fetch = vi.fn(() => {
      throw httpError(400);
    });
    const sentRequest = request();
    const outcome = expect(withRetry(fetch, policy)(sentRequest)).rejects.toThrow('400');
    // Nothing has been awaited yet, so the policy is consulted only after the call has returned
    // its promise.
    expect(policy).not.toHaveBeenCalled();
    await outcome;
    expect(policy.mock.calls).toEqual([[sentRequest, { status: 400 }]]);
    expect(fetch).toHaveBeenCalledOnce();
  });
});

describe('withCache', () => {
  // Entries are found by URL alone, so the method isn't part of the key. A wrapper that looked up
  // a POST here would wrongly get the response of a GET.
  const memory = (entries = new Map<string, DataResponse>()): Cache => ({
    get: async ({ url }) => entries.get(url),
    set: async ({ url }, answer) => entries.set(url, answer),
  });

  test('A cached response is marked as cached, and no second request is sent', async () => {
    const { fetch, sentRequests } = fetchReturning(response());
    const send = withCache(fetch, memory());
    const first = await send(request());
    const second = await send(request());
    await send(request());
    expect(sentRequests).toHaveLength(1);
    expect(second).toEqual({ ...first, meta: { headers: {}, cached: true } });
    // The mark belongs on a copy. Written to the stored object, it would also appear in the
    // response that the first caller already holds.
    expect(first.meta).toEqual({ headers: {} });
  });

  test.each(['POST', 'PUT', 'DELETE'])(
    'A %s request is always sent, and its response isn’t cached',
    async (method) => {
      // `/` is the URL of a request whose definition has no path, so the entry matches the request
      // sent below.
      const cache = memory(new Map([['/', response('kept')]]));
      const { fetch, sentRequests } = fetchReturning(response('changed'));
      await withCache(fetch, cache)(request({ method }));
      expect(sentRequests).toHaveLength(1);
      expect(await cache.get(request())).toEqual(response('kept'));
    },
  );

  // The cache fails in both ways, with a synchronous throw in `get` and a rejected promise in
  // `set`. Neither may keep the response from the caller.
  test('Failed responses aren’t cached, and errors of the cache are ignored', async () => {
    const { fetch } = fetchReturning(httpError(500), response());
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
  const { fetch, sentRequests } = fetchReturning(answer);
  const sentRequest = request({ body: { hours: [8] } });
  const result = await withTransformer(fetch, {
    request: async (body, headers) => {
      headers['x-kind'] = 'envelope';
      // The transformer changes its arguments in place on purpose. The original still has `[8]`
      // afterwards, so the wrapper must copy the nested array too, not just the outer object.
      body.hours.push(9);
      return { envelope: body };
    },
    response: async (data) => data.rows.concat(2),
  })(sentRequest);
  expect(sentRequests[0]).toMatchObject({
    body: { envelope: { hours: [8, 9] } },
    headers: { 'x-kind': 'envelope' },
  });
  expect(sentRequest).toMatchObject({
    body: { hours: [8] },
    headers: expect.not.objectContaining({ 'x-kind': 'envelope' }),
  });
  expect(result.data).toEqual([1, 2]);
  expect(answer.data).toEqual({ rows: [1] });
  // Even without transformers, the caller gets a new response object.
  expect(await withTransformer(fetch, {})(sentRequest)).not.toBe(answer);
});

// A browser that doesn't report `onLine` is treated as online.
test.each([
  [true, 0],
  [undefined, 0],
  [false, 1],
])(
  'withConnectivity reconnects only if the browser is offline (onLine is %s)',
  async (onLine, times) => {
    vi.stubGlobal('navigator', { onLine });
    const reconnect = vi.fn();
    const { fetch, sentRequests } = fetchReturning(response());
    await withConnectivity(fetch, reconnect)(request());
    expect(reconnect).toHaveBeenCalledTimes(times);
    reconnect.mockRejectedValue(new Error('Still offline'));
    await withConnectivity(fetch, reconnect)(request()).catch(() => undefined);
    // If reconnecting fails, the request isn't sent. Offline, that leaves one of the two requests;
    // online, `reconnect` isn't called and both go out.
    expect(sentRequests).toHaveLength(2 - times);
  },
);

// A status of 0 or below, or none at all, means a network error. In the last row, the error's own
// status of 500 takes precedence over the 0 in its response, so no diagnostics run.
test.each([
  [Object.assign(new Error(), { status: 0 }), 1],
  [httpError(0), 1],
  [httpError(-1), 1],
  [new TypeError('no status'), 1],
  [httpError(500), 0],
  [Object.assign(httpError(0), { status: 500 }), 0],
])(
  'withNetworkDiagnostics runs the diagnostics only after a network error: %o',
  async (failure, times) => {
    const diagnostics = vi.fn(() => {
      throw new Error('No diagnosis');
    });
    // The diagnostics throw as well, yet the caller must get the very same error object that the
    // request failed with.
    await expect(
      withNetworkDiagnostics(fetchReturning(failure).fetch, diagnostics)(request()),
    ).rejects.toBe(failure);
    expect(diagnostics).toHaveBeenCalledTimes(times);
  },
);

describe('withReauthentication', () => {
  const unauthorized = (name: string) => Object.assign(new Error(name), { status: 401 });

  // `times` counts the sign-ins, and each successful one is followed by another attempt. In the
  // third case, the repeated 401 makes four requests with three sign-ins between them. An
  // undefined `message` means that the request succeeds in the end.
  test.each([
    {
      title: 'repeats the request',
      outcomes: [unauthorized('first'), httpError(401), response()],
      times: 2,
      message: undefined,
    },
    {
      title: 'rejects with the first 401 if another error follows',
      outcomes: [httpError(401, 'first'), httpError(500)],
      times: 1,
      message: 'first',
    },
    {
      title: 'gives up after three times',
      outcomes: [unauthorized('first'), unauthorized('later')],
      times: 3,
      message: 'first',
    },
    {
      title: 'does nothing after other errors',
      outcomes: [httpError(403)],
      times: 0,
      message: '403',
    },
  ])('Signing in again $title', async ({ outcomes, times, message }) => {
    const reauthenticate = vi.fn();
    const outcome = withReauthentication(
      fetchReturning(...outcomes).fetch,
      reauthenticate,
    )(request());
    await (message
      ? expect(outcome).rejects.toThrow(message)
      : expect(outcome).resolves.toEqual(response()));
    expect(reauthenticate).toHaveBeenCalledTimes(times);
  });

  test('Rejects with the original 401 error if signing in again fails', async () => {
    const { fetch, sentRequests } = fetchReturning(unauthorized('first'));
    await expect(
      withReauthentication(fetch, () => Promise.reject(new Error('No')))(request()),
    ).rejects.toThrow('first');
    // Without a new sign-in, repeating the request would be pointless, so it is sent just once.
    expect(sentRequests).toHaveLength(1);
  });
});

test('withSignalGate sends one request at a time, even after a failure', async () => {
  const log: string[] = [];
  const send = withSignalGate(async ({ url }) => {
    log.push(`${url} begins`);
    // Gives way to other pending work, so that a second request that didn't wait would log its
    // beginning between these two entries.
    await Promise.resolve();
    log.push(`${url} ends`);
    throw new Error(url);
  }, autoReset(true));
  const outcomes = await Promise.allSettled([
    send(request({ path: 'a' })),
    send(request({ path: 'b' })),
  ]);
  // The first request fails, yet the second still runs. If a failure didn't reopen the gate, the
  // second would wait forever.
  expect(log).toEqual(['/a begins', '/a ends', '/b begins', '/b ends']);
  expect(outcomes.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
});

test('withHeaders adds only headers that the request doesn’t set, and sends files unchanged', async () => {
  const { fetch, sentRequests } = fetchReturning(response());
  const body = new File(['x'], 'pay.csv', { lastModified: 1 });
  const sentRequest = createRequest(
    { headers: { accept: 'text/csv', 'x-off': undefined } },
    {},
    body,
  );
  // Names are compared with their case, so `Accept` is added beside `accept`. A header that is
  // present but undefined counts as set, which lets a request switch off a default such as
  // `x-off`.
  await withHeaders(fetch, { accept: 'a', Accept: 'b', 'x-off': 'c', 'x-client': 'web' })(
    sentRequest,
  );
  expect(sentRequests[0]!.headers).toEqual({
    accept: 'text/csv',
    Accept: 'b',
    'x-off': undefined,
    'x-client': 'web',
  });
  // Must be the same object, not an equal one: the body is passed on without being cloned.
  expect(sentRequests[0]!.body).toBe(body);
  expect(sentRequest.headers).toEqual({ accept: 'text/csv', 'x-off': undefined });
});

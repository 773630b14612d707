/*
 * Checks how a definition becomes a request and how that request is sent, with a real proxy and
 * data layer and a faked adapter. Tests build their own pair with `layer`, add rules or adapters
 * to it, then inspect the created request or pass it to `fetch`. The adapter hands back a prepared
 * response, so nothing reaches a network. `tokenize` and the URL building of the proxy are also
 * called directly.
 */
import { describe, expect, test } from 'vitest';
import { FATAL } from '../errors/errors';
import {
  type Adapter,
  createDataLayer,
  createProxy,
  type DataDefinition,
  type DataResponse,
  tokenize,
} from './data';

const answer = (status: number, statusText = ''): DataResponse => ({
  status,
  statusText,
  data: null,
  meta: { headers: {} },
});
/**
 * Returns the proxy together with the layer, because rules are added through the proxy. Both are
 * new on each call, so rules and adapters of one test can't affect another.
 */
const layer = (adapter: Adapter = () => answer(200)) => {
  const proxy = createProxy();
  return { proxy, ...createDataLayer(proxy, adapter) };
};

describe('createRequest', () => {
  test('Fills in defaults for everything that the definition leaves out', () => {
    expect(layer().createRequest({ base: 'time', path: 'cards' })).toEqual({
      base: 'time',
      path: 'cards',
      url: '/cards',
      method: 'GET',
      headers: { accept: 'application/json, text/plain, */*' },
      body: null,
      ignore: {},
      timeout: 0,
      adapter: 'default',
      responseType: '',
    });
  });

  test('Header names become lowercase, even if added later, and other request fields are read-only', () => {
    const request = layer().createRequest({
      headers: { Accept: 'text/csv', 'X-Removed': undefined },
    });
    // Freezing a request is shallow, so its headers stay writable, and their proxy lowers the name
    // on every write.
    request.headers!['X-Txid'] = '1';
    expect(request.headers).toEqual({ accept: 'text/csv', 'x-removed': undefined, 'x-txid': '1' });
    // `Object.assign` throws when it can't write a property, so the frozen request gives a
    // TypeError here.
    expect(() => Object.assign(request, { method: 'PUT' })).toThrow(TypeError);
  });

  // The argument is only the default that the definition is merged over. So `kind` stays "day",
  // `hours` is added, and the list `['a']` replaces `['b', 'c']` instead of being joined with it.
  test.each([
    { title: 'from the argument', definition: {}, body: { hours: 1 }, expected: { hours: 1 } },
    {
      title: 'from the definition and the argument',
      definition: { body: { kind: 'day', tags: ['a'] } },
      body: { kind: 'week', hours: 1, tags: ['b', 'c'] },
      expected: { kind: 'day', hours: 1, tags: ['a'] },
    },
    {
      title: 'only from the definition, if that is a text',
      definition: { body: 'text' },
      body: { hours: 1 },
      expected: 'text',
    },
  ])('Creates the body of a request: $title', ({ definition, body, expected }) => {
    expect(layer().createRequest(definition, {}, body).body).toEqual(expected);
  });

  // The undefined body of the definition must not hide the argument. Identity matters because the
  // entries of a FormData aren't ordinary properties, so a property-by-property copy would lose
  // them.
  test('Sends the same FormData object, and doesn’t change the definition', () => {
    const form = new FormData();
    const definition = { headers: { Accept: 'a' }, body: undefined };
    expect(layer().createRequest(definition, {}, form).body).toBe(form);
    expect(definition).toEqual({ headers: { Accept: 'a' }, body: undefined });
  });

  // `typeof null` is "object", so null needs its own check in `createRequest`.
  test.each([undefined, null, 'text', 1, () => 1])(
    'Throws if the request definition is %s',
    (definition) => {
      expect(() => layer().createRequest(definition as unknown as DataDefinition)).toThrow(
        'A valid DataDefinition object must be passed',
      );
    },
  );
});

// Query values are form-encoded, so a space becomes "+", while path values are percent-encoded. A
// comma inside an element becomes %2C, which keeps it apart from the commas that join a list.
// `:constructor` stays because only own properties of the parameters count. In `ca::id` the first
// colon starts no name, so only `:id` is replaced, which gives `ca:1`.
test.each([
  ['/v1/:caid/users', { caid: 7, page: 2 }, '/v1/7/users?page=2'],
  ['/v1?all=1', { kind: ['a', 'b c'], none: undefined }, '/v1?all=1&kind=a&kind=b+c'],
  [
    'https://time.example:8443/:caid',
    { caid: 'a/b?c#d' },
    'https://time.example:8443/a%2Fb%3Fc%23d',
  ],
  ['/users/:ids', { ids: ['a,b', 'c'] }, '/users/a%2Cb,c'],
  ['/:missing/:constructor/ca::id', { id: 1 }, '/:missing/:constructor/ca:1'],
])('tokenize fills the address %s with the parameters %j', (address, params, expected) => {
  expect(tokenize(address, params)).toBe(expected);
});

// A list is joined to text before the check, so `['..']` is refused just like "..".
test.each(['.', '..', ['..']])(
  'tokenize throws if the parameter value %j would lead to another path',
  (id) => {
    expect(() => tokenize('/users/:id/pay', { id })).toThrow('relative step');
  },
);

describe('proxy', () => {
  const rules = [
    { match: { base: 'landing' }, host: '' },
    { match: { base: 'time' }, protocol: 'https', host: 'old.example', path: '/time/' },
    [{ match: { base: 'time' }, host: 'time.example', port: 8443 }],
    {
      match: { base: 'chat' },
      url: 'https://chat.example:8443/api/',
      headers: { 'X-Channel': 'web' },
      timeout: 5,
    },
    { match: { base: 'pay' }, origin: 'https://pay.example' },
    { match: { base: 'near' }, host: 'near.example' },
  ];

  // Double slashes collapse in the path but not in the query. The last case drops the default port
  // 443, puts `path` before the existing query and leaves `%2F` encoded.
  test.each<[DataDefinition, string]>([
    [{ base: 'landing', path: 'v1//apps' }, '/v1/apps'],
    [{ base: 'time', path: '/cards' }, 'https://time.example:8443/time/cards'],
    [{ base: 'chat', path: 'rooms' }, 'https://chat.example:8443/api/rooms'],
    [{ base: 'pay', path: '/runs?from=//a' }, 'https://pay.example/runs?from=//a'],
    [{ base: 'other', path: 'x' }, '/x'],
    [
      { url: 'https://files.example:443/doc?signed=1%2F2', path: 'pages' },
      'https://files.example/doc/pages?signed=1%2F2',
    ],
  ])('Sends %j to %s', (definition, url) => {
    const { proxy, createRequest } = layer();
    proxy.use(...rules);
    expect(createRequest(definition)).toMatchObject({ ...definition, url });
  });

  // With only a host in its rule, "near" gets a URL without a protocol, which a browser completes
  // with that of the page.
  test('Builds the URL of a service path from the proxy rules', () => {
    const { proxy } = layer();
    proxy.use(...rules);
    expect(proxy.url('near', 'a', '/b')).toBe('//near.example/a/b');
    expect(proxy.url('time', 'a')).toBe('https://time.example:8443/time/a');
  });

  test('A proxy rule adds its timeout and headers to each request separately', () => {
    const { proxy, createRequest } = layer();
    proxy.use(...rules);
    const request = createRequest({ base: 'chat', path: 'rooms' });
    expect(request).toMatchObject({ path: 'rooms', timeout: 5, headers: { 'x-channel': 'web' } });
    // Changes the first request only; the next one must still get "web" from the rule.
    request.headers!['x-channel'] = 'phone';
    expect(createRequest({ base: 'chat' }).headers).toMatchObject({ 'x-channel': 'web' });
  });

  test.each(['url', 'origin'])(
    'Throws if the %s of a proxy rule isn’t a valid web address',
    (field) => {
      // The rule is accepted by `use`, and the error appears only when a request is created. Read
      // as a URL, `localhost:8080/x` has the scheme `localhost:` and no host.
      const { proxy, createRequest } = layer();
      proxy.use({ match: {}, [field]: 'localhost:8080/x' });
      expect(() => createRequest({})).toThrow(
        expect.objectContaining({
          message: `invalid ${field} in proxy rules`,
          [field]: 'localhost:8080/x',
        }),
      );
    },
  );
});

describe('fetch', () => {
  // The message is the status text if there is one, then the standard text for the status, then a
  // fixed fallback. Status 0 counts as a failure as well.
  test.each([
    [answer(409, 'Taken'), 'Taken'],
    [answer(503), 'Service Unavailable'],
    [answer(499), 'Unknown HTTP Error'],
    [answer(0), 'Unknown HTTP Error'],
  ])(
    'Rejects a failed response without exposing the headers or body of the request: %j',
    async (response, message) => {
      const { createRequest, fetch } = layer(async () => response);
      const request = createRequest(
        { path: 'users/:id', method: 'POST', headers: { authorization: 'secret' } },
        { id: 1 },
        { ssn: 'secret' },
      );
      const failure = await fetch(request).catch((error) => error);
      expect(failure).toMatchObject({ message, response });
      // `toEqual` also fails on additional fields, so headers or a body that slipped into the
      // error would be noticed.
      expect(failure.request).toEqual({ method: 'POST', url: '/users/1' });
    },
  );

  test('Returns the response of the chosen adapter unchanged', async () => {
    const { createRequest, fetch, setAdapter } = layer();
    const response = answer(204);
    // Adapters are looked up when a request is sent, so one can be added after the layer was
    // created. This one returns a plain value, not a promise.
    setAdapter('file', () => response);
    expect(await fetch(createRequest({ adapter: 'file' }))).toBe(response);
  });

  // These errors are thrown before a promise exists, so a `catch` on the result wouldn't see them.
  // `toString` is inherited by every plain object and must not be taken for an adapter.
  test('Throws immediately if the request is invalid or its adapter doesn’t exist', () => {
    const { createRequest, fetch } = layer();
    expect(() => fetch({} as never)).toThrow('Invalid request passed to fetch.');
    expect(() => fetch(createRequest({ adapter: 'toString' }))).toThrow(
      expect.objectContaining({
        message: 'Adapter not found.',
        adapter: 'toString',
        severity: FATAL,
      }),
    );
  });

  test('createDataLayer throws if the proxy or the adapter is missing', () => {
    expect(() => createDataLayer({} as never, () => answer(200))).toThrow(
      'A proxy must be passed to createDataLayer.',
    );
    // Needs a real proxy, because the proxy is checked before the adapter.
    expect(() => createDataLayer(createProxy(), 'xhr' as never)).toThrow(
      'An adapter must be passed to createDataLayer.',
    );
  });
});

/*
 * Checks in a real browser which requests carry the XSRF token, since the outcome depends on the
 * page's actual address and cookies. Each case sends a request through the wrapper to a mocked
 * `fetch` and reads the header from what arrives there. The last test covers the URL parsing on
 * its own, including how the page fills in the parts that a relative URL lacks.
 */
import { afterEach, expect, test, vi } from 'vitest';
import {
  createDataLayer,
  createProxy,
  type DataRequest,
  type DataResponse,
  getUrlProperties,
} from '../data/data';
import { withXsrfToken } from './data-wrappers';

const answer: DataResponse = { status: 200, data: null, meta: { headers: {} } };
const { createRequest } = createDataLayer(createProxy(), () => answer);

// Cookies outlive a test, and the table below first expects no token, so the cookie must be gone
// by then.
afterEach(() => cookieStore.delete('XSRF-TOKEN'));

async function tokenFor(url: string, hosts?: string[]) {
  const fetch = vi.fn(async (_request: DataRequest) => answer);
  const request = { ...createRequest({}), url };
  await withXsrfToken(fetch, { hosts })(request);
  // The wrapper has to put the header on a copy. The caller's request stays as it was.
  expect(request.headers).not.toHaveProperty('x-xsrf-token');
  return fetch.mock.lastCall![0].headers!['x-xsrf-token'];
}

// A different port makes a different origin, so port 1 on the page's own host gets no token.
// Entries in `hosts` are compared with their port and as a whole: `other.example:8443` doesn't
// cover the default port, and a longer name that begins with an allowed host doesn't match. In the
// last row, the part before `@` is user information, so the host is `evil.example`.
test.each([
  { url: '/users', hosts: undefined, token: 't=1' },
  { url: `${location.origin}/users`, hosts: undefined, token: 't=1' },
  { url: `${location.protocol}//${location.hostname}:1/users`, hosts: undefined, token: undefined },
  { url: 'https://other.example/users', hosts: undefined, token: undefined },
  { url: 'https://other.example/users', hosts: ['other.example'], token: 't=1' },
  { url: 'https://other.example:8443/users', hosts: ['other.example:8443'], token: 't=1' },
  { url: 'https://other.example/users', hosts: ['other.example:8443'], token: undefined },
  { url: 'https://other.example.evil/users', hosts: ['other.example'], token: undefined },
  { url: '//other.example@evil.example/users', hosts: ['other.example'], token: undefined },
])(
  'The XSRF token for $url is sent only to the page’s own origin or an allowed host ($hosts)',
  async ({ url, hosts, token }) => {
    expect(await tokenFor(url, hosts)).toBeUndefined();
    // The cookie is URL-encoded: `t%3D1` is sent as `t=1`.
    await cookieStore.set('XSRF-TOKEN', 't%3D1');
    expect(await tokenFor(url, hosts)).toBe(token);
  },
);

test('Sends an XSRF token unchanged if it can’t be URL-decoded', async () => {
  const fetch = vi.fn(async (_request: DataRequest) => answer);
  // A percent sign without two hex digits after it makes decoding fail.
  await cookieStore.set('XSRF-TOKEN', '100%');
  await withXsrfToken(fetch)(createRequest({}));
  expect(fetch.mock.lastCall![0].headers).toMatchObject({ 'x-xsrf-token': '100%' });
});

test('A relative URL gets the protocol, host and port of the page', () => {
  const { port, hostname, protocol } = location;
  expect(getUrlProperties('/users')).toEqual({ port, hostname, protocol });
  // The URL parser drops 443 because it is the default port for https, so `port` is empty.
  expect(getUrlProperties('https://pay.example:443/x')).toEqual({
    port: '',
    hostname: 'pay.example',
    protocol: 'https:',
  });
});

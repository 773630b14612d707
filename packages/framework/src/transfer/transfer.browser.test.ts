import { expect, test, vi } from 'vitest';
import { dataLayer } from './transfer';

test('The XSRF token is sent only to the page’s own origin', async () => {
  const cookie = vi.spyOn(document, 'cookie', 'get').mockReturnValue('lang=en; XSRF-TOKEN=a%3D1');
  const fetch = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({}));
  const other = 'https://other.example';
  for (const url of [null, other]) {
    for (const withCredentials of [undefined, false])
      await dataLayer.fetch(dataLayer.createRequest({ url, path: '/x', withCredentials }));
  }
  // This cookie isn't encoded and contains a "%". The second request is sent without the token.
  cookie.mockReturnValue('XSRF-TOKEN=100%');
  for (const headers of [{}, { 'X-XSRF-TOKEN': undefined }])
    await dataLayer.fetch(dataLayer.createRequest({ path: '/x', headers }));
  const calls = fetch.mock.calls.map(([url, options]) => [
    url,
    new Headers(options?.headers).get('x-xsrf-token'),
    options?.credentials,
  ]);
  expect(calls).toEqual([
    ['/x', 'a=1', 'include'],
    ['/x', 'a=1', 'same-origin'],
    [`${other}/x`, null, 'include'],
    [`${other}/x`, null, 'same-origin'],
    ['/x', '100%', 'include'],
    ['/x', null, 'include'],
  ]);
});

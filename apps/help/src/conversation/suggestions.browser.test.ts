import { AuthService } from '@vandrel/framework/auth';
import { provide } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { suggest } from './suggestions';

const ask = (typed: string) => suggest(typed, new AbortController().signal);

test('Chat suggestions need a token, and the list stays empty without one or after an error', async () => {
  const { fetch, conditions } = signInToSandbox('employee');
  expect(await ask(' check stub ')).toContain('Read your check stub');
  const [, request] = fetch.mock.calls.find(([address]) =>
    `${address}`.endsWith('/chat-rem/suggestions?searchInput=check+stub&maxResults=5'),
  )!;
  expect(Object.fromEntries(new Headers(request!.headers))).toMatchObject({
    'client-id': '0071 4482',
    authorization: expect.stringMatching(/^Bearer token/),
  });
  conditions.add({ address: '/suggestions', status: 500 });
  expect(await ask('check stub')).toEqual([]);

  conditions.clear();
  fetch.mockClear();
  provide(AuthService, { getUserAccessToken: () => Promise.reject(new Error('No')) });
  expect(await ask('check stub')).toEqual([]);
  expect(fetch).not.toHaveBeenCalled();
});

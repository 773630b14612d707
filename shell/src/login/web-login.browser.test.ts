import { pageVariables } from '@vandrel/framework/page';
import { afterEach, expect, test } from 'vitest';
import { setLoginData } from './sign-in';
import { expireSessionCookies, isLoginRequired } from './web-login';

const variables = {
  isExternalUser: true,
  smCookieName: 'SMSESSION',
  smCookiePath: '/',
  smCookieLoggedOff: 'LOGGEDOFF',
  oidcCookieLoggedOff: 'OFF',
};
const cookie = (text: string) => {
  // biome-ignore lint/suspicious/noDocumentCookie: the page reads them from there.
  document.cookie = `${text}; path=/`;
};
afterEach(() => {
  for (const name of ['SMSESSION', '_vdxlandinglogin']) cookie(`${name}=; max-age=0`);
  pageVariables.publish({ jspVars: undefined, _isLoginTransaction: undefined, smGuid: undefined });
});

test.each([
  ['there are no cookies', [], {}, true],
  ['the sign-in cookie is valid', ['_vdxlandinglogin=active'], {}, false],
  ['only the session cookie is valid', ['_vdxlandinglogin=off', 'SMSESSION=abc'], {}, false],
  [
    'both cookies say “logged off”, in upper or lower case',
    ['_vdxlandinglogin=off', 'SMSESSION=loggedoff'],
    {},
    true,
  ],
  [
    'a login transaction is running',
    ['_vdxlandinglogin=active'],
    { _isLoginTransaction: true },
    true,
  ],
  [
    'staff never need it',
    [],
    { _isLoginTransaction: true, jspVars: { ...variables, isExternalUser: false } },
    false,
  ],
])('The sign-in page is shown only when needed: %s', (_when, cookies, globals, required) => {
  pageVariables.publish({ jspVars: variables, ...globals });
  cookies.forEach(cookie);
  expect(isLoginRequired()).toBe(required);
});

test('Expired session cookies are removed, and the first user ID is kept', () => {
  pageVariables.publish({ jspVars: variables });
  cookie('SMSESSION=abc');
  expireSessionCookies();
  expect(document.cookie).not.toContain('SMSESSION');
  const user = { key: 'k', username: 'nora' };
  setLoginData({ ...user, lastLogin: 'never' as never, guid: 'first' });
  setLoginData({ ...user, lastLogin: '1700000000' as never, guid: 'second' });
  expect(pageVariables.get('smGuid')).toBe('first');
  expect(pageVariables.get('lastLogin')).toBe(1700000000);
});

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
  ['nobody has signed in', [], {}, true],
  ['the sign-in lives', ['_vdxlandinglogin=active'], {}, false],
  ['only the session lives', ['_vdxlandinglogin=off', 'SMSESSION=abc'], {}, false],
  ['both are logged off, in any case', ['_vdxlandinglogin=off', 'SMSESSION=loggedoff'], {}, true],
  ['a login transaction runs', ['_vdxlandinglogin=active'], { _isLoginTransaction: true }, true],
  [
    'staff, whatever else',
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

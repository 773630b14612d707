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
  { when: 'there are no cookies', cookies: [], globals: {}, isRequired: true },
  {
    when: 'the sign-in cookie is valid',
    cookies: ['_vdxlandinglogin=active'],
    globals: {},
    isRequired: false,
  },
  {
    when: 'only the session cookie is valid',
    cookies: ['_vdxlandinglogin=off', 'SMSESSION=abc'],
    globals: {},
    isRequired: false,
  },
  {
    when: 'both cookies say “logged off”, in upper or lower case',
    cookies: ['_vdxlandinglogin=off', 'SMSESSION=loggedoff'],
    globals: {},
    isRequired: true,
  },
  {
    when: 'a login transaction is running',
    cookies: ['_vdxlandinglogin=active'],
    globals: { _isLoginTransaction: true },
    isRequired: true,
  },
  {
    when: 'staff never need it',
    cookies: [],
    globals: { _isLoginTransaction: true, jspVars: { ...variables, isExternalUser: false } },
    isRequired: false,
  },
])('The sign-in page is shown only when needed: $when', ({ cookies, globals, isRequired }) => {
  pageVariables.publish({ jspVars: variables, ...globals });
  cookies.forEach(cookie);
  expect(isLoginRequired()).toBe(isRequired);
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

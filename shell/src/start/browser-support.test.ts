import { expect, test } from 'vitest';
import { isUnsupported } from './browser-support';

const browser = (userAgent = '', appVersion = '') => ({ userAgent, appVersion });

test.each([
  ['Edge', '83', '', true],
  ['Edge', '84', '', false],
  ['Firefox', '114', '', true],
  ['Firefox', '115', '', false],
  ['Chrome', '108', '', true],
  ['Safari', '15', 'Version/15.3 Safari', true],
  ['Safari', '15', 'Version/15.4 Safari', false],
  ['Safari', '14', 'Safari', true],
  ['Opera', '1', '', false],
  ['constructor', '1', '', false],
  ['IE', '0', '', false],
])(
  'Support is checked for the browser %s %s with the user agent "%s"',
  (name, version, userAgent, refused) => {
    expect(isUnsupported({ name, versionNumber: { groups: [version] } }, browser(userAgent))).toBe(
      refused,
    );
  },
);

test('If the browser isn’t recognized, only Internet Explorer counts as unsupported', () => {
  expect(isUnsupported(undefined, browser())).toBe(false);
  expect(isUnsupported(undefined, browser('', '4.0 (compatible; MSIE 10.0)'))).toBe(true);
});

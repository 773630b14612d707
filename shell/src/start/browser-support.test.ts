import { expect, test } from 'vitest';
import { isUnsupported } from './browser-support';

const browser = (userAgent = '', appVersion = '') => ({ userAgent, appVersion });

test.each([
  { name: 'Edge', version: '83', userAgent: '', isRefused: true },
  { name: 'Edge', version: '84', userAgent: '', isRefused: false },
  { name: 'Firefox', version: '114', userAgent: '', isRefused: true },
  { name: 'Firefox', version: '115', userAgent: '', isRefused: false },
  { name: 'Chrome', version: '108', userAgent: '', isRefused: true },
  { name: 'Safari', version: '15', userAgent: 'Version/15.3 Safari', isRefused: true },
  { name: 'Safari', version: '15', userAgent: 'Version/15.4 Safari', isRefused: false },
  { name: 'Safari', version: '14', userAgent: 'Safari', isRefused: true },
  { name: 'Opera', version: '1', userAgent: '', isRefused: false },
  { name: 'constructor', version: '1', userAgent: '', isRefused: false },
  { name: 'IE', version: '0', userAgent: '', isRefused: false },
])(
  'Support is checked for the browser $name $version with the user agent "$userAgent"',
  ({ name, version, userAgent, isRefused }) => {
    expect(isUnsupported({ name, versionNumber: { groups: [version] } }, browser(userAgent))).toBe(
      isRefused,
    );
  },
);

test('If the browser isn’t recognized, only Internet Explorer counts as unsupported', () => {
  expect(isUnsupported(undefined, browser())).toBe(false);
  expect(isUnsupported(undefined, browser('', '4.0 (compatible; MSIE 10.0)'))).toBe(true);
});

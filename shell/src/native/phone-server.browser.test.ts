import { pageVariables } from '@vandrel/framework/page';
import { afterEach, expect, test, vi } from 'vitest';
import { phoneServerAddress } from './phone-server';

afterEach(() => pageVariables.publish({ initialVandrelRemoteServer: undefined }));

test('Passwords are sent to another server only if the build allows it', () => {
  pageVariables.publish({ initialVandrelRemoteServer: 'https://usual.example' });
  vi.stubEnv('VITE_PHONE_SERVERS', 'https://one.example https://two.example');
  const choose = (address: string) =>
    sessionStorage.setItem('vandrel.app.native.testServer', address);
  choose('https://two.example');
  expect(phoneServerAddress()).toBe('https://two.example');
  choose('https://elsewhere.example');
  expect(phoneServerAddress()).toBe('https://usual.example');
});

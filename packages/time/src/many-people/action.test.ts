import { expect, test, vi } from 'vitest';
import { signIn } from '../for-tests/for-tests';
import { loadManyPeopleEnvironment } from './action';

test('whoever changes many time cards on a page from before midnight begins with the new day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-03T23:50') });
  const host = await loadManyPeopleEnvironment(signIn('admin').company);
  vi.setSystemTime(new Date('2027-01-04T00:10'));
  expect(host.now).toMatch(/^2027-01-04T00:10/);
});

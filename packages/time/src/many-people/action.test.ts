import { expect, test, vi } from 'vitest';
import { signIn } from '../for-tests/for-tests';
import { loadManyPeopleEnvironment } from './action';

test('Batch changes started after midnight use the new day, even on a page opened before', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-03T23:50') });
  const host = await loadManyPeopleEnvironment(signIn('admin').company);
  vi.setSystemTime(new Date('2027-01-04T00:10'));
  expect(host.now).toMatch(/^2027-01-04T00:10/);
});

import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { rels } from '../shared/codes';
import { distributionsOf, withId } from './distributions';

test('where distributions have no ids, each is told apart all the same, in the list of its owner and in that of the plan', async () => {
  vi.stubGlobal('location', new URL('http://localhost'));
  const rows = [
    { type: 'hardship', requestDate: '2026-03-05', amount: 500 },
    { type: 'hardship', requestDate: '2026-04-05', amount: 500 },
  ];
  signInToSandbox('admin').conditions.add({ address: '/distributions', body: rows });
  const links = [{ rel: rels.employeeDistributions, href: '/retirement-rem/distributions' }];
  const ids = (await distributionsOf({ employeeNumber: 1, links })).map(({ distributionId }) => distributionId);
  expect(new Set(ids).size).toBe(2);
  expect(withId(rows as never).map(({ distributionId }) => distributionId)).toEqual(ids);
});

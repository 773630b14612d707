import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { rels } from '../shared/codes';
import { distributionsOf, withDistributionIds } from './distributions';

test('Distributions without ids get the same unique ids in the employee’s and in the plan’s list', async () => {
  vi.stubGlobal('location', new URL('http://localhost'));
  const rows = [
    { type: 'hardship', requestDate: '2026-03-05', amount: 500 },
    { type: 'hardship', requestDate: '2026-04-05', amount: 500 },
  ];
  signInToSandbox('admin').conditions.add({ address: '/distributions', body: rows });
  const links = [{ rel: rels.employeeDistributions, href: '/retirement-rem/distributions' }];
  const distributions = await distributionsOf({ employeeNumber: 1, links });
  const ids = distributions.map(({ distributionId }) => distributionId);
  expect(new Set(ids).size).toBe(2);
  expect(withDistributionIds(rows as never).map(({ distributionId }) => distributionId)).toEqual(
    ids,
  );
});

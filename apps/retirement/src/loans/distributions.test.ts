import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import type { Distribution } from '../shared/account-records';
import { rels } from '../shared/codes';
import { loadDistributions, withDistributionIds } from './distributions';

test('Distributions without ids get the same unique ids in the employee’s and in the plan’s list', async () => {
  vi.stubGlobal('location', new URL('http://localhost'));
  const rows = [
    { type: 'hardship', requestDate: '2026-03-05', amount: 500 },
    { type: 'hardship', requestDate: '2026-04-05', amount: 500 },
  ];
  signInToSandbox('admin').conditions.add({ address: '/distributions', body: rows });
  const links = [{ rel: rels.employeeDistributions, href: '/retirement-rem/distributions' }];
  const idsOf = (distributions: Distribution[]) =>
    distributions.map(({ distributionId }) => distributionId);
  const idsOfEmployee = idsOf(await loadDistributions({ employeeNumber: 1, links }));
  const idsInPlan = idsOf(withDistributionIds(rows as never));
  expect(new Set(idsOfEmployee).size).toBe(2);
  expect(idsInPlan).toEqual(idsOfEmployee);
});

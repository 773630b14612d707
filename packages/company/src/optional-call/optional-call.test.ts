import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { approvals } from '../approvals/approvals';
import { organizationService } from '../organizations/organizations';
import { companyProfile } from '../profile/profile';

test('A service that returns a 404 counts as empty, but other errors still fail', async () => {
  const { conditions } = signInToSandbox('admin');
  const caid = 'A10071';
  conditions.add({ status: 404 });
  expect(await organizationService.payRates({ caid })).toEqual([]);
  expect(await approvals.approvers({ caid })).toEqual([]);
  expect(await companyProfile.legalAddress({ caid })).toBeUndefined();
  expect(await companyProfile.needsCleanUp({ caid })).toEqual({ isNeeded: false });
  conditions.clear();
  conditions.add({ status: 500 });
  await expect(organizationService.payRates({ caid })).rejects.toThrow();
});

import type { WorkingCompany } from '@vandrel/company/identity';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { checkRestriction } from './restriction';

test.each<[username: string, branchOf: string | undefined, isRestricted: boolean]>([
  ['owner', undefined, false],
  ['limited', 'A10170', true],
  ['staff', 'A10170', false],
  // This staff member has the restricted role at the branch of A10088.
  ['staff', 'A10088', true],
  ['staff', undefined, true],
])(
  'The user %s is restricted at the branch of company %s: %s',
  async (username, branchOf, expected) => {
    const { user, world, fetch } = signInToSandbox(username);
    const isInternalUser = username !== 'owner';
    const company: Partial<WorkingCompany> = {
      isInternalUser,
      userGuid: user.guid,
      caid: branchOf,
      branchId: branchOf && world.company(branchOf)!.branch,
    };
    expect(await checkRestriction(company as WorkingCompany)).toBe(expected);
    expect(fetch).toHaveBeenCalledTimes(branchOf ? 1 : 0);
  },
);

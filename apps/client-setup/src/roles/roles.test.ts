import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { expect, test } from 'vitest';
import { setupAreas } from '../setups';
import { canWorkOn } from './roles';

test.each([
  [['COMPANY_ADMIN'], true],
  [['HR_ADMIN'], false],
  [['HR_ADMIN', '00DCE1NVJJFUN3'], false],
  [['00DCE1NVJJFUN3'], true],
  [[], false],
])('A user with the roles %j can work on the company’s setup: %s', (roles, expected) => {
  const securityRoles = roles.map((securityRoleID) => ({ securityRoleID }));
  const company = {
    getClientPlatformGroup: () => ({ securityRoles }),
  } as unknown as ClientSelectionItem;
  expect(canWorkOn(company, setupAreas.CsoCompanyApp)).toBe(expected);
});

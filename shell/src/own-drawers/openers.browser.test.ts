import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import { canChangeCompanyPicture } from './openers';

test('A user who can only view a company’s profile isn’t offered to change its picture', async () => {
  const apps = [testApp('DASHBOARD_ADM'), testApp('COMPANY_HTML')];
  await signInTestUser(apps, [testCompany('A', apps), testCompany('B', apps)]);
  const profile = (enabled: boolean) => ({
    components: { V1_COMPANY_PROFILE: { visible: true, enabled } },
  });
  inject(ClientEntitlementsService).setComponentPermissions({
    A: profile(true),
    B: profile(false),
  });
  expect(canChangeCompanyPicture('A')).toBe(true);
  expect(canChangeCompanyPicture('B')).toBe(false);
});

import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import { canChangeCompanyPicture } from './openers';

test('whoever may only look at a company’s profile isn’t offered another picture for it', async () => {
  const apps = [testApp('DASHBOARD_ADM'), testApp('COMPANY_HTML')];
  await signInTestUser(apps, [testCompany('A', apps), testCompany('B', apps)]);
  const profile = (enabled: boolean) => ({ components: { V1_COMPANY_PROFILE: { visible: true, enabled } } });
  inject(ClientEntitlementsService).setComponentPermissions({ A: profile(true), B: profile(false) });
  expect(['A', 'B'].map(canChangeCompanyPicture)).toEqual([true, false]);
});

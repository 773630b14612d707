import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { app, company, signedIn } from '../frame/fixture';
import { mayChangeCompanyPicture } from './openers';

test('whoever may only look at a company’s profile isn’t offered another picture for it', async () => {
  const apps = [app('DASHBOARD_ADM'), app('COMPANY_HTML')];
  await signedIn(apps, [company('A', apps), company('B', apps)]);
  const profile = (enabled: boolean) => ({ components: { V1_COMPANY_PROFILE: { visible: true, enabled } } });
  inject(ClientEntitlementsService).setComponentPermissions({ A: profile(true), B: profile(false) });
  expect(['A', 'B'].map(mayChangeCompanyPicture)).toEqual([true, false]);
});

import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import type { ClientPlatformGroup } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { htmlregistry } from '@vandrel/framework/page';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import { expect, test } from 'vitest';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import { LinkIconService } from './link-icon-service';

const apps = [testApp('DASHBOARD_ADM'), testApp('HR_CTR_HTML')];
const research = { configurations: ['AM_SIXFIFTY_RESEARCH'] };
const withProducts = (...codes: string[]) => ({
  products: Object.fromEntries(codes.map((code) => [code, []])),
});

test.each<
  [
    string,
    Partial<ClientPlatformGroup>,
    { isAdmin?: boolean; isStaff?: boolean },
    string?,
    boolean?,
  ]
>([
  ['with one of its products', withProducts('HRPP'), {}, 'https://library/A%201', false],
  ['without a product', withProducts('PAYROLL'), {}, undefined],
  ['while the company is being set up', withProducts('HRPP', 'ONBOARDING'), {}, undefined],
  ['outside the administrator’s mode', withProducts('HRPP'), { isAdmin: false }, undefined],
  [
    'by its research configuration',
    research,
    {},
    'https://research/?companyId=A%201&action=research',
    false,
  ],
  [
    'for staff, who may only see it',
    withProducts('HBE'),
    { isStaff: true },
    'https://library/A%201',
    true,
  ],
  [
    'for staff, of a product that is not theirs',
    withProducts('HRPP'),
    { isStaff: true },
    undefined,
  ],
])(
  'The link to the HR library is shown only where it applies: %s',
  async (_when, companyData, { isAdmin = true, isStaff = false }, url, disabled) => {
    await signInTestUser(apps, [testCompany('A 1', apps, companyData)]);
    provide(RuntimeConfigService, {
      isInternalUser: () => isStaff,
      isExternalUser: () => !isStaff,
    });
    htmlregistry.paths = {
      'vandrel.app.mineral': 'https://library/',
      'vandrel.app.sixFifty': 'https://research/',
    };
    provide(ClientEntitlementsService, {
      getFormSecurity: () => ({ getCompPerms: () => ({ visible: true }) }),
    } as never);
    const [link] = new LinkIconService().getLinks(isAdmin, 'A 1', 'A 1', UserInfoHelper.helper);
    expect(link?.url).toEqual(url);
    expect(link?.isLinkDisabled).toEqual(disabled);
  },
);

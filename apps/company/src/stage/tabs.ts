import type { settingsRights } from '@vandrel/company/codes';
import type { ComponentType } from 'react';
import type { FundingKey } from '../products/texts/en';
import type { Key } from '../texts/en';

interface Tab {
  text: Key | FundingKey;
  /** The right that the user needs to see the tab. */
  right: keyof typeof settingsRights;
  load(): Promise<ComponentType>;
}

/** The tabs of the settings, in their order. */
export const tabs = {
  packages: {
    text: 'company.packages.title',
    right: 'packages',
    load: () => import('../packages/packages-tab').then(({ PackagesTab }) => PackagesTab),
  },
  jobs: {
    text: 'company.jobs.title',
    right: 'jobs',
    load: () => import('../jobs/jobs-tab').then(({ JobsTab }) => JobsTab),
  },
  labor: {
    text: 'company.labor.title',
    right: 'laborAssignments',
    load: () => import('../labor/labor-tab').then(({ LaborTab }) => LaborTab),
  },
  orgs: {
    text: 'company.units.title',
    right: 'organizations',
    load: () => import('./orgs-tab').then(({ OrgsTab }) => OrgsTab),
  },
  addresses: {
    text: 'company.places.title',
    right: 'places',
    load: () => import('../places/places-tab').then(({ PlacesTab }) => PlacesTab),
  },
  positions: {
    text: 'company.positions.title',
    right: 'positions',
    load: () => import('../positions/positions-tab').then(({ PositionsTab }) => PositionsTab),
  },
  profile: {
    text: 'company.profile.title',
    right: 'profile',
    load: () => import('../profile/profile-tab').then(({ ProfileTab }) => ProfileTab),
  },
  accounts: {
    text: 'company.funding.title',
    right: 'accounts',
    load: () => import('../products/accounts-tab').then(({ AccountsTab }) => AccountsTab),
  },
  taxes: {
    text: 'company.taxes.title',
    right: 'taxes',
    load: () => import('../taxes/taxes-tab').then(({ TaxesTab }) => TaxesTab),
  },
  taxcenter: {
    text: 'company.taxCenter.title',
    right: 'taxCenter',
    load: () => import('../taxes/tax-center-tab').then(({ TaxCenterTab }) => TaxCenterTab),
  },
} as const satisfies Record<string, Tab>;
export type TabId = keyof typeof tabs;
export const tabIds = Object.keys(tabs) as TabId[];

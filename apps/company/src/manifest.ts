import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, closedToLinks, page } from '@vandrel/framework/manifests';
import type { EntryContext } from './jobs/imported-job-drawer';
import type { JobContext } from './jobs/job-drawer';
import type { AssignmentContext } from './labor/assignment-drawer';
import type { DeliveryContext } from './packages/delivery-drawer';
import type { PackagesContext } from './packages/packages-controller';

const stage = page(() => import('./stage/stage').then(({ SettingsStage }) => SettingsStage));

/**
 * Where things are in this application:
 *
 * - `stage`: the settings with their tabs.
 * - `packages`: what the firm sends to the company, how it always goes out, and how for single check dates.
 * - `jobs`, `labor`: what wages are charged to, one by one or out of a file, and by proposals; `charges`: what both have in common.
 */
export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }), addressTexts],
  applications: {
    COMPANY_HTML: stage,
    /** The same for the firm's staff. */
    COMPANY_HTML_INT: stage,
  },
  drawers: {
    'vandrel.app.company.drawers.packages': closedToLinks(
      page(() => import('./packages/packages-drawer').then(({ PackagesDrawer }) => PackagesDrawer)),
    ),
    'vandrel.app.company.drawers.packages.edit': closedToLinks(
      page(() => import('./packages/delivery-drawer').then(({ DeliveryDrawer }) => DeliveryDrawer)),
    ),
    'vandrel.app.company.drawers.packages.addAddress': closedToLinks(
      page(() => import('./packages/address-drawer').then(({ AddressDrawer }) => AddressDrawer)),
    ),
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer': closedToLinks(
      page(() => import('./jobs/job-drawer').then(({ JobDrawer }) => JobDrawer)),
    ),
    'vandrel.app.company.drawers.jobCosting.import': closedToLinks(
      page(() => import('./jobs/import-drawer').then(({ JobImportDrawer }) => JobImportDrawer)),
    ),
    'vandrel.app.company.drawers.jobCosting.importedJob': closedToLinks(
      page(() => import('./jobs/imported-job-drawer').then(({ ImportedJobDrawer }) => ImportedJobDrawer)),
    ),
    'vandrel.app.company.drawers.laborDistribution.laborAssignment': closedToLinks(
      page(() => import('./labor/assignment-drawer').then(({ AssignmentDrawer }) => AssignmentDrawer)),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.company.drawers.packages': PackagesContext;
    'vandrel.app.company.drawers.packages.edit': DeliveryContext;
    /** Hands an address back to the drawer below. */
    'vandrel.app.company.drawers.packages.addAddress': DeliveryContext;
    /** Announces "ADD_NEW_JOB_EVENT" when it closes over a payroll. */
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer': JobContext;
    'vandrel.app.company.drawers.jobCosting.import': Record<never, never>;
    'vandrel.app.company.drawers.jobCosting.importedJob': EntryContext;
    'vandrel.app.company.drawers.laborDistribution.laborAssignment': AssignmentContext;
  }
}

import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen, openToLinks, tile } from '@vandrel/framework/manifests';
import { approvalDrawers } from './approvals/screens';
import type { BankDrawerContext } from './banks/bank-drawer';
import type { ImportRowDrawerContext } from './import/row-drawer';
import type { JobImportDrawerContext } from './jobs/import-drawer';
import type { ImportedJobDrawerContext } from './jobs/imported-job-drawer';
import type { JobDrawerContext } from './jobs/job-drawer';
import type { LaborAssignmentDrawerContext } from './labor/assignment-drawer';
import type { DeliveryDrawerContext } from './packages/delivery-drawer';
import type { PackagesDrawerContext } from './packages/packages-controller';
import type { PlaceDrawerContext } from './places/place-drawer';
import type { PlaceWorkersDrawerContext } from './places/workers-drawer';
import type { PositionDrawerContext } from './positions/position-drawer';
import { fundingComponents, fundingDrawers } from './products/screens';
import type { StateTaxesDrawerContext } from './taxes/state-taxes-controller';
import type { TaxFormDrawerContext } from './taxes/tax-form-drawer';
import type { AssignPeopleDrawerContext } from './units/assign-drawer';
import type { UnitDrawerContext } from './units/unit-controller';
import type { UnitFormDrawerContext } from './units/unit-form-drawer';
import { CompanyVerificationCard, verificationApps } from './verification/screens';

const stage = lazyScreen(() => import('./stage/stage'), 'SettingsStage');

/**
 * Where things are in this application:
 *
 * - `stage`: the settings with their tabs.
 * - `packages`: what the firm sends to the company, the default delivery, and overrides for single check dates.
 * - `jobs`, `labor`: the jobs and labor assignments to which pay is charged; `charges`: the code that both share.
 * - `places`, `positions`: where the company's employees work, and their positions; `import`: reads locations from files.
 * - `profile`: the company's name, logo, season and industry, and the firm's own record of it.
 * - `taxes`: the company's taxes by state, also during the set-up of a new client.
 * - `units`: the departments of a company, and the people in them.
 * - `organizations`: the structure that the companies of a group share, as it is on any day.
 * - `approvals`: changes that wait for approval, the approval rules, and requests for access to a company.
 * - `verification`: lets users confirm which employee records are theirs.
 * - `products`: what each bank account of the company pays for; `banks`: the banks that the firm knows, for its staff.
 * - `worker-tasks`: the tasks that new employees get.
 */
export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({
      en: () => import('./approvals/texts/en'),
      es: () => import('./approvals/texts/es'),
    }),
    bilingual({ en: () => import('./banks/texts/en'), es: () => import('./banks/texts/es') }),
    bilingual({
      en: () => import('./organizations/texts/en'),
      es: () => import('./organizations/texts/es'),
    }),
    bilingual({ en: () => import('./products/texts/en'), es: () => import('./products/texts/es') }),
    bilingual({
      en: () => import('./verification/texts/en'),
      es: () => import('./verification/texts/es'),
    }),
    bilingual({
      en: () => import('./worker-tasks/texts/en'),
      es: () => import('./worker-tasks/texts/es'),
    }),
    addressTexts,
  ],
  applications: {
    COMPANY_HTML: stage,
    /** The same application, for the firm's staff. */
    COMPANY_HTML_INT: stage,
    ApprovalsApp: lazyScreen(() => import('./approvals/approvals-page'), 'ApprovalsPage'),
    CompanyProfileEdit: lazyScreen(() => import('./profile/profile-edit'), 'CompanyProfileEdit'),
    ClientInfoEdit: lazyScreen(() => import('./profile/client-info-edit'), 'ClientInfoEdit'),
    AddressImportStage: lazyScreen(() => import('./import/import-stage'), 'AddressImportStage'),
    StateAndLocalTaxes: lazyScreen(() => import('./taxes/setup-taxes-page'), 'SetupTaxesPage'),
    SystemBanks: lazyScreen(() => import('./banks/banks-page'), 'SystemBanksPage'),
    ...verificationApps,
  },
  components: { ...fundingComponents, CompanyVerificationCard },
  tiles: {
    APPROVALS_TILE: tile(
      lazyScreen(() => import('./approvals/approvals-tile'), 'ApprovalsTile'),
      {
        title: 'approvals.title',
        pages: ['DASHBOARD_ADM', 'TASKS'],
        position: 26,
        requires: { apps: ['ApprovalsApp'] },
        mayBeEmpty: true,
      },
    ),
  },
  drawers: {
    ...approvalDrawers,
    ...fundingDrawers,
    WorkerTasksSettingsDrawer: openToLinks(
      lazyScreen(() => import('./worker-tasks/tasks-drawer'), 'WorkerTasksDrawer'),
    ),
    'vandrel.app.company.drawers.systemBanks.bankDrawer': lazyScreen(
      () => import('./banks/bank-drawer'),
      'BankDrawer',
    ),
    'vandrel.app.company.drawers.packages': lazyScreen(
      () => import('./packages/packages-drawer'),
      'PackagesDrawer',
    ),
    'vandrel.app.company.drawers.packages.edit': lazyScreen(
      () => import('./packages/delivery-drawer'),
      'DeliveryDrawer',
    ),
    'vandrel.app.company.drawers.packages.addAddress': lazyScreen(
      () => import('./packages/address-drawer'),
      'AddressDrawer',
    ),
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer': lazyScreen(
      () => import('./jobs/job-drawer'),
      'JobDrawer',
    ),
    'vandrel.app.company.drawers.jobCosting.import': lazyScreen(
      () => import('./jobs/import-drawer'),
      'JobImportDrawer',
    ),
    'vandrel.app.company.drawers.jobCosting.importedJob': lazyScreen(
      () => import('./jobs/imported-job-drawer'),
      'ImportedJobDrawer',
    ),
    'vandrel.app.company.drawers.laborDistribution.laborAssignment': lazyScreen(
      () => import('./labor/assignment-drawer'),
      'AssignmentDrawer',
    ),
    'vandrel.app.company.drawers.locations.locationsDetailsDrawer': lazyScreen(
      () => import('./places/place-drawer'),
      'PlaceDrawer',
    ),
    'vandrel.app.company.drawers.locations.locationsEmployeesDrawer': lazyScreen(
      () => import('./places/workers-drawer'),
      'WorkersDrawer',
    ),
    'vandrel.app.company.drawers.locations.importedLocationDrawer': lazyScreen(
      () => import('./import/row-drawer'),
      'RowDrawer',
    ),
    'vandrel.app.company.drawers.positions.positionsDrawer': lazyScreen(
      () => import('./positions/position-drawer'),
      'PositionDrawer',
    ),
    'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationDrawer': lazyScreen(
      () => import('./taxes/tax-drawer'),
      'TaxDrawer',
    ),
    'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationEditDrawer': lazyScreen(
      () => import('./taxes/tax-form-drawer'),
      'TaxFormDrawer',
    ),
    'vandrel.app.company.drawers.withholdingsAndTaxes.federalTaxes': openToLinks(
      lazyScreen(() => import('./taxes/federal-drawer'), 'FederalDrawer'),
    ),
    'vandrel.app.company.drawers.organizations.organizationsDrawer': lazyScreen(
      () => import('./units/unit-drawer'),
      'UnitDrawer',
    ),
    'vandrel.app.company.drawers.organizations.organizationsAddDrawer': lazyScreen(
      () => import('./units/unit-form-drawer'),
      'UnitFormDrawer',
    ),
    'vandrel.app.company.drawers.organizations.organizationsEmployeesAssignDrawer': lazyScreen(
      () => import('./units/assign-drawer'),
      'AssignDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** The tasks for new employees. */
    WorkerTasksSettingsDrawer: Record<never, never>;
    'vandrel.app.company.drawers.systemBanks.bankDrawer': BankDrawerContext;
    'vandrel.app.company.drawers.packages': PackagesDrawerContext;
    'vandrel.app.company.drawers.packages.edit': DeliveryDrawerContext;
    /** Returns an address to the drawer below. */
    'vandrel.app.company.drawers.packages.addAddress': DeliveryDrawerContext;
    /** Sends the event "ADD_NEW_JOB_EVENT" when it closes, if payroll has opened it. */
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer': JobDrawerContext;
    'vandrel.app.company.drawers.jobCosting.import': JobImportDrawerContext;
    'vandrel.app.company.drawers.jobCosting.importedJob': ImportedJobDrawerContext;
    'vandrel.app.company.drawers.laborDistribution.laborAssignment': LaborAssignmentDrawerContext;
    'vandrel.app.company.drawers.locations.locationsDetailsDrawer': PlaceDrawerContext;
    /** Returns the people who will work at a location. */
    'vandrel.app.company.drawers.locations.locationsEmployeesDrawer': PlaceWorkersDrawerContext;
    'vandrel.app.company.drawers.locations.importedLocationDrawer': ImportRowDrawerContext;
    'vandrel.app.company.drawers.positions.positionsDrawer': PositionDrawerContext;
    'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationDrawer': StateTaxesDrawerContext;
    'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationEditDrawer': TaxFormDrawerContext;
    'vandrel.app.company.drawers.withholdingsAndTaxes.federalTaxes': Record<never, never>;
    'vandrel.app.company.drawers.organizations.organizationsDrawer': UnitDrawerContext;
    /** The drawer to add a unit. It also edits existing ones. */
    'vandrel.app.company.drawers.organizations.organizationsAddDrawer': UnitFormDrawerContext;
    'vandrel.app.company.drawers.organizations.organizationsEmployeesAssignDrawer': AssignPeopleDrawerContext;
  }
}

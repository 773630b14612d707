import { addressTexts } from '@vandrel/company/address-texts';
import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, openToLinks, page, tile } from '@vandrel/framework/manifests';
import { approvalDrawers } from './approvals/screens';
import type { BankContext } from './banks/bank-drawer';
import type { RowContext } from './import/row-drawer';
import type { JobImportContext } from './jobs/import-drawer';
import type { EntryContext } from './jobs/imported-job-drawer';
import type { JobContext } from './jobs/job-drawer';
import type { AssignmentContext } from './labor/assignment-drawer';
import type { DeliveryContext } from './packages/delivery-drawer';
import type { PackagesContext } from './packages/packages-controller';
import type { PlaceContext } from './places/place-drawer';
import type { WorkersContext } from './places/workers-drawer';
import type { PositionContext } from './positions/position-drawer';
import { fundingDrawers, fundingPieces } from './products/screens';
import type { TaxContext } from './taxes/tax-controller';
import type { TaxFormContext } from './taxes/tax-form-drawer';
import type { AssignContext } from './units/assign-drawer';
import type { UnitContext } from './units/unit-controller';
import type { UnitFormContext } from './units/unit-form-drawer';
import { CompanyVerificationCard, verificationApps } from './verification/screens';

const stage = page(() => import('./stage/stage'), 'SettingsStage');

/**
 * Where things are in this application:
 *
 * - `stage`: the settings with their tabs.
 * - `packages`: what the firm sends to the company, how it always goes out, and how for single check dates.
 * - `jobs`, `labor`: what wages are charged to, one by one or out of a file, and by proposals; `charges`: what both have in common.
 * - `places`, `positions`: where its people work, and as what; `import`: places out of files.
 * - `profile`: what it is and how it shows, and what only the firm knows of it.
 * - `taxes`: what it pays and withholds, by state, also as a task of a new client’s set-up.
 * - `units`: how the company is divided, and who is in which part of it.
 * - `organizations`: the structure that the companies of a group share, as it is on any day.
 * - `approvals`: changes that wait for somebody’s word, the rules by which they do, and requests for access to a company.
 * - `verification`: which records of companies are a user’s own.
 * - `products`: what the company’s bank accounts pay for; `banks`: the banks that the firm knows, for its staff.
 * - `worker-tasks`: what new workers are asked to do.
 */
export const manifest: AppManifest = {
  texts: [
    bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') }),
    bilingual({ en: () => import('./approvals/texts/en'), es: () => import('./approvals/texts/es') }),
    bilingual({ en: () => import('./banks/texts/en'), es: () => import('./banks/texts/es') }),
    bilingual({ en: () => import('./organizations/texts/en'), es: () => import('./organizations/texts/es') }),
    bilingual({ en: () => import('./products/texts/en'), es: () => import('./products/texts/es') }),
    bilingual({ en: () => import('./verification/texts/en'), es: () => import('./verification/texts/es') }),
    bilingual({ en: () => import('./worker-tasks/texts/en'), es: () => import('./worker-tasks/texts/es') }),
    addressTexts,
  ],
  applications: {
    COMPANY_HTML: stage,
    /** The same for the firm's staff. */
    COMPANY_HTML_INT: stage,
    ApprovalsApp: page(() => import('./approvals/approvals-page'), 'ApprovalsPage'),
    CompanyProfileEdit: page(() => import('./profile/profile-edit'), 'CompanyProfileEdit'),
    ClientInfoEdit: page(() => import('./profile/client-info-edit'), 'ClientInfoEdit'),
    AddressImportStage: page(() => import('./import/import-stage'), 'AddressImportStage'),
    StateAndLocalTaxes: page(() => import('./taxes/setup-taxes-page'), 'SetupTaxesPage'),
    SystemBanks: page(() => import('./banks/banks-page'), 'SystemBanksPage'),
    ...verificationApps,
  },
  components: { ...fundingPieces, CompanyVerificationCard },
  tiles: {
    APPROVALS_TILE: tile(
      page(() => import('./approvals/approvals-tile'), 'ApprovalsTile'),
      { title: 'approvals.title', on: ['DASHBOARD_ADM', 'TASKS'], at: 26, for: { apps: ['ApprovalsApp'] }, mayBeEmpty: true },
    ),
  },
  drawers: {
    ...approvalDrawers,
    ...fundingDrawers,
    WorkerTasksSettingsDrawer: openToLinks(page(() => import('./worker-tasks/tasks-drawer'), 'WorkerTasksDrawer')),
    'vandrel.app.company.drawers.systemBanks.bankDrawer': page(() => import('./banks/bank-drawer'), 'BankDrawer'),
    'vandrel.app.company.drawers.packages': page(() => import('./packages/packages-drawer'), 'PackagesDrawer'),
    'vandrel.app.company.drawers.packages.edit': page(() => import('./packages/delivery-drawer'), 'DeliveryDrawer'),
    'vandrel.app.company.drawers.packages.addAddress': page(() => import('./packages/address-drawer'), 'AddressDrawer'),
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer': page(() => import('./jobs/job-drawer'), 'JobDrawer'),
    'vandrel.app.company.drawers.jobCosting.import': page(() => import('./jobs/import-drawer'), 'JobImportDrawer'),
    'vandrel.app.company.drawers.jobCosting.importedJob': page(() => import('./jobs/imported-job-drawer'), 'ImportedJobDrawer'),
    'vandrel.app.company.drawers.laborDistribution.laborAssignment': page(() => import('./labor/assignment-drawer'), 'AssignmentDrawer'),
    'vandrel.app.company.drawers.locations.locationsDetailsDrawer': page(() => import('./places/place-drawer'), 'PlaceDrawer'),
    'vandrel.app.company.drawers.locations.locationsEmployeesDrawer': page(() => import('./places/workers-drawer'), 'WorkersDrawer'),
    'vandrel.app.company.drawers.locations.importedLocationDrawer': page(() => import('./import/row-drawer'), 'RowDrawer'),
    'vandrel.app.company.drawers.positions.positionsDrawer': page(() => import('./positions/position-drawer'), 'PositionDrawer'),
    'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationDrawer': page(() => import('./taxes/tax-drawer'), 'TaxDrawer'),
    'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationEditDrawer': page(
      () => import('./taxes/tax-form-drawer'),
      'TaxFormDrawer',
    ),
    'vandrel.app.company.drawers.withholdingsAndTaxes.federalTaxes': openToLinks(
      page(() => import('./taxes/federal-drawer'), 'FederalDrawer'),
    ),
    'vandrel.app.company.drawers.organizations.organizationsDrawer': page(() => import('./units/unit-drawer'), 'UnitDrawer'),
    'vandrel.app.company.drawers.organizations.organizationsAddDrawer': page(() => import('./units/unit-form-drawer'), 'UnitFormDrawer'),
    'vandrel.app.company.drawers.organizations.organizationsEmployeesAssignDrawer': page(
      () => import('./units/assign-drawer'),
      'AssignDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** What new workers are asked to do. */
    WorkerTasksSettingsDrawer: Record<never, never>;
    'vandrel.app.company.drawers.systemBanks.bankDrawer': BankContext;
    'vandrel.app.company.drawers.packages': PackagesContext;
    'vandrel.app.company.drawers.packages.edit': DeliveryContext;
    /** Hands an address back to the drawer below. */
    'vandrel.app.company.drawers.packages.addAddress': DeliveryContext;
    /** Announces "ADD_NEW_JOB_EVENT" when it closes over a payroll. */
    'vandrel.app.company.drawers.jobCosting.jobCostingNewJobDrawer': JobContext;
    'vandrel.app.company.drawers.jobCosting.import': JobImportContext;
    'vandrel.app.company.drawers.jobCosting.importedJob': EntryContext;
    'vandrel.app.company.drawers.laborDistribution.laborAssignment': AssignmentContext;
    'vandrel.app.company.drawers.locations.locationsDetailsDrawer': PlaceContext;
    /** Hands back who is to work at a place. */
    'vandrel.app.company.drawers.locations.locationsEmployeesDrawer': WorkersContext;
    'vandrel.app.company.drawers.locations.importedLocationDrawer': RowContext;
    'vandrel.app.company.drawers.positions.positionsDrawer': PositionContext;
    'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationDrawer': TaxContext;
    'vandrel.app.company.drawers.withholdingsAndTaxes.taxInformationEditDrawer': TaxFormContext;
    'vandrel.app.company.drawers.withholdingsAndTaxes.federalTaxes': Record<never, never>;
    'vandrel.app.company.drawers.organizations.organizationsDrawer': UnitContext;
    /** Adds one, too, and edits one that there is. */
    'vandrel.app.company.drawers.organizations.organizationsAddDrawer': UnitFormContext;
    'vandrel.app.company.drawers.organizations.organizationsEmployeesAssignDrawer': AssignContext;
  }
}

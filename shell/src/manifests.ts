import { manifest as clientSetup } from '@vandrel/app-client-setup/manifest';
import { manifest as communications } from '@vandrel/app-communications/manifest';
import { manifest as company } from '@vandrel/app-company/manifest';
import { manifest as dashboardTiles } from '@vandrel/app-dashboard/tiles-manifest';
import { manifest as documents } from '@vandrel/app-documents/manifest';
import { manifest as help } from '@vandrel/app-help/manifest';
import { manifest as hiring } from '@vandrel/app-hiring/manifest';
import { manifest as hr } from '@vandrel/app-hr/manifest';
import { manifest as partners } from '@vandrel/app-partners/manifest';
import { manifest as payroll } from '@vandrel/app-payroll/manifest';
import {
  checkStubsManifest,
  manifest as payrollOperations,
  staffManifest,
  voidManifest,
} from '@vandrel/app-payroll-operations/manifest';
import { manifest as people } from '@vandrel/app-people/manifest';
import { manifest as reports } from '@vandrel/app-reports/manifest';
import { manifest as retirement } from '@vandrel/app-retirement/manifest';
import { manifest as tasks } from '@vandrel/app-tasks/manifest';
import { manifest as taxes } from '@vandrel/app-taxes/manifest';
import { manifest as time } from '@vandrel/app-time/manifest';
import { manifest as timeAdmin } from '@vandrel/app-time-admin/manifest';
import { manifest as timeCards } from '@vandrel/app-time-cards/manifest';
import { manifest as timePlan } from '@vandrel/app-time-plan/manifest';
import { addManifests } from '@vandrel/framework/manifests';
import { manifest as userMenu } from './user-menu/manifest';

/**
 * Registers all applications before one is opened. The dashboard is registered earlier, in
 * `first-manifests.ts`.
 */
addManifests(
  userMenu,
  dashboardTiles,
  communications,
  payroll,
  payrollOperations,
  staffManifest,
  checkStubsManifest,
  voidManifest,
  tasks,
  time,
  timeAdmin,
  timeCards,
  timePlan,
  documents,
  people,
  company,
  hr,
  hiring,
  reports,
  help,
  partners,
  clientSetup,
  taxes,
  retirement,
);

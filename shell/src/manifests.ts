import { manifest as dashboard } from '@vandrel/app-dashboard/manifest';
import { manifest as payroll } from '@vandrel/app-payroll/manifest';
import { manifest as tasks } from '@vandrel/app-tasks/manifest';
import { addManifests } from '@vandrel/framework/manifests';
import { manifest as userMenu } from './user-menu/manifest';

/** All that the page knows of its applications before one is opened. */
addManifests(userMenu, dashboard, payroll, tasks);

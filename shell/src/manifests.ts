import { manifest as dashboard } from '@vandrel/app-dashboard/manifest';
import { manifest as tasks } from '@vandrel/app-tasks/manifest';
import { addManifests } from '@vandrel/framework/manifests';

/** All that the page knows of its applications before one is opened. */
addManifests(dashboard, tasks);

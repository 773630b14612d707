import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, page } from '@vandrel/framework/manifests';
import type { Errand, Person } from './remote';

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    ERRANDS: page(() => import('./errand-list').then(({ ErrandList }) => ErrandList)),
  },
  drawers: {
    'vandrel.app.errands.drawer.errand': page(() => import('./errand-drawer').then(({ ErrandDrawer }) => ErrandDrawer)),
    'vandrel.app.errands.drawer.assignee': page(() => import('./assignee-drawer').then(({ AssigneeDrawer }) => AssigneeDrawer)),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    /** The errand to edit; without one, a new one. */
    'vandrel.app.errands.drawer.errand': { errand?: Errand };
    /** Hands the choice back to the drawer below. */
    'vandrel.app.errands.drawer.assignee': { assignee?: Person };
  }
}

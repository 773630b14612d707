import { bilingual } from '@vandrel/framework/locale';
import { type AppManifest, lazyScreen } from '@vandrel/framework/manifests';
import type { AssigneeContext } from './assignee-drawer';
import type { ErrandContext } from './errand-drawer';

export const manifest: AppManifest = {
  texts: [bilingual({ en: () => import('./texts/en'), es: () => import('./texts/es') })],
  applications: {
    ERRANDS: lazyScreen(() => import('./errand-list'), 'ErrandList'),
  },
  drawers: {
    'vandrel.app.errands.drawer.errand': lazyScreen(
      () => import('./errand-drawer'),
      'ErrandDrawer',
    ),
    'vandrel.app.errands.drawer.assignee': lazyScreen(
      () => import('./assignee-drawer'),
      'AssigneeDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.errands.drawer.errand': ErrandContext;
    /** Returns the selected person to the drawer below. */
    'vandrel.app.errands.drawer.assignee': AssigneeContext;
  }
}

import { type AppManifest, page } from '@vandrel/framework/manifests';
import type { UsersContext } from './company-users';

/** What the user menu opens over whichever application is on the stage. */
export const manifest: AppManifest = {
  drawers: {
    'vandrel.app.drawer.globalSettingsDrawer': page(() => import('./settings').then(({ Settings }) => Settings)),
    'vandrel.app.drawer.loggedInUsers': page(() => import('./logged-in-users').then(({ LoggedInUsers }) => LoggedInUsers)),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.drawer.loggedInUsers': UsersContext;
  }
}

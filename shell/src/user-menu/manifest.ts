import { type AppManifest, closedToLinks, page } from '@vandrel/framework/manifests';
import type { FeedbackContext } from '../own-drawers/feedback-drawer';
import type { PictureContext } from '../own-drawers/picture-reports';
import { ownDrawerTexts } from '../own-drawers/texts/texts';
import type { UsersContext } from './company-users';

/** What the user menu opens over whichever application is on the stage. */
export const manifest: AppManifest = {
  texts: [ownDrawerTexts],
  drawers: {
    'vandrel.app.drawer.globalSettingsDrawer': page(() => import('./settings').then(({ Settings }) => Settings)),
    'vandrel.app.drawer.loggedInUsers': closedToLinks(page(() => import('./logged-in-users').then(({ LoggedInUsers }) => LoggedInUsers))),
    'vandrel.app.drawer.avatarEditor': closedToLinks(
      page(() => import('../own-drawers/picture-drawer').then(({ PictureDrawer }) => PictureDrawer)),
    ),
    'vandrel.app.drawer.userVoice': closedToLinks(
      page(() => import('../own-drawers/feedback-drawer').then(({ FeedbackDrawer }) => FeedbackDrawer)),
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.drawer.loggedInUsers': UsersContext;
    'vandrel.app.drawer.avatarEditor': PictureContext;
    'vandrel.app.drawer.userVoice': FeedbackContext;
  }
}

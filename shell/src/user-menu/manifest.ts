import { type AppManifest, openToLinks, page } from '@vandrel/framework/manifests';
import type { FeedbackContext } from '../own-drawers/feedback-drawer';
import type { PictureContext } from '../own-drawers/picture-reports';
import { ownDrawerTexts } from '../own-drawers/texts/texts';
import type { UsersContext } from './company-users';

/** What the user menu opens over whichever application is on the stage. */
export const manifest: AppManifest = {
  texts: [ownDrawerTexts],
  drawers: {
    'vandrel.app.drawer.globalSettingsDrawer': openToLinks(page(() => import('./settings'), 'Settings')),
    'vandrel.app.drawer.loggedInUsers': page(() => import('./logged-in-users'), 'LoggedInUsers'),
    'vandrel.app.drawer.avatarEditor': page(() => import('../own-drawers/picture-drawer'), 'PictureDrawer'),
    'vandrel.app.drawer.userVoice': page(() => import('../own-drawers/feedback-drawer'), 'FeedbackDrawer'),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.drawer.loggedInUsers': UsersContext;
    'vandrel.app.drawer.avatarEditor': PictureContext;
    'vandrel.app.drawer.userVoice': FeedbackContext;
  }
}

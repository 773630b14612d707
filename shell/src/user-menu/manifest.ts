import { type AppManifest, lazyScreen, openToLinks } from '@vandrel/framework/manifests';
import type { FeedbackDrawerContext } from '../own-drawers/feedback-drawer';
import type { PictureDrawerContext } from '../own-drawers/picture-analytics';
import { ownDrawerTexts } from '../own-drawers/texts/texts';
import type { LoggedInUsersDrawerContext } from './company-users';

/** The drawers that open from the user menu, above any application. */
export const manifest: AppManifest = {
  texts: [ownDrawerTexts],
  drawers: {
    'vandrel.app.drawer.globalSettingsDrawer': openToLinks(
      lazyScreen(() => import('./settings'), 'Settings'),
    ),
    'vandrel.app.drawer.loggedInUsers': lazyScreen(
      () => import('./logged-in-users'),
      'LoggedInUsers',
    ),
    'vandrel.app.drawer.avatarEditor': lazyScreen(
      () => import('../own-drawers/picture-drawer'),
      'PictureDrawer',
    ),
    'vandrel.app.drawer.userVoice': lazyScreen(
      () => import('../own-drawers/feedback-drawer'),
      'FeedbackDrawer',
    ),
  },
};

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.drawer.loggedInUsers': LoggedInUsersDrawerContext;
    'vandrel.app.drawer.avatarEditor': PictureDrawerContext;
    'vandrel.app.drawer.userVoice': FeedbackDrawerContext;
  }
}

import { inject } from '@vandrel/framework/injector';
import { translator } from '@vandrel/framework/locale';
import { Logger } from '@vandrel/framework/logger';
import { PluginManager } from '@vandrel/framework/plugins';
import { LogoutService } from '../session/logout';
import { LogoutListenersService } from '../session/logout-listeners';
import type { Key } from '../texts/en';
import { closeTop } from './close-top';

const textOf = translator<Key>();

const logger = Logger.get('vandrel.app.landing.backButtonHandler');

/**
 * Handles the back key of the phone like other apps: it closes the top layer, then uses the page's
 * back link, and finally asks whether to sign out.
 */
export function goBack() {
  if (closeTop()) return;
  const backLink = document.querySelector<HTMLElement>('#main-content .qel-back-link');
  if (backLink) backLink.click();
  else askToLogOut();
}

function askToLogOut() {
  const text = (part: 'message' | 'title' | 'logout' | 'cancel') =>
    textOf(`qel.landing.backButton.${part}`);
  const question = {
    message: text('message'),
    title: text('title'),
    buttonNames: [text('logout'), text('cancel')],
    // The number of the pressed button, starting at 1.
    callback(button: number) {
      logger.info('backbutton dialog button selected:', button);
      if (button !== 1) return;
      inject(LogoutListenersService).setNavigationPromptMuting(true);
      void inject(LogoutService).proceedWithLogout(true);
    },
  };
  inject(PluginManager)
    .firePluginEvent('show-native-confirm-dialog', question, { quiet: true })
    .catch(() => logger.error('unable to use native confirmation dialog: not available'));
}

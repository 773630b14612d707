import { inject } from '@vandrel/framework/injector';
import { askBeforeLeaving } from '@vandrel/framework/open-outside';
import type { StartUpStep } from '../frame/start-up-steps';
import { prepareToLeaveSilently } from './leave-to';
import { LogoutListenersService } from './logout-listeners';
import { fetchSignInForm } from './session-renewal';

const listeners = () => inject(LogoutListenersService);

export const setLoginWindowListeners: StartUpStep = {
  name: 'setLoginWindowListeners',
  dependsOn: [],
  execute: () => listeners().attachLoginHandlers(),
  rollback: () => listeners().detachLoginHandlers(),
};

export const unregisterLoginWindowListeners: StartUpStep = {
  name: 'unregisterLoginWindowListeners',
  dependsOn: ['login', 'setLoginWindowListeners'],
  execute: () => listeners().detachLoginHandlers(),
  rollback: () => listeners().detachLoginHandlers(),
};

/**
 * Runs after the last step that may reload the page, because the browser would ask the user about
 * that.
 */
export const setWindowListeners: StartUpStep = {
  name: 'setWindowListeners',
  dependsOn: ['setUserInfoHelper', 'setTranslationsPhase2'],
  execute() {
    listeners().attachHandlers();
    askBeforeLeaving(prepareToLeaveSilently);
  },
  rollback: () => listeners().detachHandlers(),
};

/** By then, the page has loaded what it needs first. In milliseconds. */
const formsDelay = 10_000;

/**
 * Loads the forms for signing in and out early. After a new release, their files may be gone, but
 * the user still needs them to save their work.
 */
export const keepSignInAndOutReady: StartUpStep = {
  name: 'keepSignInAndOutReady',
  dependsOn: ['setUrlHandlers'],
  execute() {
    const loadForms = () =>
      Promise.allSettled([fetchSignInForm(), import('../user-menu/user-menu-items')]);
    setTimeout(loadForms, formsDelay);
  },
};

import { inject } from '@vandrel/framework/injector';
import { askBeforeLeaving } from '@vandrel/framework/open-outside';
import type { StartUpStep } from '../frame/start-up-steps';
import { prepareToLeaveSilently } from './leave-to';
import { LogoutListenersService } from './logout-listeners';
import { fetchSignInForm } from './session-renewal';

const listeners = () => inject(LogoutListenersService);

export const setLoginWindowListeners: StartUpStep = {
  name: 'setLoginWindowListeners',
  after: [],
  execute: () => listeners().attachLoginHandlers(),
  rollback: () => listeners().detachLoginHandlers(),
};

export const unregisterLoginWindowListeners: StartUpStep = {
  name: 'unregisterLoginWindowListeners',
  after: ['login', 'setLoginWindowListeners'],
  execute: () => listeners().detachLoginHandlers(),
  rollback: () => listeners().detachLoginHandlers(),
};

/** After the last step that may load the page anew: nobody need be asked about that. */
export const setWindowListeners: StartUpStep = {
  name: 'setWindowListeners',
  after: ['setUserInfoHelper', 'setTranslationsPhase2'],
  execute() {
    listeners().attachHandlers();
    askBeforeLeaving(prepareToLeaveSilently);
  },
  rollback: () => listeners().detachHandlers(),
};

/** In milliseconds: by then the page has what it needs first. */
const delay = 10_000;

/**
 * A new release may take away the form that somebody's work waits for when their session ends, and the menu by which they would
 * sign out.
 */
export const keepSignInAndOutReady: StartUpStep = {
  name: 'keepSignInAndOutReady',
  after: ['setUrlHandlers'],
  execute: () => void setTimeout(() => Promise.allSettled([fetchSignInForm(), import('../user-menu/user-menu-items')]), delay),
};

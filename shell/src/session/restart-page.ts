import { inject } from '@vandrel/framework/injector';
import { forgetSignIn } from '../login/web-login';
import { clearPage, forgetUser } from './forget-user';
import { LogoutService } from './logout';

/**
 * Reloads the page because its content is no longer valid. If there is no session, the sign-in form
 * is shown.
 */
export function restartPage(): void {
  inject(LogoutService).setGracefulExit(true);
  location.reload();
}

/** Removes the user's data and reloads the page after the session was ended in another tab. */
export function restartAfterLogout(): void {
  forgetSignIn();
  forgetUser();
  restartPage();
}

/**
 * Reloads the page for another user, without any data or URL of the previous one. The promise never
 * resolves, because the code that waits for it works for the previous user.
 */
export function restartForOtherUser(): Promise<never> {
  clearPage();
  forgetUser();
  history.replaceState(null, '', location.pathname + location.search);
  restartPage();
  return new Promise(() => undefined);
}

import { inject } from '@vandrel/framework/injector';
import { forgetSignIn } from '../login/web-login';
import { clearPage, forgetUser } from './forget-user';
import { LogoutService } from './logout';

/** What the page holds is no longer worth anything: it is loaded anew, and asks for a sign-in if there is no session. */
export function restartPage(): void {
  inject(LogoutService).setGracefulExit(true);
  location.reload();
}

/** The session has ended elsewhere. */
export function restartAfterLogout(): void {
  forgetSignIn();
  forgetUser();
  restartPage();
}

/** Nothing of the former user's stays, not even their place in the address. Never settles: whoever waits for it is theirs, too. */
export function restartForOtherUser(): Promise<never> {
  clearPage();
  forgetUser();
  history.replaceState(null, '', location.pathname + location.search);
  restartPage();
  return new Promise(() => undefined);
}

import { guardRequests } from '@vandrel/framework/data-operations';
import { UserCancellationError } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { serviceBase } from '@vandrel/framework/page';
import type { Remover } from '@vandrel/framework/remover';
import { forgetSignIn } from '../login/web-login';
import { forgetUser } from './forget-user';
import { LogoutService } from './logout';
import { LogoutStatus } from './logout-status';

const logger = Logger.get('vandrel.app.landing.shared.login.HttpSessionInterceptor');

/** Answers whether there still is a session, and with its age in milliseconds. */
export const askSession = () => fetch(`${serviceBase('tovlik.landing.remote.url')}/landing_remote/session`, { credentials: 'include' });

/** What the page holds is no longer worth anything: it is loaded anew, and asks for a sign-in if there is no session. */
export function startAgain(): void {
  inject(LogoutService).setGracefulExit(true);
  location.reload();
}

/** The session has ended elsewhere. */
export function leaveUser(): void {
  forgetSignIn();
  forgetUser();
  startAgain();
}

/** Watches the session at the requests that need it. */
export const watchSession = (): Remover[] => [guardRequests(refuseAfterLogout), onBroadcast('VANDREL_REQUEST_REFUSED', askForSession)];

function refuseAfterLogout() {
  if (!inject(LogoutStatus).isLoggedOut) return;
  logger.info('A request was cancelled: the user is not logged in.');
  throw new UserCancellationError('The user is not logged in.');
}

let asking = false;

/**
 * A service that refuses us may have lost the session, or only its own: the shell's address decides, asked once.
 * Then the page starts again at the sign-in, and from there goes back to where it was.
 */
async function askForSession() {
  if (asking || inject(LogoutService).isLoggingOut) return;
  asking = true;
  try {
    const answer = await askSession();
    if (answer.status === 401 && !inject(LogoutService).isLoggingOut) leaveUser();
  } catch {
    // Without a connection nobody can tell; the next refusal asks again.
  } finally {
    asking = false;
  }
}

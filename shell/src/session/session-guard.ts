import { guardRequests } from '@vandrel/framework/data-operations';
import { UserCancellationError } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import type { Remover } from '@vandrel/framework/remover';
import { wrapRequests } from '@vandrel/framework/transfer';
import { LogoutStatus } from './logout-status';
import { SessionRenewal } from './session-renewal';
import { watchTyping } from './typing';

const logger = Logger.get('vandrel.app.landing.shared.login.HttpSessionInterceptor');

/** Checks the session with each request that needs one. */
export function watchSession(): Remover[] {
  const renewal = inject(SessionRenewal);
  watchTyping(document);
  return [
    guardRequests(refuseAfterLogout),
    wrapRequests(renewal.aroundRequest),
    // Some requests are sent in other ways, for example by an iframe. They report a rejection by
    // this event.
    onBroadcast('VANDREL_REQUEST_REFUSED', () => void renewal.check()),
  ];
}

function refuseAfterLogout() {
  if (!inject(LogoutStatus).isLoggedOut) return;
  logger.info('A request was cancelled: the user is not logged in.');
  throw new UserCancellationError('The user is not logged in.');
}

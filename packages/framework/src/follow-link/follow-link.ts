import { inject } from '../injector/injector';
import { openOutside, type WindowTarget } from '../open-outside/open-outside';
import { ServerMessageService } from '../server-messages/server-messages';

/**
 * Opens the address of a link, or of a button that works like one. It doesn't wait for the other
 * site. If the address can't be opened, a message says so.
 */
export function followLink(address: string, target?: WindowTarget): void {
  openOutside(address, target).catch((error) =>
    inject(ServerMessageService).reportFailure('', error),
  );
}

import { inject } from '../injector/injector';
import { openOutside, type WindowTarget } from '../open-outside/open-outside';
import { ServerMessageService } from '../server-messages/server-messages';

/** What a link, or a button in its place, does when it is pressed: nobody waits for the other site, and a message tells what goes wrong. */
export function followLink(address: string, target?: WindowTarget): void {
  openOutside(address, target).catch((error) => inject(ServerMessageService).tellFailure('', error));
}

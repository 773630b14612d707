import {
  broadcast,
  EventingService,
  onBroadcast,
  onEvent,
  topics,
} from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';

const fetchPanes = () => import('./area').then(({ drawHelp }) => drawHelp());
let panes: ReturnType<typeof fetchPanes> | undefined;

export const helpHomePaneId = 'vandrel.app.helpcenter.shared.fab.home';

/** The event that is sent with the error if the code of help couldn't be loaded. */
export const helpNotFetchedEvent = 'VANDREL_HELP_NOT_FETCHED';

async function open() {
  panes ??= fetchPanes();
  try {
    return await panes;
  } catch (error) {
    // Clears the promise, so that the next click tries again.
    panes = undefined;
    broadcast(helpNotFetchedEvent, error);
    throw error;
  }
}

/**
 * Opens help when an event asks for it, also on the sign-in page. The code of help is loaded with
 * the first pane.
 */
export function listenForHelpRequests(): void {
  onBroadcast('VANDREL_USER_LEFT', () => {
    panes = undefined;
  });
  onEvent(topics.VANDREL_HELPCENTER_LOAD, async (payload) => (await open()).load(payload));
  onEvent(topics.VANDREL_HELPCENTER_SHOW, async (payload) => (await open()).show(payload));
  onEvent(
    topics.VANDREL_HELPCENTER_UNLOAD,
    async (payload) => panes && (await open()).unload(payload),
  );
  inject(EventingService).subscribe(
    topics.VANDREL_HELPCENTER_HIDE,
    async (event) => panes && (await open()).hide(event),
  );
}

import {
  broadcast,
  EventingService,
  onBroadcast,
  onEvent,
  topics,
} from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';

async function fetchPanes() {
  const { drawHelp } = await import('./area');
  return drawHelp();
}
let panesPromise: ReturnType<typeof fetchPanes> | undefined;

export const helpHomePaneId = 'vandrel.app.helpcenter.shared.fab.home';

/** The event that is sent with the error if the code of help couldn't be loaded. */
export const helpNotFetchedEvent = 'VANDREL_HELP_NOT_FETCHED';

async function loadPanes() {
  panesPromise ??= fetchPanes();
  try {
    return await panesPromise;
  } catch (error) {
    // Clears the promise, so that the next click tries again.
    panesPromise = undefined;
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
    panesPromise = undefined;
  });
  onEvent(topics.VANDREL_HELPCENTER_LOAD, async (payload) => {
    const panes = await loadPanes();
    await panes.load(payload);
  });
  onEvent(topics.VANDREL_HELPCENTER_SHOW, async (payload) => {
    const panes = await loadPanes();
    await panes.show(payload);
  });
  onEvent(topics.VANDREL_HELPCENTER_UNLOAD, async (payload) => {
    if (!panesPromise) return;
    const panes = await loadPanes();
    await panes.unload(payload);
  });
  inject(EventingService).subscribe(topics.VANDREL_HELPCENTER_HIDE, async (event) => {
    if (!panesPromise) return;
    const panes = await loadPanes();
    await panes.hide(event);
  });
}

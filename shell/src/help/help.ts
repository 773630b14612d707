import { broadcast, EventingService, onBroadcast, onEvent, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';

const fetchPanes = () => import('./area').then(({ drawHelp }) => drawHelp());
let panes: ReturnType<typeof fetchPanes> | undefined;

export const helpHomePaneId = 'vandrel.app.helpcenter.shared.fab.home';

/** Told with the error when not even help itself could be fetched. */
export const helpNotFetchedEvent = 'VANDREL_HELP_NOT_FETCHED';

async function open() {
  panes ??= fetchPanes();
  try {
    return await panes;
  } catch (error) {
    // The next press is another try.
    panes = undefined;
    broadcast(helpNotFetchedEvent, error);
    throw error;
  }
}

/** Whoever wants help announces it, before the sign-in, too. Its code comes with the first pane: until then there is nothing to hide. */
export function listenForHelpRequests(): void {
  onBroadcast('VANDREL_USER_LEFT', () => {
    panes = undefined;
  });
  onEvent(topics.VANDREL_HELPCENTER_LOAD, async (payload) => (await open()).load(payload));
  onEvent(topics.VANDREL_HELPCENTER_SHOW, async (payload) => (await open()).show(payload));
  onEvent(topics.VANDREL_HELPCENTER_UNLOAD, async (payload) => panes && (await open()).unload(payload));
  inject(EventingService).subscribe(topics.VANDREL_HELPCENTER_HIDE, async (event) => panes && (await open()).hide(event));
}

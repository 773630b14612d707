import type { Bus } from '@vandrel/core/events';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { manualReset } from '@vandrel/core/signals';
import { type DrawerContext, type DrawerId, DrawerManager } from '@vandrel/framework/drawers';
import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { refuseUnavailable } from '@vandrel/framework/manifests';
import { htmlregistry } from '@vandrel/framework/page';
import { isSwitchedOn } from '@vandrel/framework/switches';

/** What the chat dialog is to begin with. */
export interface ChatDialogContext {
  referer?: string;
  /** Said at once, in the user’s name. */
  message?: string;
  /** Stands in the field, for the user to send. */
  draft?: string;
  action?: string;
  consumer?: string;
}

/** A help pane that has become the chat dialog, where that is switched on. */
export const CONSUMER_CHAT_PANE = 'vandrel.app.quonbot.consumer';

export const isChatPane = (paneId: string): boolean =>
  paneId === CONSUMER_CHAT_PANE && isSwitchedOn('NEW_QUON_CHAT_UI_TOGGLE');

/** Resolves once the help pane shows. `gaPayload`: how its opening is reported. */
export async function showHelpPane(
  paneId: string,
  context?: any,
  source = 'quon',
  gaPayload?: Record<string, string>,
): Promise<void> {
  const { fabContexts } = htmlregistry;
  if (!Object.hasOwn(fabContexts, paneId)) throw refuseUnavailable({ pane: paneId });
  const eventing = inject(EventingService);
  // The entry itself: the help area knows its panes by identity.
  await eventing.announce(
    source,
    topics.VANDREL_HELPCENTER_LOAD,
    Object.assign(fabContexts[paneId]!, { context }),
  );
  await eventing.announce(source, topics.VANDREL_HELPCENTER_SHOW, gaPayload && { gaPayload });
}

/** What micro-applications open beside themselves. The chat dialog hears of it over the bus. */
export function createOpeners(bus: Pick<Bus, 'on' | 'fire'>) {
  const chatReady = manualReset();
  const chatRequests = latestCallGuard();
  bus.on('vandrel.app.quonbot.deeplink.ready', (isReady: boolean) =>
    isReady ? chatReady.set() : chatReady.reset(),
  );

  /**
   * Resolves once the dialog is open. Its code comes after the rest of the page: of the requests
   * that wait for it, the last counts.
   */
  async function loadChatDialog(context?: ChatDialogContext): Promise<void> {
    if ((await chatRequests.take(chatReady.ready())) === OVERTAKEN) return;
    await bus.fire('vandrel.app.landing.launch-chat-dialog', context);
  }

  return {
    loadChatDialog,

    /** In front of the drawer that is open, if there is one. Resolves once it shows. */
    loadDrawer: <const I extends DrawerId>(id: I, context?: DrawerContext<I>): Promise<void> =>
      inject(DrawerManager).pushDrawer(id, 'appDrawer', { incomingDrawerContext: context }),

    loadBulldozer: (paneId: string, context?: any): Promise<void> =>
      isChatPane(paneId) ? loadChatDialog(context) : showHelpPane(paneId, context),
  };
}

import type { Bus } from '@vandrel/core/events';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { manualReset } from '@vandrel/core/signals';
import { type DrawerContext, type DrawerId, DrawerManager } from '@vandrel/framework/drawers';
import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { refuseUnavailable } from '@vandrel/framework/manifests';
import { htmlregistry } from '@vandrel/framework/page';
import { isSwitchedOn } from '@vandrel/framework/switches';

/** How a conversation in the chat dialog starts. */
export interface ChatDialogContext {
  referer?: string;
  /** This message is sent immediately as a message of the user. */
  message?: string;
  /** This text is entered in the message field. The user can change and send it. */
  draft?: string;
  action?: string;
  consumer?: string;
}

/** A help pane that is replaced by the chat dialog if the feature switch is on. */
export const CONSUMER_CHAT_PANE = 'vandrel.app.quonbot.consumer';

export const isChatPane = (paneId: string): boolean =>
  paneId === CONSUMER_CHAT_PANE && isSwitchedOn('NEW_QUON_CHAT_UI_TOGGLE');

/** Resolves when the help pane is shown. `gaPayload` is sent to analytics. */
export async function showHelpPane(
  paneId: string,
  context?: any,
  source = 'quon',
  gaPayload?: Record<string, string>,
): Promise<void> {
  const { fabContexts } = htmlregistry;
  if (!Object.hasOwn(fabContexts, paneId)) throw refuseUnavailable({ pane: paneId });
  const eventing = inject(EventingService);
  // Passes the registered object, not a copy, because the help area compares panes by identity.
  await eventing.announce(
    source,
    topics.VANDREL_HELPCENTER_LOAD,
    Object.assign(fabContexts[paneId]!, { context }),
  );
  await eventing.announce(source, topics.VANDREL_HELPCENTER_SHOW, gaPayload && { gaPayload });
}

/**
 * The functions that open the chat, drawers and help panes. The bus connects them with the chat.
 */
export function createOpeners(bus: Pick<Bus, 'on' | 'fire'>) {
  const chatReady = manualReset();
  const chatRequests = latestCallGuard();
  bus.on('vandrel.app.quonbot.deeplink.ready', (isReady: boolean) =>
    isReady ? chatReady.set() : chatReady.reset(),
  );

  /**
   * Resolves when the dialog is open. The chat is loaded after the rest of the page. If several
   * requests wait for it, only the last one opens the dialog.
   */
  async function loadChatDialog(context?: ChatDialogContext): Promise<void> {
    const outcome = await chatRequests.take(chatReady.ready());
    if (outcome === OVERTAKEN) return;
    await bus.fire('vandrel.app.landing.launch-chat-dialog', context);
  }

  return {
    loadChatDialog,

    /** Opens a drawer above any open drawer. Resolves when it is shown. */
    loadDrawer: <const I extends DrawerId>(id: I, context?: DrawerContext<I>): Promise<void> =>
      inject(DrawerManager).pushDrawer(id, 'appDrawer', { incomingDrawerContext: context }),

    loadBulldozer: (paneId: string, context?: any): Promise<void> =>
      isChatPane(paneId) ? loadChatDialog(context) : showHelpPane(paneId, context),
  };
}

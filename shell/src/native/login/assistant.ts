import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { htmlregistry } from '@vandrel/framework/page';
import { showAssistant, signInAssistantPaneId } from '../../help/sign-in-assistant';

/**
 * Returns a function that opens the assistant for users with a locked account. Returns undefined if
 * there is no assistant. The function returns whether the assistant has opened.
 */
export function lockedUserAssistantOpener(): (() => Promise<boolean>) | undefined {
  const pane = htmlregistry.fabContexts[signInAssistantPaneId()];
  return pane && inject(EventingService).hasSubscriber(topics.VANDREL_HELPCENTER_SHOW)
    ? () => showAssistant(pane)
    : undefined;
}

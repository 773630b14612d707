import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { htmlregistry } from '@vandrel/framework/page';
import { showAssistant, signInAssistantPaneId } from '../../help/sign-in-assistant';

/** For whoever is locked out: opens the assistant, where this portal has one, and tells whether it has come. */
export function lockedUserAssistantOpener(): (() => Promise<boolean>) | undefined {
  const pane = htmlregistry.fabContexts[signInAssistantPaneId()];
  return pane && inject(EventingService).isHeard(topics.VANDREL_HELPCENTER_SHOW) ? () => showAssistant(pane) : undefined;
}

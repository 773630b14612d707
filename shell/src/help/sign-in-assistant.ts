import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { isSwitchedOn } from '@vandrel/framework/switches';

/** Returns the id of the pane that helps users who can't sign in. */
export const signInAssistantPaneId = () =>
  isSwitchedOn('VCB_LOGIN_TOGGLE') ? 'vandrel.app.quonbot.consumer' : 'vandrel.app.quonbot';

/** Sends an event to help. Returns whether it succeeded. */
export const announceHelp = (topic: string, payload?: unknown): Promise<boolean> =>
  inject(EventingService)
    .announce('vandrel.app.landing.components.qel.login.fab', topic, payload)
    .then(
      () => true,
      () => false,
    );

export function showAssistant(pane: object): Promise<boolean> {
  const referrer = new URLSearchParams(location.search).get('referrer');
  const gaPayload = {
    dimension173: referrer ? 'Implicit' : 'Explicit',
    dimension185: referrer || 'FAB Click',
  };
  return announceHelp(topics.VANDREL_HELPCENTER_SHOW, { ...pane, gaPayload });
}

import { EventingService, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { htmlregistry, pageVariables } from '@vandrel/framework/page';

/** For whoever is locked out: opens the assistant, where this portal has one, and tells whether it has come. */
export function assistantForLocked(): (() => Promise<boolean>) | undefined {
  const id = pageVariables.featureSwitches['VCB_LOGIN_TOGGLE'] ? 'vandrel.app.quonbot.consumer' : 'vandrel.app.quonbot';
  const pane = htmlregistry.fabContexts[id];
  const { VANDREL_HELPCENTER_SHOW: show } = topics;
  if (!pane || !inject(EventingService).isHeard(show)) return undefined;
  return () => {
    const referrer = new URLSearchParams(location.search).get('referrer');
    const gaPayload = { dimension173: referrer ? 'Implicit' : 'Explicit', dimension185: referrer || 'FAB Click' };
    const announced = inject(EventingService).announce('vandrel.app.landing.components.qel.login.fab', show, { ...pane, gaPayload });
    return announced.then(
      () => true,
      () => false,
    );
  };
}

import { DeviceProfile } from '@vandrel/framework/device';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { currentAppDimension } from '../analytics/dimensions';
import { ClientSessionManager } from '../client-access/client-session-manager';
import { prepareToLeaveSilently } from './leave-to';
import { LoginConstants } from './login-constants';
import { LogoutService } from './logout';

/** In milliseconds: Firefox drops what has not yet been sent when the page is left. */
const navigationDelay = 500;

/** Moves to the older portal, unless somebody on the page refuses or the user stays with their unsaved work. */
export async function goBackToClassic(): Promise<void> {
  const link = { tags: ['link'], category: 'Global View', label: 'Back to Classic' };
  Tracker.events.fire('Header Navigation', { ...link, ...currentAppDimension() });
  try {
    await inject(EventingService).announce('vandrel.app.landing.desktop.GlobalFrameController', 'VANDREL_GLOBAL_NAVIGATION_REQUESTED', {});
    await prepareToLeaveSilently();
  } catch {
    // The client's session has been closed for the way out, and the user stays.
    void inject(ClientSessionManager).resume();
    return;
  }
  inject(LogoutService).setGracefulExit(true);
  setTimeout(() => location.assign(LoginConstants.CLASSIC_URI), DeviceProfile.isFirefox ? navigationDelay : 1);
}

import { DeviceProfile } from '@vandrel/framework/device';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { currentAppDimension } from '../analytics/dimensions';
import { ClientSessionManager } from '../client-access/client-session-manager';
import { prepareToLeaveSilently } from './leave-to';
import { LoginConstants } from './login-constants';
import { LogoutService } from './logout';

/**
 * How long to wait before leaving the page, in milliseconds. Firefox drops requests that haven't
 * been sent yet.
 */
const navigationDelay = 500;

/**
 * Opens the older portal. The user stays if a listener refuses, or if they want to keep unsaved
 * changes.
 */
export async function goBackToClassic(): Promise<void> {
  const link = { tags: ['link'], category: 'Global View', label: 'Back to Classic' };
  Tracker.events.fire('Header Navigation', { ...link, ...currentAppDimension() });
  try {
    await inject(EventingService).announce(
      'vandrel.app.landing.desktop.GlobalFrameController',
      'VANDREL_GLOBAL_NAVIGATION_REQUESTED',
      {},
    );
    await prepareToLeaveSilently();
  } catch {
    // Opens the client again. It was closed for leaving, but the user stays.
    void inject(ClientSessionManager).resume();
    return;
  }
  inject(LogoutService).setGracefulExit(true);
  setTimeout(
    () => location.assign(LoginConstants.CLASSIC_URI),
    DeviceProfile.isFirefox ? navigationDelay : 1,
  );
}

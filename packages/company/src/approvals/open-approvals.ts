import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { openAppWithTrail } from '@vandrel/framework/way-back';

const app = 'ApprovalsApp';

/**
 * Returns whether the user has the application with all requests. Screens that show only some of
 * them can link to it.
 */
export const areApprovalsAvailable = (): boolean => isAppAvailable(app);
/** `from` is the title of the current page, for the link back to it. */
export function openApprovals(from?: string): void {
  if (from) openAppWithTrail(from, { app });
  else openApp(app);
}

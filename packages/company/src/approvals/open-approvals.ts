import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { openAppWithTrail } from '@vandrel/framework/way-back';

const app = 'ApprovalsApp';

/** For whatever shows a part of what waits: whether the user finds all of it in one place. */
export const areApprovalsAvailable = (): boolean => isAppAvailable(app);
/** `from`: what the page is called to which they lead back. */
export function openApprovals(from?: string): void {
  if (from) openAppWithTrail(from, { app });
  else openApp(app);
}

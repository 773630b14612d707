import { isOffered, openApp } from '@vandrel/framework/global-state';
import { openFrom } from '@vandrel/framework/way-back';

const app = 'ApprovalsApp';

/** For whatever shows a part of what waits: whether the user finds all of it in one place. */
export const areApprovalsOffered = (): boolean => isOffered(app);
/** `from`: what the page is called to which they lead back. */
export function openApprovals(from?: string): void {
  if (from) openFrom(from, { app });
  else openApp(app);
}

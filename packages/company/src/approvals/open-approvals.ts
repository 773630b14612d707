import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { openFrom } from '@vandrel/framework/way-back';

const app = 'ApprovalsApp';

/** For whatever shows a part of what waits: whether the user finds all of it in one place. */
export const areApprovalsOffered = (): boolean => inject(GlobalStateService).isAppAvailable(app);
/** `from`: what the page is called to which they lead back. */
export function openApprovals(from?: string): void {
  void (from ? openFrom(from, { app }) : inject(GlobalStateService).setState({ app })).catch(
    logAndSwallow('The user stays with unsaved work.'),
  );
}

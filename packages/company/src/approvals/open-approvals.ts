import { logAndSwallow } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';

const app = 'ApprovalsApp';

/** For whatever shows a part of what waits: whether the user finds all of it in one place. */
export function areApprovalsOffered(): boolean {
  const state = inject(GlobalStateService);
  return state.isAppAvailable(app, state.getComingState());
}
export const openApprovals = (): void =>
  void inject(GlobalStateService).setState({ app }).catch(logAndSwallow('The user stays with unsaved work.'));

import { RIGHTS_LOST } from '@vandrel/framework/entitlements';
import { onBroadcast } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { whileSeen } from '@vandrel/framework/fresh-load';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type Remover, remover } from '@vandrel/framework/remover';
import { LogoutListenersService } from './logout-listeners';
import { hasPressedSince } from './typing';

/** In milliseconds: whoever has pressed nothing for so long is not in the middle of something. */
const pause = 5000;

/** The browser has nothing to ask: there is no unsaved work. */
function loadAnew() {
  inject(LogoutListenersService).setNavigationPromptMuting(true);
  location.reload();
}

/**
 * What is on the page, and what it offers, may be closed to its user by now. It is loaded anew as soon as nothing there waits to be
 * saved. Of companies that aren't in use nothing is there.
 */
export function watchRights(reload = loadAnew): Remover {
  let isDue = false;
  const look = () => {
    if (!isDue || hasPressedSince(Date.now() - pause) || inject(FormManager).hasUnsavedWork) return;
    isDue = false;
    reload();
  };
  const endHearing = onBroadcast<readonly string[]>(RIGHTS_LOST, (companies) => {
    const { clients, selectedInternalClient } = inject(GlobalStateService).getState();
    const inUse = [...clients, ...(selectedInternalClient?.selectedClients ?? [])];
    isDue ||= inUse.some(({ caid }) => companies.includes(caid));
    look();
  });
  const endLooking = whileSeen(look, pause);
  return remover(() => {
    endHearing();
    endLooking();
  });
}

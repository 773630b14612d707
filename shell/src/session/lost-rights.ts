import { isChanging } from '@vandrel/framework/data-operations';
import { RIGHTS_LOST } from '@vandrel/framework/entitlements';
import { logAndSwallow } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { whileSeen } from '@vandrel/framework/fresh-load';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { tabStorage } from '@vandrel/framework/local-storage';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { type Remover, remover } from '@vandrel/framework/remover';
import { InternalClientService } from '../client-access/internal-client';
import type { StartUpStep } from '../frame/start-up-steps';
import type { Key } from '../texts/en';
import { LogoutListenersService } from './logout-listeners';
import { hasPressedSince, isWriting } from './typing';

/** In milliseconds: whoever has pressed nothing for so long is not in the middle of something. */
const pause = 5000;

/** Until somebody has been told that the page was loaded anew: where staff were, whose address names no clients. */
const left = 'rights.lost';
interface Left {
  app?: string;
  clients?: readonly string[];
}

/** The browser has nothing to ask: there is no unsaved work. */
function prepare() {
  const { app, selectedInternalClient } = inject(GlobalStateService).getState();
  const clients = selectedInternalClient?.selectedClients.map(({ displayId }) => displayId);
  tabStorage.set(left, { app: app?.id, clients } satisfies Left);
  inject(LogoutListenersService).setNavigationPromptMuting(true);
}

/**
 * What is on the page, and what it offers, may be closed to its user by now. It is loaded anew as soon as nothing there waits to be
 * saved. Of companies that aren't in use nothing is there.
 */
export function watchRights(reload = () => location.reload()): Remover {
  let isDue = false;
  const isAtWork = () => hasPressedSince(Date.now() - pause) || isWriting() || isChanging() || inject(FormManager).hasUnsavedWork;
  const look = () => {
    if (!isDue || isAtWork()) return;
    isDue = false;
    prepare();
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

/**
 * The page looks as before, but whom or what somebody had checked there is as it was at first. Who was away or reading meanwhile would go
 * on with that.
 */
export const tellRightsLost: StartUpStep = {
  name: 'tellRightsLost',
  after: ['setUrlHandlers', 'doTranslations'],
  async execute() {
    const was = tabStorage.get<Left>(left);
    if (!was) return;
    tabStorage.set(left, undefined);
    const title: Key = 'qel.landing.rightsLost.title';
    const message = new VandrelMessage('rights-lost', 'qel.landing.rightsLost.text' satisfies Key, 'INFORMATION', [], title);
    void inject(INotificationService).displaySingleMessage({ message, options: { isUnasked: true } });
    const { app, clients = [] } = was;
    if (!app || clients.length === 0) return;
    await inject(InternalClientService).openClients(clients, app).catch(logAndSwallow('They are at home, and can search for it.'));
  },
};

import { openDrawer } from '@vandrel/framework/drawers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { NewWorker } from '@vandrel/people/adding';
import { pickBy } from 'es-toolkit';

/** Opens People’s drawer for somebody new. It takes one company. */
export class LaunchMspAddWorkerDrawerService {
  static readonly registeredName = 'LaunchMspAddWorkerDrawerService';

  /** Of the record only texts count, under the names of `NewWorker`. Whoever is told hears of it once the person is added. */
  launchMspAddWorker(worker: unknown, callback: unknown, [client]: readonly ClientSelectionItem[]): void {
    if (!client) return;
    openDrawer('vandrel.app.party.adminPartyDrawer.addWorkerDrawer', {
      ssoCaid: client.caid,
      clientId: client.displayId,
      worker: pickBy(Object(worker) as Partial<NewWorker>, (value) => typeof value === 'string'),
      onAdded: (person) => typeof callback === 'function' && callback(person),
    });
  }
}

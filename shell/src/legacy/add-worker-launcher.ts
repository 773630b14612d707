import { openDrawer } from '@vandrel/framework/drawers';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { NewWorker } from '@vandrel/people/adding';
import { pickBy } from 'es-toolkit';

/** Opens the drawer for a new employee. It supports only one company. */
export class LaunchMspAddWorkerDrawerService {
  static readonly registeredName = 'LaunchMspAddWorkerDrawerService';

  /**
   * Uses only the strings in the record, with the names of `NewWorker`. `callback` is called when
   * the employee is added.
   */
  launchMspAddWorker(
    worker: unknown,
    callback: unknown,
    [client]: readonly ClientSelectionItem[],
  ): void {
    if (!client) return;
    openDrawer('vandrel.app.party.adminPartyDrawer.addWorkerDrawer', {
      ssoCaid: client.caid,
      clientId: client.displayId,
      worker: pickBy(Object(worker) as Partial<NewWorker>, (value) => typeof value === 'string'),
      onAdded: (person) => typeof callback === 'function' && callback(person),
    });
  }
}

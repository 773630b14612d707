import { sendEvent, topics } from '@vandrel/framework/eventing';
import type { AvatarChange } from '@vandrel/framework/kit/avatar';
import { Logger } from '@vandrel/framework/logger';
import { payrollService } from '@vandrel/payroll/service';
import { chunk, delay } from 'es-toolkit';
import { runInAction } from 'mobx';

/**
 * How many photos are handled at once. With thousands of payees, all at once would block the page.
 */
const batchSize = 500;

const logger = Logger.get('vandrel.app.payroll.LoadAvatarImageDataHelper');

/** Loads the photos of the payees, and sends an event for each. */
export class LoadAvatarImageDataHelper {
  static readonly registeredName = 'LoadAvatarImageDataHelper';

  /** A failure is only logged, because the page shows initials instead of photos. */
  async loadAvatarImages(clientId: string, namespace: string): Promise<void> {
    try {
      const photos = await payrollService.avatars({ clientId });
      const changes = photos.map(
        ({ workerPK, imgGuid }): AvatarChange => ({ key: workerPK, action: 'update', id: imgGuid }),
      );
      for (const batch of chunk(changes, batchSize)) {
        // One action for all events, so that listeners build their index of payees only once.
        runInAction(() => {
          for (const change of batch) sendEvent(namespace, topics.QEL_AVATAR_CHANGE, change);
        });
        await delay(0);
      }
    } catch (error) {
      logger.error('Avatar image load stopped because:', error);
    }
  }
}

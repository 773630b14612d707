import { sendEvent, topics } from '@vandrel/framework/eventing';
import type { AvatarChange } from '@vandrel/framework/kit/avatar';
import { Logger } from '@vandrel/framework/logger';
import { payrollService } from '@vandrel/payroll/service';
import { chunk, delay } from 'es-toolkit';
import { runInAction } from 'mobx';

/** All photos of thousands of payees would keep the page busy for too long. */
const atOnce = 500;

const logger = Logger.get('vandrel.app.payroll.LoadAvatarImageDataHelper');

/** The photos of those who are paid: each is announced to whoever shows its payee. */
export class LoadAvatarImageDataHelper {
  static readonly registeredName = 'LoadAvatarImageDataHelper';

  /** A failure is only logged: initials stand in for the photos. */
  async loadAvatarImages(clientId: string, namespace: string): Promise<void> {
    try {
      const photos = await payrollService.avatars({ clientId });
      const changes = photos.map(({ workerPK, imgGuid }): AvatarChange => ({ key: workerPK, action: 'update', id: imgGuid }));
      for (const some of chunk(changes, atOnce)) {
        // In one action, so that whoever hears them finds their payees by key without listing them anew for each.
        runInAction(() => {
          for (const change of some) sendEvent(namespace, topics.QEL_AVATAR_CHANGE, change);
        });
        await delay(0);
      }
    } catch (error) {
      logger.error('Avatar image load stopped because:', error);
    }
  }
}

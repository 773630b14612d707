import { recordsOf } from '@vandrel/framework/answer-content';
import { dataOperationFactory } from '@vandrel/framework/data-operations';
import { namedError } from '@vandrel/framework/errors';
import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { PluginManager } from '@vandrel/framework/plugins';
import { Tracker } from '@vandrel/framework/tracking';

class AvailableNotificationsService {
  static readonly registeredName = 'AvailableNotificationsService';
  constructor(
    private readonly read = dataOperationFactory({
      callType: 'rest',
      method: 'GET',
      url: '/landing_remote/v1/notifications/:username',
    }),
  ) {}

  getNotificationsList(username: string) {
    return this.read({ username });
  }
}

/** Tells the page which notifications the user can get, and sets the tags of this phone. */
export async function announceNotifications(
  username: string,
  service = inject(AvailableNotificationsService),
): Promise<void> {
  try {
    const { data } = await service.getNotificationsList(username);
    const productList = recordsOf<string>(data, 'key');
    await inject(EventingService).announce(
      'setUrbanAirshipNotification',
      'notification-list-available',
      { productList },
    );
    await inject(PluginManager).firePluginEvent('UA.setTags', { productList }, { quiet: true });
  } catch (cause) {
    Tracker.errors.log(
      namedError('setUrbanAirshipStep', 'The notifications could not be set up.', {
        cause,
        severity: 'NONE',
      }),
    );
  }
}

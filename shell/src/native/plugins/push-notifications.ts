import { logAndSwallow } from '@vandrel/framework/errors';
import { onEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { nativeBridge, type PushPlugin } from '@vandrel/framework/native-bridge';
import { type PluginDefinition, PluginManager } from '@vandrel/framework/plugins';
import type { UserInfoHelper } from '@vandrel/framework/user';
import { phoneText } from '../texts';
import { pluginError } from './calls';

const logger = Logger.get('vandrel.app.native.push-notifications');

const pushPlugin = (): PushPlugin => nativeBridge()!.push!;
const storageKey = 'vndl.pushTags';
/**
 * The tags of this phone. They are still stored after the app closes, when another user may sign
 * in.
 */
const storedTags = (): string[] => JSON.parse(localStorage.getItem(storageKey) ?? '[]');

/** Push notifications. They are only displayed. */
export const pushNotifications: PluginDefinition = {
  id: 'push-notifications',
  init(bridge) {
    const plugin = bridge?.push;
    if (!plugin) {
      logger.info('Airship plugin not installed or not active.');
      throw pluginError('Airship did not initialize correctly');
    }
    plugin.onChannelCreated(({ channelId }) => logger.info('Registered with ID:', channelId));
    plugin.onPushReceived(({ pushPayload }) => show(pushPayload?.alert));
    plugin.enableUserNotifications().then(
      (isGranted) => logger.info('User notifications enabled:', isGranted),
      (error) => logger.info('Failed to enable user notifications:', error),
    );
    onEvent<UserInfoHelper>('user-info-helper-initialized', (helper) => {
      plugin
        .identify(helper.getUserInfo().guid)
        .catch(logAndSwallow('The phone could not be registered for its user.'));
    });
  },
  events: {
    async 'UA.setTags'({ productList }: { productList: readonly string[] }) {
      const remove = storedTags().filter((tag) => !productList.includes(tag));
      await logResult('Notification subscribed', () =>
        pushPlugin().editTags({ add: productList, remove }),
      );
      localStorage.setItem(storageKey, JSON.stringify(productList));
    },
    async 'UA.getTags'(payload: { productList?: readonly string[] }) {
      payload.productList = await logResult('Get notification list', () => pushPlugin().getTags());
    },
  },
  /**
   * Removes the tags when the user signs out. Otherwise the next user would get their
   * notifications.
   */
  async nativePluginOnLogout() {
    await Promise.all([
      pushPlugin().identify(null),
      pushPlugin().editTags({ remove: storedTags() }),
    ]);
    localStorage.removeItem(storageKey);
  },
};

function show(message?: string) {
  inject(PluginManager)
    .firePluginEvent(
      'show-native-dialog',
      { message, buttonName: phoneText('dismiss') },
      { quiet: true },
    )
    .catch(() => logger.error('unable to use  native dialog: not available'));
}

/** Logs the result. If the call fails, it rejects without a reason, because nobody could use it. */
async function logResult<Answer>(what: string, work: () => Promise<Answer>): Promise<Answer> {
  try {
    const answer = await work();
    logger.info(`${what} successfully`);
    return answer;
  } catch {
    logger.info(`${what} failed`);
    throw undefined;
  }
}

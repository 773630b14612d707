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

const push = (): PushPlugin => nativeBridge()!.push!;
const keptAs = 'vndl.pushTags';
/** What this phone has been marked for. That outlives the app, which may have another user by then. */
const tags = (): string[] => JSON.parse(localStorage.getItem(keptAs) ?? '[]');

/** Messages that reach the phone from outside. They only show. */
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
      plugin.identify(helper.getUserInfo().guid).catch(logAndSwallow('The phone could not be registered for its user.'));
    });
  },
  events: {
    async 'UA.setTags'({ productList }: { productList: readonly string[] }) {
      const remove = tags().filter((tag) => !productList.includes(tag));
      await told('Notification subscribed', () => push().editTags({ add: productList, remove }));
      localStorage.setItem(keptAs, JSON.stringify(productList));
    },
    async 'UA.getTags'(payload: { productList?: readonly string[] }) {
      payload.productList = await told('Get notification list', () => push().getTags());
    },
  },
  /** Whoever has the phone next must not read what was meant for the one before. */
  async nativePluginOnLogout() {
    await Promise.all([push().identify(null), push().editTags({ remove: tags() })]);
    localStorage.removeItem(keptAs);
  },
};

function show(message?: string) {
  inject(PluginManager)
    .firePluginEvent('show-native-dialog', { message, buttonName: phoneText('dismiss') }, true)
    .catch(() => logger.error('unable to use  native dialog: not available'));
}

/** Rejects without a reason: there is none that anybody could act on. */
async function told<Answer>(what: string, work: () => Promise<Answer>): Promise<Answer> {
  try {
    const answer = await work();
    logger.info(`${what} successfully`);
    return answer;
  } catch {
    logger.info(`${what} failed`);
    throw undefined;
  }
}

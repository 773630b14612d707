import { logAndSwallow } from '@vandrel/framework/errors';
import { Logger } from '@vandrel/framework/logger';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import type { PluginDefinition } from '@vandrel/framework/plugins';
import { pluginError } from './calls';

const logger = Logger.get('vandrel.app.native.splashscreen');

/** Controls the splash screen. It never fails, because the app also works without one. */
export const splashScreen: PluginDefinition = {
  id: 'splashscreen',
  init(bridge) {
    const { SplashScreen } = bridge?.plugins ?? {};
    if (bridge && SplashScreen) bridge.splashscreen = SplashScreen;
    logger.info(
      bridge?.splashscreen
        ? 'initializing splash-screen plugin'
        : 'splash-screen plugin not installed or not active.',
    );
  },
  events: {
    'splashscreen.hide': () => splash('hide'),
    'splashscreen.show': () => splash('show'),
  },
};

async function splash(action: 'show' | 'hide') {
  try {
    await nativeBridge()?.splashscreen?.[action]?.();
  } catch (error) {
    logAndSwallow('The splash screen did not answer.')(error);
  }
}

/** Some web views don't support `lock`. */
type Orientation = ScreenOrientation & { lock?(type: string): Promise<void> };
const orientation = (): Orientation | undefined => screen.orientation;

export const screenOrientation: PluginDefinition = {
  id: 'screen-orientation',
  init() {
    if (!orientation()) throw pluginError('screen-orientation plugin did not initialize correctly');
  },
  events: {
    'orientation.unlock': () => orientation()!.unlock(),
    'orientation.lock'(type: string) {
      orientation()!.lock?.(type).catch(logAndSwallow('The screen could not be locked.'));
    },
    'orientation.get': () => orientation()!.type,
  },
};

import { DeviceProfile } from '@vandrel/framework/device';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import type { UserInfo } from '@vandrel/framework/user';
import type { StartUpStep } from '../frame/start-up-steps';
import { goBack } from './back-key';

/** Runs without blocking the start-up. Errors are only logged. */
const inBackground = (work: () => Promise<unknown>) =>
  void work().catch((error) => Tracker.errors.log(error));

export const setUrbanAirshipNotification: StartUpStep = {
  name: 'setUrbanAirshipNotification',
  dependsOn: ['loadUserInfo'],
  execute(_frame, { results }) {
    if (!DeviceProfile.isNative) return;
    const { username }: UserInfo = results['loadUserInfo'];
    inBackground(async () => {
      const { announceNotifications } = await import('./push');
      await announceNotifications(username);
    });
  },
};

export const connectToWatch: StartUpStep = {
  name: 'connectToWatch',
  dependsOn: ['loadUserInfo'],
  execute() {
    const canHaveWatch = DeviceProfile.isNative && DeviceProfile.isIPhone;
    if (!canHaveWatch || isSwitchedOn('APPLE_WATCH_GLOBAL_DISABLE')) return;
    inBackground(async () => {
      const { connectWatch } = await import('./watch');
      await connectWatch();
    });
  },
};

/** Handles the phone's back key. By default, it would close the app. */
export const backButtonHandler: StartUpStep = {
  name: 'backButtonHandler',
  dependsOn: ['doTranslations'],
  execute() {
    if (nativeBridge()) document.addEventListener('backbutton', goBack);
  },
};

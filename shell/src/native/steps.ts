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
  after: ['loadUserInfo'],
  execute(_frame, { results }) {
    if (!DeviceProfile.isNative) return;
    inBackground(async () =>
      (await import('./push')).announceNotifications(
        (results['loadUserInfo'] as UserInfo).username,
      ),
    );
  },
};

export const connectToWatch: StartUpStep = {
  name: 'connectToWatch',
  after: ['loadUserInfo'],
  execute() {
    if (
      !DeviceProfile.isNative ||
      !DeviceProfile.isIPhone ||
      isSwitchedOn('APPLE_WATCH_GLOBAL_DISABLE')
    )
      return;
    inBackground(async () => (await import('./watch')).connectWatch());
  },
};

/** Handles the phone's back key. By default, it would close the app. */
export const backButtonHandler: StartUpStep = {
  name: 'backButtonHandler',
  after: ['doTranslations'],
  execute() {
    if (nativeBridge()) document.addEventListener('backbutton', goBack);
  },
};

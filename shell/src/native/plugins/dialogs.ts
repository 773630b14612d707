import { nativeBridge } from '@vandrel/framework/native-bridge';
import type { PluginDefinition } from '@vandrel/framework/plugins';
import { pluginError } from './calls';

/**
 * Native dialogs of the phone. The event resolves when the dialog is visible. `callback` runs when
 * the user closes it.
 */
export const nativeDialogs: PluginDefinition = {
  id: 'native-dialogs',
  init(bridge) {
    if (!bridge?.dialogs) throw pluginError('native-dialogs plugin did not initialize correctly');
  },
  events: {
    'show-native-dialog'({ message, title, buttonName, callback = () => undefined }) {
      nativeBridge()!.dialogs!.alert(
        message || 'Alert',
        callback,
        title || 'Vandrel',
        buttonName || 'OK',
      );
    },
    'show-native-confirm-dialog'({
      message,
      title,
      buttonNames = ['Ok', 'Cancel'],
      callback = () => undefined,
    }) {
      nativeBridge()!.dialogs!.confirm(
        message || 'Confirm',
        callback,
        title || 'Vandrel',
        buttonNames,
      );
    },
  },
};

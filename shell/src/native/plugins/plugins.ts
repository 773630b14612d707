import { inject } from '@vandrel/framework/injector';
import { PluginManager } from '@vandrel/framework/plugins';
import { cameraDiagnostics, cameraPreview } from './camera';
import { nativeDialogs } from './dialogs';
import { fileFetcher, fileOpener } from './files';
import { biometricKeychain } from './keychain';
import { pushNotifications } from './push-notifications';
import { screenOrientation, splashScreen } from './screen';
import { voiceShortcuts } from './shortcuts';
import { watchExchange } from './watch-exchange';
import { windowOpener } from './window-opener';

/**
 * The plugins that the portal uses. They start when the phone is ready. Missing ones are skipped.
 */
const plugins = [
  nativeDialogs,
  splashScreen,
  screenOrientation,
  windowOpener,
  cameraPreview,
  cameraDiagnostics,
  fileOpener,
  fileFetcher,
  biometricKeychain,
  pushNotifications,
  voiceShortcuts,
  watchExchange,
];

export function registerPlugins(): void {
  const manager = inject(PluginManager);
  for (const plugin of plugins) manager.registerPlugin(plugin);
}

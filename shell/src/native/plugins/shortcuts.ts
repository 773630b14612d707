import {
  nativeBridge,
  type PromisedShortcuts,
  type ShortcutActivity,
  type ShortcutOptions,
  type Shortcuts,
} from '@vandrel/framework/native-bridge';
import { pageVariables } from '@vandrel/framework/page';
import type { PluginDefinition } from '@vandrel/framework/plugins';
import { pluginError, promisify, recordSuccess } from './calls';

/** A phrase with which users open a page of the portal by voice. */
interface Shortcut {
  id: string;
  title: string;
  phrase: string;
  /** Data that the app gets back when the shortcut is used. */
  metaData?: object;
}

/** Returns the plugin for voice shortcuts. Throws if the phone has no voice assistant. */
function plugin(): PromisedShortcuts {
  const { plugins, siriShortcuts } = nativeBridge() ?? {};
  if (plugins?.SiriShortcuts) return plugins.SiriShortcuts;
  if (siriShortcuts) return promised(siriShortcuts);
  throw pluginError('There are no voice shortcuts.');
}

/** Converts the callbacks of older apps to promises. */
const promised = (plugin: Shortcuts): PromisedShortcuts => ({
  present: (shortcut) => promisify((done, failed) => plugin.present(shortcut, done, failed)),
  donate: (shortcut) => promisify((done, failed) => plugin.donate(shortcut, done, failed)),
  getActivatedShortcut: (options) =>
    promisify((done, failed) => plugin.getActivatedShortcut(options, done, failed)),
  getAllShortcuts: () => promisify((done, failed) => plugin.getAllShortcuts(done, failed)),
  remove: ({ persistentIdentifiers }) =>
    promisify((done, failed) => plugin.remove(persistentIdentifiers, done, failed)),
  addListener: async (_event, onLaunch) =>
    plugin.registerActivityCallback(onLaunch, () => undefined),
  removeAllListeners: async () => undefined,
  deleteAllDonations: () => promisify((done, failed) => plugin.deleteAllDonations(done, failed)),
  clearForLogout: () => promisify((done, failed) => plugin.clearForLogout(done, failed)),
});

const optionsOf = ({ id, title, phrase, metaData }: Shortcut): ShortcutOptions => ({
  persistentIdentifier: id,
  title,
  suggestedInvocationPhrase: phrase,
  userInfo: metaData,
  isEligibleForSearch: true,
  isEligibleForPrediction: true,
});

const canDonate = () => pageVariables.featureSwitches['SIRI_SHORTCUTS_DONATION_ENABLED'] === true;

/** Voice shortcuts. The events never reject. */
export const voiceShortcuts: PluginDefinition = {
  id: 'siri-shortcuts',
  events: {
    'siriShortcuts.present': (payload: { shortcut: Shortcut }) =>
      recordSuccess(payload, () => plugin().present(optionsOf(payload.shortcut))),
    async 'siriShortcuts.donate'(payload: { shortcut: Shortcut; success?: boolean }) {
      if (!canDonate()) {
        payload.success = false;
        return;
      }
      await recordSuccess(payload, () => plugin().donate(optionsOf(payload.shortcut)));
    },
    'siriShortcuts.getActivatedShortcut': (payload: {
      activatedShortcut?: ShortcutActivity | null;
    }) =>
      recordSuccess(payload, async () => {
        payload.activatedShortcut = await plugin().getActivatedShortcut({ clear: true });
      }),
    'siriShortcuts.getAllShortcuts': (payload: { allShortcuts?: readonly object[] }) =>
      recordSuccess(payload, async () => {
        payload.allShortcuts = await plugin().getAllShortcuts();
      }),
    'siriShortcuts.remove': (payload: { persistentIdentifiers: readonly string[] }) =>
      recordSuccess(payload, () => plugin().remove(payload)),
    'siriShortcuts.registerActivityCallback': (payload: {
      handler(activity: ShortcutActivity): void;
    }) =>
      recordSuccess(payload, () =>
        plugin().addListener('appLaunchBySiriShortcuts', (activity) => payload.handler(activity)),
      ),
    'siriShortcuts.deleteAllDonations': () =>
      recordSuccess({}, () => plugin().deleteAllDonations()),
  },
  /** Removes the user's shortcuts when they sign out. */
  nativePluginOnLogout: () =>
    recordSuccess({}, async () => {
      await plugin().removeAllListeners();
      await plugin().clearForLogout();
    }),
};

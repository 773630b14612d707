import type { PluginDefinition } from '@vandrel/framework/plugins';
import { pluginError } from './calls';

/** Replaces `window.open`, so that new windows open in the app or in the phone's browser. */
export const windowOpener: PluginDefinition = {
  id: 'window-opener',
  init(bridge) {
    const browser = bridge?.inAppBrowser;
    if (!browser) throw pluginError('Window opener plugin failed to initialize');
    window.open = (address = '', target, features) =>
      (browser.open(`${address}`, target, features) ?? null) as Window | null;
  },
  events: {},
};

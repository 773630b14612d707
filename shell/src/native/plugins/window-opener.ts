import type { PluginDefinition } from '@vandrel/framework/plugins';
import { pluginError } from './calls';

/** From then on each window of the page opens in the app, or in the phone's own browser. */
export const windowOpener: PluginDefinition = {
  id: 'window-opener',
  init(bridge) {
    const browser = bridge?.inAppBrowser;
    if (!browser) throw pluginError('Window opener plugin failed to initialize');
    window.open = (address = '', target, features) => (browser.open(`${address}`, target, features) ?? null) as Window | null;
  },
  events: {},
};

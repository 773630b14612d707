import { Tracker } from '@vandrel/framework/tracking';

type BrowserPlugin = Pick<Plugin, 'name' | 'description'> & { version?: string };

/**
 * Returns the name and version of each browser plugin. The version may be part of the description,
 * as in "32.0 r0".
 */
export function getPlugins(
  plugins: Iterable<BrowserPlugin> = navigator.plugins,
): { name: string; version: string }[] {
  return Array.from(new Set(plugins), ({ name, description, version }) => ({
    name,
    version: version ?? description.match(/\d(?:\.?\d)+\.? (?:[rc]\d+)?/)?.[0] ?? '0.0',
  }));
}

export const trackStart = () =>
  Tracker.marks.set('main.js loaded', { category: 'Global Frame', tags: ['load', 'script'] });
/**
 * Reports the browser plugins. Call this when the browser is idle, because listing them blocks the
 * page.
 */
export const trackPlugins = () =>
  Tracker.events.fire('Plugins', { category: 'Global Frame', plugins: getPlugins() });

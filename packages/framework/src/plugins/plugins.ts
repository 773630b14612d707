import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { logAndSwallow, NativeError } from '../errors/errors';
import { Logger } from '../logger/logger';
import { type NativeBridge, nativeBridge } from '../native-bridge/native-bridge';

export interface PluginDefinition {
  id: string;
  /** A "PluginError" says that the phone lacks what it needs. */
  init?(bridge: NativeBridge | undefined): void;
  /** By name; a handler writes its results into the payload. */
  events: Record<string, (payload: any) => unknown>;
  nativePluginOnLogout?(): Promise<unknown>;
}

const logger = Logger.get('vandrel.plugins');

/** What the phone offers the page, by event names. */
export class PluginManager {
  static readonly registeredName = 'PluginManager';
  private readonly plugins = new Map<string, PluginDefinition>();
  private bridge: { value: NativeBridge | undefined } | undefined;
  private readonly ready = promiseWithResolvers();

  registerPlugin(plugin: PluginDefinition): void {
    if (this.bridge && !this.start(plugin)) return;
    this.plugins.set(plugin.id, plugin);
  }

  isPluginRegistered(id: string): boolean {
    return this.plugins.has(id);
  }

  /** One plugin that cannot start never stops the others. */
  platformReady(bridge?: NativeBridge): void {
    this.bridge = { value: bridge };
    for (const plugin of [...this.plugins.values()]) if (!this.start(plugin)) this.plugins.delete(plugin.id);
    this.ready.resolve();
  }

  /**
   * Resolves with the very payload, filled in by the handler; rejects when no plugin answers. "nativePluginOnLogout" runs the
   * hook of every plugin, and one that fails keeps nobody signed in. In the phone app it waits until the phone is ready.
   */
  async firePluginEvent<P = any>(event: string, payload?: P, quiet = false): Promise<P> {
    if (!this.bridge && nativeBridge()) await this.ready.promise;
    if (event === 'nativePluginOnLogout') {
      const hooks = Array.from(this.plugins.values(), async (plugin) => plugin.nativePluginOnLogout?.());
      await Promise.all(hooks.map((hook) => hook.catch(logAndSwallow('A plugin could not sign out.'))));
      return payload as P;
    }
    const plugin = [...this.plugins.values()].find(({ events }) => Object.hasOwn(events, event));
    if (!plugin) {
      if (!quiet) logger.warn(`No plugin answers ${event}.`);
      throw new NativeError(`No plugin answers ${event}.`, { code: 'NO_PLUGIN', severity: 'NONE' });
    }
    await plugin.events[event]!(payload);
    return payload as P;
  }

  private start(plugin: PluginDefinition): boolean {
    try {
      plugin.init?.(this.bridge?.value);
      return true;
    } catch (error) {
      if ((error as Error).name === 'PluginError') logger.debug(`This phone has no ${plugin.id}.`, error);
      else logger.error(`${plugin.id} plugin did not initialize correctly`, error);
      return false;
    }
  }
}

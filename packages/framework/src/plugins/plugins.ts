import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { logAndSwallow, NativeError } from '../errors/errors';
import { Logger } from '../logger/logger';
import { type NativeBridge, nativeBridge } from '../native-bridge/native-bridge';

export interface PluginDefinition {
  id: string;
  /** Starts the plugin. It throws a "PluginError" if the phone doesn't support it. */
  init?(bridge: NativeBridge | undefined): void;
  /** The event handlers by name. A handler writes its result into the payload. */
  events: Record<string, (payload: any) => unknown>;
  nativePluginOnLogout?(): Promise<unknown>;
}

const logger = Logger.get('vandrel.plugins');

/** Gives the page access to the functions of the phone. They are called by the names of events. */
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

  /** Starts all plugins. If one can't start, the others still do. */
  platformReady(bridge?: NativeBridge): void {
    this.bridge = { value: bridge };
    for (const plugin of [...this.plugins.values()])
      if (!this.start(plugin)) this.plugins.delete(plugin.id);
    this.ready.resolve();
  }

  /**
   * Sends an event to the plugin that handles it. Resolves with the same payload object, which the
   * handler has completed. Rejects if no plugin handles the event. "nativePluginOnLogout" is sent
   * to all plugins, and their errors don't prevent the sign-out. In the phone app, events wait
   * until the phone is ready. With `quiet`, no warning is logged if no plugin handles the event.
   */
  async firePluginEvent<P = any>(event: string, payload?: P, { quiet = false } = {}): Promise<P> {
    if (!this.bridge && nativeBridge()) await this.ready.promise;
    if (event === 'nativePluginOnLogout') {
      const hooks = Array.from(this.plugins.values(), async (plugin) =>
        plugin.nativePluginOnLogout?.(),
      );
      await Promise.all(
        hooks.map((hook) => hook.catch(logAndSwallow('A plugin could not sign out.'))),
      );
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
      if ((error as Error).name === 'PluginError')
        logger.debug(`This phone has no ${plugin.id}.`, error);
      else logger.error(`${plugin.id} plugin did not initialize correctly`, error);
      return false;
    }
  }
}

import { once } from 'es-toolkit';
import { rethrow } from '../errors/errors';
import { type AnyFunction, type InvocationSet, parallel } from '../functions/functions';

/**
 * An event bus. Listeners subscribe to events by name, and `fire` tells whether all of them
 * succeeded.
 */
export interface Bus {
  /** Returns a function that ends this subscription. */
  on(event: string, listener: AnyFunction): () => void;
  /** Like `on`, but only for the next event. */
  one(event: string, listener: AnyFunction): () => void;
  /**
   * Calls all listeners, and rejects if one of them fails. Returns `false` while the bus is
   * stopped: the event is lost.
   */
  fire(event: string, ...args: any[]): Promise<unknown> | false;
  stop(): void;
  resume(): void;
}

/** Creates an event bus. `context` is the `this` of all listeners. */
export function bus(context?: unknown, createSet: () => InvocationSet = parallel): Bus {
  const listeners = new Map<string, InvocationSet>();
  let stopped = false;

  function on(event: string, listener: AnyFunction) {
    const bound = listener.bind(context);
    const set = listeners.get(event) ?? createSet();
    listeners.set(event, set.add(bound));
    return () => void set.remove(bound);
  }

  return {
    on,
    one(event, listener) {
      // `once` makes sure that the listener runs only once, even if the event is fired again before
      // it is removed.
      const hear = once(function (this: unknown, ...args: unknown[]) {
        remove();
        return listener.apply(this, args);
      });
      const remove = on(event, hear);
      return remove;
    },
    fire(event, ...args) {
      if (stopped) return false;
      return (listeners.get(event) ?? createSet())(...args).catch(rethrow({ event, args }));
    },
    stop() {
      stopped = true;
    },
    resume() {
      stopped = false;
    },
  };
}

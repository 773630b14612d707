import { once } from 'es-toolkit';
import { rethrow } from '../errors/errors';
import { type AnyFunction, type InvocationSet, parallel } from '../functions/functions';

/** Listeners subscribe to events by name; whoever fires one learns whether they all succeeded. */
export interface Bus {
  /** Returns the function that ends exactly this subscription. */
  on(event: string, listener: AnyFunction): () => void;
  /** The same for the next time only. */
  one(event: string, listener: AnyFunction): () => void;
  /** Rejects with the error of the listener that failed. While the bus is stopped the event is lost, which `false` tells. */
  fire(event: string, ...args: any[]): Promise<unknown> | false;
  stop(): void;
  resume(): void;
}

/** Every listener receives the context as its `this`. */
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
      // Once also when the event is fired again before this fire has come to it.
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

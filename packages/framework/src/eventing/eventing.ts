import { type Remover, remover } from '../remover/remover';
import { Tracker } from '../tracking/tracking';

/** `payload` and `detail` are one object. */
export interface EventRecord<P = any> {
  topic: string;
  source: string;
  payload: P;
  detail: P;
}

/** Topics whose value differs from their name; every other `VANDREL_…` and `…_EVENT` topic is its own name. */
export const topics = {
  VANDREL_HELPCENTER_SHOW: 'app.vandrel.landing.fab.container.show',
  VANDREL_HELPCENTER_HIDE: 'app.vandrel.landing.fab.container.hide',
  VANDREL_HELPCENTER_LOAD: 'app.vandrel.landing.fab.container.load',
  VANDREL_HELPCENTER_UNLOAD: 'app.vandrel.landing.fab.container.unload',
  QEL_AVATAR_CHANGE: 'qel.avatar.change',
} as const;

/** Announcements that may be answered: a subscriber holds one by returning a promise, and refuses it by rejecting. */
export class EventingService {
  static readonly registeredName = 'EventingService';
  private readonly subscribers = new Map<string, Set<{ handle: (event: EventRecord) => unknown }>>();

  /** Calls the subscribers before it returns, in their order; settles when all have, with the first refusal if there is one. */
  async announce(namespace: string, topic: string, payload?: unknown): Promise<void> {
    const event = { topic, source: namespace, payload, detail: payload };
    const answers = [...(this.subscribers.get(topic) ?? [])].map(async ({ handle }) => handle(event));
    const refused = (await Promise.allSettled(answers)).find((answer) => answer.status === 'rejected');
    if (refused) throw refused.reason;
  }

  subscribe<P = any>(topic: string, handle: (event: EventRecord<P>) => unknown): Remover {
    const subscriber = { handle };
    const all = this.subscribers.get(topic) ?? new Set();
    this.subscribers.set(topic, all.add(subscriber));
    return remover(() => all.delete(subscriber));
  }
}

const listeners = new Map<string, Set<{ hear: (payload: any) => void }>>();

/** Tells all page-template applications. Delivered before it returns; one listener's failure reaches nobody else. */
export function broadcast(name: string, payload?: unknown): void {
  for (const { hear } of [...(listeners.get(name) ?? [])]) {
    try {
      hear(payload);
    } catch (error) {
      Tracker.errors.log(error);
    }
  }
}

export function onBroadcast<P = any>(name: string, hear: (payload: P) => void): Remover {
  const listener = { hear };
  const all = listeners.get(name) ?? new Set();
  listeners.set(name, all.add(listener));
  return remover(() => all.delete(listener));
}

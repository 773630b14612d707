import { once, sumBy } from 'es-toolkit';
import { useEffectEvent, useLayoutEffect } from 'react';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import { type Remover, remover } from '../remover/remover';
import { alsoTracked, tracked } from '../tracking/tracking';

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
  LOGIN_BOT_UPDATE_UNREAD: 'app.vandrel.landing.login.bot.unread',
  QEL_AVATAR_CHANGE: 'qel.avatar.change',
} as const;

/** Announcements that may be answered: a subscriber holds one by returning a promise, and refuses it by rejecting. */
export class EventingService {
  static readonly registeredName = 'EventingService';
  private readonly subscribers = new Listeners<{ topic: string; handle(event: EventRecord): unknown }>();

  /** Calls the subscribers before it returns, in their order; settles when all have, with the first refusal if there is one. */
  announce(namespace: string, topic: string, payload?: unknown): Promise<void> {
    return alsoTracked(this.ask(namespace, topic, payload));
  }

  private async ask(namespace: string, topic: string, payload: unknown): Promise<void> {
    const event = { topic, source: namespace, payload, detail: payload };
    const answers: PromiseLike<unknown>[] = [];
    for (const one of this.subscribers) {
      if (one.topic !== topic) continue;
      const answer = answerOf(one.handle, event);
      // Most only listen. Of thousands of announcements, a promise for each of them would keep the page busy.
      if (answer) answers.push(answer);
    }
    const refused = (await Promise.allSettled(answers)).find((answer) => answer.status === 'rejected');
    if (refused) throw refused.reason;
  }

  subscribe<P = any>(topic: string, handle: (event: EventRecord<P>) => unknown): Remover {
    return this.subscribers.add({ topic, handle });
  }

  /** What nobody would answer need not be offered. */
  isHeard(topic: string): boolean {
    return [...this.subscribers].some((one) => one.topic === topic);
  }
}

/** None from who does not hold the announcement. It can be refused by throwing, too. */
function answerOf(handle: (event: EventRecord) => unknown, event: EventRecord): PromiseLike<unknown> | undefined {
  try {
    const answer = handle(event);
    return isPromiseLike(answer) ? answer : undefined;
  } catch (reason) {
    return Promise.reject(reason);
  }
}
const isPromiseLike = (answer: unknown): answer is PromiseLike<unknown> => typeof (answer as PromiseLike<unknown>)?.then === 'function';

/** Announces what nobody can refuse, and waits for nobody. */
export function sendEvent(source: string, topic: string, payload?: unknown): void {
  inject(EventingService)
    .announce(source, topic, payload)
    .catch(() => undefined);
}

/** Whoever answers with a promise holds the announcement, and refuses it by rejecting. */
export const onEvent = <P = any>(topic: string, hear: (payload: P) => unknown): Remover =>
  inject(EventingService).subscribe<P>(topic, ({ payload }) => hear(payload));

const listeners = new Listeners<{ name: string; hear(payload: any): void }>();
const counts = new Map<string, number>();

/** Tells all page-template applications. Delivered before it returns; one listener's failure reaches nobody else. */
export function broadcast(name: string, payload?: unknown): void {
  counts.set(name, (counts.get(name) ?? 0) + 1);
  for (const listener of listeners) if (listener.name === name) void tracked(() => listener.hear(payload));
}

/** For whoever reads what is told, or does something else than load anew: lists, tiles and loads have `follows`. */
export function onBroadcast<P = any>(name: string, hear: (payload: P) => void): Remover {
  return listeners.add({ name, hear });
}

/** The same for a view, as long as it is there. */
export function useBroadcast<P = any>(name: string, hear: (payload: P) => void): void {
  const listener = useEffectEvent(hear);
  useLayoutEffect(() => onBroadcast<P>(name, (payload) => listener(payload)), [name]);
}

/** Of one change, or of several. */
export type ChangeNames = string | readonly string[];

/** The browser's other windows show the same records. Made late: outside a page it would keep the process alive. */
const otherWindows = once(() => {
  const channel = new BroadcastChannel('vandrel.changes');
  channel.onmessage = ({ data }: MessageEvent<string>) => broadcast(data);
  return channel;
});

/**
 * Something was changed, or may have been: whoever `follows` it loads anew, in the browser's other windows, too. A service's row
 * that `tells` does so by itself.
 */
export function tellChange(name: string): void {
  broadcast(name);
  otherWindows().postMessage(name);
}

/** For whatever has no `follows` of its own. */
export function onChanges(changes: ChangeNames, hear: () => void): Remover {
  if (changes.length > 0) otherWindows();
  const ends = [changes].flat().map((name) => onBroadcast(name, () => hear()));
  return remover(() => {
    for (const end of ends) end();
  });
}

/** How often they were told of so far: what was read before the last time has grown old. */
export const timesChanged = (changes: ChangeNames): number => sumBy([changes].flat(), (name) => counts.get(name) ?? 0);

/** Nobody has touched the page for so long that its user is about to be signed out. What is only a draft can be stored unasked. */
export const onIdleWarning = (keep: () => unknown): Remover =>
  onEvent<{ type: string }>('VANDREL_IDLE_USER_EVENT', ({ type }) => {
    if (type === 'warning') void keep();
  });

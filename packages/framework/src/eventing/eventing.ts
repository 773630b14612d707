import { once, sumBy } from 'es-toolkit';
import { useEffectEvent, useLayoutEffect } from 'react';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import { type Remover, remover } from '../remover/remover';
import { alsoTracked, tracked } from '../tracking/tracking';

/** `payload` and `detail` are the same object. */
export interface EventRecord<P = any> {
  topic: string;
  source: string;
  payload: P;
  detail: P;
}

/**
 * Topics whose value differs from their name. The value of every other `VANDREL_…` and `…_EVENT`
 * topic is its name.
 */
export const topics = {
  VANDREL_HELPCENTER_SHOW: 'app.vandrel.landing.fab.container.show',
  VANDREL_HELPCENTER_HIDE: 'app.vandrel.landing.fab.container.hide',
  VANDREL_HELPCENTER_LOAD: 'app.vandrel.landing.fab.container.load',
  VANDREL_HELPCENTER_UNLOAD: 'app.vandrel.landing.fab.container.unload',
  LOGIN_BOT_UPDATE_UNREAD: 'app.vandrel.landing.login.bot.unread',
  QEL_AVATAR_CHANGE: 'qel.avatar.change',
} as const;

/**
 * Sends events that subscribers can delay or refuse. A subscriber delays an event by returning a
 * promise, and refuses it by rejecting.
 */
export class EventingService {
  static readonly registeredName = 'EventingService';
  private readonly subscribers = new Listeners<{
    topic: string;
    handle(event: EventRecord): unknown;
  }>();

  /**
   * Calls all subscribers in order before it returns. The promise resolves when all of them have
   * finished. It rejects with the first refusal.
   */
  announce(namespace: string, topic: string, payload?: unknown): Promise<void> {
    return alsoTracked(this.ask(namespace, topic, payload));
  }

  private async ask(namespace: string, topic: string, payload: unknown): Promise<void> {
    const event = { topic, source: namespace, payload, detail: payload };
    const answers: PromiseLike<unknown>[] = [];
    for (const one of this.subscribers) {
      if (one.topic !== topic) continue;
      const answer = answerOf(one.handle, event);
      // Most subscribers return nothing. With thousands of events, creating a promise for each
      // subscriber would slow down the page.
      if (answer) answers.push(answer);
    }
    const results = await Promise.allSettled(answers);
    const refusal = results.find((result) => result.status === 'rejected');
    if (refusal) throw refusal.reason;
  }

  subscribe<P = any>(topic: string, handle: (event: EventRecord<P>) => unknown): Remover {
    return this.subscribers.add({ topic, handle });
  }

  /**
   * Returns whether the topic has a subscriber. Actions that no subscriber would handle don't need
   * to be offered.
   */
  hasSubscriber(topic: string): boolean {
    return [...this.subscribers].some((one) => one.topic === topic);
  }
}

/**
 * Returns the subscriber's promise, or undefined if it doesn't delay the event. Throwing an error
 * also refuses the event.
 */
function answerOf(
  handle: (event: EventRecord) => unknown,
  event: EventRecord,
): PromiseLike<unknown> | undefined {
  try {
    const answer = handle(event);
    return isPromiseLike(answer) ? answer : undefined;
  } catch (reason) {
    return Promise.reject(reason);
  }
}
const isPromiseLike = (answer: unknown): answer is PromiseLike<unknown> =>
  typeof (answer as PromiseLike<unknown>)?.then === 'function';

/** Sends an event that can't be refused, and doesn't wait for the subscribers. */
export function sendEvent(source: string, topic: string, payload?: unknown): void {
  inject(EventingService)
    .announce(source, topic, payload)
    .catch(() => undefined);
}

/**
 * Subscribes to a topic. `callback` can delay the event by returning a promise, and refuse it by
 * rejecting.
 */
export const onEvent = <P = any>(topic: string, callback: (payload: P) => unknown): Remover =>
  inject(EventingService).subscribe<P>(topic, ({ payload }) => callback(payload));

const listeners = new Listeners<{ name: string; callback(payload: any): void }>();
const counts = new Map<string, number>();

/**
 * Sends an event to all listeners of `onBroadcast`. They are called before this returns. An error
 * in one of them doesn't affect the others.
 */
export function broadcast(name: string, payload?: unknown): void {
  counts.set(name, (counts.get(name) ?? 0) + 1);
  for (const listener of listeners)
    if (listener.name === name) void tracked(() => listener.callback(payload));
}

/**
 * Calls `callback` for each event with this name. To reload data after a change, use the option
 * `follows` of lists, tiles and loads instead.
 */
export function onBroadcast<P = any>(name: string, callback: (payload: P) => void): Remover {
  return listeners.add({ name, callback });
}

export function useBroadcast<P = any>(name: string, callback: (payload: P) => void): void {
  const listener = useEffectEvent(callback);
  useLayoutEffect(() => onBroadcast<P>(name, (payload) => listener(payload)), [name]);
}

export type ChangeNames = string | readonly string[];

/**
 * Sends changes to the browser's other windows, which may show the same records. Created only when
 * needed, because outside a browser the channel would keep the process running.
 */
const otherWindows = once(() => {
  const channel = new BroadcastChannel('vandrel.changes');
  channel.onmessage = ({ data }: MessageEvent<string>) => broadcast(data);
  return channel;
});

/**
 * Reports that something has changed, or may have changed. Everything that `follows` this change
 * reloads, also in the browser's other windows. Service calls with `tells` do this automatically.
 */
export function tellChange(name: string): void {
  broadcast(name);
  otherWindows().postMessage(name);
}

/** Calls `callback` after each of these changes. Use it for code that has no option `follows`. */
export function onChanges(changes: ChangeNames, callback: () => void): Remover {
  if (changes.length > 0) otherWindows();
  const ends = [changes].flat().map((name) => onBroadcast(name, () => callback()));
  return remover(() => {
    for (const end of ends) end();
  });
}

/**
 * Returns how often these changes were reported so far. Data is outdated if the number has
 * increased since it was loaded.
 */
export const timesChanged = (changes: ChangeNames): number =>
  sumBy([changes].flat(), (name) => counts.get(name) ?? 0);

/**
 * Calls `keep` when an idle user is about to be signed out. Use it to save drafts, which needs no
 * question.
 */
export const onIdleWarning = (keep: () => unknown): Remover =>
  onEvent<{ type: string }>('VANDREL_IDLE_USER_EVENT', ({ type }) => {
    if (type === 'warning') void keep();
  });

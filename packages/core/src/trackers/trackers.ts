import { mergeDeep } from '../merge-deep/merge-deep';
import { errorDataOf } from './error-data';

export { withoutQueries } from './error-data';

/**
 * Creates uniform records of events, errors and timings, and passes each to one subscriber
 * immediately. The tracker's context describes where they come from. Child trackers add their own
 * data to it.
 */

export interface TrackingRecord {
  readonly id: string;
  readonly type: 'event' | 'error' | 'timer';
  readonly label: string;
  /** Milliseconds since 1970, with fractions. */
  readonly start: number;
  readonly stop: number;
  readonly duration: number;
  readonly count: number;
  readonly data: TrackingData;
}
export type TrackingData = Record<string, any>;
export type Subscriber = (record: TrackingRecord) => unknown;
/** Records the time since the start. It can be called several times. */
export type StopTimer = (data?: TrackingData) => void;

export interface Tracker {
  uuid(): string;
  child(options?: { context?: TrackingData }): Tracker;
  context(record: TrackingData): Tracker;
  event(label: string, data?: TrackingData): void;
  error(failure: unknown): void;
  start(label: string): StopTimer;
}

type NewRecord = Pick<TrackingRecord, 'type' | 'label'> & Partial<TrackingRecord>;

export function create(subscriber?: Subscriber): Tracker {
  const emit = typeof subscriber === 'function' ? subscriber : () => undefined;
  const context: TrackingData = {};

  const track = ({ start = absoluteNow(), stop = start, data, ...record }: NewRecord) => {
    emit(
      Object.freeze({
        id: tracker.uuid(),
        count: 1,
        ...record,
        start,
        stop,
        duration: stop - start,
        data: mergeDeep(context, data),
      }),
    );
  };

  const tracker: Tracker = {
    uuid: () => crypto.randomUUID(),

    child(options) {
      const child = create((record) => {
        Object.assign(record.data, mergeDeep(context, record.data));
        emit(record);
      });
      return child.context(options?.context ?? {});
    },

    context(record) {
      Object.assign(context, mergeDeep(context, record));
      return tracker;
    },

    event(label, data) {
      onTimeline(() => performance.mark(label));
      track({ type: 'event', label, data });
    },

    error(failure) {
      if (!(failure instanceof Error)) {
        console.warn('A non-Error was passed to tracker.error:', failure);
        return;
      }
      const count = (Number((failure as { count?: number }).count) || 0) + 1;
      // `Reflect.set` doesn't throw if the error is frozen. The error is then recorded without a
      // stored count.
      Reflect.set(failure, 'count', count);
      const data = errorDataOf(failure);
      track({ type: 'error', label: String(data['message']), count, data });
    },

    start(label) {
      const id = tracker.uuid();
      const start = absoluteNow();
      let count = 0;
      onTimeline(() => performance.mark(id));
      return (data) => {
        const stop = absoluteNow();
        onTimeline(() => performance.measure(label, id));
        count += 1;
        track({ type: 'timer', id, label, start, stop, count, data });
      };
    },
  };
  return tracker;
}

/**
 * Adds an entry to the browser's performance timeline, for developers. The browser throws for some
 * names, which must not stop the record.
 */
function onTimeline(note: () => void) {
  try {
    note();
  } catch {
    // The record is complete without this entry.
  }
}

const loadedAt = Date.now();

/** Returns the time in milliseconds since 1970, with fractions if the browser supports them. */
export function absoluteNow(): number {
  const clock = globalThis.performance;
  const origin = clock?.timeOrigin || clock?.timing?.navigationStart || loadedAt;
  const sinceOrigin = clock?.now?.() || Date.now() - loadedAt;
  return origin + sinceOrigin;
}

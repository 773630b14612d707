import { mergeDeep } from '../merge-deep/merge-deep';
import { errorDataOf } from './told';

export { withoutQueries } from './told';

/**
 * Turns events, errors and timings into uniform records and hands each to one subscriber, at once.
 * What describes the place they come from stands in the tracker's context, and children add their own to it.
 */

export interface TrackingRecord {
  readonly id: string;
  readonly type: 'event' | 'error' | 'timer';
  readonly label: string;
  /** Milliseconds since the epoch, with fractions. */
  readonly start: number;
  readonly stop: number;
  readonly duration: number;
  readonly count: number;
  readonly data: TrackingData;
}
export type TrackingData = Record<string, any>;
export type Subscriber = (record: TrackingRecord) => unknown;
/** Each call tells the time since the start once more. */
export type StopTimer = (data?: TrackingData) => void;

export interface Tracker {
  uuid(): string;
  child(options?: { context?: TrackingData }): Tracker;
  /** Adds to the context of this tracker, which it returns. */
  context(record: TrackingData): Tracker;
  event(label: string, data?: TrackingData): void;
  error(failure: unknown): void;
  start(label: string): StopTimer;
}

type Told = Pick<TrackingRecord, 'type' | 'label'> & Partial<TrackingRecord>;

export function create(subscriber?: Subscriber): Tracker {
  const emit = typeof subscriber === 'function' ? subscriber : () => undefined;
  const context: TrackingData = {};

  const tell = ({ start = absoluteNow(), stop = start, data, ...record }: Told) => {
    emit(Object.freeze({ id: tracker.uuid(), count: 1, ...record, start, stop, duration: stop - start, data: mergeDeep(context, data) }));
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
      tell({ type: 'event', label, data });
    },

    error(failure) {
      if (!(failure instanceof Error)) {
        console.warn('A non-Error was passed to tracker.error:', failure);
        return;
      }
      const count = (Number((failure as { count?: number }).count) || 0) + 1;
      // One that is frozen cannot remember, which is no reason to keep it from the record.
      Reflect.set(failure, 'count', count);
      const data = errorDataOf(failure);
      tell({ type: 'error', label: String(data['message']), count, data });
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
        tell({ type: 'timer', id, label, start, stop, count, data });
      };
    },
  };
  return tracker;
}

/** The timeline is there for developers. It refuses some names, and that must not cost the record. */
function onTimeline(note: () => void) {
  try {
    note();
  } catch {
    // Nothing is lost but the note.
  }
}

const loadedAt = Date.now();

/** The time in milliseconds since the epoch, with fractions where the platform has them. */
export function absoluteNow(): number {
  const clock = globalThis.performance;
  return (clock?.timeOrigin || clock?.timing?.navigationStart || loadedAt) + (clock?.now?.() || Date.now() - loadedAt);
}

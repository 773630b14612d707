import { IGNORE } from '@vandrel/core/errors';
import { absoluteNow, create, withoutQueries } from '@vandrel/core/trackers';
import { isNotNil, isPlainObject, mapValues, omit, pick, pickBy } from 'es-toolkit';
import { Listeners } from '../listeners/listeners';
import type { Remover } from '../remover/remover';

export interface MarkRecord extends Record<string, any> {
  category?: string;
  tags?: readonly string[];
  label?: string;
  variable?: string;
  action?: string;
  start?: number;
  stop?: number;
  criticalTransaction?: { name: string; headers: readonly Record<string, string>[] };
}

/** The data of an event, an error or a measurement, together with the context of the page. */
export type TrackingRecord = Record<string, any>;

const collectors = new Listeners<(record: TrackingRecord) => void>();
let enabled = false;
let waiting: TrackingRecord[] = [];

/**
 * Sends a record to the collectors, or keeps it until they are enabled. Errors in the collectors
 * don't affect the caller.
 */
export function collect(record: TrackingRecord): void {
  const complete = {
    ...record,
    context: Object.assign({}, ...context.values()),
    dimensions: Object.fromEntries(dimensions),
  };
  if (enabled) deliver(complete);
  else waiting.push(complete);
}

function deliver(record: TrackingRecord) {
  for (const collect of collectors) {
    try {
      collect(record);
    } catch (error) {
      console.warn('A tracking collector failed.', error);
    }
  }
}

/**
 * Callers that measure the time themselves can pass `start` and `stop`, in milliseconds since 1970.
 */
const tracker = create((record) => {
  const givenTimes = pickBy(
    pick(record.data, ['start', 'stop']),
    (time) => typeof time === 'number',
  );
  const { start, stop } = { ...record, ...givenTimes };
  collect({
    ...record,
    start,
    stop,
    duration: stop - start,
    data: omit(record.data, Object.keys(givenTimes)),
  });
});

type Plain = string | number | boolean;
type Sendable = Plain | Sendable[] | { [name: string]: Sendable };
/** Each value, with the data that was set together with it. */
const context = new Map<string, Record<string, Sendable>>();
const dimensions = new Map<string, Plain>();
const marks = new Map<string, number>();
const stops = new Map<string, (data?: Record<string, unknown>) => void>();

/**
 * Returns a value that can be sent. Objects can have their own `toString`. It is called now,
 * because the object may change before the record is sent.
 */
const plain = (value: unknown): Plain =>
  typeof value === 'number' || typeof value === 'boolean' ? value : withoutQueries(String(value));
const isRecord = (value: unknown) =>
  isPlainObject(value) && value['toString'] === Object.prototype.toString;
const maxDepth = 3;

function sendable(value: unknown, depth: number): Sendable {
  if (depth < maxDepth && isRecord(value)) return recordOf(value as object, depth + 1);
  if (!Array.isArray(value)) return plain(value);
  return value.some(isRecord)
    ? value.map((one) => sendable(one, depth))
    : value.map(plain).join(', ');
}
const recordOf = (record: Record<string, any> = {}, depth = 0): Record<string, Sendable> =>
  mapValues(pickBy(record, isNotNil), (value) => sendable(value, depth));

const quietly = (work: () => unknown): undefined => {
  try {
    work();
  } catch (error) {
    console.warn('Tracking failed.', error);
  }
};

/**
 * Sends events, errors and measurements to the firm's analytics. Never send passwords, tokens,
 * identity numbers, pay amounts or whole responses.
 */
export const Tracker = {
  events: {
    fire: (action: string, record?: Record<string, any>) =>
      quietly(() => tracker.event(action, recordOf(record))),
  },
  errors: {
    log: (error: unknown) =>
      quietly(() => tracker.error(error instanceof Error ? error : new Error(String(error)))),
  },
  marks: {
    set(name: string, record?: MarkRecord) {
      marks.set(name, record?.stop ?? record?.start ?? absoluteNow());
      Tracker.events.fire(name, record);
    },
    start(name: string, record?: MarkRecord) {
      marks.set(`Start: ${name}`, absoluteNow());
      quietly(() => {
        const stop = tracker.start(name);
        const startData = recordOf(record);
        stops.set(name, (endData) => stop({ ...startData, ...endData }));
      });
    },
    /** Stops a measurement and adds to its data. Does nothing if `start` wasn't called. */
    stop(name: string, record?: MarkRecord) {
      marks.set(`Stop: ${name}`, record?.stop ?? absoluteNow());
      quietly(() => stops.get(name)?.(recordOf(record)));
      stops.delete(name);
    },
    /**
     * Reports the time between two marks, or since the first one. Does nothing if the first mark
     * doesn't exist.
     */
    measure(name: string, startMark: string, endMark?: string, record?: MarkRecord) {
      const start = marks.get(startMark);
      const stop = (endMark && marks.get(endMark)) || absoluteNow();
      if (start !== undefined)
        quietly(() =>
          tracker.event(name, recordOf({ ...record, start, stop, duration: stop - start })),
        );
    },
    /**
     * Removes the marks that match a pattern. A string is read as a regular expression, so special
     * characters in a name have to be escaped.
     */
    clearMarks: (pattern: string | RegExp) =>
      quietly(() => {
        const matcher = new RegExp(pattern);
        for (const name of [...marks.keys()]) if (matcher.test(name)) marks.delete(name);
      }),
  },
  static: {
    setDimension: (name: string, value: unknown) =>
      quietly(() => dimensions.set(name, plain(value))),
    getDimension: (name: string): any => dimensions.get(name),
    /** Returns a dimension as a number. `scope` is its name, if `name` is missing. */
    getMetric(scope: string, name?: string): number | undefined {
      const value = Number(dimensions.get(name ?? scope));
      return Number.isNaN(value) ? undefined : value;
    },
    /**
     * Sets a value that is sent with every record. `record` has more data about it. Its `heap`
     * property is for the product analytics, and is left out here.
     */
    setContext: (name: string, value: unknown, record: Record<string, any> = {}) =>
      quietly(() =>
        context.set(name, { ...recordOf(omit(record, ['heap'])), [name]: plain(value) }),
      ),
    getContext: (name: string): any => context.get(name)?.[name],
    unsetContext(name: string, all = false) {
      for (const key of [...context.keys()])
        if (key === name || (all && key.startsWith(name))) context.delete(key);
    },
  },
  collectors: {
    add: (collect: (record: TrackingRecord) => void): Remover => collectors.add(collect),
    enable() {
      enabled = true;
      const delayedRecords = waiting;
      waiting = [];
      delayedRecords.forEach(deliver);
    },
    disable() {
      enabled = false;
    },
  },
  generateUUID: (): string => tracker.uuid(),
};

/**
 * Logs the error of a promise, and returns the same promise. Use it if not every caller waits for
 * the result. Without it, the browser would report an unhandled error, which breaks the page.
 */
export function alsoTracked<T>(work: Promise<T>): Promise<T> {
  work.catch((reason) => {
    if (reason?.severity !== IGNORE) Tracker.errors.log(reason);
  });
  return work;
}

/**
 * Runs a function and only logs its errors. The part before its first `await` has finished when
 * this function returns.
 */
export async function tracked(work: () => unknown): Promise<void> {
  try {
    await work();
  } catch (error) {
    Tracker.errors.log(error);
  }
}

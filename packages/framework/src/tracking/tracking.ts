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

/** What collectors are handed: the record of an event, an error or a timing, with the page's context in its data. */
export type TrackingRecord = Record<string, any>;

const collectors = new Listeners<(record: TrackingRecord) => void>();
let enabled = false;
let waiting: TrackingRecord[] = [];

/** Records wait until the collectors are enabled. Nothing that goes wrong here reaches whoever reported. */
export function collect(record: TrackingRecord): void {
  const told = { ...record, context: Object.assign({}, ...context.values()), dimensions: Object.fromEntries(dimensions) };
  if (enabled) deliver(told);
  else waiting.push(told);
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

/** Who measures something themselves says when it began and ended, in milliseconds since the epoch. */
const tracker = create((record) => {
  const given = pickBy(pick(record.data, ['start', 'stop']), (time) => typeof time === 'number');
  const { start, stop } = { ...record, ...given };
  collect({ ...record, start, stop, duration: stop - start, data: omit(record.data, Object.keys(given)) });
});

type Plain = string | number | boolean;
type Told = Plain | Told[] | { [name: string]: Told };
/** Each value with what was said beside it. */
const context = new Map<string, Record<string, Told>>();
const dimensions = new Map<string, Plain>();
/** By their names, when they were set. */
const marks = new Map<string, number>();
const stops = new Map<string, (data?: Record<string, unknown>) => void>();

/** Values may be objects with a text of their own; they are read now, since they may change before delivery. */
const plain = (value: unknown): Plain => (typeof value === 'number' || typeof value === 'boolean' ? value : withoutQueries(String(value)));
const isRecord = (value: unknown) => isPlainObject(value) && value['toString'] === Object.prototype.toString;
const deepest = 3;

function toldOf(value: unknown, depth: number): Told {
  if (depth < deepest && isRecord(value)) return recordOf(value as object, depth + 1);
  if (!Array.isArray(value)) return plain(value);
  return value.some(isRecord) ? value.map((one) => toldOf(one, depth)) : value.map(plain).join(', ');
}
const recordOf = (record: Record<string, any> = {}, depth = 0): Record<string, Told> =>
  mapValues(pickBy(record, isNotNil), (value) => toldOf(value, depth));

const quietly = (work: () => unknown): undefined => {
  try {
    work();
  } catch (error) {
    console.warn('Tracking failed.', error);
  }
};

/** What happened, for the firm's analytics. No password, token, identity number, pay figure or whole reply goes into a record. */
export const Tracker = {
  events: {
    fire: (action: string, record?: Record<string, any>) => quietly(() => tracker.event(action, recordOf(record))),
  },
  errors: {
    log: (error: unknown) => quietly(() => tracker.error(error instanceof Error ? error : new Error(String(error)))),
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
        const begun = recordOf(record);
        stops.set(name, (ended) => stop({ ...begun, ...ended }));
      });
    },
    /** Ends what `start` began, and adds to its record; without a start it is nothing. */
    stop(name: string, record?: MarkRecord) {
      marks.set(`Stop: ${name}`, record?.stop ?? absoluteNow());
      quietly(() => stops.get(name)?.(recordOf(record)));
      stops.delete(name);
    },
    /** From one mark to another, or to now; dropped when the first is missing. */
    measure(name: string, startMark: string, endMark?: string, record?: MarkRecord) {
      const start = marks.get(startMark);
      const stop = (endMark && marks.get(endMark)) || absoluteNow();
      if (start !== undefined) quietly(() => tracker.event(name, recordOf({ ...record, start, stop, duration: stop - start })));
    },
    /** A text is the source of a pattern: brackets in a name are escaped. */
    clearMarks: (pattern: string | RegExp) =>
      quietly(() => {
        const matcher = new RegExp(pattern);
        for (const name of [...marks.keys()]) if (matcher.test(name)) marks.delete(name);
      }),
  },
  static: {
    setDimension: (name: string, value: unknown) => quietly(() => dimensions.set(name, plain(value))),
    getDimension: (name: string): any => dimensions.get(name),
    /** A figure among the dimensions: of a scope, or of the page. */
    getMetric(scope: string, name?: string): number | undefined {
      const value = Number(dimensions.get(name ?? scope));
      return Number.isNaN(value) ? undefined : value;
    },
    /** The record says more about the value, and goes with it. Its `heap` is for the product analytics. */
    setContext: (name: string, value: unknown, record: Record<string, any> = {}) =>
      quietly(() => context.set(name, { ...recordOf(omit(record, ['heap'])), [name]: plain(value) })),
    getContext: (name: string): any => context.get(name)?.[name],
    unsetContext(name: string, all = false) {
      for (const key of [...context.keys()]) if (key === name || (all && key.startsWith(name))) context.delete(key);
    },
  },
  collectors: {
    add: (collect: (record: TrackingRecord) => void): Remover => collectors.add(collect),
    enable() {
      enabled = true;
      const late = waiting;
      waiting = [];
      late.forEach(deliver);
    },
    disable() {
      enabled = false;
    },
  },
  generateUUID: (): string => tracker.uuid(),
};

/** For what not everybody waits for: its failure reaches whoever does, and is tracked. Nobody loses the page to it. */
export function alsoTracked<T>(work: Promise<T>): Promise<T> {
  work.catch((reason) => {
    if (reason?.severity !== IGNORE) Tracker.errors.log(reason);
  });
  return work;
}

/** Runs work whose failure concerns nobody else: it is tracked. What the work does at once is done when this returns. */
export async function tracked(work: () => unknown): Promise<void> {
  try {
    await work();
  } catch (error) {
    Tracker.errors.log(error);
  }
}

import { attempt, escapeRegExp } from 'es-toolkit';
import { type MarkRecord, Tracker } from '../tracking/tracking';

/**
 * Starts a time measurement, and returns a function that stops it. The `tracker.start` of a
 * micro-application has this type.
 */
export type StartMeasure = (name: string, record: MarkRecord) => (record: MarkRecord) => void;

/**
 * The data that is sent with the measured time. A function also gets the result of the work. The
 * result is undefined at the start and after an error.
 */
export type MeasureRecord<T = any> = MarkRecord | ((answer?: T) => MarkRecord);

/**
 * Runs the work and reports how long it took, even if it fails. The result or error of the work is
 * passed on unchanged.
 */
export async function measured<T>(
  name: string,
  record: MeasureRecord<T>,
  work: () => PromiseLike<T> | T,
  start: StartMeasure = startMeasure,
): Promise<T> {
  // An error in `record` must not affect the result of the work. It can happen if a response has
  // unexpected data.
  const recordFor = (answer?: T): MarkRecord => {
    if (typeof record !== 'function') return record;
    const [_error, found] = attempt(() => record(answer));
    return found ?? {};
  };
  const stop = start(name, recordFor());
  let answer: T | undefined;
  try {
    answer = await work();
    return answer;
  } finally {
    stop(recordFor(answer));
  }
}

/**
 * Starts a measurement that other code stops. Earlier measurements with the same name are removed.
 * A screen that renders later can stop it by its name, with `QelTrackingMark`.
 */
export function startMeasure(name: string, record: MarkRecord = {}): (more?: MarkRecord) => void {
  Tracker.marks.clearMarks(new RegExp(`^(Start: |Stop: )?${escapeRegExp(name)}$`));
  Tracker.marks.start(name, { label: name, variable: 'Performance', ...record });
  return (more) => Tracker.marks.stop(name, more);
}

/** Returns the headers that connect the service requests of a step with its measurement. */
export function criticalTransactionRecord(
  name: string,
  txid: string = Tracker.generateUUID(),
): NonNullable<MarkRecord['criticalTransaction']> {
  return { name, headers: [{ 'X-vndl-bizpn': name }, { 'X-vndl-txid': txid }] };
}

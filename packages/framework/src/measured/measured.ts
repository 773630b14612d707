import { attempt, escapeRegExp } from 'es-toolkit';
import { type MarkRecord, Tracker } from '../tracking/tracking';

/** Begins a measure and hands back what ends it; `tracker.start` of a micro-application is one. */
export type StartMeasure = (name: string, record: MarkRecord) => (record: MarkRecord) => void;

/** What is told beside the time; as a function, also of the answer, which isn't there at the start or after a failure. */
export type MeasureRecord<T = any> = MarkRecord | ((answer?: T) => MarkRecord);

/** Runs the work and reports how long it took, whatever comes of it. The answer, or the failure, is the work's own. */
export async function measured<T>(
  name: string,
  record: MeasureRecord<T>,
  work: () => PromiseLike<T> | T,
  start: StartMeasure = startMeasure,
): Promise<T> {
  // Figures that an odd answer doesn’t have cost nobody that answer.
  const told = (answer?: T) => (typeof record === 'function' ? attempt(() => record(answer))[1] : record) ?? {};
  const stop = start(name, told());
  let answer: T | undefined;
  try {
    answer = await work();
    return answer;
  } finally {
    stop(told(answer));
  }
}

/**
 * For what ends elsewhere than it began. Earlier marks of the name are forgotten. A screen that is drawn later ends it by
 * the name, with `QelTrackingMark`.
 */
export function startMeasure(name: string, record: MarkRecord = {}): (more?: MarkRecord) => void {
  Tracker.marks.clearMarks(new RegExp(`^(Start: |Stop: )?${escapeRegExp(name)}$`));
  Tracker.marks.start(name, { label: name, variable: 'Performance', ...record });
  return (more) => Tracker.marks.stop(name, more);
}

/** For the record of a step whose remote calls are followed too: they carry its name and its id in these headers. */
export function criticalTransaction(name: string, txid: string = Tracker.generateUUID()): NonNullable<MarkRecord['criticalTransaction']> {
  return { name, headers: [{ 'X-vndl-bizpn': name }, { 'X-vndl-txid': txid }] };
}

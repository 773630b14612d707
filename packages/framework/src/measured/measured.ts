import { escapeRegExp } from 'es-toolkit';
import { type MarkRecord, Tracker } from '../tracking/tracking';

/** Begins a measure and hands back what ends it; `tracker.start` of a micro-application is one. */
export type StartMeasure = (name: string, record: MarkRecord) => (record: MarkRecord) => void;

/** Runs the work and reports how long it took, whatever comes of it. The answer, or the failure, is the work's own. */
export async function measured<T>(
  name: string,
  record: MarkRecord,
  work: () => PromiseLike<T> | T,
  start: StartMeasure = startMeasure,
): Promise<T> {
  const stop = start(name, record);
  try {
    return await work();
  } finally {
    stop(record);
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

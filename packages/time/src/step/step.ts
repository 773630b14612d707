import { criticalTransaction, measured, startMeasure } from '@vandrel/framework/measured';
import { type MarkRecord, Tracker } from '@vandrel/framework/tracking';

/** What several calls take along in their options: by it, the service knows that they belong to one step. */
export interface MeasuredStep {
  transaction: string;
  txid: string;
}

function begin(transaction: string, tags: readonly string[]) {
  const step: MeasuredStep = { transaction, txid: Tracker.generateUUID() };
  return { step, record: { category: 'TimeApp', tags, criticalTransaction: criticalTransaction(transaction, step.txid) } };
}

/** Follows how long it takes, whatever comes of it. */
export function measureStep<T>(
  name: string,
  transaction: string,
  tags: readonly string[],
  work: (step: MeasuredStep) => Promise<T>,
): Promise<T> {
  const { step, record } = begin(transaction, tags);
  return measured(name, record, () => work(step));
}

/** The same for one that ends elsewhere than it began. */
export function startStep(name: string, transaction: string, tags: readonly string[], more?: MarkRecord) {
  const { step, record } = begin(transaction, tags);
  return { step, stop: startMeasure(name, { ...record, ...more }) };
}

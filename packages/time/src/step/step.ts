import { criticalTransactionRecord, measured, startMeasure } from '@vandrel/framework/measured';
import { type MarkRecord, Tracker } from '@vandrel/framework/tracking';

/** Identifies a measured step. Pass it in the options of all calls that belong to the step. */
export interface MeasuredStep {
  transaction: string;
  txid: string;
}

function newStep(transaction: string, tags: readonly string[]) {
  const step: MeasuredStep = { transaction, txid: Tracker.generateUUID() };
  return {
    step,
    record: {
      category: 'TimeApp',
      tags,
      criticalTransaction: criticalTransactionRecord(transaction, step.txid),
    },
  };
}

/** Measures how long `work` takes, even if it fails. */
export function measureStep<T>(
  name: string,
  transaction: string,
  tags: readonly string[],
  work: (step: MeasuredStep) => Promise<T>,
): Promise<T> {
  const { step, record } = newStep(transaction, tags);
  return measured(name, record, () => work(step));
}

/** Starts a measured step that is stopped elsewhere in the code. */
export function startStep(
  name: string,
  transaction: string,
  tags: readonly string[],
  more?: MarkRecord,
) {
  const { step, record } = newStep(transaction, tags);
  return { step, stop: startMeasure(name, { ...record, ...more }) };
}

import { isRefusal, objection } from '@vandrel/framework/errors';
import { type ArrivalStatus, IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { observed } from '@vandrel/framework/observed';
import { isEqual } from 'es-toolkit';
import { runInAction } from 'mobx';
import {
  type CurrentTaskRecord,
  type Decision,
  decisionToasts,
  measureTaskStep,
  outdatedError,
  type TaskKind,
  taskEndOf,
  taskGoneError,
  undecidedMessage,
} from './task-kind';
import type { Key } from './texts/en';

/**
 * Sends the decision of a task, and makes sure that a retry doesn't decide it twice. Keep the same
 * instance for all tries.
 */
export class IdempotentDecision<R, V extends object = object> {
  currentRecord: CurrentTaskRecord<R> = {};
  private readonly request = new IdempotentRequest();

  constructor(private readonly kind: TaskKind<R, V>) {
    observed(this);
  }

  async read(subject: Pick<Decision<R, V>, 'account' | 'task'>): Promise<CurrentTaskRecord<R>> {
    const { kind } = this;
    const currentRecord = await measureTaskStep('Load', kind.loadMeasure, (step) =>
      kind.read(subject, step),
    );
    runInAction(() => {
      this.currentRecord = currentRecord;
    });
    return currentRecord;
  }

  /**
   * Resolves with the text that confirms the decision. Rejects if the decision wasn't saved, or if
   * that isn't known.
   */
  async send(decision: Decision<R, V>): Promise<Key> {
    const { kind } = this;
    const send = () =>
      measureTaskStep('Action', kind.sendMeasure, async (step) => {
        await this.checkIsUnchanged(decision);
        await kind.send(decision, step);
      });
    await this.request.send(send, () => this.findDecision(decision));
    return kind.toast?.(decision) ?? decisionToasts[decision.isApproved ? 'approved' : 'denied'];
  }

  /** Rejects if the task was decided or changed after the user has seen it. */
  private async checkIsUnchanged(decision: Decision<R, V>): Promise<void> {
    const { record, entered } = decision;
    const { relevantValues } = this.kind;
    const { recordToDecide } = await this.read(decision).catch((error) => {
      throw isRefusal(error) ? error : objection(undecidedMessage('failed'));
    });
    if (!recordToDecide) throw taskGoneError();
    const currentValues = relevantValues?.(recordToDecide, entered);
    const seenValues = relevantValues?.(record, entered);
    if (!isEqual(currentValues, seenValues)) throw outdatedError();
  }

  /** Loads the task to find out whether a decision was saved, after its response was lost. */
  private async findDecision(decision: Decision<R, V>): Promise<ArrivalStatus> {
    const { recordToDecide, settledRecord } = await this.read(decision).catch(
      (error): CurrentTaskRecord<R> => {
        if (taskEndOf(error) !== 'taskNoLongerValid') throw error;
        return {};
      },
    );
    if (recordToDecide) return false;
    const isSameDecision = settledRecord && this.kind.isSameDecision?.(settledRecord, decision);
    if (isSameDecision === undefined) return 'untold';
    return isSameDecision || taskGoneError();
  }
}

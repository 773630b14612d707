import { isRefusal, objection } from '@vandrel/framework/errors';
import { type ArrivalStatus, IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { observed } from '@vandrel/framework/observed';
import { isEqual } from 'es-toolkit';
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
  private readonly entry = new IdempotentRequest();

  constructor(private readonly kind: TaskKind<R, V>) {
    observed(this);
  }

  async read(asked: Pick<Decision<R, V>, 'account' | 'task'>): Promise<CurrentTaskRecord<R>> {
    return this.keep(
      await measureTaskStep('Load', this.kind.reading, (step) => this.kind.read(asked, step)),
    );
  }
  private keep(standing: CurrentTaskRecord<R>) {
    this.currentRecord = standing;
    return standing;
  }

  /**
   * Resolves with the text that confirms the decision. Rejects if the decision wasn't saved, or if
   * that isn't known.
   */
  async send(decision: Decision<R, V>): Promise<Key> {
    const { kind } = this;
    const send = () =>
      measureTaskStep('Action', kind.sending, async (step) => {
        await this.mustStillStand(decision);
        await kind.send(decision, step);
      });
    await this.entry.send(send, () => this.find(decision));
    return kind.toast?.(decision) ?? decisionToasts[decision.isApproved ? 'approved' : 'denied'];
  }

  private async mustStillStand(decision: Decision<R, V>): Promise<void> {
    const { relevantValues } = this.kind;
    const { recordToDecide } = await this.read(decision).catch((error) => {
      throw isRefusal(error) ? error : objection(undecidedMessage('failed'));
    });
    if (!recordToDecide) throw taskGoneError();
    if (!isEqual(relevantValues?.(recordToDecide), relevantValues?.(decision.record)))
      throw outdatedError();
  }

  /** Loads the task to find out whether a decision was saved, after its response was lost. */
  private async find(decision: Decision<R, V>): Promise<ArrivalStatus> {
    const { recordToDecide, settledRecord } = await this.read(decision).catch(
      (error): CurrentTaskRecord<R> => {
        if (taskEndOf(error) !== 'taskNoLongerValid') throw error;
        return {};
      },
    );
    if (recordToDecide) return false;
    const isMeant = settledRecord && this.kind.isMeant?.(settledRecord, decision);
    return isMeant === false ? taskGoneError() : (isMeant ?? 'untold');
  }
}

import { objection } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { isRefusal } from '@vandrel/framework/sent-once';
import { isEqual } from 'es-toolkit';
import { type Decision, during, endIn, gone, outdated, type Standing, type TaskKind, toasts, undecided } from './task-kind';
import type { Key } from './texts/en';

/** Decides a task once, whatever becomes of an answer. Keep it for as long as somebody may try again. */
export class DecisionOnce<R, V extends object = object> {
  /** As the task was last read. */
  standing: Standing<R> = {};
  /** The answer to a decision was lost: it may have arrived all the same. */
  private isInDoubt = false;

  constructor(private readonly kind: TaskKind<R, V>) {
    observed(this);
  }

  async read(asked: Pick<Decision<R, V>, 'account' | 'task'>): Promise<Standing<R>> {
    return this.keep(await during('Load', this.kind.reading, (step) => this.kind.read(asked, step)));
  }
  private keep(standing: Standing<R>) {
    this.standing = standing;
    return standing;
  }

  /** Resolves with what is to be said of it. Rejects where it isn’t made, as far as is known. */
  async send(decision: Decision<R, V>): Promise<Key> {
    const { kind } = this;
    const sent = during('Action', kind.sending, async (step) => {
      await this.mustStillStand(decision);
      await kind.send(decision, step);
    });
    await sent.catch((error) => this.mustHaveArrived(decision, error));
    return kind.toast?.(decision) ?? toasts[decision.isApproved ? 'approved' : 'denied'];
  }

  private async mustStillStand(decision: Decision<R, V>): Promise<void> {
    const { matter } = this.kind;
    if (!matter) return;
    const { open } = await this.read(decision).catch((error) => {
      throw isRefusal(error) ? error : objection(undecided('failed'));
    });
    if (!open) throw gone();
    if (!isEqual(matter(open), matter(decision.record))) throw outdated();
  }

  /**
   * Where an answer was lost, now or at an earlier try, the task itself tells whether the decision has arrived. Any other failure goes on.
   */
  private async mustHaveArrived(decision: Decision<R, V>, error: unknown): Promise<void> {
    const isLost = !isRefusal(error);
    const mayBeOurs = isLost || (this.isInDoubt && endIn(error) === 'taskNoLongerValid');
    this.isInDoubt ||= isLost;
    if (!mayBeOurs) throw error;
    const { open, settled } = await this.read(decision).catch((failure): Standing<R> => {
      if (endIn(failure) !== 'taskNoLongerValid') throw error;
      return {};
    });
    if (open) throw error;
    // Where nobody tells how it was settled, it was hardly somebody else just now. Later it may have been.
    const isMeant = (settled && this.kind.isMeant?.(settled, decision)) ?? isLost;
    if (!isMeant) throw isLost ? gone() : error;
  }
}

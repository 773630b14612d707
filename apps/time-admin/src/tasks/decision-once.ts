import { isRefusal, objection } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { type Found, SingleEntry } from '@vandrel/framework/sent-once';
import { isEqual } from 'es-toolkit';
import { type Decision, during, endIn, gone, outdated, type Standing, type TaskKind, toasts, undecided } from './task-kind';
import type { Key } from './texts/en';

/** Decides a task once, whatever becomes of an answer. Keep it for as long as somebody may try again. */
export class DecisionOnce<R, V extends object = object> {
  /** As the task was last read. */
  standing: Standing<R> = {};
  private readonly entry = new SingleEntry();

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
    const send = () =>
      during('Action', kind.sending, async (step) => {
        await this.mustStillStand(decision);
        await kind.send(decision, step);
      });
    await this.entry.send(send, () => this.find(decision));
    return kind.toast?.(decision) ?? toasts[decision.isApproved ? 'approved' : 'denied'];
  }

  private async mustStillStand(decision: Decision<R, V>): Promise<void> {
    const { matter } = this.kind;
    const { open } = await this.read(decision).catch((error) => {
      throw isRefusal(error) ? error : objection(undecided('failed'));
    });
    if (!open) throw gone();
    if (!isEqual(matter?.(open), matter?.(decision.record))) throw outdated();
  }

  /** The task itself tells whether a decision has arrived. */
  private async find(decision: Decision<R, V>): Promise<Found> {
    const { open, settled } = await this.read(decision).catch((error): Standing<R> => {
      if (endIn(error) !== 'taskNoLongerValid') throw error;
      return {};
    });
    if (open) return false;
    const isMeant = settled && this.kind.isMeant?.(settled, decision);
    return isMeant === false ? gone() : (isMeant ?? 'untold');
  }
}

import { UserCancellationError } from '../errors/errors';
import { type CurrentRecord, EditBase, type ToastText } from './edit-base';
import type { FieldRules } from './edited-value';

export type { EditBase, EditedField } from './edit-base';
export type { FieldRules } from './edited-value';

export interface EditFormOptions<T, R> extends FieldRules<T> {
  /** What is edited. It stays as it is: a copy is edited. */
  start: T;
  /** Reads it anew before it is saved, so that only what was edited changes: others may have changed the rest. */
  now?(): CurrentRecord<T>;
  /** That is stored already: `EditStep` sends it only once it has been changed. */
  isStored?: boolean;
  /**
   * Once at a time; a refusal shows above the fields. In a dialog it ends with `hide(answer)`. Where only changes are sent, these are
   * `edit.known.changesIn(value)`: what differs from `start` is not all, once an answer was lost.
   */
  save(value: T): R | PromiseLike<R>;
  /** For entering several, one after the other: what the form goes on with once one is saved. */
  next?(): T;
  toast?: ToastText<R>;
  /** Whose or what it is, for whoever has left before it failed. */
  about?: string;
}

/**
 * A form in a page or a dialog. `EditFields` or `EditDialog` draws it:
 *
 *     const payRate = ({ worker }: PayRateProps) => new EditForm({
 *       start: { amount: '', payType: worker.payType },
 *       save: (rate) => inject(HealthService).saveRate(worker, rate),
 *       about: nameOf(worker),
 *     });
 *
 *     const edit = useController(() => payRate(props));
 *     <EditFields edit={edit} save="health.rates.save">
 *       {() => <QelField {...edit.field('amount')} label="health.rates.amount" required error="health.rates.amountMissing" />}
 *     </EditFields>
 */
export class EditForm<T extends object, R = unknown> extends EditBase<T> {
  declare value: T;
  private isStored: boolean;

  constructor(protected override readonly options: EditFormOptions<T, R>) {
    super(options);
    this.isStored = options.isStored ?? false;
    this.begin(options.start);
  }

  async save(): Promise<void> {
    await this.submit();
  }

  protected readAnew(): CurrentRecord<T> {
    return this.options.now?.();
  }

  /** For whoever goes on only with what is stored. Why it isn't shows above the fields. */
  async store(): Promise<void> {
    if (this.isStored && !this.isUnsaved) return;
    if (!(await this.submit())) throw new UserCancellationError('It has not been saved.');
  }

  /** Whatever else is done with what it holds, such as deleting it. Resolves to whether that has worked. */
  send<A>(work: (value: T) => A | PromiseLike<A>, toast?: ToastText<A>, next?: () => T): Promise<boolean> {
    return this.exchange(work, { toast, next });
  }

  private async exchange<A>(
    work: (value: T) => A | PromiseLike<A>,
    { now, toast, next }: Pick<EditFormOptions<T, A>, 'now' | 'toast' | 'next'>,
  ): Promise<boolean> {
    if (this.isSending) return false;
    const sending = this.attempt(work, now, this.options.about).then((sent) => {
      if (sent) this.goOn(next ? next() : this.value);
      return sent;
    });
    this.sending = sending;
    const sent = await sending;
    if (sent) await this.say(toast, sent.answer);
    return sent !== undefined;
  }
  private async submit(): Promise<boolean> {
    const isSaved = await this.exchange(this.options.save, this.options);
    if (isSaved) this.isStored = !this.options.next;
    return isSaved;
  }
}

import { UserCancellationError } from '../errors/errors';
import { type CurrentRecord, EditBase, type ToastText } from './edit-base';
import type { FieldDependencies } from './edited-value';

export type { EditBase, EditedField } from './edit-base';
export type { FieldDependencies } from './edited-value';

export interface EditFormOptions<T, R> extends FieldDependencies<T> {
  /** The record to edit. The form edits a copy of it. */
  start: T;
  /**
   * Loads the current record before saving, so that only the user's changes are saved and those of
   * others aren't overwritten.
   */
  loadCurrent?(): CurrentRecord<T>;
  /** The service already has this record. `EditStep` then sends it only if it was changed. */
  isStored?: boolean;
  /**
   * Saves the record. It runs only once at a time, and a refusal is shown above the fields. In a
   * dialog, end with `hide(answer)`. To send only the changes, use `edit.knownRecord.changesIn(value)`
   * instead of comparing with `start`. After a lost response, the service may have other values
   * than `start`.
   */
  save(value: T): R | PromiseLike<R>;
  /** Returns the next record to enter after one is saved. */
  nextRecord?(): T;
  toast?: ToastText<R>;
  /**
   * The name of the person or record. The error message contains it if the user has left the form
   * before saving failed.
   */
  about?: string;
}

/**
 * A form on a page or in a dialog. `EditFields` or `EditDialog` draws it:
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
    this.startEditing(options.start);
  }

  async save(): Promise<void> {
    await this.submit();
  }

  protected loadCurrentRecord(): CurrentRecord<T> {
    return this.options.loadCurrent?.();
  }

  /**
   * Saves the record if necessary, and rejects if that fails. The form then shows why. Use it
   * before a step that needs the saved record.
   */
  async store(): Promise<void> {
    if (this.isStored && !this.isUnsaved) return;
    const isSaved = await this.submit();
    if (!isSaved) throw new UserCancellationError('It has not been saved.');
  }

  /**
   * Does something else with the record, such as deleting it. Resolves with whether it succeeded.
   */
  send<A>(
    work: (value: T) => A | PromiseLike<A>,
    { toast, nextRecord }: Pick<EditFormOptions<T, A>, 'toast' | 'nextRecord'> = {},
  ): Promise<boolean> {
    return this.sendRecord(work, { toast, nextRecord });
  }

  private async sendRecord<A>(
    work: (value: T) => A | PromiseLike<A>,
    {
      loadCurrent,
      toast,
      nextRecord,
    }: Pick<EditFormOptions<T, A>, 'loadCurrent' | 'toast' | 'nextRecord'>,
  ): Promise<boolean> {
    if (this.isSending) return false;
    const sending = this.attempt(work, loadCurrent, this.options.about).then((sent) => {
      if (sent) this.startNextRecord(nextRecord ? nextRecord() : this.value);
      return sent;
    });
    this.sending = sending;
    const sent = await sending;
    if (sent) await this.showToast(toast, sent.answer);
    return sent !== undefined;
  }
  private async submit(): Promise<boolean> {
    const isSaved = await this.sendRecord(this.options.save, this.options);
    if (isSaved) this.isStored = !this.options.nextRecord;
    return isSaved;
  }
}

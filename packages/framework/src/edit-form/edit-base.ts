import { isDay } from '@vandrel/core/day';
import {
  difference,
  intersection,
  isPlainObject,
  mapValues,
  omit,
  pick,
  pickBy,
  without,
} from 'es-toolkit';
import { get } from 'es-toolkit/compat';
import { actionBound, makeObservable, observableRef, runInAction } from 'mobx';
import { logAndSwallow, UserCancellationError, type ValidationError } from '../errors/errors';
import { FormManager } from '../forms/forms';
import { workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { dates } from '../kit/dates';
import { changedMeanwhileError, KnownRecord } from '../known-record/known-record';
import { isSame } from '../known-record/merge-edits';
import { LocaleService } from '../locale/locale';
import { ProgressService } from '../progress/progress';
import { ServerMessageService } from '../server-messages/server-messages';
import { toast } from '../toasts/toasts';
import { editedValue, type FieldDependencies, isFieldBlank } from './edited-value';
import { RecentSaves } from './recent-saves';

/** The message after saving: a translation key or a text. It may depend on the response. */
export type ToastText<R = unknown> = string | ((answer: R) => string | undefined);

/** A record as it currently is on the service. Undefined for a new record. */
export type CurrentRecord<T> = T | undefined | PromiseLike<T | undefined>;

/** The props that connect a field of the page kit, such as `QelField`, with the edited record. */
export interface EditedField<N, V> {
  name: N;
  value: V;
  onChange(value: V): void;
}

let count = 0;

/**
 * The common part of `EditForm` and `EditDrawer`. It edits a record, and sends it only once at a
 * time.
 */
export abstract class EditBase<T extends object> {
  /** The record with the user's changes. Undefined until the record is loaded. */
  value: T | undefined = undefined;
  /**
   * The id of the form and of its message area. It has a number, because a page may contain several
   * such forms.
   */
  readonly formId: string = `edit-${++count}`;
  /** The record as the service has it. For a new record, the values that the form started with. */
  knownRecord: KnownRecord<T> = new KnownRecord({} as T);
  /**
   * All the user's input since the form was opened, including values that other fields don't allow
   * at the moment. `value` is calculated from this and the stored record.
   */
  private entered: Partial<T> = {};
  /**
   * The user's input for choices that they have changed since. It comes back if they make the same
   * choice again.
   */
  private inputByChoice: Readonly<Record<string, Partial<T>>> = {};
  /** Resolves when the result of the current save is known. */
  protected sending: Promise<unknown> | undefined = undefined;
  private readonly progress = inject(ProgressService);
  private readonly recentSaves = inject(RecentSaves);

  constructor(
    protected readonly options: FieldDependencies<T> & {
      loadCurrent?(...context: any[]): CurrentRecord<T>;
    },
  ) {
    makeObservable(this, {
      value: observableRef,
      knownRecord: observableRef,
      change: actionBound,
      save: actionBound,
    });
    this.field = this.field.bind(this);
    this.isDirty = this.isDirty.bind(this);
    this.saving = this.saving.bind(this);
    this.isAsStored = this.isAsStored.bind(this);
  }

  abstract save(): Promise<void>;
  /** Loads the current record from the service. */
  protected abstract loadCurrentRecord(): CurrentRecord<T>;

  /**
   * Called when the form is drawn. The user may open a record again that is still being saved. This
   * waits for that save, and then shows the saved values, so that both saves can't overtake each
   * other.
   */
  waitForRecentSave(): void {
    const { value } = this;
    const saved = value && this.recentSaves.whenSaved(value);
    if (!saved || this.isSending) return;
    const reading = saved.then(() => this.mergeWithCurrent(value, this.loadCurrentRecord()));
    this.progress.saving
      .registerActivity(this.formId, reading)
      .catch(logAndSwallow('It is read again before it is saved.'));
  }

  /**
   * Returns the running save if there are unsaved changes. Code that asks about unsaved changes
   * waits for it, because after a successful save there is nothing to ask.
   */
  saving(): Promise<unknown> | undefined {
    return this.isDirty() ? this.sending : undefined;
  }

  get isSending(): boolean {
    return this.progress.saving.isActive(this.formId);
  }

  /** Returns the props for a field: `<QelField {...edit.field('phone')} label={…} />`. */
  field<N extends keyof T & string>(name: N): EditedField<N, T[N]> {
    return {
      name,
      value: this.value![name],
      onChange: (value) => this.change({ [name]: value } as unknown as Partial<T>),
    };
  }

  /**
   * Returns the props for a `QelCheck` that stands for one item of a list: `<QelCheck
   * {...edit.member('days', day)} label={…} />`. A stored item that is unticked and ticked again
   * keeps its position.
   */
  member<N extends keyof T & string>(
    name: N,
    item: T[N] extends readonly (infer M)[] ? M : never,
  ): EditedField<string, boolean> {
    const listOf = (record: T) => record[name] as readonly unknown[];
    const onChange = (isTicked: boolean) => {
      const stored = listOf(this.knownRecord.latest);
      const others = without(listOf(this.value!), item);
      const ticked = isTicked ? [...others, item] : others;
      const inStoredOrder = [...intersection(stored, ticked), ...difference(ticked, stored)];
      this.change({ [name]: inStoredOrder } as unknown as Partial<T>);
    };
    return { name: `${item}`, value: listOf(this.value!).includes(item), onChange };
  }

  /**
   * Changes one or more fields. Use it to change several at once, or for values without a field of
   * the page kit.
   */
  change(fields: Partial<T>): void {
    for (const name of Object.keys(fields) as (keyof T)[]) this.changeChoice(name, fields[name]);
    this.entered = { ...this.entered, ...fields };
    this.value = editedValue(this.knownRecord.latest, this.entered, fields, this.options);
    inject(FormManager).setChanged(this.formId);
  }
  /**
   * Changes the input for the fields that depend on a choice, see `perChoice`. Does nothing for
   * other fields.
   */
  private changeChoice(name: keyof T, choice: unknown): void {
    const { entered, inputByChoice, knownRecord, value } = this;
    if (!value || choice === value[name]) return;
    const initialFields = this.options.perChoice?.({ ...value, [name]: choice })[name];
    if (!initialFields) return;
    const fieldNames = Object.keys(initialFields) as (keyof T)[];
    const keyOf = (one: unknown) => `${String(name)} ${one}`;
    this.inputByChoice = { ...inputByChoice, [keyOf(value[name])]: pick(entered, fieldNames) };
    const isStoredChoice = choice === knownRecord.latest[name];
    this.entered = {
      ...omit(entered, fieldNames),
      ...(isStoredChoice ? {} : initialFields),
      ...inputByChoice[keyOf(choice)],
    } as Partial<T>;
  }
  /** Removes the user's input from these fields. They show the stored or proposed values again. */
  clearInputOf(...names: readonly (keyof T)[]): void {
    this.entered = omit(this.entered, names) as Partial<T>;
    this.change({});
  }

  /** Returns whether the user has entered something in this field since the form was opened. */
  isEntered(name: keyof T & string): boolean {
    return !isFieldBlank(this.entered[name]);
  }

  /**
   * Returns whether a field, such as "phone" or "address.city", still has the value from the
   * service. Always false without `loadCurrent`, because the record may be new.
   */
  isAsStored(name: string): boolean {
    const shown = get(this.value, name);
    return (
      this.options.loadCurrent !== undefined &&
      shown !== undefined &&
      shown === get(this.knownRecord.latest, name)
    );
  }

  /**
   * Returns whether the record differs from the opened or last saved one. Changes that the user has
   * undone don't count.
   */
  isDirty(): boolean {
    const { value, knownRecord } = this;
    return Object.entries(value ?? {}).some(
      ([name, now]) => !isSame(now, knownRecord.latest[name as keyof T]),
    );
  }

  /**
   * True if there is something to save. After a lost response this includes changes that the user
   * has undone, because the service may have stored them.
   */
  get isUnsaved(): boolean {
    return this.isDirty() || this.knownRecord.isInDoubt;
  }

  protected startEditing(value: T): void {
    this.entered = {};
    if (value !== this.value) this.inputByChoice = {};
    const choices = this.options.perChoice?.(value) ?? {};
    const namesByChoice = mapValues(choices, (fields) => Object.keys(fields!));
    runInAction(() => {
      this.value = { ...value };
      this.knownRecord = new KnownRecord(value, namesByChoice);
    });
  }

  /**
   * Runs `work`, but only once at a time. If it fails, the error is shown above the fields, or as a
   * page message if the user has left the form. The result is undefined then.
   */
  protected async attempt<R>(
    work: (value: T) => R | PromiseLike<R>,
    loadCurrent?: () => CurrentRecord<T>,
    about?: string,
  ): Promise<{ answer: R } | undefined> {
    const { value, formId, knownRecord } = this;
    if (!value || this.isSending) return undefined;
    const company = workingCompany();
    inject(ServerMessageService).getRegisteredClearMessagesHandler(formId)?.();
    const send = async () => {
      const sent = loadCurrent ? await this.mergeWithCurrent(value, loadCurrent()) : value;
      return knownRecord.send(sent, () => work(sent));
    };
    try {
      const sending = this.recentSaves.sendInTurn(formId, knownRecord, send);
      return { answer: await this.progress.saving.registerActivity(formId, sending) };
    } catch (error) {
      if (error instanceof UserCancellationError) return undefined;
      // If the user works for another company by now, the message names the former one.
      const isLeft = company?.caid !== workingCompany()?.caid;
      this.showError(error, about ?? (isLeft ? company?.displayName : undefined));
      return undefined;
    }
  }

  /** Shows messages about a field next to that field, and all others above the fields. */
  private showError(error: unknown, about?: string) {
    const { messageGroup } = error as ValidationError;
    const messages = messageGroup?.messages ?? [];
    const others = inject(FormManager).refuse(this.formId, messages);
    if (others.length === messages.length)
      inject(ServerMessageService).reportFailure(this.formId, error, about);
    else if (others.length > 0)
      inject(ServerMessageService).areas.show(this.formId, { ...messageGroup, messages: others });
  }

  /**
   * Returns the record to save, including what others have changed since it was opened. The form
   * shows their changes. If they have changed the same fields as the user, this throws instead, and
   * the user may save again.
   */
  private async mergeWithCurrent(edited: T, reading: CurrentRecord<T>): Promise<T> {
    const { knownRecord } = this;
    const now = await reading;
    if (!now) return edited;
    // The user may have continued typing. Fields that they have changed back get the values that
    // others have saved.
    const shown = knownRecord.joined(now, this.value!).value;
    const entered = knownRecord.joined(now, { ...knownRecord.latest, ...this.entered }).value;
    this.entered = pickBy(
      entered,
      (field, name) => name in this.entered || !isSame(field, now[name as keyof T]),
    ) as Partial<T>;
    const { value, isDisputed, theirs } = knownRecord.catchUp(now, edited);
    this.value = shown;
    if (isDisputed) {
      this.showTheirs(theirs);
      throw changedMeanwhileError();
    }
    return value;
  }

  /**
   * Shows the value that others have saved next to each field that the user has changed as well.
   * Otherwise the user would overwrite it without seeing it.
   */
  showTheirs(theirs: Partial<T>, ours: Partial<T> | undefined = this.value): void {
    const forms = inject(FormManager);
    const { text } = inject(LocaleService);
    for (const [name, value] of Object.entries(theirs)) {
      const own = ours?.[name as keyof T];
      // An object may have a field for each of its members.
      if (isPlainObject(value) && isPlainObject(own))
        this.showTheirs(
          pickBy(value, (member, key) => !isSame(member, own[key])),
          own,
        );
      const words = forms.displayTextFor(this.formId, name, value, own);
      const shown = words && isDay(words) ? dates.day(words) : words;
      const note = shown ? text('qel.core.edit.theirs', [shown]) : text('qel.core.edit.theirsToo');
      forms.note(this.formId, name, note);
    }
  }

  /**
   * Continues with the next record, or with the one that was just saved. All input for the previous
   * record is removed.
   */
  protected startNextRecord(value: T): void {
    const forms = inject(FormManager);
    this.startEditing(value);
    forms.setPristine(this.formId);
    forms.setUntouched(this.formId);
  }

  protected async showToast<R>(message: ToastText<R> | undefined, answer: R): Promise<void> {
    const text = typeof message === 'function' ? message(answer) : message;
    if (text) await toast(text);
  }
}

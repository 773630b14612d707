import { isDay } from '@vandrel/core/day';
import { difference, intersection, isPlainObject, mapValues, omit, pick, pickBy, without } from 'es-toolkit';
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
import { editedValue, type FieldRules, isEmpty } from './edited-value';
import { RecentSaves } from './recent-saves';

/** What to say once it is done: a key or a ready text, which may depend on what the service has answered. */
export type ToastText<R = unknown> = string | ((answer: R) => string | undefined);

/** A record as it is by now; none for a new one. */
export type CurrentRecord<T> = T | undefined | PromiseLike<T | undefined>;

/** What a field or another control of the page kit is given of the edited record. */
export interface EditedField<N, V> {
  name: N;
  value: V;
  onChange(value: V): void;
}

let count = 0;

/** What `EditForm` and `EditDrawer` have in common: a record that is edited, and sent once at a time. */
export abstract class EditBase<T extends object> {
  /** As it has been edited so far; none until there is something to edit. */
  value: T | undefined = undefined;
  /** The id of the form and of its messages. Several of a kind may be on the page. */
  readonly formId: string = `edit-${++count}`;
  /** What the service has of it; for a new one, what the form began with. */
  known: KnownRecord<T> = new KnownRecord({} as T);
  /** What somebody has typed or chosen since it began, also where it is ruled out by now. `value` follows from it and from what is stored. */
  private entered: Partial<T> = {};
  /** The same for each choice that they have turned from. */
  private left: Readonly<Record<string, Partial<T>>> = {};
  /** Settles once the form knows what has become of what was sent. */
  protected sending: Promise<unknown> | undefined = undefined;
  private readonly progress = inject(ProgressService);
  private readonly recentSaves = inject(RecentSaves);

  constructor(protected readonly options: FieldRules<T> & { now?(...context: any[]): CurrentRecord<T> }) {
    makeObservable(this, { value: observableRef, known: observableRef, change: actionBound, save: actionBound });
    this.field = this.field.bind(this);
    this.isDirty = this.isDirty.bind(this);
    this.saving = this.saving.bind(this);
    this.isAsStored = this.isAsStored.bind(this);
  }

  abstract save(): Promise<void>;
  /** As the service has it by now. */
  protected abstract readAnew(): CurrentRecord<T>;

  /** Once it is drawn. Whoever opens again what they have just saved goes on with that, and never overtakes it. */
  catchUp(): void {
    const { value } = this;
    const arrival = value && this.recentSaves.arrivalOver(value);
    if (!arrival || this.isSending) return;
    const reading = arrival.then(() => this.upToDate(value, this.readAnew()));
    this.progress.saving.registerActivity(this.formId, reading).catch(logAndSwallow('It is read again before it is saved.'));
  }

  /** For whoever wants to leave meanwhile: once it is saved, there is nothing to ask. */
  saving(): Promise<unknown> | undefined {
    return this.isDirty() ? this.sending : undefined;
  }

  get isSending(): boolean {
    return this.progress.saving.isActive(this.formId);
  }

  /** For a field of the page kit: `<QelField {...edit.field('phone')} label={…} />`. */
  field<N extends keyof T & string>(name: N): EditedField<N, T[N]> {
    return { name, value: this.value![name], onChange: (value) => this.change({ [name]: value } as unknown as Partial<T>) };
  }

  /** For a `QelCheck` that stands for one of a list: `<QelCheck {...edit.member('days', day)} label={…} />`. Ticked again, it is where it was. */
  member<N extends keyof T & string>(name: N, one: T[N] extends readonly (infer M)[] ? M : never): EditedField<string, boolean> {
    const listOf = (record: T) => record[name] as readonly unknown[];
    const onChange = (isIn: boolean) => {
      const stored = listOf(this.known.latest);
      const others = without(listOf(this.value!), one);
      const chosen = isIn ? [...others, one] : others;
      this.change({ [name]: [...intersection(stored, chosen), ...difference(chosen, stored)] } as unknown as Partial<T>);
    };
    return { name: `${one}`, value: listOf(this.value!).includes(one), onChange };
  }

  /** For several at once, and for what is no field of the page kit. */
  change(fields: Partial<T>): void {
    for (const name of Object.keys(fields) as (keyof T)[]) this.turn(name, fields[name]);
    this.entered = { ...this.entered, ...fields };
    this.value = editedValue(this.known.latest, this.entered, fields, this.options);
    inject(FormManager).setChanged(this.formId);
  }
  /** From one choice to another, with what that has of its own. */
  private turn(name: keyof T, choice: unknown): void {
    const { entered, left, known, value } = this;
    const begun = value && choice !== value[name] && this.options.perChoice?.({ ...value, [name]: choice })[name];
    if (!begun) return;
    const names = Object.keys(begun) as (keyof T)[];
    const keyOf = (one: unknown) => `${String(name)} ${one}`;
    this.left = { ...left, [keyOf(value[name])]: pick(entered, names) };
    this.entered = { ...omit(entered, names), ...(choice !== known.latest[name] && begun), ...left[keyOf(choice)] } as Partial<T>;
  }
  /** As if nobody had entered anything there: what is stored or proposed is back. */
  leaveOpen(...names: readonly (keyof T)[]): void {
    this.entered = omit(this.entered, names) as Partial<T>;
    this.change({});
  }

  /** Somebody has typed or chosen it since this began. */
  isEntered(name: keyof T & string): boolean {
    return !isEmpty(this.entered[name]);
  }

  /** What a field holds, such as "phone" or "address.city", is as the service has it. What is never read anew may be new. */
  isAsStored(name: string): boolean {
    const shown = get(this.value, name);
    return this.options.now !== undefined && shown !== undefined && shown === get(this.known.latest, name);
  }

  /** Whether it is other than when it was opened or saved: what was changed back is no work to lose. */
  isDirty(): boolean {
    const { value, known } = this;
    return Object.entries(value ?? {}).some(([name, now]) => !isSame(now, known.latest[name as keyof T]));
  }

  /** There is something to save: also what was changed back, once an answer was lost. */
  get isUnsaved(): boolean {
    return this.isDirty() || this.known.isInDoubt;
  }

  protected begin(value: T): void {
    this.entered = {};
    if (value !== this.value) this.left = {};
    const together = mapValues(this.options.perChoice?.(value) ?? {}, (own) => Object.keys(own!));
    runInAction(() => {
      this.value = { ...value };
      this.known = new KnownRecord(value, together);
    });
  }

  /** Once at a time. Whatever goes wrong shows above the fields, or where the user has gone meanwhile; then there is no answer. */
  protected async attempt<R>(
    work: (value: T) => R | PromiseLike<R>,
    now?: () => CurrentRecord<T>,
    about?: string,
  ): Promise<{ answer: R } | undefined> {
    const { value, formId, known } = this;
    if (!value || this.isSending) return undefined;
    const company = workingCompany();
    inject(ServerMessageService).getRegisteredClearMessagesHandler(formId)?.();
    const send = async () => {
      const sent = now ? await this.upToDate(value, now()) : value;
      return known.send(sent, () => work(sent));
    };
    try {
      return { answer: await this.progress.saving.registerActivity(formId, this.recentSaves.inTurn(formId, known, send)) };
    } catch (error) {
      if (error instanceof UserCancellationError) return undefined;
      // Whoever has turned to another company reads of which one it was.
      const isLeft = company?.caid !== workingCompany()?.caid;
      this.tell(error, about ?? (isLeft ? company?.displayName : undefined));
      return undefined;
    }
  }

  /** What is about one field stands beside it, all else above them. */
  private tell(error: unknown, about?: string) {
    const { messageGroup } = error as ValidationError;
    const messages = messageGroup?.messages ?? [];
    const others = inject(FormManager).refuse(this.formId, messages);
    if (others.length === messages.length) inject(ServerMessageService).tellFailure(this.formId, error, about);
    else if (others.length > 0) inject(ServerMessageService).areas.show(this.formId, { ...messageGroup, messages: others });
  }

  /**
   * What is to be saved, with what others have changed since it was opened: that stays, and shows. Where they have changed the same, the
   * user is told instead, and may save again.
   */
  private async upToDate(edited: T, reading: CurrentRecord<T>): Promise<T> {
    const { known } = this;
    const now = await reading;
    if (!now) return edited;
    // Somebody may have typed on. What they have entered and changed back is as others have it.
    const shown = known.joined(now, this.value!).value;
    const entered = known.joined(now, { ...known.latest, ...this.entered }).value;
    this.entered = pickBy(entered, (field, name) => name in this.entered || !isSame(field, now[name as keyof T])) as Partial<T>;
    const { value, isDisputed, theirs } = known.catchUp(now, edited);
    this.value = shown;
    if (isDisputed) {
      this.showTheirs(theirs);
      throw changedMeanwhileError();
    }
    return value;
  }

  /** Beside each field that others have changed, too, stands what they have made of it: saved again, it would be gone unseen. */
  showTheirs(theirs: Partial<T>, ours: Partial<T> | undefined = this.value): void {
    const forms = inject(FormManager);
    const { text } = inject(LocaleService);
    for (const [name, value] of Object.entries(theirs)) {
      const own = ours?.[name as keyof T];
      // What belongs together may have a field for each of its members.
      if (isPlainObject(value) && isPlainObject(own))
        this.showTheirs(
          pickBy(value, (member, key) => !isSame(member, own[key])),
          own,
        );
      const words = forms.wordsFor(this.formId, name, value, own);
      const shown = words && isDay(words) ? dates.day(words) : words;
      forms.note(this.formId, name, shown ? text('qel.core.edit.theirs', [shown]) : text('qel.core.edit.theirsToo'));
    }
  }

  /** With the next record, or with the one that is saved. Nothing of the former one stays. */
  protected goOn(value: T): void {
    const forms = inject(FormManager);
    this.begin(value);
    forms.setPristine(this.formId);
    forms.setUntouched(this.formId);
  }

  protected async say<R>(said: ToastText<R> | undefined, answer: R): Promise<void> {
    const text = typeof said === 'function' ? said(answer) : said;
    if (text) await toast(text);
  }
}

import { makeAutoObservable } from 'mobx';
import { DrawerBase, type DrawerOptions } from '../drawer-base/drawer-base';
import type { DrawerContext, DrawerId } from '../drawers/drawers';
import { logAndSwallow, UserCancellationError } from '../errors/errors';
import { FormManager } from '../forms/forms';
import type { GlobalState } from '../global-state/types';
import { inject } from '../injector/injector';
import type { Place } from '../place/place';
import { ProgressService } from '../progress/progress';
import { M3Service } from '../server-messages/server-messages';
import { ToastFactory } from '../toasts/toasts';

export interface EditOptions<T, C> extends Omit<DrawerOptions, 'forms' | 'isSaving'> {
  /** What is edited, out of the context that the drawer was opened with. It stays as it is: a copy is edited. */
  open(context: C): T | PromiseLike<T>;
  /** A refusal shows in the drawer. What this answers is handed to the drawer below. */
  save(value: T, context: C): unknown;
  /** For entering several, one after the other: what the drawer goes on with once one is saved. Without it, it closes. */
  next?(context: C): T;
  /** What to say once it is saved: a key or a ready text. */
  toast?: string;
  /** "Cancel" asks nothing: what is lost is quickly chosen again. */
  isQuick?: boolean;
}

/** What a field of the page kit is given of the edited record. */
export interface EditedField<N, V> {
  name: N;
  value: V;
  onChange(value: V): void;
}

let count = 0;

/**
 * A drawer that edits one record and saves it. `EditFrame` draws it:
 *
 *     const contact = () => new EditDrawer({
 *       open: ({ contact }: { contact: Contact }) => contact,
 *       save: (contact) => inject(PeopleService).save(contact),
 *       toast: 'people.saved',
 *     });
 *
 *     const edit = useController(contact);
 *     <EditFrame edit={edit} title={text('people.contact')}>
 *       {() => <QelField {...edit.field('phone')} label={text('people.phone')} required error={text('people.phoneMissing')} />}
 *     </EditFrame>
 */
export class EditDrawer<T extends object, C = any> {
  /** As it has been edited so far; none until it has been opened. */
  value: T | undefined = undefined;
  /** What the drawer was opened with. */
  context: C | undefined = undefined;
  /** Of the form and of its messages. Two drawers of a kind may be open at once. */
  readonly form = `edit-${++count}`;
  private readonly drawer: DrawerBase<C>;
  private isAsking = false;
  /** What was sent has arrived, and cannot be sent again. */
  private outcome: { answer: unknown } | undefined = undefined;

  constructor(
    private readonly options: EditOptions<T, C>,
    private readonly progress = inject(ProgressService),
  ) {
    this.drawer = new DrawerBase<C>({ ...options, forms: this.form, isSaving: () => this.isSending });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: this.init, resume: this.resume });
  }

  get isSending(): boolean {
    return this.progress.saving.isActive(this.form);
  }

  /** For a field of the page kit: `<QelField {...edit.field('phone')} label={…} />`. */
  field<N extends keyof T & string>(name: N): EditedField<N, T[N]> {
    return { name, value: this.value![name], onChange: (value) => this.take({ [name]: value } as unknown as Partial<T>) };
  }

  /** For what is not changed in a field: of that the form would not know. */
  change(fields: Partial<T>): void {
    this.take(fields);
    inject(FormManager).setDirty(this.form);
  }

  /** Lays another drawer over this one, and takes over the fields that it hands back. */
  ask<const I extends DrawerId>(id: I, context?: DrawerContext<I>): void {
    if (this.isSending || this.outcome) return;
    this.isAsking = true;
    void this.drawer.open(id, context);
  }

  save(): Promise<void> {
    return this.send(this.options.save, this.options.toast, this.options.next);
  }

  /** Whatever else is done with the record, such as deleting it. Like `save`, it closes the drawer, or shows why it has failed. */
  async send(work: (value: T, context: C) => unknown, toast?: string, next?: (context: C) => T): Promise<void> {
    if (!this.value || this.isSending || this.outcome) return;
    inject(M3Service).getRegisteredClearMessagesHandler(this.form)?.();
    const run = async (value: T) => work(value, this.context!);
    try {
      const answer = await this.progress.saving.registerActivity(this.form, run(this.value));
      if (next) this.goOn(next(this.context!));
      else this.finish(answer);
    } catch (error) {
      if (!(error instanceof UserCancellationError)) inject(M3Service).tellFailure(this.form, error);
      return;
    }
    if (!next) await this.leave();
    if (toast) await inject(ToastFactory).showSimpleToast(toast);
  }

  async cancel(): Promise<void> {
    if (this.options.isQuick) this.drawer.setPristine();
    await this.drawer.goBack(undefined, 'cancel').catch(logAndSwallow('The user stays.'));
  }

  private init(): unknown {
    this.context = this.drawer.context ?? ({} as C);
    const opened = this.options.open(this.context);
    // At once where it can be: else the drawer would blink.
    if (!('then' in opened)) return this.take(opened);
    return opened.then(this.take);
  }

  /** The drawer over this one has gone. */
  private resume(_state: GlobalState, answer: Partial<T> | undefined) {
    if (this.outcome) void this.leave();
    else if (this.isAsking && answer) this.change(answer);
    this.isAsking = false;
  }

  private take(fields: Partial<T>) {
    this.value = { ...this.value, ...fields } as T;
  }

  private goOn(value: T) {
    // Nothing of the former one stays.
    this.value = { ...value };
    this.drawer.setPristine();
    inject(FormManager).setUntouched(this.form);
  }

  private finish(answer: unknown) {
    this.outcome = { answer };
    this.drawer.setPristine();
  }

  /** While another drawer covers this one, nothing happens: it goes once it would show again. */
  private leave() {
    return this.drawer.goBack(this.outcome?.answer, 'saved').catch(logAndSwallow('The drawer had gone already.'));
  }
}

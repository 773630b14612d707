import { actionBound, makeObservable, observableRef } from 'mobx';
import { DrawerBase, type DrawerOptions } from '../drawer-base/drawer-base';
import type { DrawerContext, DrawerId } from '../drawers/drawers';
import { type CurrentRecord, EditBase, type ToastText } from '../edit-form/edit-base';
import type { FieldDependencies } from '../edit-form/edited-value';
import { logAndSwallow } from '../errors/errors';
import type { ClientSelectionItem, GlobalState } from '../global-state/types';
import type { Place } from '../place/place';

export interface EditDrawerOptions<T, C>
  extends Omit<DrawerOptions<C>, 'forms' | 'isSaving'>,
    FieldDependencies<T> {
  /**
   * Returns the record to edit, from the context that the drawer was opened with. The drawer edits
   * a copy of it.
   */
  open(context: C): T | PromiseLike<T>;
  /**
   * Loads the current record before saving, so that only the user's changes are saved and those of
   * others aren't overwritten. Leave it out if saving only adds something. It is needed if saving
   * replaces a record, even one that the user enters as new.
   */
  loadCurrent?(context: C): CurrentRecord<T>;
  /**
   * Saves the record. If the service refuses, the drawer shows why. To send only the changes, use
   * `edit.knownRecord.changesIn(value)` instead of comparing with the context. After a lost response, the
   * service may have other values than the context.
   */
  save(value: T, context: C): unknown;
  /**
   * Passes the result of `save` to the drawer below. Otherwise that drawer gets nothing, and keeps
   * its data.
   */
  returnsResult?: boolean;
  /**
   * Returns the next record to enter after one is saved. If it returns nothing, the drawer closes.
   */
  nextRecord?(context: C): T | undefined;
  toast?: ToastText<any>;
  /** The user can cancel without a question, because the input is quickly entered again. */
  skipsLeaveQuestion?: boolean;
}

/**
 * A drawer that edits one record and saves it. `EditDrawerFrame` draws it:
 *
 *     const contact = () => new EditDrawer({
 *       open: ({ contact }: { contact: Contact }) => contact,
 *       save: (contact) => inject(PeopleService).save(contact),
 *       toast: 'people.saved',
 *     });
 *
 *     const edit = useController(contact);
 *     <EditDrawerFrame edit={edit} title={text('people.contact')}>
 *       {() => <QelField {...edit.field('phone')} label={text('people.phone')} required error={text('people.phoneMissing')} />}
 *     </EditDrawerFrame>
 */
export class EditDrawer<T extends object, C = any> extends EditBase<T> {
  context: C | undefined = undefined;
  /** The company for which the drawer was opened. */
  company!: ClientSelectionItem;
  private readonly drawer: DrawerBase<C>;
  /** Called with the result of the drawer that `openDrawer` has opened. */
  private resolveOpenedDrawer: ((answer: any) => void) | undefined = undefined;
  /** Set when the record is saved. It can't be sent again then. */
  private outcome: { answer: unknown } | undefined = undefined;

  constructor(protected override readonly options: EditDrawerOptions<T, C>) {
    super(options);
    this.drawer = new DrawerBase<C>({
      ...options,
      forms: this.formId,
      isSaving: () => this.isSending,
    });
    makeObservable<this, 'init' | 'resume'>(this, {
      context: observableRef,
      connect: actionBound,
      init: actionBound,
      resume: actionBound,
      openDrawer: actionBound,
      send: actionBound,
      cancel: actionBound,
    });
  }

  connect({ id, company }: Place) {
    this.company = company!;
    void this.drawer.register(this, {
      id,
      init: this.init,
      resume: this.resume,
      unload: () => this.resolveOpenedDrawer?.(undefined),
    });
  }

  /**
   * Opens another drawer above this one, and takes over the fields that it returns. `save` can call
   * this, too, before it continues. Then only `save` gets the result, which is undefined if the
   * user has changed their mind.
   *
   *     if (!(await edit.openDrawer('policy.replace', { policy }))) throw new UserCancellationError();
   */
  openDrawer<const I extends DrawerId>(id: I, context?: DrawerContext<I>): Promise<any> {
    if (this.outcome) return Promise.resolve();
    return new Promise((resolve, reject) => {
      this.resolveOpenedDrawer = resolve;
      this.drawer.open(id, context).catch(reject);
    });
  }

  save(): Promise<void> {
    return this.sendRecord(this.options.save, this.options);
  }

  protected loadCurrentRecord(): CurrentRecord<T> {
    return this.options.loadCurrent?.(this.context!);
  }

  /**
   * Does something else with the record, such as deleting it. Like `save`, it closes the drawer, or
   * shows why it failed. The user's input is lost, unless `work` saves it.
   */
  send<R>(
    work: (value: T, context: C) => R | PromiseLike<R>,
    {
      toast,
      nextRecord,
    }: { toast?: ToastText<R> | undefined; nextRecord?(context: C): T | undefined } = {},
  ): Promise<void> {
    return this.sendRecord(work, { toast, nextRecord });
  }

  private async sendRecord<R>(
    work: (value: T, context: C) => R | PromiseLike<R>,
    {
      loadCurrent,
      toast,
      nextRecord,
    }: Pick<EditDrawerOptions<T, C>, 'loadCurrent' | 'toast' | 'nextRecord'>,
  ): Promise<void> {
    if (this.outcome || this.isSending) return;
    const reading = loadCurrent && (() => loadCurrent(this.context!));
    const sending = this.attempt((value) => work(value, this.context!), reading).then((sent) => {
      if (!sent) return undefined;
      const next = nextRecord?.(this.context!);
      if (next) this.startNextRecord(next);
      else {
        this.outcome = { answer: this.options.returnsResult ? sent.answer : undefined };
        this.drawer.setPristine();
      }
      return sent;
    });
    this.sending = sending;
    const sent = await sending;
    if (!sent) return;
    if (this.outcome) await this.leave();
    await this.showToast(toast, sent.answer);
  }

  /** While the user chooses something in another drawer, nothing has been sent yet. */
  override saving(): Promise<unknown> | undefined {
    return this.resolveOpenedDrawer ? undefined : super.saving();
  }

  async cancel(): Promise<void> {
    if (this.options.skipsLeaveQuestion) this.drawer.setPristine();
    await this.drawer.goBack(undefined, 'cancel').catch(logAndSwallow('The user stays.'));
  }

  private init(): unknown {
    this.context = this.drawer.context ?? ({} as C);
    const opened = this.options.open(this.context);
    // Set at once if possible. Otherwise the drawer would flicker.
    if (!('then' in opened)) return this.startEditing(opened);
    return opened.then((value) => this.startEditing(value));
  }

  private resume(_state: GlobalState, answer: any) {
    const { resolveOpenedDrawer } = this;
    this.resolveOpenedDrawer = undefined;
    if (this.outcome) void this.leave();
    else if (resolveOpenedDrawer && answer && !this.isSending) this.change(answer);
    resolveOpenedDrawer?.(answer);
  }

  /**
   * Closes the drawer. If another drawer covers it, it closes when it would become visible again.
   */
  private leave() {
    return this.drawer
      .goBack(this.outcome?.answer, 'saved')
      .catch(logAndSwallow('The drawer had gone already.'));
  }
}

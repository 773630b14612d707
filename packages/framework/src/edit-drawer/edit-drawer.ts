import { actionBound, makeObservable, observableRef } from 'mobx';
import { DrawerBase, type DrawerOptions } from '../drawer-base/drawer-base';
import type { DrawerContext, DrawerId } from '../drawers/drawers';
import { type CurrentRecord, EditBase, type ToastText } from '../edit-form/edit-base';
import type { FieldRules } from '../edit-form/edited-value';
import { logAndSwallow } from '../errors/errors';
import type { ClientSelectionItem, GlobalState } from '../global-state/types';
import type { Place } from '../place/place';

export interface EditDrawerOptions<T, C> extends Omit<DrawerOptions<C>, 'forms' | 'isSaving'>, FieldRules<T> {
  /** What is edited, out of the context that the drawer was opened with. It stays as it is: a copy is edited. */
  open(context: C): T | PromiseLike<T>;
  /**
   * Reads it anew before it is saved, so that only what was edited changes: others may have changed the rest. Nothing where saving only adds
   * something: what takes another one’s place is read, also where it is new to whoever enters it.
   */
  now?(context: C): CurrentRecord<T>;
  /**
   * A refusal shows in the drawer. Where only changes are sent, these are `edit.known.changesIn(value)`: what differs from the context is not
   * all, once an answer was lost.
   */
  save(value: T, context: C): unknown;
  /** What saving answers is for the drawer below: else that keeps what it knows. */
  handsBack?: boolean;
  /** For entering several, one after the other: what the drawer goes on with once one is saved. With nothing, it closes. */
  next?(context: C): T | undefined;
  toast?: ToastText<any>;
  /** "Cancel" asks nothing: what is lost is quickly chosen again. */
  isQuick?: boolean;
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
  /** What the drawer was opened with. */
  context: C | undefined = undefined;
  /** The one that it was opened for. */
  company!: ClientSelectionItem;
  private readonly drawer: DrawerBase<C>;
  /** Waits for what the drawer over this one hands back. */
  private hear: ((answer: any) => void) | undefined = undefined;
  /** What was sent has arrived, and cannot be sent again. */
  private outcome: { answer: unknown } | undefined = undefined;

  constructor(protected override readonly options: EditDrawerOptions<T, C>) {
    super(options);
    this.drawer = new DrawerBase<C>({ ...options, forms: this.formId, isSaving: () => this.isSending });
    makeObservable<this, 'init' | 'resume'>(this, {
      context: observableRef,
      connect: actionBound,
      init: actionBound,
      resume: actionBound,
      ask: actionBound,
      send: actionBound,
      cancel: actionBound,
    });
  }

  connect({ id, company }: Place) {
    this.company = company!;
    void this.drawer.register(this, { id, init: this.init, resume: this.resume, unload: () => this.hear?.(undefined) });
  }

  /**
   * Lays another drawer over this one, and takes over the fields that it hands back. `save` may ask, too, before it goes on: then the
   * answer is only for that, and there is none when the user has changed their mind.
   *
   *     if (!(await edit.ask('policy.replace', { policy }))) throw new UserCancellationError();
   */
  ask<const I extends DrawerId>(id: I, context?: DrawerContext<I>): Promise<any> {
    if (this.outcome) return Promise.resolve();
    return new Promise((resolve, reject) => {
      this.hear = resolve;
      this.drawer.open(id, context).catch(reject);
    });
  }

  save(): Promise<void> {
    return this.exchange(this.options.save, this.options);
  }

  protected readAnew(): CurrentRecord<T> {
    return this.options.now?.(this.context!);
  }

  /**
   * Whatever else is done with the record, such as deleting it. Like `save`, it closes the drawer, or shows why it has failed; what was
   * typed is gone then, unless `work` saves it.
   */
  send<R>(work: (value: T, context: C) => R | PromiseLike<R>, toast?: ToastText<R>, next?: (context: C) => T | undefined): Promise<void> {
    return this.exchange(work, { toast, next });
  }

  private async exchange<R>(
    work: (value: T, context: C) => R | PromiseLike<R>,
    { now, toast, next }: Pick<EditDrawerOptions<T, C>, 'now' | 'toast' | 'next'>,
  ): Promise<void> {
    if (this.outcome || this.isSending) return;
    const reading = now && (() => now(this.context!));
    const sending = this.attempt((value) => work(value, this.context!), reading).then((sent) => {
      const following = sent && next?.(this.context!);
      if (following) this.goOn(following);
      else if (sent) {
        this.outcome = { answer: this.options.handsBack ? sent.answer : undefined };
        this.drawer.setPristine();
      }
      return sent;
    });
    this.sending = sending;
    const sent = await sending;
    if (!sent) return;
    if (this.outcome) await this.leave();
    await this.say(toast, sent.answer);
  }

  /** While another drawer is asked for something, nothing is on its way yet. */
  override saving(): Promise<unknown> | undefined {
    return this.hear ? undefined : super.saving();
  }

  async cancel(): Promise<void> {
    if (this.options.isQuick) this.drawer.setPristine();
    await this.drawer.goBack(undefined, 'cancel').catch(logAndSwallow('The user stays.'));
  }

  private init(): unknown {
    this.context = this.drawer.context ?? ({} as C);
    const opened = this.options.open(this.context);
    // At once where it can be: else the drawer would blink.
    if (!('then' in opened)) return this.begin(opened);
    return opened.then((value) => this.begin(value));
  }

  /** The drawer over this one has gone. */
  private resume(_state: GlobalState, answer: any) {
    const { hear } = this;
    this.hear = undefined;
    if (this.outcome) void this.leave();
    else if (hear && answer && !this.isSending) this.change(answer);
    hear?.(answer);
  }

  /** While another drawer covers this one, nothing happens: it goes once it would show again. */
  private leave() {
    return this.drawer.goBack(this.outcome?.answer, 'saved').catch(logAndSwallow('The drawer had gone already.'));
  }
}

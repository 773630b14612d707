import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isEqual } from 'es-toolkit';
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { ComponentType } from 'react';
import { IVandrelDialogService } from '../dialogs/dialogs';
import { DrawerManager, type OpenDrawer } from '../drawers/drawers';
import { isQuiet, mustBeTold, objection } from '../errors/errors';
import { onEvent } from '../eventing/eventing';
import { FormManager } from '../forms/forms';
import { appContext, type ClientSelectionItem, type GlobalState, GlobalStateService, type StateChange } from '../global-state/global-state';
import { inject } from '../injector/injector';
import type { Place } from '../place/place';
import { ServerMessageService } from '../server-messages/server-messages';
import { SubappManager } from '../subapps/subapps';
import { Tracker } from '../tracking/tracking';
import { StepsAddress, type StepsPlace } from './steps-address';
import { StepsOrder, type StepView } from './steps-order';

export type { StepsPlace, StepView };

/** `subjectId` is what the steps are about; `context` is what another application has opened them with. */
export interface StepsSubject<C = any> {
  subjectId: string | undefined;
  company: ClientSelectionItem | undefined;
  context: C | undefined;
}

export interface StepsOptions<V extends string, C = any, P extends object = object> {
  /** The name under which its place stands in the address, the only one of its name in the portal. In a drawer it has none. */
  address?: string;
  views: Readonly<Record<V, StepView<NoInfer<V>, P>>>;
  /** Only where the order changes, or where no way leads through the views: `() => []`. Left out, all that are no side trips. */
  way?(): readonly NoInfer<V>[];
  /** Reads what they are about, if it isn't there yet: asked before each step. */
  prepare?(at: StepsSubject<C>): unknown;
  /**
   * Names the step that opens, and prepares it: another one where the wished one may not be entered, none where there is nothing to open.
   * Left out, the wished one opens, or the first.
   */
  enter?(wished: NoInfer<V> | undefined, at: StepsSubject<C>): NoInfer<V> | undefined | Promise<NoInfer<V> | undefined>;
  /** For steps that edit one record: the user is asked once, when leaving it. Without it each move asks about unsaved work. */
  isDirty?(): boolean;
  /** Another question before the same moves. A rejection keeps the step. */
  mayLeave?(): Promise<unknown>;
  /** For an application that others open with a context: where that leads. */
  launch?(context: C): StepsPlace<NoInfer<V>>;
  /** What they were about is left: forget it. */
  end?(): void;
}

interface Move<V extends string> {
  /** What has to be done first. It may lead elsewhere. */
  work?(): Promise<StepsPlace<V> | undefined>;
  isNext?: boolean;
  /** The browser or an address leads there. */
  isFollowed?: boolean;
}

const nowhere = { subjectId: undefined, step: undefined };
let count = 0;

/**
 * A way through several views, one at a time: a wizard. Each step is one row. `QelSteps` draws it, with an `EditStep` or a `StepFoot` in
 * each view:
 *
 *     const review = () => new Steps({
 *       address: 'review',
 *       views: {
 *         details: { text: 'review.details', load: () => import('./details').then(({ Details }) => Details), faults: () => !draft.title },
 *         peers: { text: 'review.peers', load: () => import('./peers').then(({ Peers }) => Peers), isPart: () => draft.hasPeers },
 *         summary: { text: 'review.summary', load: () => import('./summary').then(({ Summary }) => Summary) },
 *       },
 *       prepare: ({ subjectId }) => draft.load(subjectId),
 *       isDirty: () => draft.isDirty,
 *     });
 *
 *     const steps = useController(review);
 *     <QelSteps steps={steps} />
 *
 * Before the last step saves it all, it asks `steps.check()`. This may be a whole application, a component, a drawer, or stand in a step of
 * another one: they find out by themselves when to begin. What outlives the page, such as an order that must be sent once, is no work for
 * `next`.
 */
export class Steps<V extends string, C = any, P extends object = object> {
  private readonly forms = inject(FormManager);
  /** What is shown. None while the first step is on its way, or where nothing opens. */
  shown: { readonly id: V; readonly View: ComponentType<P> } | undefined = undefined;
  /** Where the user is or is being taken, even if that fails. */
  place: StepsPlace<V> = nowhere;
  state: 'opening' | 'open' | 'failed' = 'opening';
  /** Why it has failed. */
  error: unknown = undefined;
  company: ClientSelectionItem | undefined = undefined;
  /** The area for what the work of a step has failed with. */
  readonly messageArea = `steps-${++count}`;
  /** Where `QelSteps` has drawn them. What lies around them, beneath a drawer or in the step of others, stays as it is. */
  frame: { element: Element; drawer: OpenDrawer | undefined; isInner: boolean } | undefined = undefined;

  /** Work is being saved, or the user is asked about it. */
  private isLeaving = false;
  private context: C | undefined = undefined;
  /** What opens where nobody has wished for anything; not known before that was so. */
  private first: StepsPlace<V> | undefined = undefined;
  /** Where the user wants to be in the end, and what of that they have asked for on the page: the browser's buttons may change it. */
  private wish: StepsPlace<V> | undefined = undefined;
  private asked: StepsPlace<V> | undefined = undefined;
  private work: Promise<unknown> | undefined = undefined;
  /** While what has been done is received: where that leads. */
  private lead: { to?: StepsPlace<V> } | undefined = undefined;
  /** Another one after each `close`. */
  private session = {};
  private readonly entries = latestCallGuard();
  private readonly order: StepsOrder<V>;
  private readonly address: StepsAddress<V>;

  constructor(private readonly options: StepsOptions<V, C, P>) {
    this.order = new StepsOrder<V>(options.views, options.way);
    this.address = new StepsAddress(options.address, this.order.has, () => this.place);
    makeObservable<this, 'isLeaving'>(this, {
      shown: observableRef,
      place: observableRef,
      state: observableRef,
      error: observableRef,
      company: observableRef,
      isLeaving: observableRef,
    });
  }

  connect(screen: Place): (() => void)[] {
    const { id, company } = screen;
    const { isDirty = () => false } = this.options;
    const subapps = inject(SubappManager);
    const ends = [
      ...this.address.connect(screen, this.follow),
      onEvent<{ app: { id: string } }>('VANDREL_GLOBAL_LEFT_NAV_APP_CLICK', ({ app }) => {
        if (app.id === id) void this.restart();
      }),
      this.forms.registerGuard(this.messageArea, { isDirty, saving: () => this.work, place: () => this.frame?.element }),
      this.close,
    ];
    // An application begins when the stage says so, which also hands over what it is opened with.
    if (subapps.isAwaited(id)) {
      const load = ({ proposed }: StateChange, context: unknown) => this.start(company, proposed, appContext<C>(context));
      return [subapps.registerSubapp(this, { id, load }), ...ends];
    }
    void this.start(company, inject(GlobalStateService).getComingState());
    return ends;
  }

  get way(): readonly V[] {
    return this.order.way;
  }
  /** How the stepper shows a step, seen from the one that is shown. */
  statusOf(step: V): 'complete' | 'active' | 'incomplete' {
    const distance = this.shown ? this.order.distance(this.shown.id, step) : 1;
    if (distance === 0) return 'active';
    return distance < 0 ? 'complete' : 'incomplete';
  }
  textOf(step: V): string | undefined {
    return this.options.views[step].text;
  }
  get hasNext(): boolean {
    return this.neighbour(1) !== undefined;
  }
  get hasBack(): boolean {
    return this.neighbour(-1) !== undefined;
  }
  /** The user is on the way to another step. */
  get isBusy(): boolean {
    return this.isLeaving || this.state === 'opening';
  }

  /** For whoever saves the whole: throws what is wrong with the first faulty step. */
  check(): void {
    for (const step of this.way) this.order.check(step);
  }

  /**
   * First does the work of the step, once, however often it is asked to, and hands on its answer while that is still wanted: `receive` may
   * lead elsewhere. Only then comes the next step, if there is one. What goes wrong shows, and the step stays.
   */
  async next<T>(work?: () => Promise<T>, receive?: (answer: T) => unknown): Promise<void> {
    const checked = async () => {
      const { id } = this.shown!;
      // What isn't done yet, the work may do.
      if (this.options.views[id].faults?.() !== true) this.order.check(id);
      return work!();
    };
    await this.save(work && checked, receive);
  }
  /** The same for work that puts right what is wrong, such as saving what has been entered. */
  async save<T>(work?: () => Promise<T>, receive?: (answer: T) => unknown): Promise<void> {
    if (this.isBusy) return;
    await this.move(this.atStep(this.neighbour(1)), { isNext: true, work: work && (() => this.done(work(), receive)) });
  }
  async back(): Promise<void> {
    await this.show(this.neighbour(-1));
  }
  async show(step: V | undefined): Promise<void> {
    if (step) await this.move(this.atStep(step));
  }
  /** Opens them for something else; without it, `enter` decides what that means. */
  open(subjectId?: string, step?: V): Promise<void> {
    return this.move({ subjectId, step });
  }
  retry(): Promise<void> {
    return this.enter(this.place);
  }
  /** What they are about has got its key, as once it is stored: the address names it from now on, and all that is shown stays. */
  changeSubjectId(subjectId: string): void {
    this.place = { ...this.place, subjectId };
    this.address.write('replace', undefined, true);
  }

  /** Asks about whatever is unsaved in them, for a drawer that holds them: `new DrawerBase({ settle: steps.settle })`. */
  settle = (): Promise<void> => {
    const { element, drawer, isInner } = this.frame ?? {};
    return this.forms.mayLeave(drawer || isInner ? element : undefined);
  };

  /** The page has asked about unsaved work before: it does so at every change of application, company or context. */
  private async start(company: ClientSelectionItem | undefined, state: GlobalState, context?: C) {
    this.close();
    this.company = company;
    this.context = context;
    await this.enter(context ? (this.options.launch?.(context) ?? nowhere) : this.address.first(state));
    this.address.writeOnceHere();
  }

  /** The user has pressed the open application in the navigation. */
  private async restart() {
    if (!this.options.address || this.frame?.isInner || this.frame?.drawer || isEqual(this.place, this.first)) return;
    await this.open();
  }

  /** Back, forward, or an address that somebody has typed. */
  private readonly follow = (place: StepsPlace<V>) => {
    const isHere = isEqual(place, this.place);
    if (this.isLeaving) this.wish = isHere ? this.asked : place;
    else if (!isHere) void this.move(place, { isFollowed: true });
  };

  private async move(wish: StepsPlace<V> | undefined, { work, isNext = false, isFollowed = false }: Move<V> = {}) {
    if (this.lead && !isFollowed) this.lead.to = wish;
    if (this.isLeaving) return;
    const { session } = this;
    this.wish = wish;
    this.asked = isFollowed ? undefined : wish;
    this.isLeaving = true;
    inject(ServerMessageService).getRegisteredClearMessagesHandler(this.messageArea)?.();
    const endLeave = this.forms.startLeave();
    try {
      const led = await work?.();
      if (session !== this.session) return;
      if (led && (!wish || wish === this.wish)) {
        this.wish = led;
        this.asked = led;
      } else if (wish && this.shown && ((isNext && wish === this.wish) || this.isAhead(this.wish!))) {
        this.order.check(this.shown.id);
      }
      // Behind the last step there is nothing to go back to.
      if (wish || led) await this.mayLeave();
      else this.wish = undefined;
    } catch (reason) {
      if (session === this.session) this.stay(reason, { isHere: isFollowed && this.faultsBefore(this.wish).length > 0 });
      else if (!isQuiet(reason)) Tracker.errors.log(reason);
      return;
    } finally {
      endLeave();
    }
    if (session !== this.session) return;
    const wanted = this.wish;
    if (!wanted || isEqual(wanted, this.place)) return this.stay();
    const isWithin = !isFollowed && wanted.subjectId === this.place.subjectId;
    // What lies over the page keeps nobody from the browser’s own buttons.
    if (isFollowed) inject(IVandrelDialogService).leave();
    this.isLeaving = false;
    this.context = undefined;
    this.address.write('push', wanted);
    await this.enter(wanted);
    if (session !== this.session) return;
    this.address.write('replace');
    // Somebody wanted to be further on.
    const faults = isWithin ? this.faultsBefore(wanted) : [];
    if (faults.length > 0) inject(ServerMessageService).showFailure(this.messageArea, objection(faults));
  }

  /** `isHere`: a place in the browser’s history that can’t be entered any more takes this one’s address. Else nobody gets past it. */
  private stay(reason?: unknown, { isHere = false } = {}) {
    this.isLeaving = false;
    if (isHere) this.address.write('replace');
    else this.address.restore();
    if (reason && mustBeTold(reason)) inject(ServerMessageService).showFailure(this.messageArea, reason);
  }

  /** What is missing in the shown step, for whoever wants to be further on. */
  private faultsBefore(wish: StepsPlace<V> | undefined) {
    return wish && this.shown && this.isAhead(wish) ? this.order.faultsIn(this.shown.id) : [];
  }

  /** Whoever wants to leave waits for the work, but not for what comes of it: that may itself lead away. */
  private async done<T>(work: Promise<T>, receive?: (answer: T) => unknown): Promise<StepsPlace<V> | undefined> {
    const { session } = this;
    const lead: { to?: StepsPlace<V> } = {};
    const receiving = work.then((answer) => {
      if (session !== this.session) return {};
      this.lead = lead;
      return { end: receive?.(answer) };
    });
    this.work = receiving;
    try {
      const { end } = await receiving;
      if (session === this.session) this.work = undefined;
      await end;
    } finally {
      if (session === this.session) Object.assign(this, { work: undefined, lead: undefined });
    }
    return lead.to;
  }

  /** One question for all that is unsaved: an open drawer, forms, whatever else a step has on the page. */
  private async mayLeave() {
    const { wish } = this;
    await inject(DrawerManager).navigateCheckAndCloseAll(this.frame?.drawer);
    // To another step the record goes along, also a new one without a key.
    if (!this.options.isDirty || wish?.subjectId !== this.place.subjectId || !wish?.step) {
      await this.settle();
      await this.options.mayLeave?.();
    }
    // Meanwhile the browser's buttons may have led further.
    if (wish !== this.wish) await this.mayLeave();
  }

  private async enter(place: StepsPlace<V>) {
    const isOther = place.subjectId !== this.place.subjectId;
    if (isOther) this.options.end?.();
    this.set({ place, state: 'opening', ...((isOther || this.state === 'failed') && { shown: undefined }) });
    try {
      const shown = await this.entries.take(this.prepare(place));
      if (shown === OVERTAKEN) return;
      this.set({ shown, place: { subjectId: place.subjectId, step: shown?.id }, state: 'open' });
      if (isEqual(place, nowhere)) this.first = this.place;
    } catch (error) {
      Tracker.errors.log(error);
      this.set({ shown: undefined, state: 'failed', error });
    }
  }

  private async prepare({ subjectId, step }: StepsPlace<V>) {
    // A link may name one that there is no more.
    const wished = this.order.has(step) ? step : undefined;
    const { prepare, enter, views } = this.options;
    const subject = { subjectId, company: this.company, context: this.context };
    await prepare?.(subject);
    const named = enter ? await enter(wished, subject) : (wished ?? this.way[0]);
    const id = named && this.order.stepFor(named);
    return id && { id, View: await views[id].load!() };
  }

  private readonly close = () => {
    this.session = {};
    this.work = undefined;
    this.lead = undefined;
    this.entries.end();
    this.options.end?.();
    this.set({ shown: undefined, place: nowhere, state: 'opening', company: undefined, isLeaving: false });
  };

  private neighbour(distance: 1 | -1): V | undefined {
    return this.shown && this.order.neighbour(this.shown.id, distance);
  }
  private isAhead({ subjectId, step }: StepsPlace<V>): boolean {
    return subjectId === this.place.subjectId && step !== undefined && this.order.distance(this.shown!.id, step) > 0;
  }
  private atStep(step: V | undefined): StepsPlace<V> | undefined {
    return step && { subjectId: this.place.subjectId, step };
  }

  private set(values: Partial<Pick<this, 'shown' | 'place' | 'state' | 'error' | 'company'>> & { isLeaving?: boolean }) {
    runInAction(() => Object.assign(this, values));
  }
}

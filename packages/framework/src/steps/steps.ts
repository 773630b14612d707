import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { isEqual } from 'es-toolkit';
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { ComponentType } from 'react';
import { DrawerManager } from '../drawers/drawers';
import { isQuiet, mustBeTold } from '../errors/errors';
import { FormManager } from '../forms/forms';
import { appContext, type ClientSelectionItem, type GlobalState, GlobalStateService, type StateChange } from '../global-state/global-state';
import { inject } from '../injector/injector';
import type { Place } from '../place/place';
import { M3Service } from '../server-messages/server-messages';
import { SubappManager } from '../subapps/subapps';
import { Tracker } from '../tracking/tracking';
import { StepsAddress, type StepsPlace } from './steps-address';

export type { StepsPlace } from './steps-address';

export interface StepView<V extends string> {
  /** How the stepper names it: a key or a ready text. */
  text?: string;
  /** It is a side trip from this step: the way does not lead through it, and both "next" and "back" return from it. */
  of?: V;
  /** The code comes when the step is first shown. Without it the step only stands in the stepper, as what comes at the end. */
  load?(): Promise<ComponentType>;
}

export interface StepsOptions<V extends string, C = any> {
  /** The name under which its place stands in the address, the only one of its name in the portal. In a drawer it has none. */
  address?: string;
  views: Readonly<Record<V, StepView<NoInfer<V>>>>;
  /** The steps of this time, in their order. Left out, all that are no side trips. */
  way?(): readonly NoInfer<V>[];
  /**
   * Prepares the wished step, and names the one that opens: another one where the wished one may not be entered, none where there
   * is nothing to open. `of` is what the steps are about; `context` is what another application has opened them with.
   */
  enter(
    wished: NoInfer<V> | undefined,
    at: { of: string | undefined; company: ClientSelectionItem | undefined; context: C | undefined },
  ): NoInfer<V> | undefined | Promise<NoInfer<V> | undefined>;
  /** For steps that edit one record: the user is asked once, when leaving it. Without it each move asks about unsaved work. */
  isDirty?(): boolean;
  /** Another question before the same moves. A rejection keeps the step. */
  mayLeave?(): Promise<unknown>;
  /** For an application that others open with a context: where that leads. */
  launch?(context: C): StepsPlace<NoInfer<V>>;
  /** What they were about is left: forget it. */
  end?(): void;
}

const nowhere = { of: undefined, step: undefined };
let count = 0;

/**
 * A way through several views, one at a time: a wizard. `QelSteps` draws it, with a `StepFoot` in each view:
 *
 *     const review = () => new Steps({
 *       address: 'review',
 *       views: {
 *         details: { text: 'review.details', load: () => import('./details').then(({ Details }) => Details) },
 *         people: { text: 'review.people', load: () => import('./people').then(({ People }) => People) },
 *       },
 *       enter: (wished = 'details') => wished,
 *       isDirty: () => draft.isDirty,
 *     });
 *
 *     const steps = useController(review);
 *     <QelSteps steps={steps} />
 *
 * This may be a whole application, a component, or stand in a step of another one: they find out by themselves when to begin.
 * What outlives the page, such as an order that must be sent once, is no work for `next`.
 */
export class Steps<V extends string, C = any> {
  /** What is shown. None while the first step is on its way, or where nothing opens. */
  shown: { readonly id: V; readonly View: ComponentType } | undefined = undefined;
  /** Where the user is or is being taken, even if that fails. */
  place: StepsPlace<V> = nowhere;
  state: 'opening' | 'open' | 'failed' = 'opening';
  /** Why it has failed. */
  error: unknown = undefined;
  company: ClientSelectionItem | undefined = undefined;
  /** The area for what the work of a step has failed with. */
  readonly messages = `steps-${++count}`;

  /** Work is being saved, or the user is asked about it. */
  private isLeaving = false;
  private context: C | undefined = undefined;
  /** Where the user wants to be in the end, and what of that they have asked for on the page: the browser's buttons may change it. */
  private wish: StepsPlace<V> | undefined = undefined;
  private asked: StepsPlace<V> | undefined = undefined;
  private work: Promise<unknown> | undefined = undefined;
  /** Another one after each `close`. */
  private session = {};
  private readonly entries = latest();
  private readonly address: StepsAddress<V>;

  constructor(
    private readonly options: StepsOptions<V, C>,
    private readonly forms = inject(FormManager),
  ) {
    this.address = new StepsAddress(options.address, this.isStep, () => this.place);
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
      this.forms.registerGuard(this.messages, { isDirty, saving: () => this.work }),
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
    const { views, way } = this.options;
    return way?.() ?? (Object.keys(views) as V[]).filter((id) => !views[id].of);
  }
  /** How the stepper shows a step, seen from the one that is shown. */
  statusOf(step: V): 'complete' | 'active' | 'incomplete' {
    const distance = this.shown ? this.way.indexOf(step) - this.way.indexOf(this.mainStep!) : 1;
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

  /**
   * First does the work of the step, once, however often it is asked to, and hands on its answer while that is still wanted. Only
   * then comes the next step, if there is one. What goes wrong shows, and the step stays.
   */
  async next<T>(work?: () => Promise<T>, receive?: (answer: T) => unknown): Promise<void> {
    if (this.isBusy) return;
    const { session } = this;
    const run = async () => {
      const answer = await work!();
      if (session === this.session) await receive?.(answer);
    };
    await this.move(this.atStep(this.neighbour(1)), work && run);
  }
  async back(): Promise<void> {
    await this.show(this.neighbour(-1));
  }
  async show(step: V | undefined): Promise<void> {
    if (step) await this.move(this.atStep(step));
  }
  /** Opens them for something else; without it, `enter` decides what that means. */
  open(of?: string, step?: V): Promise<void> {
    return this.move({ of, step });
  }
  retry(): Promise<void> {
    return this.enter(this.place);
  }

  /** The page has asked about unsaved work before: it does so at every change of application, company or context. */
  private async start(company: ClientSelectionItem | undefined, state: GlobalState, context?: C) {
    this.close();
    this.set({ company });
    this.context = context;
    await this.enter(context ? (this.options.launch?.(context) ?? nowhere) : this.address.first(state));
    this.address.writeOnceHere();
  }

  /** Back, forward, or an address that somebody has typed. */
  private readonly follow = (place: StepsPlace<V>) => {
    const isHere = isEqual(place, this.place);
    if (this.isLeaving) this.wish = isHere ? this.asked : place;
    else if (!isHere) void this.move(place, undefined, true);
  };

  private async move(wish: StepsPlace<V> | undefined, work?: () => Promise<unknown>, isFollowed = false) {
    if (this.isLeaving) return;
    const { session } = this;
    this.wish = wish;
    this.asked = isFollowed ? undefined : wish;
    this.set({ isLeaving: true });
    const endLeave = this.forms.startLeave();
    try {
      if (work) await this.save(work);
      // Behind the last step there is nothing to go back to.
      if (wish) await this.mayLeave();
    } catch (reason) {
      if (session === this.session) this.stay(reason);
      else if (!isQuiet(reason)) Tracker.errors.log(reason);
      return;
    } finally {
      endLeave();
    }
    if (session !== this.session) return;
    const wanted = wish && this.wish;
    if (!wanted || isEqual(wanted, this.place)) return this.stay();
    this.set({ isLeaving: false });
    this.context = undefined;
    this.address.write('push', wanted);
    await this.enter(wanted);
    if (session === this.session) this.address.write('replace');
  }

  private stay(reason?: unknown) {
    this.set({ isLeaving: false });
    this.address.restore();
    if (reason && mustBeTold(reason)) inject(M3Service).showFailure(this.messages, reason);
  }

  private async save(work: () => Promise<unknown>) {
    inject(M3Service).getRegisteredClearMessagesHandler(this.messages)?.();
    this.work = work();
    try {
      await this.work;
    } finally {
      this.work = undefined;
    }
  }

  /** One question for all that is unsaved: an open drawer, forms, whatever else a step has on the page. */
  private async mayLeave() {
    const { wish } = this;
    await inject(DrawerManager).navigateCheckAndCloseAll();
    // Within them, the record goes along.
    if (!this.options.isDirty || (wish && wish.of !== this.place.of)) {
      await this.forms.mayLeave();
      await this.options.mayLeave?.();
    }
    // Meanwhile the browser's buttons may have led further.
    if (wish !== this.wish) await this.mayLeave();
  }

  private async enter(place: StepsPlace<V>) {
    const isOther = place.of !== this.place.of;
    if (isOther) this.options.end?.();
    this.set({ place, state: 'opening', ...((isOther || this.state === 'failed') && { shown: undefined }) });
    try {
      const shown = await this.entries.take(this.prepare(place));
      if (shown !== OVERTAKEN) this.set({ shown, place: { of: place.of, step: shown?.id }, state: 'open' });
    } catch (error) {
      Tracker.errors.log(error);
      this.set({ shown: undefined, state: 'failed', error });
    }
  }

  private async prepare({ of, step }: StepsPlace<V>) {
    // A link may name one that there is no more.
    const wished = this.isStep(step) ? step : undefined;
    const id = await this.options.enter(wished, { of, company: this.company, context: this.context });
    return id && { id, View: await this.options.views[id].load!() };
  }

  private readonly close = () => {
    this.session = {};
    this.entries.end();
    this.options.end?.();
    this.set({ shown: undefined, place: nowhere, state: 'opening', company: undefined, isLeaving: false });
  };

  private readonly isStep = (id: unknown): id is V => {
    const { views } = this.options;
    return Object.hasOwn(views, id as V) && views[id as V].load !== undefined;
  };
  /** Where the way goes on from: a side trip returns to its step. */
  private neighbour(distance: 1 | -1): V | undefined {
    const { shown, mainStep, way } = this;
    if (!shown || shown.id !== mainStep) return mainStep;
    const step = way[way.indexOf(mainStep) + distance];
    return step && this.options.views[step].load && step;
  }
  private get mainStep(): V | undefined {
    return this.shown && (this.options.views[this.shown.id].of ?? this.shown.id);
  }
  private atStep(step: V | undefined): StepsPlace<V> | undefined {
    return step && { of: this.place.of, step };
  }

  private set(values: Partial<Pick<this, 'shown' | 'place' | 'state' | 'error' | 'company'>> & { isLeaving?: boolean }) {
    runInAction(() => Object.assign(this, values));
  }
}

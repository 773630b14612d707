import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isEqual } from 'es-toolkit';
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { ComponentType } from 'react';
import { IVandrelDialogService } from '../dialogs/dialogs';
import { DrawerManager, type OpenDrawer } from '../drawers/drawers';
import { isQuiet, mustBeShown, objection } from '../errors/errors';
import { onEvent } from '../eventing/eventing';
import { FormManager } from '../forms/forms';
import {
  appContext,
  type ClientSelectionItem,
  type GlobalState,
  GlobalStateService,
  type StateChange,
} from '../global-state/global-state';
import { inject } from '../injector/injector';
import type { Place } from '../place/place';
import { ServerMessageService } from '../server-messages/server-messages';
import { SubappManager } from '../subapps/subapps';
import { Tracker } from '../tracking/tracking';
import { StepsAddress, type StepsPlace } from './steps-address';
import { StepsOrder, type StepView } from './steps-order';

export type { StepsPlace, StepView };

/**
 * What a wizard is about. `subjectId` is the id of the record, and `context` is the data from
 * another application that has opened the wizard.
 */
export interface StepsSubject<C = any> {
  subjectId: string | undefined;
  company: ClientSelectionItem | undefined;
  context: C | undefined;
}

export interface StepsOptions<V extends string, C = any, P extends object = object> {
  /**
   * The name of the wizard in the URL. It has to be unique in the portal. A wizard in a drawer has
   * none.
   */
  address?: string;
  views: Readonly<Record<V, StepView<NoInfer<V>, P>>>;
  /**
   * Returns the steps in order. Only needed if the order can change, or if there is no fixed order:
   * `() => []`. By default, these are all steps except side trips.
   */
  way?(): readonly NoInfer<V>[];
  /** Loads the record, if it isn't loaded yet. Called before each step. */
  prepare?(at: StepsSubject<C>): unknown;
  /**
   * Returns the step to open, and prepares it. This can be a different step if the wanted one isn't
   * allowed, or undefined if there is nothing to open. By default, the wanted step opens, or else
   * the first one.
   */
  enter?(
    wished: NoInfer<V> | undefined,
    at: StepsSubject<C>,
  ): NoInfer<V> | undefined | Promise<NoInfer<V> | undefined>;
  /**
   * Returns whether the record has unsaved changes. With it, users are only asked when they leave
   * the record. Without it, they are asked at each change of the step.
   */
  isDirty?(): boolean;
  /** Asks another question in the same cases. If it rejects, the step stays. */
  mayLeave?(): Promise<unknown>;
  /** Returns the position to open for the data from another application. */
  launch?(context: C): StepsPlace<NoInfer<V>>;
  /** Called when the user leaves the record, so that its data can be removed. */
  end?(): void;
}

interface Move<V extends string> {
  /** The work that has to be done first. It can return another position to open. */
  work?(): Promise<StepsPlace<V> | undefined>;
  isNext?: boolean;
  /** True if the user has used the browser's buttons or changed the URL. */
  isFollowed?: boolean;
}

const nowhere = { subjectId: undefined, step: undefined };
let count = 0;

/**
 * A wizard: several views, of which one is shown at a time. Each step is one row of `views`.
 * `QelSteps` draws the wizard, and each view contains an `EditStep` or a `StepFoot`:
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
 * The last step calls `steps.check()` before it saves everything. A wizard can be an application, a
 * component or a drawer, or be inside a step of another wizard. It finds out itself when to begin.
 * Don't put work into `next` that has to continue after the page is closed, such as an order that
 * must be sent exactly once.
 */
export class Steps<V extends string, C = any, P extends object = object> {
  private readonly forms = inject(FormManager);
  /** The current step. Undefined while the first step is loading, or if there is none to open. */
  currentStep: { readonly id: V; readonly View: ComponentType<P> } | undefined = undefined;
  /** The position of the user, or the one that is being opened, even if that fails. */
  place: StepsPlace<V> = nowhere;
  state: 'opening' | 'open' | 'failed' = 'opening';
  error: unknown = undefined;
  company: ClientSelectionItem | undefined = undefined;
  /** The id of the message area for errors in the work of a step. */
  readonly messageArea = `steps-${++count}`;
  /**
   * Where `QelSteps` has rendered the wizard. When a step is left, the user is only asked about
   * changes inside this element.
   */
  frame: { element: Element; drawer: OpenDrawer | undefined; isInner: boolean } | undefined =
    undefined;

  /**
   * True while the step's work is being saved, or while the user is asked about unsaved changes.
   */
  private isLeaving = false;
  private context: C | undefined = undefined;
  /** The position that opens by default. Undefined until it was opened once. */
  private initialPlace: StepsPlace<V> | undefined = undefined;
  /**
   * The position that will be opened in the end. `userWish` is the one that the user has requested on
   * the page. The browser's buttons can change `wish` meanwhile.
   */
  private wish: StepsPlace<V> | undefined = undefined;
  private userWish: StepsPlace<V> | undefined = undefined;
  private work: Promise<unknown> | undefined = undefined;
  /**
   * Set while the result of a step's work is being handled. `opened` is the position that this
   * opens, if any.
   */
  private handling: { opened?: StepsPlace<V> } | undefined = undefined;
  /** Replaced by each call of `close`, so that earlier work notices that it was ended. */
  private session = {};
  private readonly entries = latestCallGuard();
  private readonly order: StepsOrder<V>;
  private readonly address: StepsAddress<V>;

  constructor(private readonly options: StepsOptions<V, C, P>) {
    this.order = new StepsOrder<V>(options.views, options.way);
    this.address = new StepsAddress(options.address, this.order.has, () => this.place);
    makeObservable<this, 'isLeaving'>(this, {
      currentStep: observableRef,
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
      this.forms.registerGuard(this.messageArea, {
        isDirty,
        saving: () => this.work,
        place: () => this.frame?.element,
      }),
      this.close,
    ];
    // The stage decides when an application starts, and passes on the data with which it is opened.
    if (subapps.isAwaited(id)) {
      const load = ({ proposed }: StateChange, context: unknown) =>
        this.start(company, proposed, appContext<C>(context));
      return [subapps.registerSubapp(this, { id, load }), ...ends];
    }
    void this.start(company, inject(GlobalStateService).getComingState());
    return ends;
  }

  get way(): readonly V[] {
    return this.order.way;
  }
  /** Returns the status of a step for the list of steps, compared with the current one. */
  statusOf(step: V): 'complete' | 'active' | 'incomplete' {
    const distance = this.currentStep ? this.order.distance(this.currentStep.id, step) : 1;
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
  /** Returns whether the user is moving to another step. */
  get isBusy(): boolean {
    return this.isLeaving || this.state === 'opening';
  }

  /**
   * Throws the error of the first step in which something is wrong. Call it before everything is
   * saved.
   */
  check(): void {
    for (const step of this.way) this.order.check(step);
  }

  /**
   * Does the work of the current step, and then opens the next one, if there is any. Repeated
   * clicks don't repeat the work. `receive` gets the result, unless the user has left the wizard,
   * and can open another step. If something fails, the error is shown and the step stays.
   */
  async next<T>(work?: () => Promise<T>, receive?: (answer: T) => unknown): Promise<void> {
    const checked = async () => {
      const { id } = this.currentStep!;
      // The work itself may add what is still missing.
      if (this.options.views[id].faults?.() !== true) this.order.check(id);
      return work!();
    };
    await this.save(work && checked, receive);
  }
  /**
   * The same without checking the step first, for work that corrects its errors, such as saving the
   * user's input.
   */
  async save<T>(work?: () => Promise<T>, receive?: (answer: T) => unknown): Promise<void> {
    if (this.isBusy) return;
    await this.move(this.atStep(this.neighbour(1)), {
      isNext: true,
      work: work && (() => this.doWork(work(), receive)),
    });
  }
  async back(): Promise<void> {
    await this.show(this.neighbour(-1));
  }
  async show(step: V | undefined): Promise<void> {
    if (step) await this.move(this.atStep(step));
  }
  /** Opens the wizard for another record. Without a `subjectId`, `enter` decides what to show. */
  open(subjectId?: string, step?: V): Promise<void> {
    return this.move({ subjectId, step });
  }
  retry(): Promise<void> {
    return this.enter(this.place);
  }
  /**
   * Changes the id of the record, for example after it was first saved. The URL gets the new id,
   * and the page stays as it is.
   */
  changeSubjectId(subjectId: string): void {
    this.place = { ...this.place, subjectId };
    this.address.write('replace', { keepsLaterRoutes: true });
  }

  /**
   * Asks the user about unsaved changes in the wizard, for the drawer that contains it: `new
   * DrawerBase({ askToLeave: steps.settle })`.
   */
  askToLeave = (): Promise<void> => {
    const { element, drawer, isInner } = this.frame ?? {};
    return this.forms.mayLeave(drawer || isInner ? element : undefined);
  };

  /**
   * Opens the first step. The page has already asked about unsaved changes, as it always does
   * before another application, company or context.
   */
  private async start(company: ClientSelectionItem | undefined, state: GlobalState, context?: C) {
    this.close();
    this.company = company;
    this.context = context;
    const launched = context && (this.options.launch?.(context) ?? nowhere);
    await this.enter(launched || this.address.initialPlace(state));
    this.address.writeOnceHere();
  }

  /**
   * Called when the user clicks the current application in the navigation. The wizard then starts
   * again.
   */
  private async restart() {
    const isApplication = this.options.address && !this.frame?.isInner && !this.frame?.drawer;
    if (isApplication && !isEqual(this.place, this.initialPlace)) await this.open();
  }

  /**
   * Called when the URL has changed, because the user has clicked back or forward or has edited it.
   */
  private readonly follow = (place: StepsPlace<V>) => {
    const isHere = isEqual(place, this.place);
    if (this.isLeaving) this.wish = isHere ? this.userWish : place;
    else if (!isHere) void this.move(place, { isFollowed: true });
  };

  private async move(
    wish: StepsPlace<V> | undefined,
    { work, isNext = false, isFollowed = false }: Move<V> = {},
  ) {
    if (this.handling && !isFollowed) this.handling.opened = wish;
    if (this.isLeaving) return;
    const { session } = this;
    this.wish = wish;
    this.userWish = isFollowed ? undefined : wish;
    this.isLeaving = true;
    inject(ServerMessageService).getRegisteredClearMessagesHandler(this.messageArea)?.();
    const endLeave = this.forms.startLeave();
    try {
      const openedByWork = await work?.();
      if (session !== this.session) return;
      const isSameWish = wish === this.wish;
      if (openedByWork && (!wish || isSameWish)) {
        this.wish = openedByWork;
        this.userWish = openedByWork;
      } else if (wish && this.currentStep) {
        const goesAhead = (isNext && isSameWish) || this.isAhead(this.wish!);
        if (goesAhead) this.order.check(this.currentStep.id);
      }
      // After the last step, no other one opens, so there is no need to ask about unsaved changes.
      if (wish || openedByWork) await this.mayLeave();
      else this.wish = undefined;
    } catch (reason) {
      if (session === this.session)
        this.stay(reason, { isHere: isFollowed && this.faultsBefore(this.wish).length > 0 });
      else if (!isQuiet(reason)) Tracker.errors.log(reason);
      return;
    } finally {
      endLeave();
    }
    if (session !== this.session) return;
    const wantedPlace = this.wish;
    if (!wantedPlace || isEqual(wantedPlace, this.place)) return this.stay();
    const isWithin = !isFollowed && wantedPlace.subjectId === this.place.subjectId;
    // The browser's buttons also work while a dialog is open, so the dialog is closed.
    if (isFollowed) inject(IVandrelDialogService).closeDialogsOfScreen();
    this.isLeaving = false;
    this.context = undefined;
    this.address.write('push', { place: wantedPlace });
    await this.enter(wantedPlace);
    if (session !== this.session) return;
    this.address.write('replace');
    // If the user wanted a later step, the error shows why this one has opened.
    const faults = isWithin ? this.faultsBefore(wantedPlace) : [];
    if (faults.length > 0)
      inject(ServerMessageService).showFailure(this.messageArea, objection(faults));
  }

  /**
   * Stays on the current step. With `isHere`, the current entry in the browser's history gets the
   * URL of this step, because its own step can't be opened any more. Otherwise the user could never
   * get past that entry.
   */
  private stay(reason?: unknown, { isHere = false } = {}) {
    this.isLeaving = false;
    if (isHere) this.address.write('replace');
    else this.address.restore();
    if (reason && mustBeShown(reason))
      inject(ServerMessageService).showFailure(this.messageArea, reason);
  }

  /** Returns the errors in the current step that prevent a later step from opening. */
  private faultsBefore(wish: StepsPlace<V> | undefined) {
    return wish && this.currentStep && this.isAhead(wish)
      ? this.order.faultsIn(this.currentStep.id)
      : [];
  }

  /**
   * Does the work, and then handles its result. If the user leaves meanwhile, the page waits for
   * the work, but not for `receive`. That function may itself open another page, and both would
   * wait forever.
   */
  private async doWork<T>(
    work: Promise<T>,
    receive?: (answer: T) => unknown,
  ): Promise<StepsPlace<V> | undefined> {
    const { session } = this;
    const handling: { opened?: StepsPlace<V> } = {};
    const receiving = work.then((answer) => {
      if (session !== this.session) return {};
      this.handling = handling;
      return { end: receive?.(answer) };
    });
    this.work = receiving;
    try {
      const { end } = await receiving;
      if (session === this.session) this.work = undefined;
      await end;
    } finally {
      if (session === this.session) Object.assign(this, { work: undefined, handling: undefined });
    }
    return handling.opened;
  }

  /**
   * Asks once about all unsaved changes: in open drawers, in forms, and in anything else that the
   * step contains.
   */
  private async mayLeave() {
    const { wish } = this;
    await inject(DrawerManager).navigateCheckAndCloseAll(this.frame?.drawer);
    // The record stays open when only the step changes, even if it is new and has no id yet.
    const staysInRecord = wish?.step && wish.subjectId === this.place.subjectId;
    if (!this.options.isDirty || !staysInRecord) {
      await this.askToLeave();
      await this.options.mayLeave?.();
    }
    // The user may have clicked the browser's buttons meanwhile.
    if (wish !== this.wish) await this.mayLeave();
  }

  private async enter(place: StepsPlace<V>) {
    const isOther = place.subjectId !== this.place.subjectId;
    if (isOther) this.options.end?.();
    this.set({
      place,
      state: 'opening',
      ...((isOther || this.state === 'failed') && { currentStep: undefined }),
    });
    try {
      const step = await this.entries.take(this.prepare(place));
      if (step === OVERTAKEN) return;
      this.set({
        currentStep: step,
        place: { subjectId: place.subjectId, step: step?.id },
        state: 'open',
      });
      if (isEqual(place, nowhere)) this.initialPlace = this.place;
    } catch (error) {
      Tracker.errors.log(error);
      this.set({ currentStep: undefined, state: 'failed', error });
    }
  }

  private async prepare({ subjectId, step }: StepsPlace<V>) {
    // A link can contain a step that doesn't exist any more.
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
    this.handling = undefined;
    this.entries.end();
    this.options.end?.();
    this.set({
      currentStep: undefined,
      place: nowhere,
      state: 'opening',
      company: undefined,
      isLeaving: false,
    });
  };

  private neighbour(distance: 1 | -1): V | undefined {
    return this.currentStep && this.order.neighbour(this.currentStep.id, distance);
  }
  private isAhead({ subjectId, step }: StepsPlace<V>): boolean {
    return (
      subjectId === this.place.subjectId &&
      step !== undefined &&
      this.order.distance(this.currentStep!.id, step) > 0
    );
  }
  private atStep(step: V | undefined): StepsPlace<V> | undefined {
    return step && { subjectId: this.place.subjectId, step };
  }

  private set(
    values: Partial<Pick<this, 'currentStep' | 'place' | 'state' | 'error' | 'company'>> & {
      isLeaving?: boolean;
    },
  ) {
    runInAction(() => Object.assign(this, values));
  }
}

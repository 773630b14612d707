import { makeObservable, observableRef } from 'mobx';
import { isQuiet, namedError, withTimeout } from '../errors/errors';
import { broadcast, onBroadcast } from '../eventing/eventing';
import { FormManager } from '../forms/forms';
import { type GlobalState, GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { Logger } from '../logger/logger';
import { findScreen, refuseUnavailable } from '../manifests/manifests';
import { oneByOne } from '../queue/queue';
import type { Remover } from '../remover/remover';
import type { DrawerContext, DrawerId, DrawerPush } from './drawers';
import type { PendingLeave } from './leaving';
import type { DrawerCloseRequest, DrawerLifecycle, DrawerTarget } from './lifecycle';
import { OpenDrawer } from './open-drawer';

/**
 * The areas that contain drawers, the upper one first. The app drawer covers the drawer of the list
 * panel.
 */
export const drawerTargets = [
  'appDrawer',
  'listPanelDrawer',
] as const satisfies readonly DrawerTarget[];

/** Sent when a drawer has closed. `outgoingDrawerContext` is what it returned. */
export interface DrawerClosedEvent {
  payload: { outgoingDrawerContext?: any };
}

/** Chooses some of the drawers of an area. */
type DrawerChoice = (stack: readonly OpenDrawer[]) => readonly OpenDrawer[];
const allDrawers: DrawerChoice = (stack) => stack;
const topDrawer: DrawerChoice = (stack) => stack.slice(-1);
const noDrawer: DrawerChoice = () => [];

interface Change {
  /** The drawers that close, the top one first. */
  leaving: readonly OpenDrawer[];
  newDrawer?: OpenDrawer;
  /** Set if the user closes them with a control. */
  request?: DrawerCloseRequest;
  /** The context for the drawer that becomes visible again. */
  returnedContext?: unknown;
  /** The context that the closing drawers get in `unload`. */
  unloadContext?: unknown;
}

const openedEvent = (id: string) => `DrawerManager.opened ${id}`;
const closedEvent = (id: string) => `DrawerManager.closed ${id}`;
const notOpenError = () =>
  namedError('DrawerError', 'No such drawer is open.', { severity: 'NONE' });
const undecidedError = () =>
  namedError(
    'DrawerError',
    'A drawer does not say whether it may be left. Its check must not wait for a drawer or a change of state.',
    { severity: 'NONE' },
  );

const logger = Logger.get('vandrel.drawers');
/** How long other changes wait while a drawer checks whether it may be left, in milliseconds. */
const maxWaitForCheck = 30_000;

/**
 * Opens and closes drawers. There are two areas. Each has a stack of drawers, and only the top one
 * is visible. Before a change, the affected drawers are asked from the top down. If one refuses,
 * nothing changes. Changes run one after the other, so `navigateCheck` and `pause` must not wait
 * for another drawer to open or for a state change.
 */
export class DrawerManager {
  static readonly registeredName = 'DrawerManager';
  private readonly globalState = inject(GlobalStateService);
  private readonly forms = inject(FormManager);
  readonly APP_DRAWER = 'appDrawer';
  readonly LIST_PANEL_DRAWER = 'listPanelDrawer';
  readonly constants = {
    drawerDirectiveIds: { APP_DRAWER: 'appDrawer', LIST_PANEL_DRAWER: 'listPanelDrawer' },
  } as const;

  /** The open drawers of each area, the lowest first. */
  stacks: Readonly<Record<DrawerTarget, readonly OpenDrawer[]>> = {
    appDrawer: [],
    listPanelDrawer: [],
  };

  private readonly queue = oneByOne();
  /** Drawers that were requested, but aren't visible yet. */
  private readonly openingDrawers = new Map<OpenDrawer, Promise<void>>();
  /** The area whose drawer is being asked whether it may be left. */
  private askedArea?: DrawerTarget;
  /**
   * The context that this drawer has returned meanwhile, for example because it was saved before
   * the user answered.
   */
  private contextReturnedMeanwhile: unknown = undefined;
  /** Drawers that have agreed to close once the global state has changed. */
  private readonly drawersReadyToClose = new Set<OpenDrawer>();

  constructor() {
    makeObservable(this, { stacks: observableRef });
  }

  get isOpen(): boolean {
    return this.all.length > 0;
  }

  /**
   * Connects a controller with its drawer. Rejects if `init` fails; the drawer itself shows that
   * error. If several controllers register for one drawer, the last one counts.
   */
  registerDrawer(controller: object, lifecycle: DrawerLifecycle): Promise<void> {
    const candidates = this.all.filter((drawer) => drawer.id === lifecycle.id);
    const drawer = candidates.find((one) => !one.isRegistered) ?? candidates[0];
    const registered = drawer
      ? drawer.register(lifecycle, controller)
      : Promise.reject(notOpenError());
    // The drawer already shows the error, and most controllers don't wait for this promise.
    registered.catch(() => undefined);
    return registered;
  }

  /**
   * Returns the drawer that a controller has registered for, if it is still open. Another drawer
   * with the same id may have opened since.
   */
  drawerOf(controller: object): OpenDrawer | undefined {
    return this.all.find((drawer) => drawer.controller === controller);
  }

  /**
   * Opens a drawer in place of all drawers in that area. Like the other methods that open a drawer,
   * it resolves when the drawer is visible.
   */
  openDrawer<const I extends DrawerId>(
    id: I,
    target: DrawerTarget,
    context?: DrawerContext<I>,
  ): Promise<void> {
    return this.openInPlaceOf(id, target, context, allDrawers);
  }
  pushDrawer<const I extends DrawerId>(
    id: I,
    target: DrawerTarget,
    push?: DrawerPush<I>,
  ): Promise<void> {
    return this.openInPlaceOf(id, target, push?.incomingDrawerContext, noDrawer);
  }
  async pushDrawerIfNotOpen<const I extends DrawerId>(
    id: I,
    target: DrawerTarget,
    push?: DrawerPush<I>,
  ): Promise<void> {
    if (!this.all.some((drawer) => drawer.id === id && drawer.isShown))
      await this.pushDrawer(id, target, push);
  }
  /**
   * Opens a drawer in place of the top one. The closed drawer gets the new drawer's context in
   * `unload`.
   */
  popPushDrawer<const I extends DrawerId>(
    id: I,
    target: DrawerTarget,
    push?: DrawerPush<I>,
  ): Promise<void> {
    const context = push?.incomingDrawerContext;
    return this.openInPlaceOf(id, target, context, topDrawer, context);
  }

  /**
   * Closes the top drawer. The drawer below and the listeners of `onDrawerClosed` get the context.
   */
  popDrawer(target: DrawerTarget, push?: DrawerPush): Promise<void> {
    return this.close(target, topDrawer, push?.incomingDrawerContext);
  }
  /**
   * Closes all drawers above the one with this id. If there is none with this id below the top, it
   * is opened in place of the top one.
   */
  popToDrawer<const I extends DrawerId>(
    id: I,
    target: DrawerTarget,
    push?: DrawerPush<I>,
  ): Promise<void> {
    const isBelow = this.stacks[target].slice(0, -1).some((drawer) => drawer.id === id);
    if (!isBelow) return this.popPushDrawer(id, target, push);
    const above: DrawerChoice = (stack) => {
      const index = stack.slice(0, -1).findLastIndex((drawer) => drawer.id === id);
      return index < 0 ? [] : stack.slice(index + 1);
    };
    return this.close(target, above, push?.incomingDrawerContext);
  }
  /**
   * Closes all drawers of an area, given by its name or by the id of one of its drawers. Rejects
   * with an error that isn't logged if that drawer isn't open.
   */
  closeDrawer(targetOrId: string, target?: DrawerTarget): Promise<void> {
    const namedArea = drawerTargets.find((one) => one === targetOrId);
    const isMeant = (drawer: OpenDrawer) => drawer.id === targetOrId;
    const drawers = [...this.all, ...this.openingDrawers.keys()];
    const area = target ?? namedArea ?? drawers.find(isMeant)?.target;
    if (!area) return Promise.reject(notOpenError());
    return this.close(area, (stack) => (namedArea || stack.some(isMeant) ? stack : []));
  }
  /**
   * Closes all drawers, or only those above `below`. Code inside a drawer passes its own drawer.
   */
  async navigateCheckAndCloseAll(below?: OpenDrawer): Promise<void> {
    const leaving = () =>
      below ? this.all.slice(0, Math.max(0, this.all.indexOf(below))) : this.all;
    if (!this.askedArea) await this.changeAndUnload(() => ({ leaving: leaving() }));
  }

  /**
   * Called when the user presses a control around a drawer. Closes all drawers of the area, or only
   * the top one. Doesn't reject if the user stays because of unsaved changes.
   */
  async requestClose(
    target: DrawerTarget,
    requestedBy: DrawerCloseRequest['payload']['requestedBy'],
    { all = true } = {},
  ): Promise<void> {
    if (this.askedArea === target) return;
    const choose = all ? allDrawers : topDrawer;
    const leaving = () => choose(this.stacks[target]).toReversed();
    try {
      await this.change(() => ({ leaving: leaving(), request: { all, payload: { requestedBy } } }));
    } catch (reason) {
      if (!isQuiet(reason)) throw reason;
    }
  }

  peek(
    target: DrawerTarget,
  ): { id: string; drawerDirectiveId: DrawerTarget; context: any } | undefined {
    const top = this.stacks[target].at(-1);
    return top && { id: top.id, drawerDirectiveId: target, context: top.context };
  }
  /** Returns the area whose drawer is in front, or undefined if no drawer is open. */
  getCurrentDrawerDirectiveId(): DrawerTarget | undefined {
    return drawerTargets.find((target) => this.stacks[target].length > 0);
  }
  /** Returns the number of drawers below the top one. */
  getHistoryCount(target: DrawerTarget): number {
    return Math.max(0, this.stacks[target].length - 1);
  }

  /**
   * Returns the data that the top drawer has stored for itself. It is kept while another drawer
   * covers it, and removed when it closes.
   */
  getCurrentDrawerState<T = any>(target: DrawerTarget): T | undefined {
    return this.stacks[target].at(-1)?.record as T | undefined;
  }
  setCurrentDrawerState(target: DrawerTarget, state: unknown): void {
    const top = this.stacks[target].at(-1);
    if (top) top.record = state;
  }

  onDrawerOpen(id: string, opened: () => void): Remover {
    return onBroadcast(openedEvent(id), opened);
  }
  onDrawerClosed(id: string, closed: (event: DrawerClosedEvent) => void): Remover {
    return onBroadcast(closedEvent(id), closed);
  }

  /**
   * Asks all drawers whether a state change may close them. They stay open until the change has
   * succeeded, and aren't asked again meanwhile. A drawer that the change itself opens isn't
   * affected.
   */
  async release(): Promise<PendingLeave> {
    const state = this.globalState.getState();
    const agreed = await this.inTurn(async () => {
      const drawers = this.all;
      await this.ask(drawers, { all: true, payload: { requestedBy: 'stateChange' } });
      for (const drawer of drawers) this.drawersReadyToClose.add(drawer);
      return drawers;
    });
    const keep = () => {
      for (const drawer of agreed) this.drawersReadyToClose.delete(drawer);
    };
    const close = () => {
      keep();
      void this.applyChange(
        { leaving: this.all.filter((drawer) => agreed.includes(drawer)) },
        state,
      );
    };
    return { close, keep };
  }

  private get all(): readonly OpenDrawer[] {
    return drawerTargets.flatMap((target) => this.stacks[target].toReversed());
  }

  private async openInPlaceOf(
    id: string,
    target: DrawerTarget,
    context: unknown,
    replaced: DrawerChoice,
    farewell?: unknown,
  ): Promise<void> {
    for (const [drawer, arrival] of this.openingDrawers) {
      if (drawer.id !== id || drawer.target !== target) continue;
      drawer.requestAgain(context);
      return arrival;
    }
    const screen = findScreen('drawers', id);
    if (!screen) throw refuseUnavailable({ drawer: id });
    const newcomer = new OpenDrawer(id, target, context, screen, () => this.globalState.getState());
    const arrive = async () => {
      await this.change(() => ({
        leaving: replaced(this.stacks[target]).toReversed(),
        newDrawer: newcomer,
        unloadContext: farewell,
      }));
      await newcomer.whenShown;
    };
    const arrival = arrive().finally(() => this.openingDrawers.delete(newcomer));
    this.openingDrawers.set(newcomer, arrival);
    await arrival;
    broadcast(openedEvent(id));
  }

  private async close(target: DrawerTarget, choose: DrawerChoice, handedDown?: unknown) {
    // The drawer's own check has asked to close it. The result of that check decides.
    if (this.askedArea === target) {
      this.contextReturnedMeanwhile = handedDown;
      return;
    }
    await this.changeAndUnload(() => {
      const leaving = choose(this.stacks[target]).toReversed();
      if (leaving.length === 0) throw notOpenError();
      return { leaving, returnedContext: handedDown };
    });
  }

  /** Resolves when the closed drawers have finished `unload`. Other changes don't wait for that. */
  private async changeAndUnload(plan: () => Change) {
    const { unloaded } = await this.change(plan);
    await unloaded;
  }

  private change(plan: () => Change): Promise<{ unloaded: Promise<unknown> }> {
    return this.inTurn(async () => {
      const change = plan();
      const { leaving, newDrawer, request } = change;
      const covered =
        newDrawer && leaving.length === 0 ? this.stacks[newDrawer.target].at(-1) : undefined;
      await this.ask(covered ? [covered] : leaving, request);
      if (covered && !this.drawersReadyToClose.has(covered))
        await covered.cover(newDrawer?.context);
      return {
        unloaded: this.applyChange({
          ...change,
          returnedContext: change.returnedContext ?? this.contextReturnedMeanwhile,
        }),
      };
    });
  }

  /**
   * While a drawer is being asked, other changes wait for its answer. If its check waits for one of
   * these changes, neither ends, and no drawer could be closed any more. So they wait no longer
   * than `maxWaitForCheck`.
   */
  private async inTurn<T>(work: () => Promise<T>): Promise<T> {
    if (this.askedArea) {
      const answered = this.queue(() => undefined);
      await withTimeout(answered, maxWaitForCheck, undecidedError()).catch((error) => {
        logger.warn(error);
        throw error;
      });
    }
    return this.queue(work);
  }

  private async ask(drawers: readonly OpenDrawer[], request?: DrawerCloseRequest) {
    const endLeave = this.forms.startLeave();
    this.contextReturnedMeanwhile = undefined;
    try {
      for (const drawer of drawers.filter((one) => !this.drawersReadyToClose.has(one))) {
        this.askedArea = drawer.target;
        await drawer.mayLeave(request);
      }
    } finally {
      this.askedArea = undefined;
      endLeave();
    }
  }

  /** Closes and opens the drawers at once. The `unload` of the closed ones may take longer. */
  private applyChange(
    { newDrawer, returnedContext, unloadContext, ...change }: Change,
    state?: GlobalState,
  ): Promise<unknown> {
    // A state change may have closed some of them while the user was being asked.
    const leaving = change.leaving.filter((drawer) => this.all.includes(drawer));
    this.forms.forgetPendingCalls();
    const unloaded = Promise.all(leaving.map((drawer) => drawer.unload(unloadContext, state)));
    const stacksBefore = this.stacks;
    const next = (target: DrawerTarget) => [
      ...stacksBefore[target].filter((drawer) => !leaving.includes(drawer)),
      ...(newDrawer?.target === target ? [newDrawer] : []),
    ];
    this.stacks = { appDrawer: next('appDrawer'), listPanelDrawer: next('listPanelDrawer') };
    for (const { id } of leaving)
      broadcast(closedEvent(id), {
        payload: { outgoingDrawerContext: returnedContext },
      } satisfies DrawerClosedEvent);
    for (const target of drawerTargets) {
      const top = this.stacks[target].at(-1);
      if (top && top !== newDrawer && top !== stacksBefore[target].at(-1))
        top.uncover(returnedContext);
    }
    return unloaded;
  }
}

/**
 * Offers `pushDrawerIfNotOpen` of `DrawerManager` under a second service name, which some callers
 * use.
 */
export class DrawerOpener {
  static readonly registeredName = 'DrawerOpener';
  private readonly drawers = inject(DrawerManager);

  pushDrawerIfNotOpen<const I extends DrawerId>(
    id: I,
    target: DrawerTarget,
    push?: DrawerPush<I>,
  ): Promise<void> {
    return this.drawers.pushDrawerIfNotOpen(id, target, push);
  }
}

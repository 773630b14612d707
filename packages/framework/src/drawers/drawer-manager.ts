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

/** The upper one first: the app drawer lies over that of the list panel. */
export const drawerTargets = ['appDrawer', 'listPanelDrawer'] as const satisfies readonly DrawerTarget[];

/** The context is what the drawer handed back. */
export interface DrawerClosedEvent {
  payload: { outgoingDrawerContext?: any };
}

interface Change {
  /** Who goes, the top one first. */
  leaving: readonly OpenDrawer[];
  newcomer?: OpenDrawer;
  /** Why, when a person asked for it. */
  request?: DrawerCloseRequest;
  /** The context for the drawer that shows again. */
  handedDown?: unknown;
  /** The context that those who go are unloaded with. */
  farewell?: unknown;
}

const openedEvent = (id: string) => `DrawerManager.opened ${id}`;
const closedEvent = (id: string) => `DrawerManager.closed ${id}`;
const nothingOpen = () => namedError('DrawerError', 'No such drawer is open.', { severity: 'NONE' });
const undecided = () =>
  namedError('DrawerError', 'A drawer does not say whether it may be left. Its check must not wait for a drawer or a change of state.', {
    severity: 'NONE',
  });

const logger = Logger.get('vandrel.drawers');
/** How long a drawer may take to say whether it may be left, while others wait for that. In milliseconds. */
const patience = 30_000;

/**
 * The drawers: two areas, each with a stack of which the top shows. Every change takes one road. First the drawers concerned
 * are asked, from the top down, and the first that stays keeps everything as it was; only then does any of them go.
 * Changes run one after the other, so `navigateCheck` and `pause` must not wait for an opener or a change of state.
 */
export class DrawerManager {
  static readonly registeredName = 'DrawerManager';
  private readonly globalState = inject(GlobalStateService);
  private readonly forms = inject(FormManager);
  readonly APP_DRAWER = 'appDrawer';
  readonly LIST_PANEL_DRAWER = 'listPanelDrawer';
  readonly constants = { drawerDirectiveIds: { APP_DRAWER: 'appDrawer', LIST_PANEL_DRAWER: 'listPanelDrawer' } } as const;

  /** From the bottom up. */
  stacks: Readonly<Record<DrawerTarget, readonly OpenDrawer[]>> = { appDrawer: [], listPanelDrawer: [] };

  private readonly queue = oneByOne();
  /** Asked for, but not on the screen yet. */
  private readonly coming = new Map<OpenDrawer, Promise<void>>();
  /** The target whose drawer is being asked whether it may be left. */
  private asking?: DrawerTarget;
  /** What that one has handed down meanwhile, as when it is saved before anybody has answered. */
  private lastWord: unknown = undefined;
  /** They have agreed to go once the global state has changed. */
  private readonly released = new Set<OpenDrawer>();

  constructor() {
    makeObservable(this, { stacks: observableRef });
  }

  get isOpen(): boolean {
    return this.all.length > 0;
  }

  /** Rejects when `init` fails, which the drawer itself shows. Of several controllers of one drawer the last counts. */
  registerDrawer(controller: object, lifecycle: DrawerLifecycle): Promise<void> {
    const candidates = this.all.filter((drawer) => drawer.id === lifecycle.id);
    const drawer = candidates.find((one) => !one.isRegistered) ?? candidates[0];
    const registered = drawer ? drawer.register(lifecycle, controller) : Promise.reject(nothingOpen());
    // It has been shown by then: most controllers don't wait.
    registered.catch(() => undefined);
    return registered;
  }

  /** The drawer that a controller has registered for, as long as it is open. Others of its id may have come since. */
  drawerOf(controller: object): OpenDrawer | undefined {
    return this.all.find((drawer) => drawer.controller === controller);
  }

  /** In place of everything that is open there. Resolves, like the other openers, once the drawer is on the screen. */
  openDrawer<const I extends DrawerId>(id: I, target: DrawerTarget, context?: DrawerContext<I>): Promise<void> {
    return this.bring(id, target, context, (stack) => stack);
  }
  pushDrawer<const I extends DrawerId>(id: I, target: DrawerTarget, push?: DrawerPush<I>): Promise<void> {
    return this.bring(id, target, push?.incomingDrawerContext, () => []);
  }
  async pushDrawerIfNotOpen<const I extends DrawerId>(id: I, target: DrawerTarget, push?: DrawerPush<I>): Promise<void> {
    if (!this.all.some((drawer) => drawer.id === id && drawer.isShown)) await this.pushDrawer(id, target, push);
  }
  /** In place of the top one, which is unloaded with the context of its successor. */
  popPushDrawer<const I extends DrawerId>(id: I, target: DrawerTarget, push?: DrawerPush<I>): Promise<void> {
    const context = push?.incomingDrawerContext;
    return this.bring(id, target, context, (stack) => stack.slice(-1), context);
  }

  /** Back by one; the context goes to the drawer below, or to whoever listens for the end of the last. */
  popDrawer(target: DrawerTarget, push?: DrawerPush): Promise<void> {
    return this.close(target, (stack) => stack.slice(-1), push?.incomingDrawerContext);
  }
  /** Back to a drawer further down; one that is not there takes the place of the top one. */
  popToDrawer<const I extends DrawerId>(id: I, target: DrawerTarget, push?: DrawerPush<I>): Promise<void> {
    const isBelow = this.stacks[target].slice(0, -1).some((drawer) => drawer.id === id);
    if (!isBelow) return this.popPushDrawer(id, target, push);
    const above = (stack: readonly OpenDrawer[]) => {
      const at = stack.slice(0, -1).findLastIndex((drawer) => drawer.id === id);
      return at < 0 ? [] : stack.slice(at + 1);
    };
    return this.close(target, above, push?.incomingDrawerContext);
  }
  /** Closes the whole stack, named by its target or by a drawer in it. Rejects quietly when that is not open. */
  closeDrawer(targetOrId: string, target?: DrawerTarget): Promise<void> {
    const named = drawerTargets.find((one) => one === targetOrId);
    const known = [...this.all, ...this.coming.keys()];
    const at = target ?? named ?? known.find((drawer) => drawer.id === targetOrId)?.target;
    const isMeant = (stack: readonly OpenDrawer[]) => named || stack.some((drawer) => drawer.id === targetOrId);
    return at ? this.close(at, (stack) => (isMeant(stack) ? stack : [])) : Promise.reject(nothingOpen());
  }
  /** For whoever stands in a drawer: only those that lie over it. */
  async navigateCheckAndCloseAll(below?: OpenDrawer): Promise<void> {
    const leaving = () => (below ? this.all.slice(0, Math.max(0, this.all.indexOf(below))) : this.all);
    if (!this.asking) await this.leave(() => ({ leaving: leaving() }));
  }

  /** What a person asks for by the controls around a drawer. Staying with unsaved work is an answer, not a failure. */
  async requestClose(target: DrawerTarget, requestedBy: DrawerCloseRequest['payload']['requestedBy'], all = true): Promise<void> {
    if (this.asking === target) return;
    const leaving = () => this.stacks[target].slice(all ? 0 : -1).toReversed();
    try {
      await this.change(() => ({ leaving: leaving(), request: { all, payload: { requestedBy } } }));
    } catch (reason) {
      if (!isQuiet(reason)) throw reason;
    }
  }

  peek(target: DrawerTarget): { id: string; drawerDirectiveId: DrawerTarget; context: any } | undefined {
    const top = this.stacks[target].at(-1);
    return top && { id: top.id, drawerDirectiveId: target, context: top.context };
  }
  /** The target that is in front, if any is open. */
  getCurrentDrawerDirectiveId(): DrawerTarget | undefined {
    return drawerTargets.find((target) => this.stacks[target].length > 0);
  }
  /** How many drawers lie below the top one. */
  getHistoryCount(target: DrawerTarget): number {
    return Math.max(0, this.stacks[target].length - 1);
  }

  /** One record for each drawer on the stack, kept while it is covered and gone when it closes. */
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
   * Asks all drawers on behalf of a change that will take them along. They stay until it has succeeded, and are not asked
   * again meanwhile; one that the change itself opens is not concerned.
   */
  async release(): Promise<PendingLeave> {
    const state = this.globalState.getState();
    const agreed = await this.inTurn(async () => {
      const drawers = this.all;
      await this.ask(drawers, { all: true, payload: { requestedBy: 'stateChange' } });
      for (const drawer of drawers) this.released.add(drawer);
      return drawers;
    });
    const keep = () => {
      for (const drawer of agreed) this.released.delete(drawer);
    };
    const close = () => {
      keep();
      void this.settle({ leaving: this.all.filter((drawer) => agreed.includes(drawer)) }, state);
    };
    return { close, keep };
  }

  private get all(): readonly OpenDrawer[] {
    return drawerTargets.flatMap((target) => this.stacks[target].toReversed());
  }

  private async bring(
    id: string,
    target: DrawerTarget,
    context: unknown,
    replaced: (stack: readonly OpenDrawer[]) => readonly OpenDrawer[],
    farewell?: unknown,
  ): Promise<void> {
    for (const [drawer, arrival] of this.coming) {
      if (drawer.id !== id || drawer.target !== target) continue;
      drawer.join(context);
      return arrival;
    }
    const screen = findScreen('drawers', id);
    if (!screen) throw refuseUnavailable({ drawer: id });
    const newcomer = new OpenDrawer(id, target, context, screen, () => this.globalState.getState());
    const arrive = async () => {
      await this.change(() => ({ leaving: replaced(this.stacks[target]).toReversed(), newcomer, farewell }));
      await newcomer.shown;
    };
    const arrival = arrive().finally(() => this.coming.delete(newcomer));
    this.coming.set(newcomer, arrival);
    await arrival;
    broadcast(openedEvent(id));
  }

  private async close(target: DrawerTarget, choose: (stack: readonly OpenDrawer[]) => readonly OpenDrawer[], handedDown?: unknown) {
    // Asked for from inside the very check that decides.
    if (this.asking === target) {
      this.lastWord = handedDown;
      return;
    }
    await this.leave(() => {
      const leaving = choose(this.stacks[target]).toReversed();
      if (leaving.length === 0) throw nothingOpen();
      return { leaving, handedDown };
    });
  }

  /** Settles when the drawers have tidied up; nobody else waits for that. */
  private async leave(plan: () => Change) {
    const { unloaded } = await this.change(plan);
    await unloaded;
  }

  private change(plan: () => Change): Promise<{ unloaded: Promise<unknown> }> {
    return this.inTurn(async () => {
      const change = plan();
      const { leaving, newcomer, request } = change;
      const covered = newcomer && leaving.length === 0 ? this.stacks[newcomer.target].at(-1) : undefined;
      await this.ask(covered ? [covered] : leaving, request);
      if (covered && !this.released.has(covered)) await covered.cover(newcomer?.context);
      return { unloaded: this.settle({ ...change, handedDown: change.handedDown ?? this.lastWord }) };
    });
  }

  /**
   * While a drawer is being asked, other changes wait for its answer. Its check may itself wait for one of them, which would
   * never end, and no drawer could be closed any more: so they wait no longer than `patience`.
   */
  private async inTurn<T>(work: () => Promise<T>): Promise<T> {
    if (this.asking) {
      const answered = this.queue(() => undefined);
      await withTimeout(answered, patience, undecided()).catch((error) => {
        logger.warn(error);
        throw error;
      });
    }
    return this.queue(work);
  }

  private async ask(drawers: readonly OpenDrawer[], request?: DrawerCloseRequest) {
    const endLeave = this.forms.startLeave();
    this.lastWord = undefined;
    try {
      for (const drawer of drawers.filter((one) => !this.released.has(one))) {
        this.asking = drawer.target;
        await drawer.mayLeave(request);
      }
    } finally {
      this.asking = undefined;
      endLeave();
    }
  }

  /** What has been agreed happens at once; the drawers' own tidying up may take longer. */
  private settle({ newcomer, handedDown, farewell, ...change }: Change, state?: GlobalState): Promise<unknown> {
    // While somebody was asked, a change of state may have taken some of them along.
    const leaving = change.leaving.filter((drawer) => this.all.includes(drawer));
    this.forms.forgetWishes();
    const unloaded = Promise.all(leaving.map((drawer) => drawer.unload(farewell, state)));
    const before = this.stacks;
    const next = (target: DrawerTarget) => [
      ...before[target].filter((drawer) => !leaving.includes(drawer)),
      ...(newcomer?.target === target ? [newcomer] : []),
    ];
    this.stacks = { appDrawer: next('appDrawer'), listPanelDrawer: next('listPanelDrawer') };
    for (const { id } of leaving)
      broadcast(closedEvent(id), { payload: { outgoingDrawerContext: handedDown } } satisfies DrawerClosedEvent);
    for (const target of drawerTargets) {
      const top = this.stacks[target].at(-1);
      if (top && top !== newcomer && top !== before[target].at(-1)) top.uncover(handedDown);
    }
    return unloaded;
  }
}

/** Callers know the one opener that keeps a second copy away also under this name. */
export class DrawerOpener {
  static readonly registeredName = 'DrawerOpener';
  private readonly drawers = inject(DrawerManager);

  pushDrawerIfNotOpen<const I extends DrawerId>(id: I, target: DrawerTarget, push?: DrawerPush<I>): Promise<void> {
    return this.drawers.pushDrawerIfNotOpen(id, target, push);
  }
}

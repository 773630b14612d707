import { mustBeShown, UserCancellationError } from '../errors/errors';
import { requireConsent } from '../forms/forms';
import type { GlobalState } from '../global-state/types';
import type { LazyScreen } from '../manifests/manifests';
import { asShownError, OpenScreen } from '../screens/open-screen';
import { Tracker, tracked } from '../tracking/tracking';
import type { DrawerCloseRequest, DrawerLifecycle, DrawerTarget } from './lifecycle';

export class OpenDrawer extends OpenScreen {
  /** Data that the drawer stores for itself while it is open. */
  record: unknown;
  controller?: object;
  private lifecycle?: DrawerLifecycle;
  private pauseResult: unknown;
  /**
   * The context that was passed when the drawer became visible. Undefined if the drawer above
   * returned none.
   */
  private passedContext: unknown;
  private showCount = 0;

  constructor(
    id: string,
    readonly target: DrawerTarget,
    private latestContext: any,
    screen: LazyScreen,
    private readonly getState: () => GlobalState,
  ) {
    super(id, screen);
    this.passedContext = latestContext;
  }

  get context(): any {
    return this.latestContext;
  }

  get isRegistered(): boolean {
    return this.lifecycle !== undefined;
  }

  /** Called if the drawer is requested again before it is visible. The latest context counts. */
  requestAgain(context: unknown): void {
    if (context !== undefined) this.receive(context);
  }

  override retry(): void {
    this.lifecycle = undefined;
    super.retry();
  }

  /**
   * Called when the drawer's controller is ready. This may be long after the drawer was requested,
   * so the context was kept until now.
   */
  register(lifecycle: DrawerLifecycle, controller?: object): Promise<void> {
    this.lifecycle = lifecycle;
    this.controller = controller;
    return this.start(lifecycle, async (state) => {
      await lifecycle.init?.(state, this.passedContext, this.pauseResult);
      await lifecycle.initializeLocales?.();
    });
  }

  async cover(coveringContext: unknown): Promise<void> {
    const { lifecycle } = this;
    const record = this.pauseResult ?? {};
    this.pauseResult = lifecycle?.pause
      ? ((await lifecycle.pause(this.getState(), coveringContext, record)) ?? record)
      : this.context;
  }

  /** Called when the drawer above has closed. `context` is what that drawer returned. */
  uncover(context: unknown): void {
    const { lifecycle } = this;
    this.receive(context);
    if (this.hasFailed) this.retry();
    else if (lifecycle) this.comeBack(lifecycle);
  }

  /** A drawer that was never ready, or has failed, has no changes to lose. */
  async mayLeave(request?: DrawerCloseRequest): Promise<void> {
    const { lifecycle } = this;
    if (!lifecycle || this.hasFailed) return;
    await requireConsent(() => {
      if (request) lifecycle.closeRequested?.(request);
      return lifecycle.navigateCheck?.();
    });
  }

  /** An error in the drawer's `unload` is only logged. It doesn't keep the drawer open. */
  unload(context: unknown, state = this.getState()): Promise<void> {
    this.showCount += 1;
    this.abandon(
      new UserCancellationError(`The drawer ${this.id} was closed before it was there.`),
    );
    return tracked(() => this.lifecycle?.unload?.(state, context));
  }

  private comeBack(lifecycle: DrawerLifecycle) {
    const step = lifecycle.resume ? 'resume' : 'init';
    this.start(lifecycle, (state) =>
      lifecycle[step]?.(state, this.passedContext, this.pauseResult),
    ).catch(() => undefined);
  }

  private receive(context: unknown) {
    this.passedContext = context;
    this.latestContext = context ?? this.latestContext;
  }

  /**
   * Runs the lifecycle steps each time the drawer becomes visible. They stop if it becomes visible
   * again or closes meanwhile.
   */
  private async start(
    lifecycle: DrawerLifecycle,
    prepare: (state: GlobalState) => unknown,
  ): Promise<void> {
    this.showCount += 1;
    const { showCount } = this;
    const state = this.getState();
    const isOver = () => showCount !== this.showCount;
    const report = (error: unknown) =>
      isOver() || !mustBeShown(error) ? Tracker.errors.log(error) : this.fail(error);
    try {
      await prepare(state);
    } catch (error) {
      report(error);
      throw asShownError(error);
    }
    if (isOver()) return;
    const load = async () => lifecycle.load?.(state, this.passedContext);
    load().catch(report);
  }
}

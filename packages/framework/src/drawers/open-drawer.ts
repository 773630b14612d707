import { mustBeTold, UserCancellationError } from '../errors/errors';
import { requireConsent } from '../forms/forms';
import type { GlobalState } from '../global-state/types';
import type { LazyScreen } from '../manifests/manifests';
import { asShownError, OpenScreen } from '../screens/open-screen';
import { Tracker, tracked } from '../tracking/tracking';
import type { DrawerCloseRequest, DrawerLifecycle, DrawerTarget } from './lifecycle';

/** One drawer, from the request for it until it has closed. */
export class OpenDrawer extends OpenScreen {
  /** What the drawer keeps for itself while it is on the stack. */
  record: unknown;
  /** Who has registered for it. */
  controller?: object;
  private lifecycle?: DrawerLifecycle;
  private saved: unknown;
  /** What came with the present showing: nothing, after a plain return. */
  private incoming: unknown;
  private showings = 0;

  constructor(
    id: string,
    readonly target: DrawerTarget,
    private latestContext: any,
    screen: LazyScreen,
    private readonly getState: () => GlobalState,
  ) {
    super(id, screen);
    this.incoming = latestContext;
  }

  get context(): any {
    return this.latestContext;
  }

  get isRegistered(): boolean {
    return this.lifecycle !== undefined;
  }

  /** Another request came while the drawer was still on its way: the latest wish counts. */
  join(context: unknown): void {
    if (context !== undefined) this.receive(context);
  }

  override retry(): void {
    this.lifecycle = undefined;
    super.retry();
  }

  /** A controller is there, perhaps long after the drawer was asked for: the context has waited for it. */
  register(lifecycle: DrawerLifecycle, controller?: object): Promise<void> {
    this.lifecycle = lifecycle;
    this.controller = controller;
    return this.start(lifecycle, async (state) => {
      await lifecycle.init?.(state, this.incoming, this.saved);
      await lifecycle.initializeLocales?.();
    });
  }

  async cover(coveringContext: unknown): Promise<void> {
    const { lifecycle } = this;
    const record = this.saved ?? {};
    this.saved = lifecycle?.pause ? ((await lifecycle.pause(this.getState(), coveringContext, record)) ?? record) : this.context;
  }

  /** The drawer above it has gone, and may have handed something down. */
  uncover(context: unknown): void {
    const { lifecycle } = this;
    this.receive(context);
    if (this.hasFailed) this.retry();
    else if (lifecycle) this.comeBack(lifecycle);
  }

  /** One that never got anywhere has nothing to lose. */
  async mayLeave(request?: DrawerCloseRequest): Promise<void> {
    const { lifecycle } = this;
    if (!lifecycle || this.hasFailed) return;
    await requireConsent(() => {
      if (request) lifecycle.closeRequested?.(request);
      return lifecycle.navigateCheck?.();
    });
  }

  /** Nothing that goes wrong here brings the drawer back. */
  unload(context: unknown, state = this.getState()): Promise<void> {
    this.showings += 1;
    this.abandon(new UserCancellationError(`The drawer ${this.id} was closed before it was there.`));
    return tracked(() => this.lifecycle?.unload?.(state, context));
  }

  private comeBack(lifecycle: DrawerLifecycle) {
    const step = lifecycle.resume ? 'resume' : 'init';
    this.start(lifecycle, (state) => lifecycle[step]?.(state, this.incoming, this.saved)).catch(() => undefined);
  }

  private receive(context: unknown) {
    this.incoming = context;
    this.latestContext = context ?? this.latestContext;
  }

  /** A later showing, or the end of the drawer, takes the place of this one wherever it has got to. */
  private async start(lifecycle: DrawerLifecycle, prepare: (state: GlobalState) => unknown): Promise<void> {
    this.showings += 1;
    const { showings } = this;
    const state = this.getState();
    const isOver = () => showings !== this.showings;
    const report = (error: unknown) => (isOver() || !mustBeTold(error) ? Tracker.errors.log(error) : this.fail(error));
    try {
      await prepare(state);
    } catch (error) {
      report(error);
      throw asShownError(error);
    }
    if (isOver()) return;
    const load = async () => lifecycle.load?.(state, this.incoming);
    load().catch(report);
  }
}

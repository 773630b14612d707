import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { type ComponentType, memo } from 'react';
import { httpStatusOf, isMissing, isQuiet } from '../errors/errors';
import type { LazyScreen } from '../manifests/manifests';
import { observed } from '../observed/observed';
import { type Remover, remover } from '../remover/remover';
import { Tracker, tracked } from '../tracking/tracking';
import type { DashboardTileLifecycle, TileProps } from './tile';

/** One tile of a page, in whichever state it is. Nothing of it is fetched before somebody can see its place. */
export class PlacedTile {
  /** Off: it has nothing to show here. */
  state: 'waiting' | 'loading' | 'shown' | 'failed' | 'off' = 'waiting';
  isVisible = false;
  /** Its code, once that is here. A component micro-application brings its own. */
  view: ComponentType<TileProps> | undefined = undefined;
  /** Each draws the tile afresh. */
  attempt = 0;
  /** Why it has failed. */
  error: unknown = undefined;
  private lifecycle: DashboardTileLifecycle | undefined = undefined;
  private readonly loads = latestCallGuard();

  constructor(
    readonly id: string,
    private readonly screen: LazyScreen,
    /** A key. */
    readonly title: string,
    readonly isWide = false,
    readonly mayBeEmpty = false,
    /** The last time there was nothing in it: it gets a place once there is. */
    readonly wasEmpty = false,
  ) {
    observed(this);
  }

  get isHosted(): boolean {
    return this.screen.kind === 'component';
  }
  get isSettled(): boolean {
    return this.state !== 'waiting' && this.state !== 'loading';
  }

  get hasPlace(): boolean {
    return this.isSettled ? this.state !== 'off' : !this.wasEmpty;
  }

  start() {
    if (this.state !== 'waiting') return;
    this.state = 'loading';
    if (!this.isHosted) void this.fetchCode();
  }

  /** Its controller is on the page: from now on the page decides when it loads. */
  attach(lifecycle: DashboardTileLifecycle): Remover {
    this.lifecycle = lifecycle;
    void this.run(() => lifecycle.load());
    return remover(() => {
      if (this.lifecycle !== lifecycle) return;
      this.loads.end();
      this.lifecycle = undefined;
      void tracked(() => lifecycle.unload?.());
    });
  }

  /** It is drawn. One that has no controller to attach looks after itself. */
  arrive() {
    if (!this.lifecycle && this.state === 'loading') this.state = 'shown';
  }

  retry() {
    this.attempt += 1;
    this.state = 'loading';
    if (!this.isHosted && !this.view) void this.fetchCode();
  }

  /** It says so in its own place; the others are not concerned. */
  fail(error: unknown) {
    // Expected: the tile has looked, and there is nothing in it for this user, it is closed to them, or the firm has no service for it.
    if (isQuiet(error) || isMissing(error) || httpStatusOf(error) === 403) this.state = 'off';
    else {
      this.state = 'failed';
      this.error = error;
      Tracker.errors.log(error);
    }
  }

  private async fetchCode() {
    try {
      const view = await this.screen.load();
      // Its place is drawn anew with each step that it takes.
      this.view = memo(view);
    } catch (error) {
      this.fail(error);
    }
  }

  private async run(load: () => unknown) {
    this.state = 'loading';
    const work = async () => {
      const isOffered = (await this.lifecycle?.canDisplay?.()) ?? true;
      if (isOffered) await load();
      return isOffered ? 'shown' : 'off';
    };
    try {
      const state = await this.loads.take(work());
      if (state === OVERTAKEN) return;
      this.state = state;
    } catch (error) {
      this.fail(error);
    }
  }
}

import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { type ComponentType, memo } from 'react';
import { httpStatusOf, isMissing, isQuiet } from '../errors/errors';
import type { LazyScreen } from '../manifests/manifests';
import { observed } from '../observed/observed';
import { type Remover, remover } from '../remover/remover';
import { Tracker, tracked } from '../tracking/tracking';
import type { DashboardTileLifecycle, TileProps } from './tile';

interface PlacedTileOptions {
  title: string;
  isWide?: boolean | undefined;
  mayBeEmpty?: boolean | undefined;
  wasEmpty?: boolean | undefined;
}

/**
 * A tile on a page, with its current state. Its code and data are only loaded when its place comes
 * into view.
 */
export class PlacedTile {
  /** "off" means that the tile has nothing to show for this user and company. */
  state: 'waiting' | 'loading' | 'shown' | 'failed' | 'off' = 'waiting';
  isVisible = false;
  /** The React component, once its code is loaded. Hosted components don't need one. */
  view: ComponentType<TileProps> | undefined = undefined;
  /** Increased by each retry, so that the tile is rendered from the start. */
  attempt = 0;
  error: unknown = undefined;
  private lifecycle: DashboardTileLifecycle | undefined = undefined;
  private readonly loads = latestCallGuard();

  /** The key of the tile's name. */
  readonly title: string;
  readonly isWide: boolean;
  readonly mayBeEmpty: boolean;
  /** True if the tile had no content the last time. It then gets a place only when it has some. */
  readonly wasEmpty: boolean;

  constructor(
    readonly id: string,
    private readonly screen: LazyScreen,
    { title, isWide = false, mayBeEmpty = false, wasEmpty = false }: PlacedTileOptions,
  ) {
    this.title = title;
    this.isWide = isWide;
    this.mayBeEmpty = mayBeEmpty;
    this.wasEmpty = wasEmpty;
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

  /**
   * Registers the controller of the tile. From now on, the page decides when the tile loads its
   * data.
   */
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

  /** Called when the tile is rendered. A tile without a controller needs nothing else. */
  markRendered() {
    if (!this.lifecycle && this.state === 'loading') this.state = 'shown';
  }

  retry() {
    this.attempt += 1;
    this.state = 'loading';
    if (!this.isHosted && !this.view) void this.fetchCode();
  }

  /** Shows the error in place of the tile. The other tiles aren't affected. */
  fail(error: unknown) {
    // These aren't errors. The tile has no content for this user, the user has no access to it, or
    // the firm doesn't have the service.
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
      // Without `memo`, the tile would render again at each change of its state.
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

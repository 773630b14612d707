import { makeAutoObservable, when } from 'mobx';
import { EventingService } from '../eventing/eventing';
import { type GlobalState, GlobalStateService, workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { findScreen } from '../manifests/manifests';
import { Tile } from './tile';

/** The tiles of one dashboard: which there are, and for which company they load. */
export class TileHostController {
  readonly tiles: readonly Tile[];
  /** Of the settled state: a dashboard is drawn while the change that brings it still runs. */
  private caid: string | undefined = undefined;
  private hasLooked = false;
  private endWaiting: (() => void) | undefined = undefined;

  constructor(
    ids: readonly string[],
    private readonly globalState = inject(GlobalStateService),
    private readonly eventing = inject(EventingService),
  ) {
    this.tiles = ids.flatMap((id) => {
      const screen = findScreen('tiles', id);
      return screen ? [new Tile(id, screen)] : [];
    });
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    const remove = this.globalState.subscribe(this.follow);
    return () => {
      remove();
      this.endWaiting?.();
    };
  }

  get isEmpty(): boolean {
    return this.tiles.every((tile) => tile.state === 'off');
  }

  /** The places that somebody can see now. */
  show(visible: ReadonlySet<string>) {
    const isFirst = !this.hasLooked;
    this.hasLooked = true;
    for (const tile of this.tiles) tile.isVisible = visible.has(tile.id);
    this.load(isFirst);
  }

  private follow(state: GlobalState) {
    const caid = workingCompany(state)?.caid ?? '';
    if (caid === this.caid) return;
    if (this.caid !== undefined) for (const tile of this.tiles) tile.reload();
    this.caid = caid;
    this.load(true);
  }

  /** Tells the page when all that can be seen has come to rest: once for a company, and again after more has come into view. */
  private load(isAnew: boolean) {
    if (this.caid === undefined || !this.hasLooked) return;
    const waiting = this.tiles.filter((tile) => tile.isVisible && tile.state === 'waiting');
    if (waiting.length === 0 && !isAnew) return;
    for (const tile of waiting) tile.start();
    this.endWaiting?.();
    const hasLoaded = () => this.tiles.every((tile) => tile.isSettled || !tile.isVisible);
    this.endWaiting = when(hasLoaded, () => {
      void this.eventing.announce('vandrel.app.dashboard', 'VANDREL_TILE_LOAD_COMPLETED').catch(() => undefined);
    });
  }
}

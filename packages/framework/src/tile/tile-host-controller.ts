import { sortBy } from 'es-toolkit';
import { action, when } from 'mobx';
import {
  type Arrangement,
  arranged,
  arrangementOf,
  type TileChoice,
} from '../arrangement/arrangement';
import { DeviceProfile } from '../device/device';
import { sendEvent } from '../eventing/eventing';
import { GlobalStateService, workingCompany } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { LocalStorage } from '../local-storage/local-storage';
import { findScreen, type TileScreen, tilesOn } from '../manifests/manifests';
import { observed } from '../observed/observed';
import { PlacedTile } from './placed-tile';

/** Returns the tiles that the user can see on a page, in order. */
function tilesFor(page: string, globalState: GlobalStateService): [id: string, tile: TileScreen][] {
  // The page may render before the change of the application is complete.
  const state = globalState.getComingState();
  const apps = globalState.getAvailable('app', state);
  const { products = {}, configurations = [] } =
    workingCompany(state)?.getClientPlatformGroup() ?? {};
  const appOf = (tile: TileScreen) => apps.find(({ id }) => tile.requires?.apps?.includes(id));
  const isOffered = (tile: TileScreen) => {
    if (tile.isForTravel && DeviceProfile.isDesktop) return false;
    const needed = tile.requires ?? {};
    if (needed.apps && !appOf(tile)) return false;
    if (needed.products && !needed.products.some((code) => Object.hasOwn(products, code)))
      return false;
    return needed.configurations?.some((code) => configurations.includes(code)) ?? true;
  };
  const tiles = tilesOn(page).filter(([, tile]) => isOffered(tile));
  return sortBy(tiles, [
    ([, tile]) => tile.position ?? appOf(tile)?.displaySequence ?? Number.POSITIVE_INFINITY,
  ]);
}

const defaultArrangement: Arrangement = { order: [], hidden: [] };
/**
 * How long the page waits for the order that the user has chosen, in milliseconds.
 * `emptyTilesTimeout` is how long it then waits for tiles without content.
 */
const arrangementTimeout = 3000;
const emptyTilesTimeout = 1000;

/** The tiles of a page for one company. It knows their order, and decides when they load. */
export class TileHostController {
  private readonly globalState = inject(GlobalStateService);
  private readonly storage = inject(LocalStorage);
  private readonly offered: readonly PlacedTile[];
  /** Undefined until it is loaded. */
  private arrangement: Arrangement | undefined;
  /**
   * True once the change of the company or application is complete. Services only return the right
   * data after that.
   */
  private hasSettled = false;
  private hasLooked = false;
  /** Once this is true, the tiles don't move any more. */
  hasPlaces = false;
  private endPlacing: (() => void) | undefined = undefined;
  /** The key under which the browser stores the tiles that had no content. */
  private readonly emptyKey: string;
  private endWaiting: (() => void) | undefined = undefined;

  constructor(
    private readonly page: string,
    /** True if users can arrange the tiles. */
    private readonly isArranged = false,
  ) {
    this.arrangement = isArranged ? undefined : defaultArrangement;
    this.emptyKey = `emptyTiles.${page}.${workingCompany(this.globalState.getComingState())?.caid}`;
    const empty = [this.storage.get<string[]>(this.emptyKey) ?? []].flat();
    this.offered = tilesFor(page, this.globalState).map(
      ([id, { title, isWide, mayBeEmpty }]) =>
        new PlacedTile(id, findScreen('tiles', id)!, {
          title,
          isWide,
          mayBeEmpty,
          wasEmpty: mayBeEmpty && empty.includes(id),
        }),
    );
    observed(this);
  }

  connect() {
    const ends = [
      this.globalState.subscribe(this.settle),
      () => this.endWaiting?.(),
      () => this.endPlacing?.(),
    ];
    if (!this.isArranged) return ends;
    const own = arrangementOf(this.page).subscribe(this.arrange);
    const waiting = setTimeout(() => {
      if (!this.arrangement) this.arrange(defaultArrangement);
    }, arrangementTimeout);
    return [...ends, () => own.unsubscribe(), () => clearTimeout(waiting)];
  }

  get isReady(): boolean {
    return this.arrangement !== undefined;
  }
  /** The tiles that the user hasn't hidden, in order. */
  get tiles(): readonly PlacedTile[] {
    const { order, hidden } = this.arrangement ?? defaultArrangement;
    const byId = new Map(this.offered.map((tile) => [tile.id, tile]));
    return arranged([...byId.keys()], order)
      .filter((id) => !hidden.includes(id))
      .map((id) => byId.get(id)!);
  }
  /** The tiles that the user can arrange. Tiles without content are left out. */
  get choice(): TileChoice[] {
    return this.offered
      .filter(({ state }) => state !== 'off')
      .map(({ id, title }) => ({ id, title }));
  }

  get isEmpty(): boolean {
    return this.tiles.every((tile) => tile.state === 'off');
  }

  /** Called with the ids of the tiles that are now in view. */
  show(visible: ReadonlySet<string>) {
    const isFirst = !this.hasLooked;
    this.hasLooked = true;
    for (const tile of this.tiles) tile.isVisible = visible.has(tile.id);
    this.load(isFirst);
  }

  private arrange(arrangement: Arrangement) {
    this.arrangement = arrangement;
  }

  /**
   * Shows the tiles once it is known which of them have content, and stores those without. Returns
   * a function that ends this.
   */
  private placeTiles(): () => void {
    const uncertain = this.tiles.filter(({ mayBeEmpty }) => mayBeEmpty);
    const show = action(() => {
      this.hasPlaces = true;
    });
    const storeEmpty = () => {
      const empty = uncertain.filter(({ state }) => state === 'off');
      this.storage.set(
        this.emptyKey,
        empty.map(({ id }) => id),
      );
    };
    const late = setTimeout(show, emptyTilesTimeout);
    const ends = [
      when(
        () => uncertain.every((tile) => tile.isSettled || !tile.isVisible || !tile.hasPlace),
        show,
      ),
      when(() => uncertain.every(({ isSettled }) => isSettled), storeEmpty),
    ];
    return () => {
      clearTimeout(late);
      for (const end of ends) end();
    };
  }

  private settle() {
    if (this.hasSettled) return;
    this.hasSettled = true;
    this.load(true);
  }

  /**
   * Loads the tiles that are in view, and sends an event when all of them have finished. This
   * happens at first, and again each time more tiles come into view.
   */
  private load(isAnew: boolean) {
    if (!this.hasSettled || !this.hasLooked) return;
    const waiting = this.tiles.filter(
      (tile) => (tile.isVisible || tile.mayBeEmpty) && tile.state === 'waiting',
    );
    if (waiting.length === 0 && !isAnew) return;
    for (const tile of waiting) tile.start();
    this.endPlacing ??= this.placeTiles();
    this.endWaiting?.();
    const hasLoaded = () => this.tiles.every((tile) => tile.isSettled || !tile.isVisible);
    this.endWaiting = when(hasLoaded, () =>
      sendEvent('vandrel.app.dashboard', 'VANDREL_TILE_LOAD_COMPLETED'),
    );
  }
}

import { type ComponentType, useSyncExternalStore } from 'react';
import { UserCancellationError } from '../errors/errors';
import { broadcast } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import { LocaleService, type TextSource } from '../locale/locale';
import { Tracker } from '../tracking/tracking';

/** The functions that a page can call on a hosted component. */
export interface ComponentLifecycle {
  load?(...args: any[]): Promise<unknown>;
  /** Called before the component is removed. If it rejects, the component stays. */
  beforeunload?(): Promise<unknown>;
  unload?(): unknown;
}

export interface LazyScreen {
  readonly kind: 'component' | 'page';
  readonly isOpenToLinks?: boolean;
  load(): Promise<ComponentType<any>>;
}

interface Screen<P> {
  /**
   * Takes the component with this name from a file: `lazyScreen(() => import('./stage'), 'Stage')`.
   */
  <N extends string>(
    load: () => Promise<Record<NoInfer<N>, ComponentType<P>>>,
    name: N,
  ): LazyScreen;
  (load: () => Promise<ComponentType<P>>): LazyScreen;
}
const screen =
  <P>(kind: LazyScreen['kind']): Screen<P> =>
  (load: () => Promise<any>, name?: string) => ({
    kind,
    load: name ? async () => (await load())[name] : load,
  });

export const lazyHostedComponent = screen<{ lifecycle: ComponentLifecycle }>('component');
export const lazyScreen = screen<any>('page');

/**
 * Lets links open a drawer. Anyone can create such a link. Don't use it for a drawer that shows
 * data from the link as if it came from the firm, such as the account for a payment.
 */
export const openToLinks = (drawer: LazyScreen): LazyScreen => ({ ...drawer, isOpenToLinks: true });

/** Where a tile is shown, and to which users. For all other users, not even its code is loaded. */
export interface TileBelonging {
  /**
   * The key of the tile's name. It is used where the tile is only listed, such as in the settings
   * of a dashboard.
   */
  title: string;
  /** The pages that show the tile, such as "DASHBOARD_ADM". */
  pages: readonly string[];
  /**
   * The position of the tile. Lower numbers come first. By default, it is the position of the
   * tile's application in the navigation.
   */
  position?: number;
  /** True if the tile is two columns wide, on screens with enough room. */
  isWide?: boolean;
  /**
   * The tile is only shown if the company has one of these products and one of these settings, and
   * the user has one of these applications. `apps` also says to which application the tile belongs.
   */
  requires?: {
    products?: readonly string[];
    configurations?: readonly string[];
    apps?: readonly string[];
  };
  /** Shows the tile only on phones and tablets. */
  isForTravel?: boolean;
  /**
   * True if the tile often has no content. The page then waits for this tile before it shows any,
   * because the other tiles would move otherwise.
   */
  mayBeEmpty?: boolean;
}
export interface TileScreen extends LazyScreen, TileBelonging {}

/**
 * Describes a tile in a manifest. The tile's component loads its data with `useTile`. Its file has
 * to end in `-tile.tsx`, so that the build puts its code into a separate file.
 *
 *     BIRTHDAYS_TILE: tile(lazyScreen(() => import('./birthdays-tile'), 'BirthdaysTile'), { title: 'people.birthdays', pages: ['DASHBOARD_ADM'] }),
 */
export const tile = (screen: LazyScreen, belonging: TileBelonging): TileScreen => ({
  ...screen,
  ...belonging,
});

/** `components` are found by their export name, and `helpPanes` by their pane id or module name. */
export type ScreenKind =
  'applications' | 'components' | 'drawers' | 'listPanels' | 'tiles' | 'helpPanes';

/** Describes an application before its code is loaded: its screens by id, and its texts. */
export type AppManifest = { texts?: readonly TextSource[] } & {
  [K in ScreenKind]?: Record<string, K extends 'tiles' ? TileScreen : LazyScreen>;
};

const manifests: AppManifest[] = [];
const listeners = new Listeners<() => void>();

export function addManifests(...added: AppManifest[]): void {
  manifests.push(...added);
  for (const changed of listeners) changed();
}

let fetchOthers: (() => Promise<unknown>) | undefined;
let others: Promise<void> | undefined;

/**
 * Sets how to load the manifests that the page doesn't need at the start. They are loaded when they
 * are first needed.
 */
export function addManifestsLater(fetch: () => Promise<unknown>): void {
  fetchOthers = fetch;
}

/**
 * Resolves when the manifests of all applications are loaded. After an error, the next call tries
 * again.
 */
export async function loadAllManifests(): Promise<void> {
  others ??= fetchOthers?.().then(
    () => undefined,
    (error) => {
      others = undefined;
      throw error;
    },
  );
  await others;
}

/** Makes a component render again when more manifests are loaded. */
export function useManifestUpdates(): void {
  useSyncExternalStore(listenToManifests, countManifests);
}
const listenToManifests = (changed: () => void) => listeners.add(changed);
const countManifests = () => manifests.length;

/** Removes all manifests. Called after each test file. */
export function resetManifests(): void {
  manifests.length = 0;
  fetchOthers = undefined;
  others = undefined;
}

const manifestOf = (kind: ScreenKind, id: string) =>
  manifests.findLast((one) => Object.hasOwn(one[kind] ?? {}, id));

/**
 * Returns the screen with this id. Its `load` also loads the texts of its application. The id can
 * come from a link or a response, so only the manifest's own properties count.
 */
export function findScreen(kind: ScreenKind, id: string): LazyScreen | undefined {
  const manifest = manifestOf(kind, id);
  const screen = manifest?.[kind]?.[id];
  if (!manifest || !screen) return undefined;
  return {
    ...screen,
    async load() {
      const [view] = await Promise.all([
        screen.load(),
        inject(LocaleService).ready(manifest.texts ?? []),
      ]);
      return view;
    },
  };
}

/** Returns the screen with this id. If it isn't known yet, the other manifests are loaded first. */
export async function findOrFetchScreen(
  kind: ScreenKind,
  id: string,
): Promise<LazyScreen | undefined> {
  const known = findScreen(kind, id);
  if (!known) await loadAllManifests();
  return known ?? findScreen(kind, id);
}

/** Loads the texts for screens without their code, for pages that show their names. */
export const readTexts = (kind: ScreenKind, ids: readonly string[]): Promise<void> =>
  inject(LocaleService).ready(ids.flatMap((id) => manifestOf(kind, id)?.texts ?? []));

/**
 * Tells the user that a screen isn't available, and returns the error to throw. Callers don't need
 * to show a message themselves.
 */
export function refuseUnavailable(
  requestedScreen: Record<string, string | undefined>,
): UserCancellationError {
  const refusal = new UserCancellationError('This is not available.', requestedScreen);
  Tracker.errors.log(refusal);
  broadcast('VANDREL_UNAVAILABLE');
  return refusal;
}

export const tilesOn = (page: string): [id: string, tile: TileScreen][] => {
  const tiles: Record<string, TileScreen> = Object.assign(
    {},
    ...manifests.map((manifest) => manifest.tiles),
  );
  return Object.entries(tiles).filter(([, { pages }]) => pages.includes(page));
};

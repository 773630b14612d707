import { type ComponentType, useSyncExternalStore } from 'react';
import { UserCancellationError } from '../errors/errors';
import { broadcast } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { Listeners } from '../listeners/listeners';
import { LocaleService, type TextSource } from '../locale/locale';
import { Tracker } from '../tracking/tracking';

/** What a host may ask of a hosted component micro-application. */
export interface ComponentLifecycle {
  load?(...args: any[]): Promise<unknown>;
  /** A rejection refuses to be unloaded. */
  beforeunload?(): Promise<unknown>;
  unload?(): unknown;
}

/** A screen whose code comes when it is first opened. */
export interface LazyScreen {
  readonly kind: 'component' | 'page';
  readonly isOpenToLinks?: boolean;
  load(): Promise<ComponentType<any>>;
}

interface Screen<P> {
  /** The view of that name in a file: `lazyScreen(() => import('./stage'), 'Stage')`. */
  <N extends string>(load: () => Promise<Record<NoInfer<N>, ComponentType<P>>>, name: N): LazyScreen;
  (load: () => Promise<ComponentType<P>>): LazyScreen;
}
const screen =
  <P>(kind: LazyScreen['kind']): Screen<P> =>
  (load: () => Promise<any>, name?: string) => ({ kind, load: name ? async () => (await load())[name] : load });

export const lazyHostedComponent = screen<{ lifecycle: ComponentLifecycle }>('component');
export const lazyScreen = screen<any>('page');

/**
 * For a drawer that links may open, too. Anybody can write one: not for what shows all that it is handed as the firm's own word,
 * such as where money is to go.
 */
export const openToLinks = (drawer: LazyScreen): LazyScreen => ({ ...drawer, isOpenToLinks: true });

/** Where a tile belongs, and whom it can concern. For anybody else not even its code is fetched. */
export interface TileBelonging {
  /** A key: what the tile is called where it is only spoken of, as when somebody arranges their dashboard. */
  title: string;
  /** The pages that show it, such as "DASHBOARD_ADM". */
  on: readonly string[];
  /** The lowest stands first. Left out, it stands where its application does in the navigation. */
  at?: number;
  /** It takes two places side by side, where there are as many. */
  isWide?: boolean;
  /** The company has one of these products and one of these settings, the user one of these applications: the tile's own. */
  for?: { products?: readonly string[]; configurations?: readonly string[]; apps?: readonly string[] };
  /** For what people take along: phones and tablets. */
  isForTravel?: boolean;
  /** Many have nothing in it. The page shows no tiles before it knows: else the others would change places. */
  mayBeEmpty?: boolean;
}
export interface TileScreen extends LazyScreen, TileBelonging {}

/**
 * A tile: `useTile` loads what it shows. By the end of its file's name, `-tile.tsx`, the build keeps its code apart from the rest.
 *
 *     BIRTHDAYS_TILE: tile(lazyScreen(() => import('./birthdays-tile'), 'BirthdaysTile'), { title: 'people.birthdays', on: ['DASHBOARD_ADM'] }),
 */
export const tile = (screen: LazyScreen, belonging: TileBelonging): TileScreen => ({ ...screen, ...belonging });

/** `components`: pieces embedded by export name. `helpPanes`: by pane id or module name. */
export type ScreenKind = 'applications' | 'components' | 'drawers' | 'listPanels' | 'tiles' | 'helpPanes';

/** All that the shell knows of an application before it is opened: what it offers, by id, and where its texts are. */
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

/** For manifests that the page can begin without: the first who needs them has them fetched. */
export function addManifestsLater(fetch: () => Promise<unknown>): void {
  fetchOthers = fetch;
}

/** Settles when every application is known. Each try after a failure is a new one. */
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

/** For a view that looks for screens: it is drawn anew when there are more. */
export function useManifestUpdates(): void {
  useSyncExternalStore(listenToManifests, countManifests);
}
const listenToManifests = (changed: () => void) => listeners.add(changed);
const countManifests = () => manifests.length;

/** Forgets them all. Runs after each file of tests. */
export function resetManifests(): void {
  manifests.length = 0;
  fetchOthers = undefined;
  others = undefined;
}

const manifestOf = (kind: ScreenKind, id: string) => manifests.findLast((one) => Object.hasOwn(one[kind] ?? {}, id));

/**
 * The screen of an id, with its application's texts in hand before it draws.
 * Ids come from links and replies, so only a manifest's own entries count.
 */
export function findScreen(kind: ScreenKind, id: string): LazyScreen | undefined {
  const manifest = manifestOf(kind, id);
  const screen = manifest?.[kind]?.[id];
  if (!manifest || !screen) return undefined;
  return {
    ...screen,
    async load() {
      const [view] = await Promise.all([screen.load(), inject(LocaleService).ready(manifest.texts ?? [])]);
      return view;
    },
  };
}

/** The same, also when its application is not known yet. */
export async function findOrFetchScreen(kind: ScreenKind, id: string): Promise<LazyScreen | undefined> {
  const known = findScreen(kind, id);
  if (!known) await loadAllManifests();
  return known ?? findScreen(kind, id);
}

/** For screens that are spoken of before they are opened: their texts come without their code. */
export const readTexts = (kind: ScreenKind, ids: readonly string[]): Promise<void> =>
  inject(LocaleService).ready(ids.flatMap((id) => manifestOf(kind, id)?.texts ?? []));

/** For what somebody wants to open and nobody offers: the user is told, and whoever has asked for it need not. */
export function refuseUnavailable(asked: Record<string, string | undefined>): UserCancellationError {
  const refusal = new UserCancellationError('This is not available.', asked);
  Tracker.errors.log(refusal);
  broadcast('VANDREL_UNAVAILABLE');
  return refusal;
}

/** All tiles that belong on a page, by id. */
export const tilesOn = (page: string): [id: string, tile: TileScreen][] => {
  const tiles: Record<string, TileScreen> = Object.assign({}, ...manifests.map((manifest) => manifest.tiles));
  return Object.entries(tiles).filter(([, { on }]) => on.includes(page));
};

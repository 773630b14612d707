import type { ComponentType } from 'react';
import { inject } from '../injector/injector';
import { LocaleService, type TextSource } from '../locale/locale';

/** What a host may ask of a hosted component micro-application. */
export interface Lifecycle {
  load?(...args: any[]): Promise<unknown>;
  /** A rejection refuses to be unloaded. */
  beforeunload?(): Promise<unknown>;
  unload?(): unknown;
}

/** A screen whose code comes when it is first opened. */
export interface LazyScreen {
  readonly kind: 'component' | 'page';
  readonly isClosedToLinks?: boolean;
  load(): Promise<ComponentType<any>>;
}

export const component = (load: () => Promise<ComponentType<{ lifecycle: Lifecycle }>>): LazyScreen => ({ kind: 'component', load });
export const page = (load: () => Promise<ComponentType<any>>): LazyScreen => ({ kind: 'page', load });

/** For a screen that shows what it is handed as the firm's own word, such as where money is to go: anybody can write a link. */
export const closedToLinks = (screen: LazyScreen): LazyScreen => ({ ...screen, isClosedToLinks: true });

/** `components`: pieces embedded by export name. `helpPanes`: by pane id or module name. */
export type ScreenKind = 'applications' | 'components' | 'drawers' | 'listPanels' | 'tiles' | 'helpPanes';

/** All that the shell loads of an application at start: what it offers, by id, and where its texts are. */
export type AppManifest = { texts?: readonly TextSource[] } & { [K in ScreenKind]?: Record<string, LazyScreen> };

const manifests: AppManifest[] = [];

export function addManifests(...added: AppManifest[]): void {
  manifests.push(...added);
}

/**
 * The screen of an id, with its application's texts in hand before it draws.
 * Ids come from links and replies, so only a manifest's own entries count.
 */
export function findScreen(kind: ScreenKind, id: string): LazyScreen | undefined {
  const manifest = manifests.findLast((one) => Object.hasOwn(one[kind] ?? {}, id));
  const screen = manifest?.[kind]?.[id];
  if (!manifest || !screen) return undefined;
  return {
    ...screen,
    async load() {
      const locale = inject(LocaleService);
      for (const source of manifest.texts ?? []) locale.addTranslationPath(source);
      const [view] = await Promise.all([screen.load(), locale.ready()]);
      return view;
    },
  };
}

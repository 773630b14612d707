import type { Plugin, Rolldown } from 'vite';

type Groups = NonNullable<Exclude<Rolldown.OutputOptions['codeSplitting'], boolean | undefined>['groups']>;
type NameOf = Extract<Groups[number]['name'], (...args: any[]) => unknown>;

/** Captures what files import at whatever distance, themselves included. */
function closureOf(name: string, ...files: string[]): NameOf {
  const known = new Map<string, boolean>();
  const includes = (id: string, context: Parameters<NameOf>[1]): boolean => {
    if (files.some((file) => id.endsWith(file))) return true;
    if (!known.has(id)) {
      // Modules may import one another in a circle.
      known.set(id, false);
      known.set(
        id,
        (context.getModuleInfo(id)?.importers ?? []).some((importer) => includes(importer, context)),
      );
    }
    return known.get(id)!;
  };
  return (id, context) => (includes(id, context) ? name : null);
}

/**
 * What travels together. The sign-in, the frame, the dashboard, where nearly everybody begins, and the tiles on it are one script
 * each; so is what an application's screens share. Of what applications share, each gets what it needs, small pieces with their next
 * neighbours: else a first opening would fetch dozens.
 */
export const chunkGroups: Groups = [
  { name: 'start', tags: ['$initial'], priority: 5 },
  { name: closureOf('page', '/shell/src/page.ts', '/shell/src/login/login-form.tsx'), debugName: 'page', priority: 4 },
  { name: closureOf('frame', '/shell/src/frame/frame.tsx'), debugName: 'frame', priority: 3 },
  { name: closureOf('dashboard', '/apps/dashboard/src/dashboard.tsx'), debugName: 'dashboard', priority: 2.5 },
  { name: closureOf('tiles', '-tile.tsx'), debugName: 'tiles', priority: 2.4 },
  { name: (id) => /apps.([\w-]+)/.exec(id)![1]!, debugName: 'applications', test: /[\\/]apps[\\/]/, minShareCount: 2, priority: 2 },
  { name: 'shared', minShareCount: 2, entriesAware: true, entriesAwareMergeThreshold: 30_000, priority: 1 },
];

/** The page's script and styles are asked for by another script: naming them in the document saves a round trip. */
export function preloadPage(): Plugin {
  const link = (rel: string, file: string) => ({
    tag: 'link',
    attrs: { rel, crossorigin: true, href: `/${file}` },
    injectTo: 'head' as const,
  });
  return {
    name: 'preload-page',
    transformIndexHtml: {
      order: 'post',
      handler(_html, { bundle = {} }) {
        const page = Object.values(bundle).find((chunk) => chunk.type === 'chunk' && chunk.name === 'page');
        if (page?.type !== 'chunk') return [];
        return [
          link('modulepreload', page.fileName),
          ...Array.from(page.viteMetadata?.importedCss ?? [], (file) => link('stylesheet', file)),
        ];
      },
    },
  };
}

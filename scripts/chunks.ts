import { fileURLToPath } from 'node:url';
import { normalizePath, type Plugin, type Rolldown } from 'vite';

const apps = normalizePath(fileURLToPath(new URL('../apps/', import.meta.url)));
/** The folder in `apps` that a file belongs to. */
const areaOf = (id: string) => (id.startsWith(apps) ? id.slice(apps.length).split('/')[0] : undefined);

/** An area's words in one language, however many files they stand in: whoever opens it waits for all. */
function textsOf(id: string): string | null {
  const [, language] = /\/texts(?:\/|-)(en|es)\.ts$/.exec(id) ?? [];
  return language && areaOf(id) ? `${areaOf(id)}-texts-${language}` : null;
}

/** What travels together: each file belongs to the first group that takes it. */
export const codeSplitting: Rolldown.OutputOptions['codeSplitting'] = {
  // Only a group that says so takes along what its files import.
  includeDependenciesRecursively: false,
  groups: [
    // Comes before all else, and must wait for none of it.
    { name: 'start', tags: ['$initial'] },
    { name: textsOf, debugName: 'texts' },
    { name: 'page', test: /\/shell\/src\/(page\.ts|login\/login-page\.tsx)$/, includeDependenciesRecursively: true },
    {
      name: 'frame',
      test: /\/shell\/src\/frame\/frame\.tsx$|\/apps\/dashboard\/src\/dashboard\.tsx$/,
      includeDependenciesRecursively: true,
    },
    // All of them are smaller than what asking for each application's would cost. Never among the small pieces below: a copy would come
    // after the styles that refine it.
    { name: 'styles', test: /\.css$/ },
    // What so many of some 700 screens, drawers and tiles import, every dashboard needs.
    { name: 'common', minShareCount: 200 },
  ],
  // Small pieces that several scripts share are copied into each: else a first opening would fetch dozens. They still run only once.
  inlineChunks: { maxSize: 20_000, maxDuplicatedSize: Number.POSITIVE_INFINITY },
};

/** The page's script and styles are asked for by another script: naming them in the document saves a round trip. */
export function preloadPlugin(): Plugin {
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

/** Our own helper in the place of the one that Vite sets before every `import()`. */
export function importHelperPlugin(): Plugin {
  const helper = fileURLToPath(new URL('../shell/src/start/import-whole.ts', import.meta.url));
  return {
    name: 'import-whole',
    enforce: 'pre',
    resolveId: (id) => (id === '\0vite/preload-helper.js' ? helper : undefined),
  };
}

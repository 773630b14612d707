import { fileURLToPath } from 'node:url';
import { normalizePath, type Plugin, type Rolldown } from 'vite';

const apps = normalizePath(fileURLToPath(new URL('../apps/', import.meta.url)));
/** Returns the folder's name of the area that a file belongs to. */
const areaOf = (filePath: string) =>
  filePath.startsWith(apps) ? filePath.slice(apps.length).split('/')[0] : undefined;

/**
 * Puts all texts of an area in one language into one chunk, because the area needs all of them when
 * it opens.
 */
function textChunkOf(filePath: string): string | null {
  const [, language] = /\/texts(?:\/|-)(en|es)\.ts$/.exec(filePath) ?? [];
  const area = areaOf(filePath);
  return language && area ? `${area}-texts-${language}` : null;
}

/** The chunks of the build. Each file belongs to the first group that matches. */
export const codeSplitting: Rolldown.OutputOptions['codeSplitting'] = {
  // By default, a group doesn't include the files that its own files import.
  includeDependenciesRecursively: false,
  groups: [
    // The code that runs first. It must not wait for another chunk.
    { name: 'start', tags: ['$initial'] },
    { name: textChunkOf, debugName: 'texts' },
    {
      name: 'page',
      test: /\/shell\/src\/(page\.ts|login\/login-page\.tsx)$/,
      includeDependenciesRecursively: true,
    },
    {
      name: 'frame',
      test: /\/shell\/src\/frame\/frame\.tsx$|\/apps\/dashboard\/src\/dashboard\.tsx$/,
      includeDependenciesRecursively: true,
    },
    // All styles together are so small that separate requests for each application would cost more.
    // They must not be copied into other chunks by `inlineChunks`, because a copy would come after
    // the styles that refine it.
    { name: 'styles', test: /\.css$/ },
    // Code that so many of the 700 or so screens, drawers and tiles import is needed by every
    // dashboard.
    { name: 'common', minShareCount: 200 },
  ],
  // Small chunks are copied into each script that needs them. Otherwise the first page would need
  // dozens of requests. Their code still runs only once.
  inlineChunks: { maxSize: 20_000, maxDuplicatedSize: Number.POSITIVE_INFINITY },
};

/**
 * Adds links to the page's script and styles to the HTML document. Otherwise the browser finds them
 * only after loading another script.
 */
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
        const chunks = Object.values(bundle).filter((file) => file.type === 'chunk');
        const page = chunks.find(({ name }) => name === 'page');
        if (!page) return [];
        const styles = [...(page.viteMetadata?.importedCss ?? [])];
        return [
          link('modulepreload', page.fileName),
          ...styles.map((file) => link('stylesheet', file)),
        ];
      },
    },
  };
}

/** Replaces the helper that Vite adds to every `import()` with our own. */
export function importHelperPlugin(): Plugin {
  const helper = fileURLToPath(new URL('../shell/src/start/import-whole.ts', import.meta.url));
  return {
    name: 'import-whole',
    enforce: 'pre',
    resolveId: (id) => (id === '\0vite/preload-helper.js' ? helper : undefined),
  };
}

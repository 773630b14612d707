import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { normalizePath, type Plugin, type Rolldown } from 'vite';

type Groups = NonNullable<Exclude<Rolldown.OutputOptions['codeSplitting'], boolean | undefined>['groups']>;
type NameOf = Extract<Groups[number]['name'], (...args: any[]) => unknown>;
type Context = Parameters<NameOf>[1];

/** Whole libraries, one function a file: a file that imports them needs only those that it names. */
const collections = /\/node_modules\/(date-fns|es-toolkit)\/(.*\/)?(index|compat)\.m?js$/;
/** Those that import a function, also by way of its library. */
function importing(id: string, context: Context): string[] {
  const name = new RegExp(`\\bimport\\s*{[^}]*\\b${/(\w+)\.\w+$/.exec(id)?.[1]}\\b[^}]*}`);
  const collected = new Set(context.getModuleInfo(id)?.importers.filter((one) => collections.test(one)));
  const direct = context.getModuleInfo(id)?.importers.filter((one) => !collected.has(one)) ?? [];
  for (const collection of collected)
    for (const one of context.getModuleInfo(collection)?.importers ?? []) {
      if (collections.test(one)) collected.add(one);
      else if (name.test(context.getModuleInfo(one)?.code ?? '')) direct.push(one);
    }
  return direct;
}

const known = new Map<string, string[]>();
/** Whatever imports a file, at whatever distance, itself included. */
function importersOf(id: string, context: Context): string[] {
  let importers = known.get(id);
  if (!importers) {
    const found = new Set([id]);
    for (const one of found) for (const importer of importing(one, context)) found.add(importer);
    importers = [...found];
    known.set(id, importers);
  }
  return importers;
}

/** Captures what files import at whatever distance, themselves included. */
const closureOf =
  (name: string, ...files: string[]): NameOf =>
  (id, context) =>
    importersOf(id, context).some((one) => files.some((file) => one.endsWith(file))) ? name : null;

const apps = normalizePath(fileURLToPath(new URL('../apps/', import.meta.url)));
/** The folder in `apps` that a file belongs to. */
const areaOf: NameOf = (id) => (id.startsWith(apps) ? id.slice(apps.length).split('/')[0]! : null);

const manifests = readdirSync(apps).flatMap((area) => {
  const folder = `${apps}${area}/src/`;
  return existsSync(`${folder}manifest.ts`) ? [{ folder, written: readFileSync(`${folder}manifest.ts`, 'utf8') }] : [];
});

/** Folders with all the words of a manifest that is one of several in its area. */
const foldersWithWords = manifests.flatMap(({ folder, written }) =>
  Array.from(written.matchAll(/^ {2}texts: .*import\('\.\/([\w-]+)\/texts\/en'\)/gm), ([, name]) => [`${folder}${name}/`, name]),
);
/** An area's words in one language, however many files they stand in: whoever opens it waits for all. The dashboard's come with the frame's. */
const textsOf: NameOf = (id, context) => {
  const [, language] = /\/(?:texts\/|texts-)(en|es)\.ts$/.exec(id) ?? [];
  const area = areaOf(id, context) ?? (id.includes('/shell/src/texts/') ? 'dashboard' : null);
  const own = foldersWithWords.find(([folder]) => id.startsWith(folder!))?.[1];
  return language && area ? `${own ?? area}-texts-${language}` : null;
};

/** Captures some files, and the libraries that nobody else imports: small shared pieces may not bring them along. */
const onlyFor =
  (name: string, ...places: string[]): NameOf =>
  (id, context) => {
    const found = new Set([id]);
    for (const one of found) {
      if (places.some((place) => one.includes(place))) continue;
      const importers = importing(one, context);
      if (importers.length === 0) return null;
      for (const importer of importers) found.add(importer);
    }
    return name;
  };

/** Of tiles that stand on no dashboard. */
const elsewhere = '-elsewhere';
/** Whose dashboards a tile stands on, by its file, as the manifests say it: each tile has its own `on`. */
const tileUsers = new Map<string, string>(
  manifests.flatMap(({ folder, written }) => {
    // What loads a tile may have a name, where several want it.
    const named = new Map(Array.from(written.matchAll(/const (\w+) = \(\) =>\s*(import\('[^']+'\))/g), ([, name, load]) => [name, load]));
    const manifest = written.replace(/page\((\w+)\)/g, (all, name) => named.get(name) ?? all);
    return Array.from(manifest.matchAll(/import\('\.\/([^']+-tile)'\)[^[]*on: \[([^\]]*)\]/g), ([, file, dashboards = '']) => {
      const isForEmployees = dashboards.includes('DASHBOARD_EMP');
      const ofAdministrators = dashboards.includes('DASHBOARD') ? '' : elsewhere;
      const users = !isForEmployees ? ofAdministrators : dashboards.includes(',') ? '-all' : '-own';
      return [`${folder}${file}.tsx`, users] as const;
    });
  }),
);

/** Captures what tiles import, each application's apart from what several need. Their styles are a few lines each, and stay together. */
const tilesOf: NameOf = (id, context) => {
  const all = importersOf(id, context).filter((one) => one.endsWith('-tile.tsx'));
  // Dashboards come first, and do without what only the tiles of other pages need.
  const onDashboards = all.filter((one) => tileUsers.get(one) !== elsewhere);
  const tiles = onDashboards.length > 0 ? onDashboards : all;
  const areas = new Set(tiles.map((one) => areaOf(one, context)));
  if (areas.size === 0) return null;
  if (areas.size > 1 || id.endsWith('.css')) return onDashboards.length > 0 ? 'tiles' : `tiles${elsewhere}`;
  const users = new Set(tiles.map((one) => tileUsers.get(one) ?? '-all'));
  const whose = users.size === 1 ? [...users][0]! : '-all';
  // What others need, too, mustn't bring an administrator's tiles along.
  const isOnlyTheirs = () => importersOf(id, context).every((one) => one.endsWith('-tile.tsx') || importing(one, context).length > 0);
  return whose === '' && !id.startsWith(apps) && !isOnlyTheirs() ? 'tiles' : `${[...areas][0]}${whose}-tiles`;
};

const signsInOnPhone = closureOf('phone', '/native/phone-start.ts', '/native/login/phone-screen.tsx', '/native/cover.tsx');
/** The phone app's own start and sign-in. Whatever others need, too, stays with them: no browser loads this. */
const phoneOf: NameOf = (id, context) => (id.includes('/shell/src/native/') ? signsInOnPhone(id, context) : null);

/**
 * What travels together. The sign-in, the frame with the dashboard that most people begin on, and each application's tiles are one
 * script each; so is what an application's screens share. Of what applications share, each gets what it needs, small pieces with their next
 * neighbours: else a first opening would fetch dozens.
 */
export const chunkGroups: Groups = [
  { name: 'start', tags: ['$initial'], priority: 5 },
  { name: textsOf, debugName: 'texts', priority: 4.5 },
  { name: onlyFor('pdf-writer', '/packages/pdf/src/write/', '/@cantoo/pdf-lib/'), debugName: 'pdf-writer', priority: 4.2 },
  { name: onlyFor('chart', '/kit/chart-columns.tsx', '/kit/chart-lines.tsx', '/kit/chart-parts.tsx'), debugName: 'chart', priority: 4.2 },
  { name: closureOf('page', '/shell/src/page.ts', '/shell/src/login/login-page.tsx'), debugName: 'page', priority: 4 },
  { name: closureOf('frame', '/shell/src/frame/frame.tsx', '/apps/dashboard/src/dashboard.tsx'), debugName: 'frame', priority: 3 },
  { name: closureOf('manifests', '/shell/src/manifests.ts'), debugName: 'manifests', priority: 2.8 },
  { name: closureOf('chat-button', '/apps/help/src/chat/quon-chat.tsx'), debugName: 'chat-button', priority: 2.7 },
  { name: phoneOf, debugName: 'phone', priority: 2.6 },
  { name: tilesOf, debugName: 'tiles', priority: 2.4 },
  // Every dashboard needs it: among other small pieces it would bring along what those need.
  { name: 'tile-grid', test: /\/framework\/src\/(arrangement\/|kit\/tile-grid)/, priority: 2.3 },
  { name: areaOf, debugName: 'applications', minShareCount: 2, priority: 2 },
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

/** Our own helper in the place of the one that Vite sets before every `import()`. */
export function importWhole(): Plugin {
  const helper = fileURLToPath(new URL('../shell/src/start/import-whole.ts', import.meta.url));
  return {
    name: 'import-whole',
    enforce: 'pre',
    resolveId: (id) => (id === '\0vite/preload-helper.js' ? helper : undefined),
  };
}

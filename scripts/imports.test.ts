import { uniqBy } from 'es-toolkit';
import { expect, test } from 'vitest';

const core = ['core'];
const elements = [...core, 'zarnet'];
const framework = [...elements, 'framework'];

/** The packages of this repository that each folder may import. */
const allowed: [
  folder: RegExp,
  names: readonly string[] | ((name: string, path: string) => boolean),
][] = [
  [/^packages\/core\//, []],
  [/^packages\/zarnet\//, core],
  [/^packages\/framework\//, elements],
  [/^packages\/quon\//, framework],
  [/^packages\/[\w-]+\/src\//, [...framework, 'quon']],
  [
    /^(apps|sandbox|packages\/[\w-]+\/sandbox)\//,
    (name) => !name.startsWith('app-') && name !== 'shell',
  ],
  [/^shell\//, (name, path) => !name.startsWith('app-') || path.endsWith('manifest')],
  [/^(gallery|journeys|scripts)\//, () => true],
];
/**
 * The files that may import the sandbox's base package: the areas' own sandbox files, tests, and
 * their helpers.
 */
const standsOnSandbox = /^(sandbox|journeys)\/|^\w+\/[\w-]+\/sandbox\/|(\.test|\bfor-tests)\.tsx?$/;
/** The only file that may import the sandbox files of all areas. */
const areas = 'sandbox/src/areas.ts';

function mayImport(file: string, name: string, path: string): boolean {
  if (path === 'sandbox') return file === areas;
  if (name === 'sandbox') return standsOnSandbox.test(file);
  const rule = allowed.find(([folder]) => folder.test(file))![1];
  return typeof rule === 'function' ? rule(name, path) : rule.includes(name);
}

/** Returns the folder of a file's package, such as "packages/core", "apps/tasks" or "shell". */
const home = (file: string) => file.match(/^(packages|apps)\/[^/]+|^[^/]+/)![0];

const sources = import.meta.glob<string>(
  '../{packages,apps,shell,sandbox,gallery,journeys}/**/{src,sandbox}/**/*.{ts,tsx}',
  {
    query: '?raw',
    import: 'default',
    eager: true,
  },
);
const files = Object.entries(sources).map(
  ([path, text]) => [path.slice('../'.length), text] as const,
);
/** All imports, including those of types and dynamic ones. */
const imports = files.flatMap(([file, text]) =>
  Array.from(text.matchAll(/(?:from|import)\s*\(?\s*'([^']+)'/g), ([, imported]) => ({
    file,
    imported: imported!,
  })),
);
const written = ({ file, imported }: (typeof imports)[number]) => `${file} → ${imported}`;
const pathOf = ({ file, imported }: (typeof imports)[number]) =>
  new URL(imported, `file:///${file}`).pathname.slice(1);

test('Folders import one another only as the architecture allows', () => {
  expect(files.map(([file]) => file)).toContain(areas);
  expect(files.length).toBeGreaterThan(100);
  const broken = imports.filter((one) => {
    const [, name, path] = /^@vandrel\/([\w-]+)\/?(.*)$/.exec(one.imported) ?? [];
    if (name) return !mayImport(one.file, name, path!);
    // Relative imports must stay within the package. Only tests may import the repository's
    // scripts.
    return (
      one.imported.startsWith('.') &&
      !pathOf(one).startsWith(`${home(one.file)}/`) &&
      !/scripts/.test(one.imported)
    );
  });
  expect(broken.map(written)).toEqual([]);
});

test('The folders of an application have no circular imports', () => {
  const folderOf = (path: string) => /^apps\/[^/]+\/src\/[^/]+(?=\/)/.exec(path)?.[0];
  const ways = imports
    .filter(({ imported }) => imported.startsWith('.'))
    .map((one) => ({ from: folderOf(one.file), to: folderOf(pathOf(one)), example: written(one) }))
    .filter(({ from, to }) => from && to && from !== to);
  let left = uniqBy(ways, ({ from, to }) => `${from} ${to}`);
  expect(left.length).toBeGreaterThan(50);
  for (let before = 0; before !== left.length; ) {
    before = left.length;
    // Removes folders that import no others, or that no others import. They can't be part of a
    // circular import.
    left = left.filter(
      ({ from, to }) => left.some((way) => way.from === to) && left.some((way) => way.to === from),
    );
  }
  expect(left.map(({ example }) => example)).toEqual([]);
});

test('Only KnownRecord remembers changes that were sent without getting a response', () => {
  const remembers =
    /\|\|= !isRefusal\(|this\.\w+ \|\| !isRefusal\(|if \(!isRefusal\(\w+\)\) [\w.]+( = |\.push\()/;
  const found = files
    .filter(([file, text]) => file.startsWith('apps/') && remembers.test(text))
    .map(([file]) => file);
  expect(found).toEqual([]);
});

test('No regular expression uses lookbehind, which fails in Safari before 16.4', () => {
  const behind = files.filter(
    ([file, text]) => /^(packages|apps|shell)/.test(file) && /\(\?<[=!]/.test(text),
  );
  expect(behind.map(([file]) => file)).toEqual([]);
});

import { uniqBy } from 'es-toolkit';
import { expect, test } from 'vitest';

/**
 * The packages of this repository that each folder may import. The first rule that matches a file
 * applies.
 */
const rules: { folder: RegExp; mayImport(packageName: string, path: string): boolean }[] = [
  { folder: /^packages\/core\//, mayImport: () => false },
  { folder: /^packages\/zarnet\//, mayImport: (name) => name === 'core' },
  { folder: /^packages\/framework\//, mayImport: (name) => /^(core|zarnet)$/.test(name) },
  { folder: /^packages\/quon\//, mayImport: (name) => /^(core|zarnet|framework)$/.test(name) },
  {
    folder: /^packages\/[\w-]+\/src\//,
    mayImport: (name) => /^(core|zarnet|framework|quon)$/.test(name),
  },
  {
    folder: /^(apps|sandbox|packages\/[\w-]+\/sandbox)\//,
    mayImport: (name) => !name.startsWith('app-') && name !== 'shell',
  },
  {
    folder: /^shell\//,
    mayImport: (name, path) => !name.startsWith('app-') || path.endsWith('manifest'),
  },
  { folder: /^(gallery|journeys|scripts)\//, mayImport: () => true },
];
/**
 * The files that may import the sandbox's base package: the areas' own sandbox files, tests, and
 * their helpers.
 */
const sandboxUsers = /^(sandbox|journeys)\/|^\w+\/[\w-]+\/sandbox\/|(\.test|\bfor-tests)\.tsx?$/;
/** The only file that may import the sandbox files of all areas. */
const areasFile = 'sandbox/src/areas.ts';

function mayImport(file: string, packageName: string, path: string): boolean {
  if (path === 'sandbox') return file === areasFile;
  if (packageName === 'sandbox') return sandboxUsers.test(file);
  const rule = rules.find(({ folder }) => folder.test(file))!;
  return rule.mayImport(packageName, path);
}

/** Returns the folder of a file's package, such as "packages/core", "apps/tasks" or "shell". */
const packageFolderOf = (file: string) => file.match(/^(packages|apps)\/[^/]+|^[^/]+/)![0];

const sources = import.meta.glob<string>(
  '../{packages,apps,shell,sandbox,gallery,journeys}/**/{src,sandbox}/**/*.{ts,tsx}',
  {
    query: '?raw',
    import: 'default',
    eager: true,
  },
);
const files = Object.entries(sources).map(([path, text]) => ({
  file: path.slice('../'.length),
  text,
}));

interface Import {
  file: string;
  imported: string;
}
/** All imports, including those of types and dynamic ones. */
const imports: Import[] = files.flatMap(({ file, text }) =>
  Array.from(text.matchAll(/(?:from|import)\s*\(?\s*'([^']+)'/g), ([, imported]) => ({
    file,
    imported: imported!,
  })),
);
const importText = ({ file, imported }: Import) => `${file} → ${imported}`;
/** Returns the path of a file that is imported by a relative path. */
const importedFileOf = ({ file, imported }: Import) =>
  new URL(imported, `file:///${file}`).pathname.slice(1);

test('Folders import one another only as the architecture allows', () => {
  expect(files.map(({ file }) => file)).toContain(areasFile);
  expect(files.length).toBeGreaterThan(100);
  const isForbidden = (one: Import) => {
    const { file, imported } = one;
    const [, packageName, path] = /^@vandrel\/([\w-]+)\/?(.*)$/.exec(imported) ?? [];
    if (packageName) return !mayImport(file, packageName, path!);
    if (!imported.startsWith('.')) return false;
    // Relative imports must stay within the package, except those of the repository's scripts.
    const isInPackage = importedFileOf(one).startsWith(`${packageFolderOf(file)}/`);
    return !isInPackage && !/scripts/.test(imported);
  };
  expect(imports.filter(isForbidden).map(importText)).toEqual([]);
});

test('The folders of an application have no circular imports', () => {
  const folderOf = (path: string) => /^apps\/[^/]+\/src\/[^/]+(?=\/)/.exec(path)?.[0];
  const folderImports = imports
    .filter(({ imported }) => imported.startsWith('.'))
    .map((one) => ({
      from: folderOf(one.file),
      to: folderOf(importedFileOf(one)),
      example: importText(one),
    }))
    .filter(({ from, to }) => from && to && from !== to);
  let remaining = uniqBy(folderImports, ({ from, to }) => `${from} ${to}`);
  expect(remaining.length).toBeGreaterThan(50);
  // Removes folders that import no others, or that no others import, until there are none. They
  // can't be part of a circular import.
  let countBefore: number;
  do {
    countBefore = remaining.length;
    const importingFolders = new Set(remaining.map(({ from }) => from));
    const importedFolders = new Set(remaining.map(({ to }) => to));
    remaining = remaining.filter(
      ({ from, to }) => importingFolders.has(to) && importedFolders.has(from),
    );
  } while (remaining.length !== countBefore);
  expect(remaining.map(({ example }) => example)).toEqual([]);
});

test('Only KnownRecord remembers changes that were sent without getting a response', () => {
  const remembering =
    /\|\|= !isRefusal\(|this\.\w+ \|\| !isRefusal\(|if \(!isRefusal\(\w+\)\) [\w.]+( = |\.push\()/;
  const found = files.filter(
    ({ file, text }) => file.startsWith('apps/') && remembering.test(text),
  );
  expect(found.map(({ file }) => file)).toEqual([]);
});

test('No regular expression uses lookbehind, which fails in Safari before 16.4', () => {
  const found = files.filter(
    ({ file, text }) => /^(packages|apps|shell)/.test(file) && /\(\?<[=!]/.test(text),
  );
  expect(found.map(({ file }) => file)).toEqual([]);
});

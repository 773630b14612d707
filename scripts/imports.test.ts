import { expect, test } from 'vitest';

const core = ['core'];
const elements = [...core, 'zarnet'];
const framework = [...elements, 'framework'];

/** Of our own packages, what each folder may import. */
const allowed: [folder: RegExp, names: readonly string[] | ((name: string, path: string) => boolean)][] = [
  [/^packages\/core\//, []],
  [/^packages\/zarnet\//, core],
  [/^packages\/framework\//, elements],
  [/^packages\/quon\//, framework],
  [/^packages\//, [...framework, 'quon']],
  [/^apps\//, (name) => !name.startsWith('app-') && name !== 'shell' && name !== 'sandbox'],
  [/^shell\//, (name, path) => !name.startsWith('app-') || path === 'manifest'],
  [/^sandbox\//, (name, path) => !name.startsWith('app-') || path === 'remote'],
  [/^(gallery|journeys|scripts)\//, () => true],
];

/** Where a file's own package ends: "packages/core", "apps/tasks", "shell". */
const home = (file: string) => file.match(/^(packages|apps)\/[^/]+|^[^/]+/)![0];

test('folders import one another only as the architecture has it', () => {
  const sources = import.meta.glob<string>('../{packages,apps,shell,sandbox,gallery,journeys}/**/src/**/*.{ts,tsx}', {
    query: '?raw',
    import: 'default',
    eager: true,
  });
  const files = Object.entries(sources).map(([path, text]) => [path.slice('../'.length), text] as const);
  expect(files.length).toBeGreaterThan(100);
  const broken = files.flatMap(([file, text]) => {
    const rule = allowed.find(([folder]) => folder.test(file))![1];
    return [...text.matchAll(/(?:from|import)\s*\(?\s*'([^']+)'/g)]
      .map(([, imported]) => imported!)
      .filter((imported) => {
        const [, name, path] = /^@vandrel\/([\w-]+)\/?(.*)$/.exec(imported) ?? [];
        if (name) return !(typeof rule === 'function' ? rule(name, path!) : rule.includes(name));
        // A way out of the package by the back door; only tests may reach the repository's scripts.
        return (
          imported.startsWith('.') &&
          !new URL(imported, `file:///${file}`).pathname.startsWith(`/${home(file)}/`) &&
          !/scripts/.test(imported)
        );
      })
      .map((imported) => `${file} → ${imported}`);
  });
  expect(broken).toEqual([]);
});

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
  [/^(apps|sandbox)\//, (name) => !name.startsWith('app-') && name !== 'shell'],
  [/^shell\//, (name, path) => !name.startsWith('app-') || path === 'manifest'],
  [/^(gallery|journeys|scripts)\//, () => true],
];
/** Who may stand on the ground of the sample services: those of the areas, and tests with their helpers. */
const standsOnSandbox = /^sandbox\/|^\w+\/[\w-]+\/sandbox\/|(\.test|\bfor-tests)\.tsx?$/;
/** The one file that knows the areas' sample services. */
const areas = 'sandbox/src/areas.ts';

function mayImport(file: string, name: string, path: string): boolean {
  if (path === 'sandbox') return file === areas;
  if (name === 'sandbox') return standsOnSandbox.test(file);
  const rule = allowed.find(([folder]) => folder.test(file))![1];
  return typeof rule === 'function' ? rule(name, path) : rule.includes(name);
}

/** Where a file's own package ends: "packages/core", "apps/tasks", "shell". */
const home = (file: string) => file.match(/^(packages|apps)\/[^/]+|^[^/]+/)![0];

test('folders import one another only as the architecture has it', () => {
  const sources = import.meta.glob<string>('../{packages,apps,shell,sandbox,gallery,journeys}/**/{src,sandbox}/**/*.{ts,tsx}', {
    query: '?raw',
    import: 'default',
    eager: true,
  });
  const files = Object.entries(sources).map(([path, text]) => [path.slice('../'.length), text] as const);
  expect(files.map(([file]) => file)).toContain(areas);
  expect(files.length).toBeGreaterThan(100);
  const broken = files.flatMap(([file, text]) => {
    return [...text.matchAll(/(?:from|import)\s*\(?\s*'([^']+)'/g)]
      .map(([, imported]) => imported!)
      .filter((imported) => {
        const [, name, path] = /^@vandrel\/([\w-]+)\/?(.*)$/.exec(imported) ?? [];
        if (name) return !mayImport(file, name, path!);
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

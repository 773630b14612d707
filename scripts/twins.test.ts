import type { AppManifest } from '@vandrel/framework/manifests';
import { groupBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { areas } from '../sandbox/src/areas';

type Named = [name: string, file: string][];

const manifests = import.meta.glob<Record<string, AppManifest>>(
  '../{apps/*/src,shell/src/*}/manifest.ts',
  { eager: true },
);
const screens = Object.entries(manifests)
  .flatMap(([file, exported]) =>
    Object.values(exported).map((manifest) => [file, manifest] as const),
  )
  .flatMap(([file, { texts: _texts, ...kinds }]) =>
    Object.entries(kinds).flatMap(([kind, ofKind]) =>
      Object.keys(ofKind).map((id) => [`${kind}: ${id}`, file]),
    ),
  ) as Named;

const texts = import.meta.glob<Record<string, string>>(
  '../{packages,apps,shell}/**/{texts/en,phone-texts}.ts',
  {
    import: 'en',
    eager: true,
  },
);
const sources = import.meta.glob<string>(
  ['../{packages,apps,shell}/*/**/*.{ts,tsx}', '!**/*.test.*', '!**/node_modules/**'],
  {
    query: '?raw',
    import: 'default',
    eager: true,
  },
);
/**
 * Some files only combine the texts of other files, so only keys that a file defines itself count.
 */
const keys = Object.entries(texts).flatMap(([file, en]) =>
  Object.keys(en).flatMap((key) => (sources[file]?.includes(key) ? [[key, file]] : [])),
) as Named;
const services = Object.entries(sources).flatMap(([file, text]) =>
  [...text.matchAll(/ registeredName = '(.+?)'/g)].map(([, name]) => [name, file]),
) as Named;

const addresses = areas.flatMap(({ name, routes }) =>
  [name, ...Object.keys(routes ?? {})].map((address) => [address, name]),
) as Named;

// If two of them have the same name, the portal silently uses only one.
test.each([
  ['screen', screens],
  ['text', keys],
  ['service', services],
  ['sample service or address of one', addresses],
])('Every %s has a unique name', (_, named) => {
  const files = Object.values(groupBy(named, ([name]) => name));
  expect(files.length).toBeGreaterThan(5);
  expect(files.filter(({ length }) => length > 1)).toEqual([]);
});

/** The attributes, properties and functions that accept a text key or the text itself. */
const takers = [
  ...[
    'about',
    'action',
    'actionName',
    'cancel',
    'caption',
    'description',
    'done',
    'doneText',
    'doneTexts',
    'empty',
    'error',
    'explanation',
    'failed',
    'failedHeader',
  ],
  ...[
    'file',
    'from',
    'header',
    'label',
    'legend',
    'no',
    'objection',
    'openAppWithTrail',
    'save',
    'subtitle',
    'text',
    'textOf',
    'title',
    'titleKey',
  ],
  ...['toast', 'yes'],
].join('|');
/** Matches the value that is passed to one of them, on the same line. */
const given = new RegExp(
  String.raw`\b(?:${takers})(?:=("[^"]*")|(?:=\{|: |\()((?:\$\{\w+\}|[^,{}<\n])*))`,
  'g',
);
const writtenKey = /(['"`])((?:\$\{\w+\}|[a-z][\w-]*)(?:\.[\w-]+)+)\1/g;
/** Matches comments and test ids, which look like text keys. */
const others =
  /^ *(?:\/?\*|\/\/).*$|\b\w*[iI]ds?(?:: [^=\n]+)?(?: = |=\{|: )\{(?:\$\{\w+\}|[^}])*\}/gm;

// The types can't detect a wrong key, because any text is allowed.
test('Every text key used in the code has a text', () => {
  const known = new Set(Object.values(texts).flatMap(Object.keys));
  const asked = Object.entries(sources).flatMap(([file, source]) => {
    // This package has texts in another format.
    if (file.startsWith('../packages/quon/')) return [];
    const areas = new Map(
      Array.from(source.matchAll(/const (\w+) = '(.+)';$/gm), ([, name, area]) => [
        `\${${name}}`,
        area,
      ]),
    );
    return Array.from(
      source.replace(others, '').matchAll(given),
      ([, quoted, code]) => quoted ?? code!,
    )
      .flatMap((code) =>
        Array.from(code.matchAll(writtenKey), ([, , key]) =>
          key!.replace(/^\$\{\w+\}/, (area) => areas.get(area) ?? area),
        ),
      )
      .map((key) => [key, file] as const);
  });
  expect(asked.length).toBeGreaterThan(1000);
  // Keys with a "$" that isn't resolved are checked by their types. The names of applications come
  // from a service.
  expect(asked.filter(([key]) => !known.has(key) && !/\$|^qel\.landing\./.test(key))).toEqual([]);
});

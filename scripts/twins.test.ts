import type { AppManifest } from '@vandrel/framework/manifests';
import { groupBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { areas } from '../sandbox/src/areas';

interface Definition {
  name: string;
  /** The file or the area that defines it. */
  definedIn: string;
}

const manifests = import.meta.glob<Record<string, AppManifest>>(
  '../{apps/*/src,shell/src/*}/manifest.ts',
  { eager: true },
);
const screens: Definition[] = Object.entries(manifests).flatMap(([file, exported]) =>
  Object.values(exported).flatMap(({ texts: _texts, ...screensByKind }) =>
    Object.entries(screensByKind).flatMap(([kind, screensOfKind]) =>
      Object.keys(screensOfKind).map((id) => ({ name: `${kind}: ${id}`, definedIn: file })),
    ),
  ),
);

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
const textKeys: Definition[] = Object.entries(texts).flatMap(([file, en]) => {
  const ownKeys = Object.keys(en).filter((key) => sources[file]?.includes(key));
  return ownKeys.map((key) => ({ name: key, definedIn: file }));
});
const services: Definition[] = Object.entries(sources).flatMap(([file, text]) =>
  Array.from(text.matchAll(/ registeredName = '(.+?)'/g), ([, name]) => ({
    name: name!,
    definedIn: file,
  })),
);

const sampleServices: Definition[] = areas.flatMap(({ name: area, routes = {} }) =>
  [area, ...Object.keys(routes)].map((name) => ({ name, definedIn: area })),
);

// If two of them have the same name, the portal silently uses only one.
test.each([
  ['screen', screens],
  ['text', textKeys],
  ['service', services],
  ['sample service or address of one', sampleServices],
])('Every %s has a unique name', (_, definitions) => {
  const definitionsByName = Object.values(groupBy(definitions, ({ name }) => name));
  expect(definitionsByName.length).toBeGreaterThan(5);
  expect(definitionsByName.filter(({ length }) => length > 1)).toEqual([]);
});

/** The attributes, properties and functions that accept a text key or the text itself. */
const textParameters = [
  'about|action|actionName|cancel|caption|description|done|doneText|doneTexts|empty|error',
  'explanation|failed|failedHeader|file|from|header|label|legend|no|objection|openAppWithTrail',
  'save|subtitle|text|textOf|title|titleKey|toast|yes',
].join('|');
/**
 * Matches the value that is passed to one of them, on the same line: either a quoted JSX attribute,
 * or code.
 */
const passedValue = new RegExp(
  String.raw`\b(?:${textParameters})(?:=("[^"]*")|(?:=\{|: |\()((?:\$\{\w+\}|[^,{}<\n])*))`,
  'g',
);
/** Matches text keys in quotes, such as 'tasks.title' and `${prefix}.title`. */
const quotedKey = /(['"`])((?:\$\{\w+\}|[a-z][\w-]*)(?:\.[\w-]+)+)\1/g;
/** Matches comments and test ids, which look like text keys. */
const commentsAndIds =
  /^ *(?:\/?\*|\/\/).*$|\b\w*[iI]ds?(?:: [^=\n]+)?(?: = |=\{|: )\{(?:\$\{\w+\}|[^}])*\}/gm;

/** Returns the text keys that a file uses. Constants at the start of a key are replaced. */
function keysUsedIn(source: string): string[] {
  const constants = new Map(
    Array.from(source.matchAll(/const (\w+) = '(.+)';$/gm), ([, name, value]) => [name, value]),
  );
  const values = Array.from(
    source.replace(commentsAndIds, '').matchAll(passedValue),
    ([, attribute, code]) => attribute ?? code!,
  );
  const keys = values.flatMap((value) =>
    Array.from(value.matchAll(quotedKey), ([, _quote, key]) => key!),
  );
  return keys.map((key) =>
    key.replace(/^\$\{(\w+)\}/, (unchanged, name) => constants.get(name) ?? unchanged),
  );
}

// The types can't detect a wrong key, because any text is allowed.
test('Every text key used in the code has a text', () => {
  const existingKeys = new Set(Object.values(texts).flatMap(Object.keys));
  // The package "quon" has texts in another format.
  const files = Object.entries(sources).filter(([file]) => !file.startsWith('../packages/quon/'));
  const usedKeys = files.flatMap(([file, source]) =>
    keysUsedIn(source).map((key) => ({ key, file })),
  );
  expect(usedKeys.length).toBeGreaterThan(1000);
  // Keys with a "$" that isn't resolved are checked by their types. The names of applications come
  // from a service.
  const missing = usedKeys.filter(
    ({ key }) => !existingKeys.has(key) && !/\$|^qel\.landing\./.test(key),
  );
  expect(missing).toEqual([]);
});

import type { AppManifest } from '@vandrel/framework/manifests';
import { groupBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { areas } from '../sandbox/src/areas';

type Named = [name: string, file: string][];

const manifests = import.meta.glob<Record<string, AppManifest>>('../{apps/*/src,shell/src/*}/manifest.ts', { eager: true });
const screens = Object.entries(manifests)
  .flatMap(([file, exported]) => Object.values(exported).map((manifest) => [file, manifest] as const))
  .flatMap(([file, { texts: _texts, ...kinds }]) =>
    Object.entries(kinds).flatMap(([kind, ofKind]) => Object.keys(ofKind).map((id) => [`${kind}: ${id}`, file])),
  ) as Named;

const texts = import.meta.glob<Record<string, string>>('../{packages,apps,shell}/**/texts/en.ts', { import: 'en', eager: true });
const sources = import.meta.glob<string>(['../{packages,apps,shell}/*/**/*.{ts,tsx}', '!**/*.test.*', '!**/node_modules/**'], {
  query: '?raw',
  import: 'default',
  eager: true,
});
/** Some files only join those of others. */
const keys = Object.entries(texts).flatMap(([file, en]) =>
  Object.keys(en).flatMap((key) => (sources[file]?.includes(key) ? [[key, file]] : [])),
) as Named;
const services = Object.entries(sources).flatMap(([file, text]) =>
  [...text.matchAll(/ registeredName = '(.+?)'/g)].map(([, name]) => [name, file]),
) as Named;

const addresses = areas.flatMap(({ name, routes }) => [name, ...Object.keys(routes ?? {})].map((address) => [address, name])) as Named;

// Of two with one name the portal takes one, and says nothing.
test.each([
  ['screen', screens],
  ['text', keys],
  ['service', services],
  ['sample service or address of one', addresses],
])('no %s has the name of another', (_, named) => {
  const files = Object.values(groupBy(named, ([name]) => name));
  expect(files.length).toBeGreaterThan(5);
  expect(files.filter(({ length }) => length > 1)).toEqual([]);
});

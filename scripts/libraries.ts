import { existsSync, readdirSync, readFileSync } from 'node:fs';

const manifestOf = (folder: string) => JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
const groups: string[] = manifestOf('.').workspaces;
const folders = groups.flatMap((group) => {
  const [parent, all] = group.split('/') as [string, string?];
  const found = all ? readdirSync(parent).map((name) => `${parent}/${name}`) : [parent];
  // After a folder is deleted from the repository, its installed packages can remain on the disk.
  return found.filter((folder) => existsSync(`${folder}/package.json`));
});

/**
 * Fonts contain no code, the server package runs in Node, and only a part of `read-excel-file` is
 * imported.
 */
const others =
  /^@(vandrel|fontsource|expo-google-fonts|fontsource-variable|hono)\/|^read-excel-file$/;
/** All external packages that run in the browser. */
export const libraries = [...new Set(['axe-core', ...folders.flatMap(namesIn)])].filter(
  (name) => !others.test(name),
);

function namesIn(folder: string): string[] {
  const { dependencies, devDependencies } = manifestOf(folder);
  return Object.keys({ ...dependencies, ...devDependencies });
}

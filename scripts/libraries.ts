import { existsSync, readdirSync, readFileSync } from 'node:fs';

const manifestOf = (folder: string) => JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
const groups: string[] = manifestOf('.').workspaces;
const folders = groups.flatMap((group) => {
  const [parent, all] = group.split('/') as [string, string?];
  const found = all ? readdirSync(parent).map((name) => `${parent}/${name}`) : [parent];
  // Git leaves the installed packages of a folder that is gone.
  return found.filter((folder) => existsSync(`${folder}/package.json`));
});

/** Fonts have no code, the server runs in Node, and of `read-excel-file` one takes a part. */
const others = /^@(vandrel|fontsource|expo-google-fonts|fontsource-variable|hono)\/|^read-excel-file$/;
/** What runs in the browser and isn't ours. */
export const libraries = [...new Set(['axe-core', ...folders.flatMap(namesIn)])].filter((name) => !others.test(name));

function namesIn(folder: string): string[] {
  const { dependencies, devDependencies } = manifestOf(folder);
  return Object.keys({ ...dependencies, ...devDependencies });
}

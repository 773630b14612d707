import { readdirSync, readFileSync } from 'node:fs';

const manifestOf = (folder: string) => JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
const groups: string[] = manifestOf('.').workspaces;
const folders = groups.flatMap((group) => {
  const [parent, all] = group.split('/') as [string, string?];
  return all ? readdirSync(parent).map((name) => `${parent}/${name}`) : [parent];
});

/** What runs in the browser and isn't ours. Fonts have no code. */
export const libraries = [...new Set(['axe-core', ...folders.flatMap(namesIn)])].filter(
  (name) => !/^@(vandrel|fontsource|expo-google-fonts)/.test(name),
);

function namesIn(folder: string): string[] {
  const { dependencies, devDependencies } = manifestOf(folder);
  return Object.keys({ ...dependencies, ...devDependencies });
}

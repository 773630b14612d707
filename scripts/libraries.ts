import { existsSync, readdirSync, readFileSync } from 'node:fs';

const packageFileOf = (folder: string) =>
  JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
/** Folders such as "shell", and patterns such as "apps/*". */
const workspaces: string[] = packageFileOf('.').workspaces;
const folders = workspaces.flatMap((workspace) => {
  if (!workspace.endsWith('/*')) return [workspace];
  const parent = workspace.slice(0, -'/*'.length);
  const children = readdirSync(parent).map((name) => `${parent}/${name}`);
  // After a folder is deleted from the repository, its installed packages can remain on the disk.
  return children.filter((folder) => existsSync(`${folder}/package.json`));
});

/**
 * Fonts contain no code, the server package runs in Node, and only a part of `read-excel-file` is
 * imported.
 */
const excluded =
  /^@(vandrel|fontsource|expo-google-fonts|fontsource-variable|hono)\/|^read-excel-file$/;
const dependencies = new Set(['axe-core', ...folders.flatMap(dependenciesOf)]);
/** All external packages that run in the browser. */
export const libraries = [...dependencies].filter((name) => !excluded.test(name));

function dependenciesOf(folder: string): string[] {
  const { dependencies, devDependencies } = packageFileOf(folder);
  return Object.keys({ ...dependencies, ...devDependencies });
}

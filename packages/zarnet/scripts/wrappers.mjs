// Writes the React wrapper of every element, each a module of its own:
// node packages/zarnet/scripts/wrappers.mjs          for the zrt- elements
// node packages/zarnet/scripts/wrappers.mjs quon     for the quon- elements
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const packages = fileURLToPath(new URL('../..', import.meta.url));

/** The wrappers of one package: file → text. An element lies in the folder of its name, `button/button.ts`. */
export function wrappersOf(name) {
  const source = join(packages, name, 'src');
  const wrappers = new Map();
  for (const folder of readdirSync(source)) {
    const file = join(source, folder, `${folder}.ts`);
    const tag = existsSync(file) && readFileSync(file, 'utf8').match(/^@customElement\('([\w-]+)'\)/m)?.[1];
    if (!tag) continue;
    const component = tag.replace(/(?:^|-)(\w)/g, (_, letter) => letter.toUpperCase());
    const factory = name === 'zarnet' ? '../react-wrapper/react-wrapper' : '@vandrel/zarnet/react-wrapper';
    const imports = [`import '../${folder}/${folder}';`, `import { reactWrapper } from '${factory}';`];
    if (name !== 'zarnet') imports.reverse();
    const text = `// Written by packages/zarnet/scripts/wrappers.mjs.\n${imports.join('\n')}\n\nexport const ${component} = reactWrapper('${tag}');\n`;
    wrappers.set(join(source, 'react', `${folder}.ts`), text);
  }
  return wrappers;
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  for (const [file, text] of wrappersOf(process.argv[2] ?? 'zarnet')) {
    if (existsSync(file) && readFileSync(file, 'utf8') === text) continue;
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, text);
    console.log(file);
  }
}

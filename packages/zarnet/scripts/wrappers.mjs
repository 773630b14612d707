// Writes the React wrapper of every zrt- and quon- element, each a module of its own: node
// packages/zarnet/scripts/wrappers.mjs
import { existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

const packages = fileURLToPath(new URL('../..', import.meta.url));
const read = (file) => (existsSync(file) ? readFileSync(file, 'utf8') : '');

/**
 * The wrappers of one package that are still to be written: file → text. An element lies in the
 * folder of its name, `button/button.ts`.
 */
export function missingWrappers(name) {
  const source = join(packages, name, 'src');
  const missing = new Map();
  for (const folder of readdirSync(source)) {
    const tag = read(join(source, folder, `${folder}.ts`)).match(
      /^@customElement\('([\w-]+)'\)/m,
    )?.[1];
    if (!tag) continue;
    const component = tag.replace(/(?:^|-)(\w)/g, (_, letter) => letter.toUpperCase());
    const factory =
      name === 'zarnet' ? '../react-wrapper/react-wrapper' : '@vandrel/zarnet/react-wrapper';
    const imports = [
      `import '../${folder}/${folder}';`,
      `import { reactWrapper } from '${factory}';`,
    ];
    if (name !== 'zarnet') imports.reverse();
    const text = `// Written by packages/zarnet/scripts/wrappers.mjs.\n${imports.join('\n')}\n\nexport const ${component} = reactWrapper('${tag}');\n`;
    const file = join(source, 'react', `${folder}.ts`);
    if (read(file) !== text) missing.set(file, text);
  }
  return missing;
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  for (const [file, text] of [...missingWrappers('zarnet'), ...missingWrappers('quon')]) {
    writeFileSync(file, text);
    console.log(file);
  }
}

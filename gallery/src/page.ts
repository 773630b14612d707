import { pascalCase } from 'es-toolkit';
import type { TemplateResult } from 'lit';
import type { ReactElement } from 'react';
import { propertiesOf } from './properties';

/** The page of one element, or of a family of React components: `pages/<tag>` exports it as `page` and imports what it shows. */
export type Page = {
  /** Every state worth seeing, by name. Each is drawn in a place of its own. */
  states: Record<string, () => TemplateResult | ReactElement>;
};

const modules = import.meta.glob<{ page: Page }>('./pages/*.{ts,tsx}');
const sources = import.meta.glob<string>('../../packages/{zarnet,quon}/src/*/*.ts', { query: '?raw', import: 'default' });
const componentSources = import.meta.glob<string>(['../../packages/framework/src/kit/*.tsx', '../../packages/quon/src/view/*.tsx'], {
  query: '?raw',
  import: 'default',
});

const files = new Map(Object.keys(modules).map((file) => [file.replace(/^.*\/|\.tsx?$/g, ''), file]));
export const tags = [...files.keys()].sort();
/** Those of the page kit, and the shared views of micro-applications. */
const componentFolders = { qel: 'framework/src/kit', view: 'quon/src/view' };
export const isComponent = (tag: string) => /^(qel|view)-/.test(tag);

export const loadPage = async (tag: string) => (await modules[files.get(tag)!]!()).page;

/** One row of what can be used of an element: a property, method, attribute, event, slot or part; or a property of the component that `kind` names. */
export type Feature = { kind: string; name: string; text: string };
export type Description = {
  text: string;
  /** What a page imports to use it, in markup and in React. */
  imports: string[];
  features: Feature[];
};

/** Reads the comments in the element's source, which say what it offers. */
export async function describeElement(tag: string): Promise<Description> {
  const [set, ...words] = tag.split('-');
  if (isComponent(tag)) {
    const folder = componentFolders[set as keyof typeof componentFolders];
    return describeComponents((await componentSources[`../../packages/${folder}/${words.join('-')}.tsx`]?.()) ?? '');
  }
  // What answers an element's request is called "lazyload" already.
  const name = tag === 'quon-lazyload' ? 'lazyload-host' : words.join('-');
  const folder = set === 'quon' ? 'quon' : 'zarnet';
  const source = (await sources[`../../packages/${folder}/src/${name}/${name}.ts`]?.()) ?? '';
  const comment = source.match(/\/\*\*((?:(?!\*\/).)*)\*\/\s*@customElement/s)?.[1] ?? '';
  const lines = comment.split('\n').map((line) => line.replace(/^\s*\* ?/, ''));
  const features = lines.flatMap((line) => {
    const [, kind, name, text] = line.match(/^@(attr|fires|slot|csspart)\s+(?:([\w-]+)\s+)?- (.*)/) ?? [];
    return kind ? [{ kind, name: name ?? '(default)', text: text ?? '' }] : [];
  });
  return {
    text: lines
      .filter((line) => !line.startsWith('@'))
      .join(' ')
      .trim(),
    imports: [`import '@vandrel/${folder}/${name}';`, `import { ${pascalCase(tag)} } from '@vandrel/${folder}/react/${name}';`],
    features: [...propertiesOf(tag, source, features), ...methodsOf(source), ...features],
  };
}

/** What can be called on the element, in React through its `ref`. */
function methodsOf(source: string): Feature[] {
  const methods = source.matchAll(/^(?: {2}\/\*\* (.*) \*\/\n)? {2}(?:async )?(\w+\(.*\)): .+ \{$/gm);
  return [...methods].flatMap(([, text = '', name]) => (/^\w+Callback\(/.test(name!) ? [] : [{ kind: 'method', name: name!, text }]));
}

/** Reads what each component takes, with what is said of it, and what is said of the first component. */
function describeComponents(source: string): Description {
  const features = [...source.matchAll(/export interface (\w+?)(?:Props)? .*?\{\n(.*?)\n\}/gs)].flatMap(([, component, members]) =>
    [...members!.matchAll(/^ {2}(?:\/\*\* (.*) \*\/\n {2})?(\w+)\??[:(]/gm)].map(([, text = '', name]) => ({
      kind: component!,
      name: name!,
      text,
    })),
  );
  return { text: source.match(/\/\*\* ([^*]*) \*\/\nexport (?:const|function) [A-Z]/)?.[1] ?? '', imports: [], features };
}

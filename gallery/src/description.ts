import { pascalCase } from 'es-toolkit';
import type { LitElement } from 'lit';

/**
 * One row of an element's documentation: a property, method, attribute, event, slot or part. For
 * React components, `kind` is the name of the component and the row is one of its properties.
 */
export type Feature = { kind: string; name: string; text: string };
export type Description = {
  text: string;
  /** The import statements for the element, in HTML and in React. */
  imports: string[];
  features: Feature[];
};

/**
 * The packages of elements, by the first word of their tag. `componentFiles` does the same for the
 * files of React components.
 */
const elementPackages = new Map([
  ['zrt', 'zarnet'],
  ['quon', 'quon'],
]);
const componentFiles = new Map([
  ['qel', (name: string) => `framework/src/kit/${name}.tsx`],
  ['view', (name: string) => `quon/src/view/${name}.tsx`],
  ['schedule', (name: string) => `schedule-grid/src/${name}/${name}.tsx`],
]);
const sources = import.meta.glob<string>(
  [
    '../../packages/{zarnet,quon}/src/*/*.ts',
    '../../packages/framework/src/kit/*.tsx',
    '../../packages/{quon,schedule-grid}/src/*/*.tsx',
  ],
  { query: '?raw', import: 'default' },
);
const read = async (file: string) => (await sources[`../../packages/${file}`]?.()) ?? '';

/**
 * Returns the documentation of an element or of a family of React components, from the comments in
 * its source.
 */
export async function describe(tag: string): Promise<Description> {
  const [, family = '', name = ''] = tag.match(/^(\w+)-(.*)/) ?? [];
  const folder = elementPackages.get(family);
  if (!folder) return describeComponents(await read(componentFiles.get(family)!(name)));
  return {
    ...describeElement(tag, await read(`${folder}/src/${name}/${name}.ts`)),
    imports: [
      `import '@vandrel/${folder}/${name}';`,
      `import { ${pascalCase(tag)} } from '@vandrel/${folder}/react/${name}';`,
    ],
  };
}

const inOneLine = (comment: string) => comment.replace(/\s*\*?\s+/g, ' ').trim();

/** Reads the comments of the class, its properties and its methods. */
function describeElement(tag: string, source: string) {
  const comment = source.match(/\/\*\*((?:(?!\*\/).)*)\*\/\s*@customElement/s)?.[1] ?? '';
  const lines = comment.split('\n').map((line) => line.replace(/^\s*\* ?/, ''));
  const features = lines.flatMap((line) => {
    const [, kind, name, text] =
      line.match(/^@(attr|fires|slot|csspart)\s+(?:([\w-]+)\s+)?- (.*)/) ?? [];
    return kind ? [{ kind, name: name ?? '(default)', text: text ?? '' }] : [];
  });
  return {
    text: lines
      .filter((line) => !line.startsWith('@'))
      .join(' ')
      .trim(),
    features: [...propertiesOf(tag, source, features), ...methodsOf(source), ...features],
  };
}

/**
 * Matches a property with its comment and its type. The type is shown if it lists the possible
 * values, such as `placement: 'above' | 'below'`.
 */
const PROPERTY =
  /(?:\/\*\*((?:(?!\*\/).)*)\*\/\s*)?@property\(.*?\)\s+(?:(?:override|get) )*(\w+)(?:\??: ([^=;]*))?/gs;

/** Returns the public properties of an element, with their comments and default values. */
function propertiesOf(tag: string, source: string, described: Feature[]): Feature[] {
  const type = customElements.get(tag) as typeof LitElement | undefined;
  if (!type) return [];
  const said = new Map(
    [...source.matchAll(PROPERTY)].map(([, comment = '', name, values = '']) => [
      name,
      { comment, values },
    ]),
  );
  const element = new type() as unknown as Record<PropertyKey, unknown>;
  return [...type.elementProperties].flatMap(([key, { attribute, state }]) => {
    const name = String(key);
    const attributeName = typeof attribute === 'string' ? attribute : name.toLowerCase();
    // Some properties only reflect an attribute, which has its own row.
    if (
      state ||
      described.some((feature) => feature.kind === 'attr' && feature.name === attributeName)
    )
      return [];
    const { comment = inherited[name] ?? '', values = '' } = said.get(name) ?? {};
    const initial = JSON.stringify(element[name]);
    const text = [
      inOneLine(comment),
      values.includes("'") && `One of \`${values.trim()}\`.`,
      attribute === false
        ? 'No attribute.'
        : attributeName !== name && `Attribute \`${attributeName}\`.`,
      initial && initial !== 'null' && `Default \`${initial}\`.`,
    ];
    return [{ kind: 'property', name, text: text.filter(Boolean).join(' ') }];
  });
}

/** The descriptions of properties that elements inherit from a base class. */
const inherited: Record<string, string> = {
  for: 'Id of the control, when it is not the one around the element.',
  selector: 'Which elements are the items.',
};

/** Returns the public methods of an element. React calls them through a `ref`. */
function methodsOf(source: string): Feature[] {
  const methods = source.matchAll(
    /^(?: {2}\/\*\* (.*) \*\/\n)? {2}(?:async )?(\w+\(.*\)): .+ \{$/gm,
  );
  return [...methods].flatMap(([, text = '', name]) =>
    /^\w+Callback\(/.test(name!) ? [] : [{ kind: 'method', name: name!, text }],
  );
}

/** Returns the properties of all components in a file, and the comment of the first component. */
function describeComponents(source: string): Description {
  const features = [
    ...source.matchAll(/export interface (\w+?)(?:Props)?(?:<[^{]*?>)? .*?\{\n(.*?)\n\}/gs),
  ].flatMap(([, component, members]) =>
    [...members!.matchAll(/^ {2}(?:\/\*\* (.*) \*\/\n {2})?(\w+)\??[:(]/gm)].map(
      ([, text = '', name]) => ({
        kind: component!,
        name: name!,
        text,
      }),
    ),
  );
  const comment =
    source.match(/\/\*\*((?:(?!\*\/).)*)\*\/\nexport (?:const|function) [A-Z]/s)?.[1] ?? '';
  return { text: inOneLine(comment), imports: [], features };
}

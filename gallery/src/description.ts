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
const readSource = async (file: string) => (await sources[`../../packages/${file}`]?.()) ?? '';

/**
 * Returns the documentation of an element or of a family of React components, from the comments in
 * its source.
 */
export async function describe(tag: string): Promise<Description> {
  const [, family = '', name = ''] = tag.match(/^(\w+)-(.*)/) ?? [];
  const elementPackage = elementPackages.get(family);
  if (!elementPackage) {
    const file = componentFiles.get(family)!(name);
    return describeComponents(await readSource(file));
  }
  const source = await readSource(`${elementPackage}/src/${name}/${name}.ts`);
  return {
    ...describeElement(tag, source),
    imports: [
      `import '@vandrel/${elementPackage}/${name}';`,
      `import { ${pascalCase(tag)} } from '@vandrel/${elementPackage}/react/${name}';`,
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
  const textLines = lines.filter((line) => !line.startsWith('@'));
  return {
    text: textLines.join(' ').trim(),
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
function propertiesOf(tag: string, source: string, otherFeatures: Feature[]): Feature[] {
  const elementClass = customElements.get(tag) as typeof LitElement | undefined;
  if (!elementClass) return [];
  const propertiesInSource = new Map(
    Array.from(source.matchAll(PROPERTY), ([, comment = '', name, type = '']) => [
      name,
      { comment, type },
    ]),
  );
  const attributes = otherFeatures.filter(({ kind }) => kind === 'attr');
  const element = new elementClass() as unknown as Record<PropertyKey, unknown>;
  return [...elementClass.elementProperties].flatMap(([key, { attribute, state }]) => {
    const name = String(key);
    const attributeName = typeof attribute === 'string' ? attribute : name.toLowerCase();
    // Some properties only reflect an attribute, which has its own row.
    if (state || attributes.some((one) => one.name === attributeName)) return [];
    const { comment = inherited[name] ?? '', type = '' } = propertiesInSource.get(name) ?? {};
    const sentences = [inOneLine(comment)];
    if (type.includes("'")) sentences.push(`One of \`${type.trim()}\`.`);
    if (attribute === false) sentences.push('No attribute.');
    else if (attributeName !== name) sentences.push(`Attribute \`${attributeName}\`.`);
    const defaultValue = JSON.stringify(element[name]);
    if (defaultValue && defaultValue !== 'null') sentences.push(`Default \`${defaultValue}\`.`);
    return [{ kind: 'property', name, text: sentences.filter(Boolean).join(' ') }];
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
  const interfaces = source.matchAll(
    /export interface (\w+?)(?:Props)?(?:<[^{]*?>)? .*?\{\n(.*?)\n\}/gs,
  );
  const features = [...interfaces].flatMap(([, component = '', members = '']) =>
    Array.from(
      members.matchAll(/^ {2}(?:\/\*\* (.*) \*\/\n {2})?(\w+)\??[:(]/gm),
      ([, text = '', name = '']) => ({ kind: component, name, text }),
    ),
  );
  const comment =
    source.match(/\/\*\*((?:(?!\*\/).)*)\*\/\nexport (?:const|function) [A-Z]/s)?.[1] ?? '';
  return { text: inOneLine(comment), imports: [], features };
}

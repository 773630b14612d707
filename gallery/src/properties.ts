import type { LitElement } from 'lit';
import type { Feature } from './page';

/** The comment at each property, and its type where that names the values: `placement: 'above' | 'below'`. */
const PROPERTY = /(?:\/\*\*((?:(?!\*\/).)*)\*\/\s*)?@property\(.*?\)\s+(?:(?:override|get) )*(\w+)(?:\??: ([^=;]*))?/gs;

/** The public properties of an element: what is said of them, and what they are at the start. */
export function propertiesOf(tag: string, source: string, described: Feature[]): Feature[] {
  const type = customElements.get(tag) as typeof LitElement | undefined;
  if (!type) return [];
  const said = new Map([...source.matchAll(PROPERTY)].map(([, comment = '', name, values = '']) => [name, { comment, values }]));
  const element = new type() as unknown as Record<PropertyKey, unknown>;
  return [...type.elementProperties].flatMap(([key, { attribute, state }]) => {
    const name = String(key);
    const attributeName = typeof attribute === 'string' ? attribute : name.toLowerCase();
    // Some are there only to follow an attribute, which has a row of its own.
    if (state || described.some((feature) => feature.kind === 'attr' && feature.name === attributeName)) return [];
    const { comment = inherited[name] ?? '', values = '' } = said.get(name) ?? {};
    const initial = JSON.stringify(element[name]);
    const text = [
      comment.replace(/\s*\*?\s+/g, ' ').trim(),
      values.includes("'") && `One of \`${values.trim()}\`.`,
      attribute === false ? 'No attribute.' : attributeName !== name && `Attribute \`${attributeName}\`.`,
      initial && initial !== 'null' && `Default \`${initial}\`.`,
    ];
    return [{ kind: 'property', name, text: text.filter(Boolean).join(' ') }];
  });
}

/** What the elements have from the classes below them. */
const inherited: Record<string, string> = {
  for: 'Id of the control, when it is not the one around the element.',
  selector: 'Which elements are the items.',
};

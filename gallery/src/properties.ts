import type { LitElement } from 'lit';

export type PropertyRow = { name: string; attribute: string; value: string };

/** The public properties of an element with what they are at the start. */
export function propertiesOf(tag: string): PropertyRow[] {
  const type = customElements.get(tag) as typeof LitElement | undefined;
  if (!type) return [];
  const element = new type() as unknown as Record<PropertyKey, unknown>;
  return [...type.elementProperties].flatMap(([key, { attribute, state }]) => {
    if (state || typeof key !== 'string') return [];
    const name = attribute === false ? '' : typeof attribute === 'string' ? attribute : key.toLowerCase();
    return [{ name: key, attribute: name, value: JSON.stringify(element[key]) ?? '' }];
  });
}

import type { PropertyDeclaration } from 'lit';

/**
 * The property `open` of elements that are open by default. In HTML, `open="false"` closes them.
 */
export const openByDefaultProperty: PropertyDeclaration = {
  converter: { fromAttribute: (value) => value !== 'false' },
};

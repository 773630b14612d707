import type { PropertyDeclaration } from 'lit';

/**
 * `open` of elements that are open unless their page says otherwise, which markup does by
 * `open="false"`.
 */
export const openByDefaultProperty: PropertyDeclaration = {
  converter: { fromAttribute: (value) => value !== 'false' },
};

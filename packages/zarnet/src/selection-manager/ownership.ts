/*
 * Turns the `data-parent` links of the inputs around, so that each parent lists its children in
 * `data-owns`. `updateOwnership` must run before `getOwnedElements` can find new children, whereas
 * `getOwners` reads the inputs directly.
 */
import { counter } from '../component-utils/attributes';

const OWNED = 'data-owns';
const nextNumber = counter();
const autoId = () => `zrt-selection-${nextNumber()}`;
const idsIn = (text: string | null) => text?.split(/\s+/).filter(Boolean) ?? [];
const elementsIn = (text: string | null) =>
  new Set(
    idsIn(text)
      .map((id) => document.getElementById(id))
      .filter((element) => element !== null),
  );

export const getOwnedElements = (owner: Element) => elementsIn(owner.getAttribute(OWNED));
export const getOwners = (input: Element) => elementsIn(input.getAttribute('data-parent'));

/**
 * Stores in each parent check box the ids of the inputs that name it as their parent. Returns all
 * parents.
 */
export function updateOwnership(): Element[] {
  const owned = new Map<Element, string[]>();
  // Starts former parents with an empty list. One that has lost all its children then stays in the
  // result and gets its attribute removed below.
  for (const former of document.querySelectorAll(`[${OWNED}]`)) owned.set(former, []);
  for (const input of document.querySelectorAll('zrt-selection-manager input[data-parent]')) {
    // Children are stored by id, so an input without one gets a generated id.
    input.id ||= autoId();
    for (const owner of getOwners(input)) {
      const ids = owned.get(owner);
      if (ids) ids.push(input.id);
      else owned.set(owner, [input.id]);
    }
  }
  for (const [owner, ids] of owned) {
    const text = ids.join(' ');
    if (!text) owner.removeAttribute(OWNED);
    else if (text !== owner.getAttribute(OWNED)) owner.setAttribute(OWNED, text);
  }
  return [...owned.keys()];
}

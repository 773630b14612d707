import { spyOnProperty } from '../component-utils/form-values';
import { closest } from '../component-utils/tree';
import { runInNextFrame } from '../runtime/runtime';
import { checkStateOf, getCheckState, setCheckState } from './check-state';
import { getOwnedElements, getOwners, updateOwnership } from './ownership';

const INPUTS = 'zrt-selection-manager input:is([type="checkbox"], [type="radio"])';

const watched = new WeakSet<Element>();
const selected = new WeakSet<Element>();
/**
 * All check boxes that have child inputs. Undefined if they must be searched again, because the
 * content has changed.
 */
let allOwners: Element[] | undefined;
let isRecalculationQueued = false;

export function updateOwnershipSoon(): void {
  allOwners = undefined;
  recalculateSoon();
}

/** Recalculates once in the next frame, even after many changes. */
function recalculateSoon() {
  if (isRecalculationQueued) return;
  isRecalculationQueued = true;
  runInNextFrame(() => {
    if (isRecalculationQueued) updateCheckStates();
  });
}

/** Updates all parent check boxes to match their children, and marks the selected cards. */
export function updateCheckStates(): void {
  isRecalculationQueued = false;
  allOwners ??= updateOwnership();
  // Starts with the innermost parents, because outer ones depend on them.
  const owners = new Set(allOwners.toReversed());
  for (const owner of owners) {
    owners.delete(owner);
    const commonState = getCheckState(getOwnedElements(owner));
    const hasChanged = setCheckState(owner, commonState, true);
    if (!hasChanged) continue;
    for (const outerOwner of getOwners(owner)) owners.add(outerOwner);
  }
  for (const input of document.querySelectorAll<HTMLInputElement>(INPUTS)) {
    updateSelectableAncestor(input);
    if (watched.has(input)) continue;
    watched.add(input);
    // Watches the property, because browsers fire no event when a script changes it.
    spyOnProperty(input, 'checked', recalculateSoon);
  }
}

/** Gives all inputs below a check box its state, after the user has clicked it. */
export function setChildChecked(pressed: HTMLInputElement): void {
  allOwners ??= updateOwnership();
  const state = pressed.checked ? 'true' : 'false';
  setCheckState(pressed, state, true);
  // The set grows during the loop, so that it includes the inputs of all levels.
  const inputs = getOwnedElements(pressed);
  for (const input of inputs) {
    setCheckState(input, state);
    for (const child of getOwnedElements(input)) inputs.add(child);
  }
}

export function updateSelectableAncestor(input: Element): void {
  const isSelected = checkStateOf(input) === 'true';
  if (isSelected === selected.has(input)) return;
  if (isSelected) selected.add(input);
  else selected.delete(input);
  const block = closest(input, '.selectable');
  if (block) markSelected(block, isSelected);
}

/**
 * Sets a CSS property with an empty value. Styles use it to apply a value only to selected cards.
 */
export function markSelected(block: HTMLElement, isSelected: boolean): void {
  if (isSelected) block.style.setProperty('--zrt-selected', '/* true */');
  else block.style.removeProperty('--zrt-selected');
}

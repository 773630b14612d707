import { spyOnProperty } from '../component-utils/form-values';
import { closest } from '../component-utils/tree';
import { runInNextFrame } from '../runtime/runtime';
import { checkStateOf, getCheckState, setCheckState } from './check-state';
import { getOwnedElements, getOwners, updateOwnership } from './ownership';

const INPUTS = 'zrt-selection-manager input:is([type="checkbox"], [type="radio"])';

const watched = new WeakSet<Element>();
const selected = new WeakSet<Element>();
/** Every box of the page that owns others; to be found anew when the content of a manager has changed. */
let allOwners: Element[] | undefined;
let due = false;

export function updateOwnershipSoon(): void {
  allOwners = undefined;
  recalculateSoon();
}

/** Once before the next frame, however much has changed until then. */
function recalculateSoon() {
  if (due) return;
  due = true;
  runInNextFrame(() => due && updateCheckStates());
}

/** Brings every owner of the page in line with what it owns, and the marks in line with the inputs. */
export function updateCheckStates(): void {
  due = false;
  allOwners ??= updateOwnership();
  // Trees name the owners from the outside in, and what is inside must be right first.
  const owners = new Set(allOwners.toReversed());
  for (const owner of owners) {
    owners.delete(owner);
    if (!setCheckState(owner, getCheckState(getOwnedElements(owner)), true)) continue;
    for (const above of getOwners(owner)) owners.add(above);
  }
  for (const input of document.querySelectorAll<HTMLInputElement>(INPUTS)) {
    updateSelectableAncestor(input);
    if (watched.has(input)) continue;
    watched.add(input);
    // Pages also tick boxes by themselves, of which no event tells.
    spyOnProperty(input, 'checked', recalculateSoon);
  }
}

/** Gives everything below a box that a person has pressed the state of that box. */
export function setChildChecked(pressed: HTMLInputElement): void {
  allOwners ??= updateOwnership();
  const state = pressed.checked ? 'true' : 'false';
  setCheckState(pressed, state, true);
  const below = getOwnedElements(pressed);
  for (const input of below) {
    setCheckState(input, state);
    for (const further of getOwnedElements(input)) below.add(further);
  }
}

/** Marks the block around an input that is selected, and unmarks it when it no longer is. */
export function updateSelectableAncestor(input: Element): void {
  const isSelected = checkStateOf(input) === 'true';
  if (isSelected === selected.has(input)) return;
  if (isSelected) selected.add(input);
  else selected.delete(input);
  const block = closest(input, '.selectable');
  if (block) markSelected(block, isSelected);
}

/** The marker is an empty value: styles write it before one that holds only for what is selected. */
export function markSelected(block: HTMLElement, isSelected: boolean): void {
  if (isSelected) block.style.setProperty('--zrt-selected', '/* true */');
  else block.style.removeProperty('--zrt-selected');
}

import { counter } from '../component-utils/attributes';
import { FOCUSABLE_ELEMENTS } from '../component-utils/tree';

const POPUP_ROLES = ['menu', 'listbox', 'tree', 'grid', 'dialog'];
const CONTROLS = FOCUSABLE_ELEMENTS.join();
const nextId = counter();

/**
 * Returns the control in a `trigger` slot, which may be inside another element. If there is none,
 * returns the first element in the slot.
 */
export function triggerIn(slot: HTMLSlotElement | null | undefined): HTMLElement | null {
  const assigned = (slot?.assignedElements({ flatten: true }) ?? []) as HTMLElement[];
  const controls = assigned.map((element) =>
    element.matches(CONTROLS) ? element : element.querySelector<HTMLElement>(CONTROLS),
  );
  return controls.find(Boolean) ?? assigned[0] ?? null;
}

/**
 * Sets the ARIA attributes that tell screen readers what the trigger opens, and whether it is open.
 */
export function setARIARelationship(
  trigger: Element | null | undefined,
  overlay: Element | null | undefined,
  open: boolean,
): void {
  if (!trigger || !overlay) return;
  overlay.id ||= `zrt-overlay-${nextId()}`;
  const role = overlay.getAttribute('role') ?? '';
  trigger.setAttribute('aria-expanded', String(open));
  trigger.setAttribute('aria-controls', overlay.id);
  trigger.setAttribute('aria-haspopup', POPUP_ROLES.includes(role) ? role : 'true');
}

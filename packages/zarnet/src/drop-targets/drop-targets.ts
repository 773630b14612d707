import { disabled } from '../component-utils/visibility';
import { DropTarget, type DropTargetElement } from './drop-target';
import { ZrtReorderDropTarget } from './reorder-drop-target';

export type { DragDetail, DropTargetElement, DropTargetEvent } from './drop-target';

export const DropTargetFactory = {
  /** The kind is the target's `aria-dropeffect`: a list with "move" lets its items be put in another order. */
  create: (kind: string, target: HTMLElement): DropTarget => (kind === 'move' ? new ZrtReorderDropTarget(target) : new DropTarget(target)),
};

/** The drop targets of the page, by id. Elements come and go under an id, so each answer is checked against the page. */
export class ZrtDropTargetRegistry {
  private readonly targets = new Map<string, DropTargetElement>();

  register(id: string): DropTargetElement | null {
    const target = document.getElementById(id);
    if (!target) return null;
    // An element that left the page and came back is equipped already.
    if (!isDropTarget(target)) DropTargetFactory.create(target.getAttribute('aria-dropeffect') ?? 'execute', target);
    this.targets.set(id, target as DropTargetElement);
    return target as DropTargetElement;
  }

  unregister(id: string): void {
    this.targets.delete(id);
  }

  getTarget(id: string): DropTargetElement | null {
    const known = this.targets.get(id);
    if (known && known === document.getElementById(id)) return known;
    this.unregister(id);
    return this.register(id);
  }

  /** The enabled targets that a drag behaviour names, in its order. */
  getTargets({ dropTargets }: { dropTargets?: string }): DropTargetElement[] {
    const ids = dropTargets?.split(/\s+/).filter(Boolean) ?? [];
    return ids.flatMap((id) => {
      const target = this.getTarget(id);
      return target && !disabled(target) ? [target] : [];
    });
  }
}

const isDropTarget = (element: HTMLElement): element is DropTargetElement => 'dispatchZrtEvent' in element;

export const dropTargets = new ZrtDropTargetRegistry();

import { disabled } from '../component-utils/visibility';
import { DropTarget, type DropTargetElement } from './drop-target';
import { ZrtReorderDropTarget } from './reorder-drop-target';

export type { DragDetail, DropTargetElement, DropTargetEvent } from './drop-target';

export const DropTargetFactory = {
  /**
   * Creates the drop target that the attribute `aria-dropeffect` asks for. "move" makes a list
   * whose items can be reordered.
   */
  create: (kind: string, target: HTMLElement): DropTarget =>
    kind === 'move' ? new ZrtReorderDropTarget(target) : new DropTarget(target),
};

/**
 * The drop targets of the page by id. Elements can be replaced by others with the same id, so each
 * lookup checks the page.
 */
export class ZrtDropTargetRegistry {
  private readonly targets = new Map<string, DropTargetElement>();

  register(id: string): DropTargetElement | null {
    const target = document.getElementById(id);
    if (!target) return null;
    // An element that was removed and added again is already a drop target.
    if (!isDropTarget(target))
      DropTargetFactory.create(target.getAttribute('aria-dropeffect') ?? 'execute', target);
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

  /** Returns the enabled drop targets of a drag behaviour, in its order. */
  getTargets({ dropTargets }: { dropTargets?: string }): DropTargetElement[] {
    const ids = dropTargets?.split(/\s+/).filter(Boolean) ?? [];
    return ids.flatMap((id) => {
      const target = this.getTarget(id);
      return target && !disabled(target) ? [target] : [];
    });
  }
}

const isDropTarget = (element: HTMLElement): element is DropTargetElement =>
  'dispatchZrtEvent' in element;

export const dropTargets = new ZrtDropTargetRegistry();

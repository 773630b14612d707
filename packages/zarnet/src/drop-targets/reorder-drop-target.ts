import { clamp, minBy } from 'es-toolkit';
import { announce } from '../announcer/announcer';
import { focus } from '../component-utils/focus';
import { getLocale } from '../locale-utils/locale-utils';
import {
  type DragDetail,
  DropTarget,
  type DropTargetEvent,
  type DropTargetEventKind,
} from './drop-target';

const PLACEHOLDER_ID = 'zrt-drop-placeholder';
/** How many positions Page Up and Page Down move an item. */
const PAGE_SIZE = 5;

const texts = {
  en: {
    instructions: 'Enter drops it here.',
    target: 'List: {target}.',
    position: {
      onDrag: 'Position {index} of {total}: {draggable}.',
      onDrop: 'Dropped at position {index} of {total}: {draggable}.',
    },
  },
  es: {
    instructions: 'Enter lo suelta aquí.',
    target: 'Lista: {target}.',
    position: {
      onDrag: 'Posición {index} de {total}: {draggable}.',
      onDrop: 'Soltado en la posición {index} de {total}: {draggable}.',
    },
  },
};

/**
 * A list whose items can be reordered. While an item is dragged, a placeholder shows its new
 * position. The items only move when it is dropped. Each event has the new position as `index`,
 * counted without the dragged item.
 *
 * A view that renders the list from data must prevent `zrtEventDrop` and move the item in the data.
 * This class then doesn't move the element.
 */
export class ZrtReorderDropTarget extends DropTarget {
  /** The draggable items, without the one that is being dragged. */
  private draggables: HTMLElement[] = [];
  private index = -1;
  private placeholder?: HTMLElement;

  protected override describe(kind: DropTargetEventKind, detail: DragDetail) {
    this.updateDraggables(detail.dragElement);
    if (kind === 'dragenter') this.createPlaceholder(detail);
    if (kind === 'dragleave') this.index = -1;
    else if (kind !== 'drop') this.index = this.nextIndex(kind, detail);
    return { ...detail, index: this.index };
  }

  private nextIndex(kind: 'dragenter' | 'dragover', { dragElement, keyboard, y, key }: DragDetail) {
    if (!keyboard) return this.indexAt(y ?? 0);
    if (kind === 'dragover') return this.indexAfterKey(key);
    return Math.max(0, this.originalIndex(dragElement));
  }

  protected override onDragenter(event: DropTargetEvent): void {
    if (event.defaultPrevented) this.removePlaceholder();
    else this.updatePlaceholder(event);
  }

  protected override onDragover(event: DropTargetEvent): void {
    if (event.defaultPrevented || !this.placeholder) return;
    if (event.detail.keyboard) this.updatePlaceholder(event);
    else this.insertAtIndex(this.placeholder);
  }

  protected override onDragleave(): void {
    this.removePlaceholder();
  }

  protected override onDrop(event: DropTargetEvent): void {
    const { dragElement } = event.detail;
    if (event.defaultPrevented) {
      const isSamePosition = this.index === this.originalIndex(dragElement);
      this.removePlaceholder();
      if (isSamePosition) this.announceDrop(dragElement);
      else this.announceOncePlaced(dragElement);
      return;
    }
    // Doesn't touch an item that is dropped at its old position.
    const isMoved = this.index !== this.originalIndex(dragElement);
    if (this.placeholder?.parentElement === this.target && isMoved)
      this.placeholder.replaceWith(dragElement);
    this.removePlaceholder();
    focus(dragElement);
    this.announceDrop(dragElement);
  }

  private updateDraggables(dragElement?: Element) {
    const items = [...this.target.querySelectorAll<HTMLElement>(':scope > [aria-grabbed]')];
    this.draggables = items.filter((item) => item !== dragElement);
  }

  /** Returns the current index of the item, or -1 if it comes from another list. */
  private originalIndex(dragElement: Element) {
    if (dragElement.parentElement !== this.target) return -1;
    return this.draggables.filter(
      (item) => item.compareDocumentPosition(dragElement) & Node.DOCUMENT_POSITION_FOLLOWING,
    ).length;
  }

  private indexAt(y: number) {
    const centre = (item: HTMLElement) => {
      const { top, height } = item.getBoundingClientRect();
      return top + height / 2;
    };
    const nearest = minBy(this.draggables, (item) => Math.abs(centre(item) - y));
    if (!nearest) return 0;
    const index = this.draggables.indexOf(nearest);
    return y > centre(nearest) ? index + 1 : index;
  }

  private indexAfterKey(key?: string) {
    const last = this.draggables.length;
    const moves: Record<string, number> = {
      ArrowUp: this.index === 0 ? last : this.index - 1,
      ArrowDown: this.index === last ? 0 : this.index + 1,
      PageUp: clamp(this.index - PAGE_SIZE, 0, last),
      PageDown: clamp(this.index + PAGE_SIZE, 0, last),
      Home: 0,
      End: last,
    };
    return moves[key ?? ''] ?? this.index;
  }

  /**
   * Creates the placeholder. If the item comes from this list, the placeholder first keeps its
   * space. Otherwise the other items would move up before they are measured, and a simple click
   * would move the item.
   */
  private createPlaceholder({ dragElement, keyboard }: DragDetail) {
    this.removePlaceholder();
    this.placeholder = Object.assign(document.createElement('div'), {
      id: PLACEHOLDER_ID,
      ariaHidden: 'true',
    });
    Object.assign(this.placeholder.style, {
      border: '1px dashed black',
      borderRadius: '4px',
      minHeight: `${dragElement.clientHeight}px`,
    });
    if (!keyboard && dragElement.parentElement === this.target)
      dragElement.before(this.placeholder);
  }

  private removePlaceholder() {
    this.placeholder?.remove();
    this.placeholder = undefined;
    this.index = -1;
  }

  private updatePlaceholder({ detail: { dragElement, keyboard } }: DropTargetEvent) {
    const placeholder = this.placeholder!;
    // During a move by keyboard, the item stays visible, so its old position needs no placeholder.
    if (keyboard && this.index === this.originalIndex(dragElement)) placeholder.remove();
    else this.insertAtIndex(placeholder);
    if (keyboard) {
      const visibleElement = placeholder.isConnected ? placeholder : dragElement;
      visibleElement.scrollIntoView({ block: 'nearest' });
    }
    this.updateAriaLive(dragElement);
  }

  private insertAtIndex(element: HTMLElement) {
    const { draggables, index, target } = this;
    if (draggables[index]) draggables[index].before(element);
    else if (draggables[index - 1]) draggables[index - 1]!.after(element);
    else target.append(element);
  }

  /**
   * Announces the new position when the page has moved the item. The page may do this later, or
   * refuse the drop.
   */
  private announceOncePlaced(dragElement: HTMLElement) {
    const before = this.originalIndex(dragElement);
    const observer = new MutationObserver(() => {
      this.updateDraggables(dragElement);
      const index = this.originalIndex(dragElement);
      if (index === -1 || index === before) return;
      observer.disconnect();
      this.announceDrop(dragElement);
    });
    observer.observe(this.target, { childList: true });
    setTimeout(() => observer.disconnect(), 1000);
  }

  private updateAriaLive(dragElement: HTMLElement) {
    const { position, target, instructions } = texts[getLocale(this.target)];
    this.setAriaLive(dragElement, this.index, `${position.onDrag} ${target} ${instructions}`);
  }

  private announceDrop(dragElement: HTMLElement) {
    this.updateDraggables(dragElement);
    const { position } = texts[getLocale(this.target)];
    this.setAriaLive(dragElement, this.originalIndex(dragElement), position.onDrop);
  }

  private setAriaLive(dragElement: HTMLElement, index: number, text: string) {
    const values = {
      draggable: dragElement.dataset['name'] ?? '',
      target: this.target.dataset['name'] ?? '',
      index: index + 1,
      total: this.draggables.length + 1,
    };
    const filled = text.replace(/\{(\w+)\}/g, (_, name: keyof typeof values) =>
      String(values[name]),
    );
    announce(filled, getLocale(this.target), this.target);
  }
}

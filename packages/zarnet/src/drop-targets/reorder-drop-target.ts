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
const PAGE = 5;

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
 * A list whose items can be put in another order. While an item is dragged, a placeholder shows
 * where it would go; the items themselves stay where they are until the drop. Every event tells
 * that place as `index`, counted without the dragged item: the position it ends up in.
 *
 * Who draws the list from data prevents `zrtEventDrop` and puts the item at `index` there; nothing
 * of the list is moved then.
 */
export class ZrtReorderDropTarget extends DropTarget {
  /** The draggable items, without the one that is being dragged. */
  private draggables: HTMLElement[] = [];
  private index = -1;
  private placeholder?: HTMLElement;

  protected override describe(kind: DropTargetEventKind, detail: DragDetail) {
    this.updateDraggables(detail.dragElement);
    if (kind === 'dragenter') this.open(detail);
    if (kind === 'dragleave') this.index = -1;
    else if (kind !== 'drop') {
      if (!detail.keyboard) this.updateIndex(detail.y ?? 0);
      else if (kind === 'dragover') this.updateKeyboardIndex(detail.key);
      else this.index = Math.max(0, this.home(detail.dragElement));
    }
    return { ...detail, index: this.index };
  }

  protected override onDragenter(event: DropTargetEvent): void {
    if (event.defaultPrevented) this.close();
    else this.show(event);
  }

  protected override onDragover(event: DropTargetEvent): void {
    if (event.defaultPrevented || !this.placeholder) return;
    if (event.detail.keyboard) this.show(event);
    else this.move(this.placeholder);
  }

  protected override onDragleave(): void {
    this.close();
  }

  protected override onDrop(event: DropTargetEvent): void {
    const { dragElement } = event.detail;
    if (event.defaultPrevented) {
      const stays = this.index === this.home(dragElement);
      this.close();
      if (stays) this.announceDrop(dragElement);
      else this.announceOncePlaced(dragElement);
      return;
    }
    // Leaves the item in the page if it is dropped at its old position.
    if (this.placeholder?.parentElement === this.target && this.index !== this.home(dragElement))
      this.placeholder.replaceWith(dragElement);
    this.close();
    focus(dragElement);
    this.announceDrop(dragElement);
  }

  private updateDraggables(dragElement?: Element) {
    this.draggables = [
      ...this.target.querySelectorAll<HTMLElement>(':scope > [aria-grabbed]'),
    ].filter((item) => item !== dragElement);
  }

  /** Returns the current index of the item, or -1 if it comes from another list. */
  private home(dragElement: Element) {
    if (dragElement.parentElement !== this.target) return -1;
    return this.draggables.filter(
      (item) => item.compareDocumentPosition(dragElement) & Node.DOCUMENT_POSITION_FOLLOWING,
    ).length;
  }

  private updateIndex(y: number) {
    const centre = (item: HTMLElement) => {
      const { top, height } = item.getBoundingClientRect();
      return top + height / 2;
    };
    const nearest = minBy(this.draggables, (item) => Math.abs(centre(item) - y));
    this.index = nearest ? this.draggables.indexOf(nearest) + (y > centre(nearest) ? 1 : 0) : 0;
  }

  private updateKeyboardIndex(key?: string) {
    const last = this.draggables.length;
    const moves: Record<string, number> = {
      ArrowUp: this.index === 0 ? last : this.index - 1,
      ArrowDown: this.index === last ? 0 : this.index + 1,
      PageUp: clamp(this.index - PAGE, 0, last),
      PageDown: clamp(this.index + PAGE, 0, last),
      Home: 0,
      End: last,
    };
    this.index = moves[key ?? ''] ?? this.index;
  }

  /**
   * Creates the placeholder. If the item comes from this list, the placeholder first keeps its
   * space. Otherwise the other items would move up before they are measured, and a simple click
   * would move the item.
   */
  private open({ dragElement, keyboard }: DragDetail) {
    this.close();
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

  private close() {
    this.placeholder?.remove();
    this.placeholder = undefined;
    this.index = -1;
  }

  private show({ detail: { dragElement, keyboard } }: DropTargetEvent) {
    const placeholder = this.placeholder!;
    // During a move by keyboard, the item stays visible, so its old position needs no placeholder.
    if (keyboard && this.index === this.home(dragElement)) placeholder.remove();
    else this.move(placeholder);
    if (keyboard)
      (placeholder.isConnected ? placeholder : dragElement).scrollIntoView({ block: 'nearest' });
    this.updateAriaLive(dragElement);
  }

  private move(element: HTMLElement) {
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
    const before = this.home(dragElement);
    const placed = new MutationObserver(() => {
      this.updateDraggables(dragElement);
      if ([-1, before].includes(this.home(dragElement))) return;
      placed.disconnect();
      this.announceDrop(dragElement);
    });
    placed.observe(this.target, { childList: true });
    setTimeout(() => placed.disconnect(), 1000);
  }

  private updateAriaLive(dragElement: HTMLElement) {
    const { position, target, instructions } = texts[getLocale(this.target)];
    this.setAriaLive(dragElement, this.index, `${position.onDrag} ${target} ${instructions}`);
  }

  private announceDrop(dragElement: HTMLElement) {
    this.updateDraggables(dragElement);
    this.setAriaLive(
      dragElement,
      this.home(dragElement),
      texts[getLocale(this.target)].position.onDrop,
    );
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

import { capitalize } from 'es-toolkit';

export type DropTargetEventKind = 'dragenter' | 'dragover' | 'dragleave' | 'drop';

/**
 * The detail of drag events. With a pointer, it has `x` and `y`. With the keyboard, it has
 * `keyboard` and usually `key`.
 */
export type DragDetail = {
  dragElement: HTMLElement;
  x?: number;
  y?: number;
  keyboard?: true;
  key?: string;
  shiftKey?: boolean;
};
export type DropTargetEvent = CustomEvent<DragDetail & { index?: number }>;

/** The functions that are added to a registered drop target. */
export type DropTargetElement = HTMLElement & {
  readonly dispatchZrtEvent: (kind: DropTargetEventKind, detail: DragDetail) => void;
  readonly toggleDropEffect: (on: boolean) => void;
};

/**
 * Makes an element a drop target. It fires events when something is dragged over it or dropped on
 * it.
 */
export class DropTarget {
  private readonly dropEffect: string;

  constructor(readonly target: HTMLElement) {
    this.dropEffect = target.getAttribute('aria-dropeffect') ?? 'none';
    Object.defineProperties(target, {
      dispatchZrtEvent: {
        value: (kind: DropTargetEventKind, detail: DragDetail) => this.dispatch(kind, detail),
      },
      toggleDropEffect: { value: (on: boolean) => this.toggleDropEffect(on) },
    });
    // When a drag starts by keyboard, the first target is the one that contains the element.
    target.addEventListener('zrtEventDragstart', (event) => {
      event.stopImmediatePropagation();
      event.detail.initialize?.(target);
    });
    this.toggleDropEffect(false);
  }

  /** Returns the detail of the next event. Subclasses can add data. */
  protected describe(_kind: DropTargetEventKind, detail: DragDetail): DropTargetEvent['detail'] {
    return detail;
  }

  protected onDragenter(_event: DropTargetEvent): void {}
  protected onDragover(_event: DropTargetEvent): void {}
  protected onDragleave(_event: DropTargetEvent): void {}
  protected onDrop(_event: DropTargetEvent): void {}

  private dispatch(kind: DropTargetEventKind, detail: DragDetail) {
    const name = capitalize(kind);
    const event: DropTargetEvent = new CustomEvent(`zrtEvent${name}`, {
      bubbles: true,
      cancelable: true,
      detail: this.describe(kind, detail),
    });
    this.target.dispatchEvent(event);
    this[`on${name}`](event);
  }

  private toggleDropEffect(on: boolean) {
    this.target.setAttribute('aria-dropeffect', on ? this.dropEffect : 'none');
  }
}

declare global {
  interface HTMLElementEventMap {
    zrtEventDragenter: DropTargetEvent;
    zrtEventDragover: DropTargetEvent;
    zrtEventDragleave: DropTargetEvent;
    zrtEventDrop: DropTargetEvent;
  }
}

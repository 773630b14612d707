import { capitalize } from 'es-toolkit';

export type DropTargetEventKind = 'dragenter' | 'dragover' | 'dragleave' | 'drop';

/** Where and how a dragged element reaches a drop target: `x` and `y` by pointer, `keyboard` and mostly `key` by keyboard. */
export type DragDetail = { dragElement: HTMLElement; x?: number; y?: number; keyboard?: true; key?: string; shiftKey?: boolean };
export type DropTargetEvent = CustomEvent<DragDetail & { index?: number }>;

/** What a registered element can do on top of its own. */
export type DropTargetElement = HTMLElement & {
  readonly dispatchZrtEvent: (kind: DropTargetEventKind, detail: DragDetail) => void;
  readonly toggleDropEffect: (on: boolean) => void;
};

/** Makes an element a place to drop things on: it tells its page what is dragged over it and dropped there. */
export class DropTarget {
  private readonly dropEffect: string;

  constructor(readonly target: HTMLElement) {
    this.dropEffect = target.getAttribute('aria-dropeffect') ?? 'none';
    Object.defineProperties(target, {
      dispatchZrtEvent: { value: (kind: DropTargetEventKind, detail: DragDetail) => this.dispatch(kind, detail) },
      toggleDropEffect: { value: (on: boolean) => this.toggleDropEffect(on) },
    });
    // A keyboard drag starts on the target that the dragged element stands in.
    target.addEventListener('zrtEventDragstart', (event) => {
      event.stopImmediatePropagation();
      event.detail.initialize?.(target);
    });
    this.toggleDropEffect(false);
  }

  /** The detail of the event to come; a kind of target may add what it knows. */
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

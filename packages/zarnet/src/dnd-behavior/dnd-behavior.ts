import { throttle } from 'es-toolkit';
import { css, html, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { BehaviorElement } from '../behavior/behavior';
import { setDefaultAttribute } from '../component-utils/attributes';
import { focus } from '../component-utils/focus';
import { disabled } from '../component-utils/visibility';
import { type DragDetail, type DropTargetElement, dropTargets } from '../drop-targets/drop-targets';
import { possiblyScroll } from '../edge-scroll/edge-scroll';
import { glyph } from '../glyphs/glyphs';
import { ElementTexts } from '../locale-utils/locale-utils';
import { followPointer, type Point } from '../pointer-gesture/pointer-gesture';
import { emit } from '../runtime/runtime';
import { LiftedElement } from './lifted-element';

const texts = {
  en: { instructions: 'To move it, drag, or press Enter, then Tab or the arrow keys' },
  es: { instructions: 'Para moverlo, arrastre, o presione Enter y luego Tab o las flechas' },
};

const DragHandle =
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 20 20" fill="none" stroke="currentColor" stroke-width="2.5" stroke-linecap="round"><path d="M7.5 5v0M12.5 5v0M7.5 10v0M12.5 10v0M7.5 15v0M12.5 15v0"/></svg>';

const MOVE_KEYS = [
  'ArrowUp',
  'ArrowDown',
  'ArrowLeft',
  'ArrowRight',
  'PageUp',
  'PageDown',
  'Home',
  'End',
];

/**
 * Makes an element draggable by mouse, by keyboard, and by a long touch. The surrounding control is
 * the handle, or the one with the id in `for`. The dragged element is the one in the handle's
 * `aria-controls`, or else the handle itself. Its position in the document doesn't change: the drop
 * target and the page decide what happens after a drop.
 *
 * @attr aria-disabled - true to prevent dragging
 * @fires zrtEventDragstart - detail: dragElement with x and y, or with keyboard and initialize, which takes the first target
 * @fires zrtEventDrag - the element was moved by pointer or key
 * @fires zrtEventDragcancel - the drag was canceled, or the element was dropped outside of all targets
 * @fires zrtEventDragend - a drag by pointer has ended. If prevented, the element stays where it was released
 * @slot - the icon of the handle
 * @csspart svg - the default icon
 */
@customElement('zrt-dnd-behavior')
export class ZrtDndBehavior extends BehaviorElement {
  static override styles = [
    BehaviorElement.styles,
    css`
      :host([aria-disabled='true']) [part~='svg'] {
        opacity: 0.4;
      }
    `,
  ];

  @property({ attribute: 'aria-disabled', reflect: true }) override ariaDisabled: string | null =
    null;
  /** The ids of the drop targets, separated by spaces. */
  @property({ attribute: 'drop-targets' }) dropTargets = '';
  /** How long a touch must last before dragging starts, in milliseconds. */
  @property({ attribute: false }) touchDelay = 1000;
  @property({ attribute: false }) grabbed = false;
  @property({ attribute: false }) keyboardGrabbed = false;

  private readonly texts = new ElementTexts(this, texts);
  private handle?: HTMLElement;
  private dragElement?: HTMLElement;

  private targets: DropTargetElement[] = [];
  private current?: DropTargetElement;
  private point: Point = { x: 0, y: 0 };
  private lifted?: LiftedElement;
  private gesture?: AbortController;
  private readonly checkIntersections = throttle(
    () => this.changeTarget(this.targetAmong(this.elementsUnderPointer()), this.detail),
    50,
  );

  protected override bind(
    handle: HTMLElement,
    dragElement: HTMLElement,
    signal: AbortSignal,
  ): void {
    this.handle = handle;
    this.dragElement = dragElement;
    for (const element of new Set([handle, dragElement]))
      signal.addEventListener('abort', saveAttributes(element));
    dragElement.setAttribute('aria-grabbed', 'false');
    setDefaultAttribute(dragElement, 'tabindex', '0');
    if (handle !== dragElement) handle.setAttribute('tabindex', '-1');

    // Runs before the element's own key listeners, because Enter on a button must pick it up
    // instead of clicking it.
    dragElement.addEventListener('keydown', this.onKeydown, { signal, capture: true });
    const cancelKeyboardDrag = () => {
      if (this.keyboardGrabbed) this.cancel();
    };
    dragElement.addEventListener('blur', cancelKeyboardDrag, { signal });
    handle.addEventListener('mousedown', this.onDragstart, { signal });
    handle.addEventListener('touchstart', this.onDragstart, { signal, passive: false });
    const showCursor = () => handle.style.setProperty('cursor', disabled(this) ? '' : 'grab');
    const hideCursor = () => handle.style.removeProperty('cursor');
    handle.addEventListener('mouseover', showCursor, { signal });
    handle.addEventListener('mouseleave', hideCursor, { signal });
    this.requestUpdate();
  }

  protected override unbind(): void {
    this.cancel();
    super.unbind();
    this.handle = undefined;
    this.dragElement = undefined;
  }

  protected override updated(changed: PropertyValues<this>): void {
    const { handle, dragElement, grabbed } = this;
    handle?.setAttribute('aria-label', grabbed ? '' : this.texts.current.instructions);
    // If the element is its own handle, it must stay available for clicks.
    if (!handle || handle === dragElement) return;
    // While dragging, the handle has no name, so screen readers must ignore it.
    handle.setAttribute('aria-hidden', String(grabbed));
    if (disabled(this)) handle.setAttribute('aria-disabled', 'true');
    else if (changed.get('ariaDisabled') === 'true') handle.removeAttribute('aria-disabled');
  }

  protected override render() {
    return html`<slot>${glyph(DragHandle)}</slot>`;
  }

  private readonly onDragstart = (event: MouseEvent | TouchEvent) => {
    event.stopPropagation();
    event.preventDefault();
    if (this.grabbed || this.gesture || disabled(this)) return;
    // The right mouse button opens a menu, after which the page may get no `mouseup`.
    if ('button' in event && event.button !== 0) return;
    this.gesture = new AbortController();
    followPointer(event, {
      signal: this.gesture.signal,
      touchDelay: this.touchDelay,
      grab: (at) => this.grab(at),
      move: (at) => this.onDrag(at),
      release: (at) => this.onDragend(at),
      cancel: () => this.cancel(),
    });
  };

  private grab(at: Point) {
    this.point = at;
    // Finds the drop target before the element is taken out of the list, because the list may
    // shrink.
    const elements = this.elementsUnderPointer();
    this.lifted = new LiftedElement(this.dragElement!, at.x, at.y);
    this.startDrag(at);
    this.changeTarget(this.targetAmong(elements), this.detail);
  }

  private onDrag(at: Point) {
    if (!this.dragElement?.isConnected) return this.cancel();
    this.point = at;
    this.checkIntersections();
    possiblyScroll(at.x, at.y, this.elementsUnderPointer());
    this.lifted?.moveTo(at.x, at.y);
    emit(this, 'zrtEventDrag', { dragElement: this.dragElement });
    this.current?.dispatchZrtEvent('dragover', this.detail);
  }

  private onDragend(at: Point) {
    this.point = at;
    this.checkIntersections();
    this.checkIntersections.flush();
    this.endDrag();
  }

  private onKeydown = (event: KeyboardEvent) => {
    const { key, shiftKey, repeat } = event;
    // Ignores keys in a control inside the element.
    if (disabled(this) || event.composedPath()[0] !== this.dragElement) return;
    if (!this.keyboardGrabbed) {
      if (key !== 'Enter' || this.grabbed) return;
      if (!repeat) this.keyboardGrab();
    } else if (key === 'Enter') {
      if (!repeat) this.endDrag();
    } else if (key === 'Escape') this.cancel();
    else if (key === 'Tab') this.keyboardChangeTargets(shiftKey);
    else if (MOVE_KEYS.includes(key)) this.keyboardDrag(key);
    else return;
    event.preventDefault();
    event.stopPropagation();
  };

  private keyboardGrab() {
    let first: DropTargetElement | undefined;
    const initialize = (element: Element | null) => {
      first = this.targets.find((target) => target === element);
    };
    this.startDrag({ keyboard: true, initialize });
    this.changeTarget(first, this.detail);
  }

  private keyboardChangeTargets(shiftKey: boolean) {
    const { targets, current } = this;
    const step = shiftKey ? -1 : 1;
    const next = current ? targets.indexOf(current) + step : Math.min(0, step);
    this.changeTarget(targets.at(next % targets.length), { ...this.detail, key: 'Tab', shiftKey });
  }

  private keyboardDrag(key: string) {
    const detail = { ...this.detail, key };
    emit(this, 'zrtEventDrag', detail);
    this.current?.dispatchZrtEvent('dragover', detail);
  }

  private get detail(): DragDetail {
    return {
      dragElement: this.dragElement!,
      ...(this.keyboardGrabbed ? { keyboard: true } : this.point),
    };
  }

  private elementsUnderPointer() {
    return document
      .elementsFromPoint(this.point.x, this.point.y)
      .filter((element) => !this.dragElement?.contains(element));
  }

  private targetAmong(elements: Element[]) {
    // Browsers return the table instead of its body, but the drop target is the body.
    const candidates = elements.map(
      (element) => (element instanceof HTMLTableElement && element.tBodies[0]) || element,
    );
    return candidates
      .map((candidate) => this.targets.find((target) => target === candidate))
      .find(Boolean);
  }

  private changeTarget(next: DropTargetElement | undefined, detail: DragDetail) {
    const previous = this.current;
    if (next === previous) return;
    this.current = next;
    previous?.classList.remove('current');
    previous?.dispatchZrtEvent('dragleave', detail);
    next?.classList.add('current');
    next?.dispatchZrtEvent('dragenter', detail);
  }

  private startDrag(detail: Omit<DragstartDetail, 'dragElement'>) {
    const dragElement = this.dragElement!;
    this.targets = dropTargets.getTargets(this);
    for (const target of this.targets) {
      target.classList.add('active');
      target.toggleDropEffect(true);
    }
    this.grabbed = true;
    this.keyboardGrabbed = detail.keyboard === true;
    dragElement.setAttribute('aria-grabbed', 'true');
    emit(this, 'zrtEventDragstart', { ...detail, dragElement });
  }

  /** Ends the drag: drops the element on the current target, or cancels if there is none. */
  private endDrag() {
    const { current, detail, lifted, targets } = this;
    const { dragElement, keyboard } = detail;
    this.gesture?.abort();
    this.checkIntersections.cancel();
    for (const target of targets) {
      target.classList.remove('active', 'current');
      target.toggleDropEffect(false);
    }
    Object.assign(this, {
      targets: [],
      current: undefined,
      lifted: undefined,
      gesture: undefined,
      grabbed: false,
      keyboardGrabbed: false,
    });
    dragElement.setAttribute('aria-grabbed', 'false');
    lifted?.putDown();
    // Doesn't scroll to the element after a drop, because it is about to move to its new place.
    if (lifted && this.isConnected) focus(dragElement, { preventScroll: current !== undefined });

    if (current) current.dispatchZrtEvent('drop', detail);
    else emit(this, 'zrtEventDragcancel', { dragElement, keyboard });
    if (lifted && emit(this, 'zrtEventDragend', { dragElement })) lifted.restoreInsets();
  }

  /**
   * Cancels the drag and restores everything. This also happens if the touch is interrupted, the
   * window is left or the element is removed.
   */
  private cancel() {
    if (this.grabbed) {
      this.changeTarget(undefined, this.detail);
      this.endDrag();
    }
    this.gesture?.abort();
    this.gesture = undefined;
  }
}

/** Remembers the attributes that this behaviour changes. Returns a function that restores them. */
function saveAttributes(element: Element) {
  const before = ['aria-disabled', 'aria-grabbed', 'aria-hidden', 'aria-label', 'tabindex'].map(
    (name) => [name, element.getAttribute(name)] as const,
  );
  return () => {
    for (const [name, value] of before) {
      if (value === null) element.removeAttribute(name);
      else element.setAttribute(name, value);
    }
  };
}

type DragstartDetail = DragDetail & { initialize?: (target: Element | null) => void };

declare global {
  interface HTMLElementTagNameMap {
    'zrt-dnd-behavior': ZrtDndBehavior;
  }
  interface HTMLElementEventMap {
    zrtEventDragstart: CustomEvent<DragstartDetail>;
    zrtEventDrag: CustomEvent<DragDetail>;
    zrtEventDragcancel: CustomEvent<DragDetail>;
    zrtEventDragend: CustomEvent<DragDetail>;
  }
}

import { html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import {
  cacheFocusable,
  deepestDOMLocatedFromPath,
  focus,
  getFocusBoundary,
  getPath,
  isDOMLocated,
  isFocusable,
  isSelfOrAncestorsFocusable,
  nextFocusableElement,
  setFocus,
  setFocusBoundary,
  setPath,
} from '../component-utils/focus';
import { initialFocusTarget } from '../component-utils/initial-focus';
import { ancestors, closest, toPath, within } from '../component-utils/tree';
import { isTouchDevice } from '../component-utils/visibility';
import { boxlessStyles } from '../element-styles/element-styles';
import type { ZrtFocusContext } from '../focus-context/focus-context';
import { emit } from '../runtime/runtime';

export type FocusChange = {
  /**
   * The focused element. Missing if the user has removed the focus, for example by a click on the
   * background.
   */
  current?: Element;
  /** The focus contexts around the element, the closest first. */
  contexts: ZrtFocusContext[];
};

/**
 * Wraps the content of a page and restores the keyboard focus. If the focused element or its region
 * is removed, the closest element gets the focus, or the one that had it before. On touch devices,
 * it does nothing.
 *
 * @fires zrtEventFocusChange - detail: the focused element and the focus contexts around it
 * @slot - the page
 */
@customElement('zrt-focus-manager')
export class ZrtFocusManager extends LitElement {
  /**
   * An event on the body. It is fired when a focus manager is removed, so that the others take
   * over.
   */
  static readonly REINITIALIZE_FOCUS_MANAGER = 'zrtReinitializeFocusManager';
  static isTouchDevice = isTouchDevice();
  /** The focus manager that had the focus last. If there are several, it restores the focus. */
  private static latest?: ZrtFocusManager;

  static override styles = boxlessStyles;

  private isInitialized = false;
  private isUserActivated = false;
  private isTabPressed = false;
  private isFocusUpdateQueued = false;
  private isFocusChangeQueued = false;
  /** The elements that had the focus, the latest last. */
  private stack: Element[] = [];
  private readonly observer = new MutationObserver(() => this.queueFocusUpdate());
  private listening?: AbortController;

  private get stackHead() {
    return this.stack.at(-1);
  }

  async initializeFocus(container: Element): Promise<void> {
    // Waits until the cached results from when the container was hidden are cleared.
    await Promise.resolve();
    const first = initialFocusTarget(container);
    if (!first) return;
    this.queueFocusChangeEventIfNeeded();
    setFocus(first);
    this.remember(first);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    if (!ZrtFocusManager.isTouchDevice) this.initialize();
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    if (!this.isInitialized) return;
    this.isInitialized = false;
    this.observer.disconnect();
    this.listening?.abort();
    document.body.dispatchEvent(new CustomEvent(ZrtFocusManager.REINITIALIZE_FOCUS_MANAGER));
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private initialize() {
    if (this.isInitialized) return;
    this.isInitialized = true;
    this.listening = new AbortController();
    const { signal } = this.listening;
    const { ownerDocument } = this;
    ownerDocument.addEventListener('keydown', this.keydownHandler, { capture: true, signal });
    ownerDocument.addEventListener('mousedown', this.mousedownHandler, { capture: true, signal });
    ownerDocument.defaultView?.addEventListener('focus', this.queueFocusUpdate, { signal });
    ownerDocument.body.addEventListener(
      ZrtFocusManager.REINITIALIZE_FOCUS_MANAGER,
      this.handleReinitialization,
      { signal },
    );
    this.addEventListener('focusin', this.focusinHandler, { signal });
    this.addEventListener('focusout', this.queueFocusUpdate, { signal });
    this.observer.observe(this, { subtree: true, childList: true, attributes: true });
  }

  private readonly handleReinitialization = () => {
    this.initialize();
    this.queueFocusUpdate();
  };

  private readonly keydownHandler = ({ key }: KeyboardEvent) => {
    if (key === 'Tab') this.isTabPressed = true;
  };

  private readonly focusinHandler = () => {
    // The focus moved to another element, so Tab hasn't left the page.
    this.isTabPressed = false;
    this.queueFocusUpdate();
  };

  private readonly mousedownHandler = (event: MouseEvent) => {
    if (this.isUserActivated) {
      this.queueFocusChangeEventIfNeeded();
      return;
    }
    const pressed = event.composedPath()[0];
    if (pressed instanceof Element && !isSelfOrAncestorsFocusable(pressed))
      this.isUserActivated = true;
    this.queueFocusUpdate();
  };

  private readonly queueFocusUpdate = () => {
    if (this.isFocusUpdateQueued) return;
    this.isFocusUpdateQueued = true;
    setTimeout(this.focusUpdateHandler);
  };

  private readonly focusUpdateHandler = () => {
    this.isFocusUpdateQueued = false;
    if (!this.isInitialized) return;
    this.queueFocusChangeEventIfNeeded();
    // Does nothing while the user works in another window or iframe. The focus is checked again
    // when they return.
    if (!this.isTabPressed && !this.isUserActivated && !this.ownerDocument.hasFocus()) return;
    const { activeElement: active, body } = this.ownerDocument;
    if (!active || active === body) {
      if (this.isUserActivated || this.isTabPressed) this.stack = [];
      else if (!ZrtFocusManager.latest?.isConnected || ZrtFocusManager.latest === this)
        this.performFocusRecovery();
    } else if (active === this.stackHead) {
      // Browsers remove the focus from hidden or disabled elements only later, and sometimes
      // without an event.
      if (![active, this.boundaryOf(active)].every(isDOMLocated)) this.performFocusRecovery();
    } else if (closest(active, this.localName) === this) this.remember(active);
    this.isTabPressed = false;
    this.isUserActivated = false;
    this.cleanStackNonDOMLocated();
  };

  private performFocusRecovery() {
    this.cleanStackReferences();
    const lost = this.stackHead;
    if (!lost) return;
    const boundary = this.boundaryOf(lost);
    const [element, index] = deepestDOMLocatedFromPath(getPath(lost), this);
    const candidate = element && nextFocusableElement(element, index);
    if (candidate && within(candidate, boundary)) this.giveFocus(candidate);
    else if (isDOMLocated(boundary))
      this.giveFocus(this.makeFocusable(boundary) ? boundary : candidate);
    else {
      this.cleanStackNonFocusables();
      // The previous element may also be gone, such as a menu that was in the deleted row.
      this.giveFocus(this.stackHead ?? candidate);
    }
    this.updateStackPaths();
  }

  private giveFocus(element: Element | null | undefined) {
    if (!element) return;
    // Doesn't scroll, because the user didn't move the focus.
    focus(element as HTMLElement, { preventScroll: true });
    this.remember(element);
  }

  /**
   * Makes a focus boundary focusable until it loses the focus. Returns whether that was possible.
   */
  private makeFocusable(boundary: Element) {
    if (boundary.hasAttribute('tabindex')) return isFocusable(boundary);
    cacheFocusable.delete(boundary);
    boundary.setAttribute('tabindex', '-1');
    const restore = () => boundary.removeAttribute('tabindex');
    // Removes the `tabindex` only after the element has lost the focus. Removing it earlier would
    // remove the focus, too.
    if (isFocusable(boundary)) boundary.addEventListener('blur', restore, { once: true });
    else restore();
    return boundary.hasAttribute('tabindex');
  }

  private remember(element: Element) {
    this.stack = [...this.stack.filter((other) => other !== element), element];
    setPath(element, toPath(element, this));
    setFocusBoundary(element);
    ZrtFocusManager.latest = this;
  }

  /** Returns the focus boundary of an element. By default, the focus manager itself. */
  private boundaryOf(element: Element) {
    return getFocusBoundary(element) ?? this;
  }

  /**
   * Removes elements that are no longer in the page. The last one stays, because its position is
   * still needed.
   */
  private cleanStackReferences() {
    this.stack = this.stack.filter((element) => element === this.stackHead || element.isConnected);
  }

  /**
   * Checks only the latest elements, because this runs after each change of the page, and the list
   * can get very long.
   */
  private cleanStackNonDOMLocated() {
    const located = this.stack.findLastIndex(isDOMLocated);
    this.stack = this.stack.slice(0, located + 1).filter((element) => element.isConnected);
  }

  private cleanStackNonFocusables() {
    this.stack = this.stack.filter(isFocusable);
  }

  private updateStackPaths() {
    for (const element of this.stack) setPath(element, toPath(element, this));
  }

  /** Fires one event for several changes, and only if another element has the focus at the end. */
  private queueFocusChangeEventIfNeeded() {
    if (this.isFocusChangeQueued) return;
    this.isFocusChangeQueued = true;
    const before = this.stackHead;
    queueMicrotask(() => {
      this.isFocusChangeQueued = false;
      const current = this.stackHead;
      if (current === before) return;
      const contexts = (current ? ancestors(current) : []).filter(
        (element) => element.localName === 'zrt-focus-context',
      );
      emit(this, 'zrtEventFocusChange', { current, contexts: contexts as ZrtFocusContext[] });
    });
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-focus-manager': ZrtFocusManager;
  }
  interface HTMLElementEventMap {
    zrtEventFocusChange: CustomEvent<FocusChange>;
  }
}

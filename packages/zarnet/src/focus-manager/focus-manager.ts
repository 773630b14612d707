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
  /** What has the focus now; absent when a person left it. */
  current?: Element;
  /** The focus contexts around it, nearest first. */
  contexts: ZrtFocusContext[];
};

/**
 * Wraps the content of a page and looks after the keyboard focus in it: when the focused element or the region around
 * it goes, the focus moves to what is nearest or to where it was before. On touch devices it does nothing.
 *
 * @fires zrtEventFocusChange - detail: the focused element and the focus contexts around it
 * @slot - the page
 */
@customElement('zrt-focus-manager')
export class ZrtFocusManager extends LitElement {
  /** Dispatched on the body when a manager goes, for the others to look after the focus. */
  static readonly REINITIALIZE_FOCUS_MANAGER = 'zrtReinitializeFocusManager';
  static isTouchDevice = isTouchDevice();
  /** Of several managers, the one that held the focus last gets it back. */
  private static latest?: ZrtFocusManager;

  static override styles = boxlessStyles;

  private isInitialized = false;
  private isUserActivated = false;
  private isTabPressed = false;
  private isFocusUpdateQueued = false;
  private isFocusChangeQueued = false;
  /** What had the focus, the latest last. */
  private stack: Element[] = [];
  private readonly observer = new MutationObserver(() => this.queueFocusUpdate());
  private listening?: AbortController;

  private get stackHead() {
    return this.stack.at(-1);
  }

  /** Places the first focus in a container that has just been shown. */
  async initializeFocus(container: Element): Promise<void> {
    // What was asked about the container while it was hidden is forgotten by then.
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
    ownerDocument.body.addEventListener(ZrtFocusManager.REINITIALIZE_FOCUS_MANAGER, this.handleReinitialization, { signal });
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
    // The key led somewhere, not out of the page.
    this.isTabPressed = false;
    this.queueFocusUpdate();
  };

  private readonly mousedownHandler = (event: MouseEvent) => {
    if (this.isUserActivated) {
      this.queueFocusChangeEventIfNeeded();
      return;
    }
    const pressed = event.composedPath()[0];
    if (pressed instanceof Element && !isSelfOrAncestorsFocusable(pressed)) this.isUserActivated = true;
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
    // While somebody works in another window or frame, the focus is theirs. It is looked after once they come back.
    if (!this.isTabPressed && !this.isUserActivated && !this.ownerDocument.hasFocus()) return;
    const { activeElement: active, body } = this.ownerDocument;
    if (!active || active === body) {
      if (this.isUserActivated || this.isTabPressed) this.stack = [];
      else if (!ZrtFocusManager.latest?.isConnected || ZrtFocusManager.latest === this) this.performFocusRecovery();
    } else if (active === this.stackHead) {
      // The platform lets go of what is hidden or disabled only later, and not always with an event.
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
    else if (isDOMLocated(boundary)) this.giveFocus(this.madeFocusable(boundary) ? boundary : candidate);
    else {
      this.cleanStackNonFocusables();
      // Where it came from may have gone as well: a menu with the row that it deletes.
      this.giveFocus(this.stackHead ?? candidate);
    }
    this.updateStackPaths();
  }

  private giveFocus(element: Element | null | undefined) {
    if (!element) return;
    // Nobody has asked to go there: what they see stays where it is.
    focus(element as HTMLElement, { preventScroll: true });
    this.remember(element);
  }

  private madeFocusable(boundary: Element) {
    if (boundary.hasAttribute('tabindex')) return isFocusable(boundary);
    cacheFocusable.delete(boundary);
    boundary.setAttribute('tabindex', '-1');
    const restore = () => boundary.removeAttribute('tabindex');
    // Taken away earlier, it would take the focus with it.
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

  /** Where no boundary is marked, the manager is the boundary. */
  private boundaryOf(element: Element) {
    return getFocusBoundary(element) ?? this;
  }

  /** Leaves what lost the focus: its place is still needed. */
  private cleanStackReferences() {
    this.stack = this.stack.filter((element) => element === this.stackHead || element.isConnected);
  }

  /** Only as far back as needed: this runs with every change of the page, and a day's work leaves a long history. */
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

  /** Says so once for any number of changes, and only when the focus ends somewhere else. */
  private queueFocusChangeEventIfNeeded() {
    if (this.isFocusChangeQueued) return;
    this.isFocusChangeQueued = true;
    const before = this.stackHead;
    queueMicrotask(() => {
      this.isFocusChangeQueued = false;
      const current = this.stackHead;
      if (current === before) return;
      const around = current ? ancestors(current) : [];
      emit(this, 'zrtEventFocusChange', {
        current,
        contexts: around.filter((element) => element.localName === 'zrt-focus-context') as ZrtFocusContext[],
      });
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

import { css, LitElement } from 'lit';
import { property } from 'lit/decorators.js';
import { findFocusBoundary } from '../component-utils/focus';
import { inclusiveQuerySelectorAll, isTextControl } from '../component-utils/tree';
import { disabled, visible } from '../component-utils/visibility';

const inDocumentOrder = (a: Node, b: Node) =>
  a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1;

/**
 * Returns whether an item is visible and enabled. Check only the items that matter, because this is
 * slow for thousands of items.
 */
export const isAvailable = (item: Element) => visible(item) && !disabled(item);

/** Returns whether a key is for something else: a text field, or a shortcut such as Ctrl+A. */
export const isHandledElsewhere = (event: KeyboardEvent) =>
  event.defaultPrevented ||
  event.ctrlKey ||
  event.metaKey ||
  event.altKey ||
  isTextControl(event.composedPath()[0]);

/** Returns the items from the index to the end, followed by those before it. */
export const itemsFrom = <Item>(items: readonly Item[], index: number) => [
  ...items.slice(index),
  ...items.slice(0, index),
];

/**
 * The base class of invisible elements that add keyboard support to a list. Place the element in
 * the container of the items.
 */
export abstract class KeyboardBehavior extends LitElement {
  static override styles = css`
    :host {
      display: none;
    }
  `;

  @property() selector = '';

  private listening?: AbortController;

  /** Adds the behaviour to the container. Pass `signal` to all listeners to remove them later. */
  protected abstract listen(container: Element | ShadowRoot, signal: AbortSignal): void;

  override connectedCallback(): void {
    super.connectedCallback();
    this.listening = new AbortController();
    this.listen(this.container, this.listening.signal);
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.listening?.abort();
  }

  protected get container(): Element | ShadowRoot {
    const parent = this.parentNode as Element | ShadowRoot;
    return parent instanceof ShadowRoot && parent.host instanceof KeyboardBehavior
      ? parent.host.container
      : parent;
  }

  protected get items(): HTMLElement[] {
    return this.find(this.selector);
  }

  /**
   * Returns the matching elements of the container, in order. Elements in floating panels, such as
   * a submenu, aren't included.
   */
  protected find(selector: string): HTMLElement[] {
    if (!selector) return [];
    const { container } = this;
    const boundary = findFocusBoundary(this);
    const matches = inclusiveQuerySelectorAll<HTMLElement>(container, selector);
    const found = matches.filter((element) => findFocusBoundary(element) === boundary);
    // Sorts the elements only if there are slots, because sorting thousands of elements is slow.
    return container.querySelector('slot') ? [...new Set(found)].sort(inDocumentOrder) : found;
  }

  protected itemOf(event: Event, items: HTMLElement[]): HTMLElement | undefined {
    const path = event.composedPath() as HTMLElement[];
    return path.find((element) => items.includes(element));
  }
}

import { css, LitElement } from 'lit';
import { property } from 'lit/decorators.js';
import { findFocusBoundary } from '../component-utils/focus';
import { inclusiveQuerySelectorAll } from '../component-utils/tree';
import { disabled, visible } from '../component-utils/visibility';

const inDocumentOrder = (a: Node, b: Node) => (a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1);

/** Asked only of the items in question: of thousands the answers take a while. */
export const isAvailable = (item: Element) => visible(item) && !disabled(item);

/** The items from an index on, then round from the first. */
export const itemsFrom = <Item>(items: readonly Item[], index: number) => [...items.slice(index), ...items.slice(0, index)];

/** An invisible element that gives the keyboard to a list of items. It stands in the container that holds them. */
export abstract class KeyboardBehavior extends LitElement {
  static override styles = css`
    :host {
      display: none;
    }
  `;

  /** Which elements are the items. */
  @property() selector = '';

  private listening?: AbortController;

  /** Attaches the behaviour to the container, until the signal ends it. */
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
    return parent instanceof ShadowRoot && parent.host instanceof KeyboardBehavior ? parent.host.container : parent;
  }

  protected get items(): HTMLElement[] {
    return this.find(this.selector);
  }

  /** What matches in the container, in order. What floats over it, such as a submenu, has items of its own. */
  protected find(selector: string): HTMLElement[] {
    if (!selector) return [];
    const { container } = this;
    const boundary = findFocusBoundary(this);
    const found = inclusiveQuerySelectorAll<HTMLElement>(container, selector).filter((element) => findFocusBoundary(element) === boundary);
    // Only what slots show is found out of its order, and to sort thousands takes long.
    return container.querySelector('slot') ? [...new Set(found)].sort(inDocumentOrder) : found;
  }

  /** The item in which an event happened. */
  protected itemOf(event: Event, items: HTMLElement[]): HTMLElement | undefined {
    return event.composedPath().find((target) => items.includes(target as HTMLElement)) as HTMLElement | undefined;
  }
}

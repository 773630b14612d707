import { html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { activeElement, focus, focusableWithin } from '../component-utils/focus';
import { isCheckedOrSelected } from '../component-utils/initial-focus';
import { within } from '../component-utils/tree';
import { boxlessStyles } from '../element-styles/element-styles';

/**
 * Marks a region whose focus the page wants to follow. The focus manager reports the contexts
 * around the focused element with each change.
 *
 * @slot - the region
 */
@customElement('zrt-focus-context')
export class ZrtFocusContext extends LitElement {
  static override styles = boxlessStyles;

  /** The region that this context describes. By default, its own content. */
  @property({ attribute: false }) target?: Element | null;
  /** Keeps the focus inside the target when the user presses Tab. */
  @property({ type: Boolean }) trap = false;

  constructor() {
    super();
    this.addEventListener('keydown', this.keepFocusInside);
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private keepFocusInside(event: KeyboardEvent) {
    if (!this.trap || event.key !== 'Tab' || event.defaultPrevented) return;
    const focused = activeElement();
    const stops = tabStops(this.target ?? this);
    const focusedIndex = [...stops].findIndex(
      ([name, stop]) => focused && (name === stopName(focused) || within(focused, stop)),
    );
    const leavesRegion = event.shiftKey ? focusedIndex <= 0 : focusedIndex === stops.size - 1;
    if (!leavesRegion) return;
    event.preventDefault();
    const firstOrLast = [...stops.values()].at(event.shiftKey ? -1 : 0);
    if (firstOrLast) focus(firstOrLast);
  }
}

/**
 * Returns a common key for radio buttons with the same name, because Tab stops only at one of them.
 */
const stopName = (element: HTMLElement) =>
  (element instanceof HTMLInputElement && element.type === 'radio' && element.name) || element;

/**
 * Returns the elements that Tab reaches. An element that is focusable only by script is skipped,
 * but not the elements inside it.
 */
const reachableWithin = (region: Element): HTMLElement[] =>
  ([...focusableWithin(region)] as HTMLElement[]).flatMap((element) => {
    if (element.tabIndex >= 0) return [element];
    return element.shadowRoot ? [] : reachableWithin(element);
  });

function tabStops(region: Element) {
  const stops = new Map<string | Element, HTMLElement>();
  for (const element of reachableWithin(region)) {
    const name = stopName(element);
    if (!stops.has(name) || isCheckedOrSelected(element)) stops.set(name, element);
  }
  return stops;
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-focus-context': ZrtFocusContext;
  }
}

import { css, html, LitElement } from 'lit';
import { customElement, state } from 'lit/decorators.js';
import { focusableWithin, setFocus } from '../component-utils/focus';
import { ancestors, closest, isTextControl } from '../component-utils/tree';
import { elementStyles } from '../element-styles/element-styles';
import { isRTL } from '../locale-utils/locale-utils';

const ITEM = 'zrt-treeitem';

/**
 * A tree of `zrt-treeitem` elements. Inside another tree, it is a branch of that tree. The up and
 * down arrow keys move between the items. The left and right arrow keys open and close a branch, or
 * move into it and out of it. Home and End move to the first and the last item.
 *
 * @attr aria-label - the label of the outermost tree
 * @slot - the items
 */
@customElement('zrt-tree')
export class ZrtTree extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: inline-grid;
        grid-template-columns: auto 1fr auto;
        grid-auto-rows: auto;
        gap: var(--zrt-gap-vertical, 0.5rem) var(--zrt-gap-horizontal, 0.5rem);
      }

      ::slotted(*) {
        grid-column: 1 / span 2;
      }
    `,
  ];

  @state() private hostRole = 'tree';

  constructor() {
    super();
    this.addEventListener('keydown', this.press);
  }

  override connectedCallback(): void {
    super.connectedCallback();
    const nested = ancestors(this)
      .slice(1)
      .some((ancestor) => ancestor.matches('zrt-tree, [role="tree"]'));
    this.hostRole = nested ? 'group' : 'tree';
  }

  protected override updated(): void {
    this.role = this.hostRole;
  }

  protected override render() {
    return html`<slot></slot>`;
  }

  private press(event: KeyboardEvent) {
    const from = event.target as Element;
    const item = closest(from, ITEM);
    // Leaves the keys to a text field in an item.
    if (this.hostRole !== 'tree' || !item || event.defaultPrevented || isTextControl(from)) return;
    const next = this.nextItem(event.key, item);
    if (!next) return;
    event.preventDefault();
    if (next !== item) focusItem(next);
  }

  /**
   * Returns the item that the key leads to. Returns the same item if the key has opened or closed
   * it, and nothing if the key has no meaning here.
   */
  private nextItem(key: string, item: Element): Element | null | undefined {
    const items: Element[] = [...this.querySelectorAll(ITEM)].filter((candidate) =>
      candidate.checkVisibility(),
    );
    const index = items.indexOf(item);
    const expander = controls(item).find((control) => control.hasAttribute('aria-expanded'));
    const expanded = expander?.getAttribute('aria-expanded') === 'true';
    const [inward, outward] = isRTL(this)
      ? ['ArrowLeft', 'ArrowRight']
      : ['ArrowRight', 'ArrowLeft'];
    const toggleKey = expanded ? outward : inward;
    if (key === toggleKey && expander) {
      expander.click();
      return item;
    }
    if (key === inward) return item.querySelector(ITEM);
    if (key === outward) return item.parentElement?.closest(ITEM);
    const destinations = new Map([
      ['ArrowDown', items[index + 1]],
      ['ArrowUp', items[index - 1]],
      ['Home', items[0]],
      ['End', items.at(-1)],
    ]);
    return destinations.get(key);
  }
}

/** Returns the controls of an item, without those of nested items. */
const controls = (item: Element) =>
  [...focusableWithin(item)].filter((control) => closest(control, ITEM) === item) as HTMLElement[];

function focusItem(item: Element) {
  const itemControls = controls(item);
  const control = itemControls.find((candidate) => candidate.matches('input')) ?? itemControls[0];
  if (control) setFocus(control);
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-tree': ZrtTree;
  }
}

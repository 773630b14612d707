import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { setDefaultAttribute } from '../component-utils/attributes';
import { elementStyles } from '../element-styles/element-styles';

/**
 * An item of a `zrt-tree`. A branch contains a tree with its own items, and usually a button that
 * opens and closes it.
 *
 * @slot start - the button that opens and closes the branch, or a check box
 * @slot - the label
 * @slot nested - a `zrt-tree` with the items below this one
 */
@customElement('zrt-treeitem')
export class ZrtTreeitem extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
      }

      [part='row'] {
        --selected: var(--zrt-selected) var(--zrt-brand-tint);

        display: flex;
        align-items: center;
        gap: var(--zrt-space-8);
        min-height: 32px;
        padding-inline: var(--zrt-space-8);
        border-radius: var(--zrt-radius);
        background: var(--selected, transparent);
      }

      /* Aligns items without a button with those that have one. */
      :host(:not([aria-expanded])) [part='row'] {
        padding-inline-start: 48px;
      }

      ::slotted([slot='start']) {
        flex: none;
      }

      ::slotted([slot='nested']) {
        /* Nested items don't inherit the selection. */
        --zrt-selected: initial;

        margin-block-start: var(--zrt-gap-vertical, 0.5rem);
        padding-inline-start: var(--zrt-space-24);
      }

      @media (pointer: coarse) {
        :host(:not([aria-expanded])) [part='row'] {
          padding-inline-start: 60px;
        }
      }
    `,
  ];

  private readonly observer = new MutationObserver(() => this.updateExpanded());

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'treeitem');
  }

  override disconnectedCallback(): void {
    super.disconnectedCallback();
    this.observer.disconnect();
  }

  protected override render() {
    return html`
      <div part="row"><slot name="start"></slot><slot></slot></div>
      <slot name="nested" @slotchange=${this.updateExpanded}></slot>
    `;
  }

  /** Updates `aria-expanded` whenever the branch is shown or hidden. */
  private updateExpanded() {
    const branch = this.querySelector<HTMLElement>(':scope > [slot="nested"]');
    this.ariaExpanded = branch && String(!branch.hidden);
    this.observer.disconnect();
    if (branch) this.observer.observe(branch, { attributeFilter: ['hidden'] });
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-treeitem': ZrtTreeitem;
  }
}

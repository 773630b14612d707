import { css, html, LitElement } from 'lit';
import { customElement, state } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';

/**
 * A row that hides its extra items until the user opens it. The button for this needs a
 * `zrt-expand-collapse-behavior`.
 *
 * @slot start - always shown, first
 * @slot overflow-start-alt - before the items while closed
 * @slot overflow-start - before the items while open
 * @slot - the items that are always shown
 * @slot overflow-end - the extra items, shown while open
 * @slot overflow-end-alt - after the items while closed
 * @slot end - always shown, last. The button that opens and closes the row
 */
@customElement('zrt-overflow')
export class ZrtOverflow extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: inline-flex;
        flex-wrap: wrap;
        align-items: center;
        gap: var(--zrt-gap-vertical, 0.5ch) var(--zrt-gap-horizontal, 0.5ch);
        padding: var(--zrt-padding, 0);
        border: var(--zrt-border, 0);
        background: var(--zrt-background, none);
        color: var(--zrt-color, inherit);
        font-family: var(--zrt-font);
      }
    `,
  ];

  @state() private open = false;

  constructor() {
    super();
    this.addEventListener('zrtEventExpandCollapseChange', (event) => {
      // Waits, because outer listeners may still prevent the change.
      queueMicrotask(() => {
        if (!event.defaultPrevented) this.open = event.detail;
      });
    });
  }

  protected override render() {
    return html`
      <slot name="start"></slot>
      ${this.open ? html`<slot name="overflow-start"></slot>` : html`<slot name="overflow-start-alt"></slot>`}
      <slot></slot>
      ${this.open ? html`<slot name="overflow-end"></slot>` : html`<slot name="overflow-end-alt"></slot>`}
      <slot name="end"></slot>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-overflow': ZrtOverflow;
  }
}

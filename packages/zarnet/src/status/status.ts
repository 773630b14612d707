import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { variantStyles } from './variant.styles';

/**
 * A state in one or two words.
 *
 * @attr data-variant - affirmative (success), warning, danger (issue, error) or informational (info); neutral without it
 * @slot start - a glyph
 * @slot - the label
 */
@customElement('zrt-status')
export class ZrtStatus extends LitElement {
  static override styles = [
    elementStyles,
    variantStyles,
    css`
      :host {
        display: inline-flex;
        align-items: center;
        gap: var(--zrt-space-4);
        max-width: 100%;
        padding: 1px var(--zrt-space-8);
        border-radius: 10px;
        background: var(--tint);
        color: var(--tone);
        font: 600 0.75rem / 1.125rem var(--zrt-font);
        overflow-wrap: anywhere;
      }

      /* Also visible on the grey background of the page. */
      :host(:not([data-variant])) {
        --tint: rgb(82 96 109 / 10%);
      }

      ::slotted([slot='start']) {
        flex: none;
        width: 14px;
        height: 14px;
      }
    `,
  ];

  protected override render() {
    return html`<slot name="start"></slot><slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-status': ZrtStatus;
  }
}

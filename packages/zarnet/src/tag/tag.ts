import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';

/**
 * A short label or a count.
 *
 * @attr data-variant - warmGrey, teal, coolGrey, yellow or blue
 * @slot - the text
 */
@customElement('zrt-tag')
export class ZrtTag extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: inline-block;
        min-width: 20px;
        max-width: 100%;
        padding: 1px 6px;
        overflow: hidden;
        border-radius: 5px;
        background: var(--zrt-canvas);
        color: var(--zrt-ink-2);
        font: 500 0.75rem / 1.125rem var(--zrt-font);
        font-variant-numeric: tabular-nums;
        text-align: center;
        text-overflow: ellipsis;
        white-space: nowrap;
        vertical-align: middle;
      }

      :host([data-variant='warmGrey']) {
        background: #f1eeea;
        color: #5c5348;
      }

      :host([data-variant='coolGrey']) {
        background: #e9edf1;
        color: #46525e;
      }

      :host([data-variant='teal']) {
        background: var(--zrt-brand-tint);
        color: var(--zrt-brand-strong);
      }

      :host([data-variant='yellow']) {
        background: var(--zrt-attention-tint);
        color: var(--zrt-attention);
      }

      :host([data-variant='blue']) {
        background: var(--zrt-informative-tint);
        color: var(--zrt-informative);
      }
    `,
  ];

  protected override render() {
    return html`<slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-tag': ZrtTag;
  }
}

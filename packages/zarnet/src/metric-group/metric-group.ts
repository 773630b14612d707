import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';

/**
 * Several metrics next to each other.
 *
 * @slot - the metrics
 */
@customElement('zrt-metric-group')
export class ZrtMetricGroup extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
        clip-path: inset(0 -100vw 0 0);
      }

      :host(:dir(rtl)) {
        clip-path: inset(0 0 0 -100vw);
      }

      /* Cuts off the line before the first metric of each row. */
      div {
        display: flex;
        flex-wrap: wrap;
        gap: var(--zrt-space-12) 0;
        margin-inline-start: calc(-1px - var(--zrt-space-16));
      }

      ::slotted(*) {
        flex: 1 1 96px;
        min-width: min-content;
        padding-inline: var(--zrt-space-16);
        border-inline-start: 1px solid var(--zrt-line);
      }
    `,
  ];

  protected override render() {
    return html`<div><slot></slot></div>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-metric-group': ZrtMetricGroup;
  }
}

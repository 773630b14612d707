import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';

/**
 * Metrics side by side.
 *
 * @slot - the metrics
 */
@customElement('zrt-metric-group')
export class ZrtMetricGroup extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: flex;
        flex-wrap: wrap;
        gap: var(--zrt-space-12) 0;
      }

      ::slotted(*) {
        flex: 1;
        min-width: 96px;
        padding-inline: var(--zrt-space-16);
      }

      ::slotted(:first-child) {
        padding-inline-start: 0;
      }

      ::slotted(:not(:first-child)) {
        border-inline-start: 1px solid var(--zrt-line);
      }
    `,
  ];

  protected override render() {
    return html`<slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-metric-group': ZrtMetricGroup;
  }
}

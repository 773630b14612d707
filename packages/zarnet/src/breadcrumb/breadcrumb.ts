import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { setDefaultAttribute } from '../component-utils/attributes';
import { elementStyles } from '../element-styles/element-styles';

/**
 * Links to the pages above the current one.
 *
 * @attr aria-label - the label, such as "Breadcrumb"
 * @slot - an ordered list of links
 */
@customElement('zrt-breadcrumb')
export class ZrtBreadcrumb extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
        color: var(--zrt-ink-2);
        font: 400 var(--zrt-font-size) / 1.25rem var(--zrt-font);
      }

      ::slotted(ol) {
        display: flex;
        flex-wrap: wrap;
        gap: var(--zrt-space-4) var(--zrt-space-8);
        margin: 0;
        padding: 0;
        list-style: none;
      }
    `,
  ];

  override connectedCallback(): void {
    super.connectedCallback();
    setDefaultAttribute(this, 'role', 'navigation');
  }

  protected override render() {
    return html`<slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-breadcrumb': ZrtBreadcrumb;
  }
}

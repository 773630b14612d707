/*
 * Shows its slotted text in the critical color and sets up the alert role whenever the element is
 * connected.
 */
import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { setDefaultAttribute } from '../component-utils/attributes';
import { elementStyles } from '../element-styles/element-styles';

/**
 * A text that screen readers read immediately when it appears or changes.
 *
 * @slot - the text
 */
@customElement('zrt-alert')
export class ZrtAlert extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
        color: var(--zrt-critical);
      }
    `,
  ];

  override connectedCallback(): void {
    super.connectedCallback();
    // The role belongs on the host, because slotted text stays in the light DOM, inside the host.
    setDefaultAttribute(this, 'role', 'alert');
  }

  protected override render() {
    return html`<slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-alert': ZrtAlert;
  }
}

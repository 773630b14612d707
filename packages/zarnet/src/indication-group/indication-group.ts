import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';

/**
 * Places a badge on the upper corner at the end of its content.
 *
 * @slot indication - the badge
 * @slot - the content
 */
@customElement('zrt-indication-group')
export class ZrtIndicationGroup extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        position: relative;
        display: block;
        width: fit-content;
      }

      ::slotted([slot='indication']) {
        position: absolute;
        z-index: 1;
        inset-block-start: 0;
        inset-inline-end: 0;
        translate: 50% -50%;
      }

      :host(:dir(rtl)) ::slotted([slot='indication']) {
        translate: -50% -50%;
      }
    `,
  ];

  protected override render() {
    return html`<slot name="indication"></slot><slot></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-indication-group': ZrtIndicationGroup;
  }
}

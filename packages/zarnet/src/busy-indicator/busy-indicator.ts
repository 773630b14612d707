import { css, html, LitElement, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { announce } from '../announcer/announcer';
import { elementStyles, spinnerStyles } from '../element-styles/element-styles';
import { getLocale } from '../locale-utils/locale-utils';

/**
 * Shows that work goes on, and says to a screen reader when it starts and when it is done. It may
 * stand in a button.
 *
 * @slot busy - the text that is said when the work starts
 * @slot done - the text that is said when it is done
 * @slot indicator - in place of the turning ring
 */
@customElement('zrt-busy-indicator')
export class ZrtBusyIndicator extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: inline-flex;
        vertical-align: middle;
      }

      :host(:not([busy])) {
        display: none;
      }

      .ring {
        ${spinnerStyles}
      }

      ::slotted([slot='indicator']) {
        flex: 1;
      }
    `,
  ];

  @property({ type: Boolean, reflect: true }) busy = false;

  protected override updated(changed: PropertyValues<this>): void {
    // Announces the end only if work had started before.
    if (!changed.has('busy') || (!this.busy && !changed.get('busy'))) return;
    const text = this.querySelector(
      `:scope > [slot="${this.busy ? 'busy' : 'done'}"]`,
    )?.textContent?.trim();
    if (text) announce(text, getLocale(this));
  }

  protected override render() {
    return html`<slot name="indicator"><span class="ring"></span></slot>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-busy-indicator': ZrtBusyIndicator;
  }
}

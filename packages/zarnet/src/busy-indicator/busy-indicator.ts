import { css, html, LitElement, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { announce } from '../announcer/announcer';
import { elementStyles, spinnerStyles } from '../element-styles/element-styles';
import { getLocale } from '../locale-utils/locale-utils';

/**
 * Shows that something is in progress. Screen readers announce the start and the end. It can be
 * inside a button.
 *
 * @slot busy - the text that is announced at the start
 * @slot done - the text that is announced at the end
 * @slot indicator - replaces the rotating ring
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
    const slot = this.busy ? 'busy' : 'done';
    const text = this.querySelector(`:scope > [slot="${slot}"]`)?.textContent?.trim();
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

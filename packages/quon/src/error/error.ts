import { elementStyles } from '@vandrel/zarnet/element-styles';
import { Texts } from '@vandrel/zarnet/locale-utils';
import { css, html, LitElement } from 'lit';
import { customElement, property } from 'lit/decorators.js';

const texts = {
  en: { sorry: "Sorry, this info didn't load correctly." },
  es: { sorry: 'Lo sentimos, esta información no se cargó correctamente.' },
};

/**
 * Stands in for content that failed to load. Without an error it shows the content.
 *
 * @slot - the content
 * @slot caption - in place of the standing text
 * @slot retry - a button with a `quon-retry-behavior`
 */
@customElement('quon-error')
export class QuonError extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: contents;
      }

      .failed {
        display: grid;
        justify-items: center;
        gap: 16px;
        padding: 48px 24px;
        color: var(--zrt-ink-2);
        text-align: center;
      }
    `,
  ];

  @property({ attribute: false }) error?: unknown;
  private readonly texts = new Texts(this, texts);

  protected override render() {
    if (!this.error) return html`<slot></slot>`;
    return html`<div class="failed" role="alert">
      <slot name="caption">${this.texts.current.sorry}</slot>
      <slot name="retry"></slot>
    </div>`;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-error': QuonError;
  }
}

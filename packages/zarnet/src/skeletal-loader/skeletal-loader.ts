import { css, html, LitElement } from 'lit';
import { customElement } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { ElementTexts } from '../locale-utils/locale-utils';
import '../skeletal-bone/skeletal-bone';

const texts = {
  en: { aria: { loading: 'Loading' } },
  es: { aria: { loading: 'Cargando' } },
};

/**
 * Grey shapes that are shown while content is loading.
 *
 * @attr aria-live - polite if screen readers must announce that content is loading
 * @attr aria-busy - true while the content is loading
 */
@customElement('zrt-skeletal-loader')
export class ZrtSkeletalLoader extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: grid;
        gap: var(--zrt-space-12);
        width: 100%;
        padding-block: var(--zrt-space-8);
      }
    `,
  ];

  private readonly texts = new ElementTexts(this, texts);

  protected override render() {
    return html`
      <span class="sr-only">${this.texts.current.aria.loading}</span>
      <zrt-skeletal-bone data-size="s"></zrt-skeletal-bone>
      <zrt-skeletal-bone data-size="l" data-variant="light"></zrt-skeletal-bone>
      <zrt-skeletal-bone data-size="l" data-variant="light"></zrt-skeletal-bone>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-skeletal-loader': ZrtSkeletalLoader;
  }
}

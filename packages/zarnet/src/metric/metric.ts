import { css, html, LitElement, nothing } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { ElementTexts } from '../locale-utils/locale-utils';

const texts = {
  en: { aria: { good: 'good', bad: 'needs attention' } },
  es: { aria: { good: 'bien', bad: 'requiere atención' } },
};

/**
 * A number with its label.
 *
 * @slot caption - the label
 * @slot - the number
 */
@customElement('zrt-metric')
export class ZrtMetric extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
        color: var(--zrt-ink);
        font: 650 var(--zrt-font-size-title) / 1.75rem var(--zrt-font);
        font-variant-numeric: tabular-nums;
      }

      :host([indication='good']) {
        color: var(--zrt-affirmative);
      }

      :host([indication='bad']) {
        color: var(--zrt-critical);
      }

      ::slotted([slot='caption']) {
        display: block;
        color: var(--zrt-ink-2);
        font: 400 var(--zrt-font-size-small) / 1.125rem var(--zrt-font);
        overflow-wrap: anywhere;
      }
    `,
  ];

  /** "good" or "bad". It marks the number, and screen readers read it. */
  @property({ reflect: true }) indication?: 'good' | 'bad';
  private readonly texts = new ElementTexts(this, texts);

  protected override render() {
    const { indication } = this;
    return html`
      <slot name="caption"></slot><slot></slot>${indication ? html`<span class="sr-only">${this.texts.current.aria[indication]}</span>` : nothing}
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-metric': ZrtMetric;
  }
}

import { fill } from '@vandrel/core/fill';
import { css, html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { getLocale } from '../locale-utils/locale-utils';

const texts = {
  en: { ui: { default: 'Invalid value.' }, aria: { counter: 'error {0} of {1}:' } },
  es: { ui: { default: 'Valor inválido.' }, aria: { counter: 'error {0} de {1}:' } },
};

/** What a validator found. The errors inside one say it more exactly. */
export type FormError = { message?: string; inner?: readonly FormError[] };

export function getInnermostErrorMessage(error: FormError | null | undefined, fallback: string): string {
  if (error?.inner?.length) return error.inner.map((inner) => getInnermostErrorMessage(inner, fallback)).join(' ');
  return error?.message || fallback;
}

/**
 * One message of a field, in its slot error.
 *
 * @attr aria-live - polite or assertive, for a message that is no alert
 * @slot - the message; left empty, that of the error
 */
@customElement('zrt-form-error')
export class ZrtFormError extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: block;
        color: var(--zrt-critical);
        font: 400 var(--zrt-font-size-small) / 1rem var(--zrt-font);
        overflow-wrap: anywhere;
      }
    `,
  ];

  /** Urgent: read out at once. */
  @property({ type: Boolean }) alert = false;
  /** What a validator found: `message`, or `inner` with several of its kind. */
  @property({ attribute: false }) error?: FormError;
  /** Its place among the messages of the field, from 0 on. */
  @property({ type: Number }) index = 0;
  /** How many messages the field shows. */
  @property({ type: Number }) count = 0;

  protected override willUpdate(changes: PropertyValues<this>): void {
    if (this.alert) Object.assign(this, { role: 'alert', ariaLive: 'assertive' });
    else if (changes.get('alert')) {
      this.role = null;
      // The page may have said meanwhile how else to announce it.
      if (this.ariaLive === 'assertive') this.ariaLive = null;
    }
  }

  protected override render() {
    const { ui, aria } = texts[getLocale(this)];
    const counted = this.count > 0 && this.count > this.index;
    return html`
      ${counted ? html`<span class="sr-only">${fill(aria.counter, [this.index + 1, this.count])}</span>` : nothing}
      <slot>${getInnermostErrorMessage(this.error, ui.default)}</slot>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-form-error': ZrtFormError;
  }
}

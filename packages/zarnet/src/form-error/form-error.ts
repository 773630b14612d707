import { fill } from '@vandrel/core/fill';
import { css, html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { elementStyles } from '../element-styles/element-styles';
import { getLocale } from '../locale-utils/locale-utils';

const texts = {
  en: { ui: { default: 'Invalid value.' }, aria: { counter: 'error {0} of {1}:' } },
  es: { ui: { default: 'Valor inválido.' }, aria: { counter: 'error {0} de {1}:' } },
};

/** An error from a validator. Its `inner` errors are more specific. */
export type FormError = { message?: string; inner?: readonly FormError[] };

export function getInnermostErrorMessage(
  error: FormError | null | undefined,
  fallback: string,
): string {
  if (error?.inner?.length)
    return error.inner.map((inner) => getInnermostErrorMessage(inner, fallback)).join(' ');
  return error?.message || fallback;
}

/**
 * An error message of a field. Place it in the field's slot `error`.
 *
 * @attr aria-live - polite or assertive, for a message that isn't an alert
 * @slot - the message. By default, the message of `error`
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

  /** True if screen readers must read the message immediately. */
  @property({ type: Boolean }) alert = false;
  /** The error from a validator: either its `message`, or several errors in `inner`. */
  @property({ attribute: false }) error?: FormError;
  /** The index of this message among the messages of the field, starting at 0. */
  @property({ type: Number }) index = 0;
  @property({ type: Number }) count = 0;

  protected override willUpdate(changes: PropertyValues<this>): void {
    if (this.alert) Object.assign(this, { role: 'alert', ariaLive: 'assertive' });
    else if (changes.get('alert')) {
      this.role = null;
      // Resets the value only if it is still "assertive", because the page may have set another
      // one.
      if (this.ariaLive === 'assertive') this.ariaLive = null;
    }
  }

  protected override render() {
    const { ui, aria } = texts[getLocale(this)];
    const hasPosition = this.count > 0 && this.count > this.index;
    return html`
      ${hasPosition ? html`<span class="sr-only">${fill(aria.counter, [this.index + 1, this.count])}</span>` : nothing}
      <slot>${getInnermostErrorMessage(this.error, ui.default)}</slot>
    `;
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'zrt-form-error': ZrtFormError;
  }
}

import '@vandrel/zarnet/button';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import { emit } from '@vandrel/zarnet/runtime';
import { css, html, LitElement, nothing } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { openByDefaultProperty } from '../multiple-message/open-by-default-property';
import '../status/status';

const texts = {
  en: {
    hide: 'Hide',
    hideMessage: 'Hide messages',
    show: 'Show',
    showMessage: 'Show messages',
    errors: 'errors',
    warnings: 'warnings',
  },
  es: {
    hide: 'Ocultar',
    hideMessage: 'Ocultar mensajes',
    show: 'Mostrar',
    showMessage: 'Mostrar mensajes',
    errors: 'errores',
    warnings: 'avisos',
  },
};

/**
 * The number of errors and warnings, with a button that shows and hides the messages.
 *
 * @attr open - false when the messages are hidden
 * @fires quonEventMultipleMessageSummaryToggle - the page must show or hide the messages; detail: open
 * @csspart button - the button
 * @csspart focusable - the same
 * @csspart status-danger - the number of errors
 * @csspart status-warning - the number of warnings
 */
@customElement('quon-multiple-message-summary')
export class QuonMultipleMessageSummary extends LitElement {
  static override styles = [
    elementStyles,
    css`
      :host {
        display: inline-flex;
        align-items: center;
        gap: var(--zrt-space-8);
      }
    `,
  ];

  @property({ type: Number }) error = 0;
  @property({ type: Number }) warning = 0;
  @property(openByDefaultProperty) open = true;

  private readonly texts = new ElementTexts(this, texts);

  override connectedCallback(): void {
    super.connectedCallback();
    if (!this.open) this.emitToggle();
  }

  protected override render() {
    const { hide, hideMessage, show, showMessage, errors, warnings } = this.texts.current;
    return html`
      ${count('danger', this.error, errors)} ${count('warning', this.warning, warnings)}
      <zrt-button
        part="button focusable"
        data-variant="tertiary"
        aria-label=${this.open ? hideMessage : showMessage}
        @click=${this.toggle}
      >${this.open ? hide : show}</zrt-button>
    `;
  }

  private toggle(event: Event) {
    event.preventDefault();
    event.stopPropagation();
    this.open = !this.open;
    this.emitToggle();
  }

  private emitToggle() {
    emit(this, 'quonEventMultipleMessageSummaryToggle', { open: this.open });
  }
}

const count = (variant: 'danger' | 'warning', number: number, unit: string) =>
  number > 0
    ? html`<quon-status data-variant=${variant} exportparts="status: status-${variant}">${number}<span class="sr-only"> ${unit}</span></quon-status>`
    : nothing;

declare global {
  interface HTMLElementTagNameMap {
    'quon-multiple-message-summary': QuonMultipleMessageSummary;
  }
  interface HTMLElementEventMap {
    quonEventMultipleMessageSummaryToggle: CustomEvent<{ open: boolean }>;
  }
}

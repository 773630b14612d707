import { activeElement, focus, focusableWithin } from '@vandrel/zarnet/component-utils';
import { elementStyles } from '@vandrel/zarnet/element-styles';
import { glyph } from '@vandrel/zarnet/glyphs';
import { ElementTexts } from '@vandrel/zarnet/locale-utils';
import '@vandrel/zarnet/notification';
import { html, LitElement, nothing, type PropertyValues } from 'lit';
import { customElement, property, query } from 'lit/decorators.js';
import { ErrorIcon } from '../glyphs/glyphs';
import '../illustrated-message/illustrated-message';
import '../retry-behavior/retry-behavior';
import { errorStyles } from './error.styles';
import { errorIllustration } from './illustration';

const texts = {
  en: {
    sorry: "Sorry, this info didn't load correctly.",
    later: "This isn't working right now. Try again later.",
  },
  es: {
    sorry: 'Lo sentimos, esta información no se cargó correctamente.',
    later: 'Esto no está funcionando en este momento. Vuelve a intentarlo más tarde.',
  },
};

/**
 * Shows an error message in place of content that failed to load. The content stays in the page,
 * and is shown when there is no error.
 *
 * @attr data-color-scheme - white for text on a dark ground
 * @slot - the content
 * @slot caption - what has failed. Replaces the default text
 * @slot retry - a button with a `quon-retry-behavior`
 * @slot unavailable - what to do if the user can't retry. Replaces the default text
 */
@customElement('quon-error')
export class QuonError extends LitElement {
  static override styles = [elementStyles, errorStyles];

  /** The error. Its message is for developers and isn't shown to the user. */
  @property({ attribute: false }) error?: unknown;
  /**
   * "minimal" for small spaces, "message" for a list of messages. By default, the error is shown
   * with a picture.
   */
  @property({ attribute: 'data-variant' }) variant?: 'minimal' | 'message';

  @query('.failed') private readonly failed?: HTMLElement;
  private readonly texts = new ElementTexts(this, texts);
  private isExhausted = false;

  private get retryControl() {
    return this.querySelector(':scope > [slot="retry"]');
  }

  protected override willUpdate(changed: PropertyValues<this>): void {
    if (!changed.has('error') || !this.error) return;
    // The last retry may still be running when its button is already used up. Only this error ends
    // it.
    const retry = this.retryControl?.querySelector('quon-retry-behavior');
    retry?.fail();
    this.isExhausted = retry?.exhausted ?? false;
  }

  protected override updated(changed: PropertyValues<this>): void {
    if (changed.has('error') && this.error) void this.takeFocus();
  }

  protected override render() {
    if (!this.error) return html`<slot></slot>`;
    return html`<div class="failed" role="alert" tabindex="-1">${this.layout()}</div>`;
  }

  private layout() {
    const { sorry, later } = this.texts.current;
    const hasRetry = !this.isExhausted && this.retryControl !== null;
    const caption = html`<div slot="caption"><slot name="caption">${sorry}</slot></div>`;
    const unavailable = hasRetry
      ? nothing
      : html`<div slot="description"><slot name="unavailable">${later}</slot></div>`;
    const retry = html`<slot name="retry" ?hidden=${!hasRetry} @slotchange=${() => this.requestUpdate()}></slot>`;
    const parts = html`${caption}${unavailable}${retry}`;
    if (this.variant === 'minimal') return html`<div class="stack">${parts}</div>`;
    if (this.variant === 'message') {
      return html`<zrt-notification data-variant="danger">${glyph(ErrorIcon, { slot: 'top-start' })}${parts}</zrt-notification>`;
    }
    return html`<quon-illustrated-message>${errorIllustration}${parts}</quon-illustrated-message>`;
  }

  /** Focuses the error message, but only if no other element has the focus. */
  private async takeFocus() {
    await (this.failed?.firstElementChild as LitElement | null)?.updateComplete;
    if (!this.failed || activeElement()) return;
    const [control = this.failed] = focusableWithin(this.failed);
    focus(control as HTMLElement, { preventScroll: true });
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-error': QuonError;
  }
}

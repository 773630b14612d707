import { announce } from '@vandrel/zarnet/announcer';
import { BehaviorElement } from '@vandrel/zarnet/behavior';
import { ElementTexts, getLocale } from '@vandrel/zarnet/locale-utils';
import { emit } from '@vandrel/zarnet/runtime';
import { html } from 'lit';
import { customElement, property } from 'lit/decorators.js';
import { labelStyles } from '../shared-styles/shared-styles';

const texts = {
  en: {
    retry: 'Retry',
    retrying: 'retrying',
    retryFailed: 'retry failed',
    retryLimitReached: 'retry failed',
  },
  es: {
    retry: 'Rever',
    retrying: 'reintentando',
    retryFailed: 'reintentar fallido',
    retryLimitReached: 'reintentar fallido',
  },
};

/**
 * Makes the surrounding button a retry button. The view handles the event and tries again. Screen
 * readers announce each retry.
 *
 * @fires quonEventRetry - the button was pressed. If the event is prevented, it doesn't count as a retry
 * @slot - the label of the button, by default "Retry"
 */
@customElement('quon-retry-behavior')
export class QuonRetryBehavior extends BehaviorElement {
  static override styles = [BehaviorElement.styles, labelStyles];

  /** The highest number of retries. Unlimited if missing. */
  @property({ type: Number }) limit?: number;

  private readonly texts = new ElementTexts(this, texts);
  private retries = 0;

  get exhausted(): boolean {
    return typeof this.limit === 'number' && this.retries >= this.limit;
  }

  /** The view must call this when a retry has failed, because only the view knows it. */
  fail(): void {
    if (this.retries > 0) this.announceText(this.exhausted ? 'retryLimitReached' : 'retryFailed');
  }

  protected override bind(trigger: HTMLElement, _target: HTMLElement, signal: AbortSignal): void {
    const press = () => {
      if (this.exhausted || !emit(this, 'quonEventRetry')) return;
      this.retries += 1;
      this.announceText('retrying');
      if (!this.exhausted) return;
      trigger.setAttribute('aria-disabled', 'true');
      signal.addEventListener('abort', () => trigger.removeAttribute('aria-disabled'));
    };
    trigger.addEventListener('click', press, { signal });
  }

  protected override render() {
    return html`<slot>${this.texts.current.retry}</slot>`;
  }

  private announceText(text: keyof typeof texts.en) {
    announce(this.texts.current[text], getLocale(this));
  }
}

declare global {
  interface HTMLElementTagNameMap {
    'quon-retry-behavior': QuonRetryBehavior;
  }
  interface HTMLElementEventMap {
    quonEventRetry: CustomEvent<undefined>;
  }
}
